#include "walk/Elsewhere.hpp"

#include <gtest/gtest.h>
#include <SDL.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>

#include "runtime/file/Folders.hpp"

namespace {

// A copied process has a single thread, so the driver mustn't draw with others.
const int s_drawsAlone = setenv("LP_NUM_THREADS", "0", 1);

// Puts the app's files back as they were.
class KeptFiles {
public:
    KeptFiles() {
        for (const auto& [folder, copy] : _folders)
            if (exists(folder)) std::filesystem::copy(folder, copy, std::filesystem::copy_options::recursive);
    }
    ~KeptFiles() {
        for (const auto& [folder, copy] : _folders) {
            std::filesystem::remove_all(folder);
            if (exists(copy)) std::filesystem::rename(copy, folder);
        }
    }

private:
    using Folder = std::filesystem::path;
    static std::pair<Folder, Folder> of(const rt::Path& folder) {
        return {folder.text(), std::string(folder.text()) + "-" + std::to_string(getpid())};
    }
    const std::array<std::pair<Folder, Folder>, 2> _folders{of(rt::folders().storage),
                                                            of(rt::folders().cache)};
};

void write(int pipe, std::string_view text) {
    while (!text.empty()) {
        const ssize_t written = ::write(pipe, text.data(), text.size());
        if (written <= 0) _exit(EXIT_FAILURE);
        text.remove_prefix(std::size_t(written));
    }
}

[[noreturn]] void report(int pipe, const std::function<std::string()>& events) {
    // The context of the GPU doesn't stay current in a copy.
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    SDL_GLContext context = SDL_GL_GetCurrentContext();
    SDL_GL_MakeCurrent(nullptr, nullptr);
    SDL_GL_MakeCurrent(window, context);
    try {
        write(pipe, events());
    } catch (const std::exception& error) { write(pipe, std::string("thrown: ") + error.what()); }
    _exit(EXIT_SUCCESS);  // leaves all that both processes use as it is
}

std::string readAll(int pipe) {
    std::string text;
    std::array<char, 1 << 16> part;
    for (ssize_t size; (size = read(pipe, part.data(), part.size())) > 0;)
        text.append(part.data(), std::size_t(size));
    return text;
}

}  // namespace

std::string elsewhere(const std::function<std::string()>& events) {
    const KeptFiles kept;
    int ends[2];
    if (pipe(ends) != 0) throw std::runtime_error("no pipe");
    std::fflush(nullptr);
    const pid_t copy = fork();
    if (copy == 0) report(ends[1], events);
    close(ends[1]);
    std::string text = readAll(ends[0]);
    close(ends[0]);
    int status = 0;
    waitpid(copy, &status, 0);
    EXPECT_EQ(status, 0) << "the copy has crashed";
    return text;
}
