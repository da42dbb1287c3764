#include "features/Register.hpp"
#include "features/posts/OpenGifts.hpp"
#include "features/posts/StreamPosts.hpp"

namespace kelo {

void registerPosts(rt::Core& core) {
    bindStreamPosts(core);
    bindOpenGifts(core);
}

}  // namespace kelo
