#pragma once

namespace rt {
class Core;
}

namespace kelo {

// What each login loads and prepares before the lobby opens: NotesApplication::BOOTSTRAP_APPLICATION runs it.
void bindBootstrap(rt::Core& core);

}  // namespace kelo
