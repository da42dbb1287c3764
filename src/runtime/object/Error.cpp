#include "runtime/object/Error.hpp"

#include <dlfcn.h>
#include <unistd.h>

#include <array>
#include <boost/core/demangle.hpp>
#include <csignal>
#include <cstring>
// This library comes with g++. It also names functions that only their own file knows, such as lambdas.
#if __has_include(<backtrace.h>)
#define BOOST_STACKTRACE_USE_BACKTRACE
#endif
#include <boost/stacktrace.hpp>

#include "runtime/object/Log.hpp"

namespace {

using Calls =
    std::array<const char*, 24>;  // the addresses to which they return, the innermost first, and a null

struct Throw {
    const void* exception = nullptr;
    Calls calls{};
};
thread_local Throw s_last;

std::string textOf(const Calls& calls) {
    std::string text;
    for (std::size_t i = 0; calls[i]; ++i) {
        // What follows a call that never returns may belong to another function.
        const boost::stacktrace::frame call(calls[i] - 1);
        Dl_info library{.dli_fname = ""};
        dladdr(call.address(), &library);
        const std::string source = call.source_file();
        text += " " + std::to_string(i) + "# " + call.name() + " in " +
                (source.empty() ? library.dli_fname : source + ":" + std::to_string(call.source_line())) +
                "\n";
    }
    return text;
}

}  // namespace

// Each `throw`, also one of the C++ library or of a slot module, calls this function instead of the library's own.
void noteThrow(void* exception, void* type, void (*destroy)(void*)) asm("__cxa_throw");
void noteThrow(void* exception, void* type, void (*destroy)(void*)) {
    static const auto throwIt = reinterpret_cast<decltype(&noteThrow)>(dlsym(RTLD_NEXT, "__cxa_throw"));
    s_last.exception = exception;
    boost::stacktrace::safe_dump_to(s_last.calls.data(), sizeof s_last.calls);
    throwIt(exception, type, destroy);
}

namespace rt {

std::string stackOf(const std::exception& error) {
    if (dynamic_cast<const void*>(&error) != s_last.exception) return {};
    return textOf(s_last.calls);
}

void endWithTrace(int signal) {
    constexpr unsigned PATIENCE = 10;  // seconds
    constexpr std::size_t OF_HANDLER = 2;
    std::signal(signal, SIG_DFL);
    alarm(PATIENCE);  // a crash within the heap blocks the trace, which needs the heap too
    Calls calls{};
    boost::stacktrace::safe_dump_to(OF_HANDLER, calls.data(), sizeof calls);
    ++calls[0];  // the instruction that was interrupted, and not the one behind a call
    printLine(labelOf(Level::critical), "Program", strsignal(signal) + ("\n" + textOf(calls)));
    std::raise(signal);
}

void traceCrashes() {
    static std::array<char, 1 << 20> memory;  // for the handler, since an endless recursion uses up the stack
    const stack_t stack{.ss_sp = memory.data(), .ss_flags = 0, .ss_size = memory.size()};
    sigaltstack(&stack, nullptr);
    struct sigaction trace {};
    trace.sa_handler = endWithTrace;
    trace.sa_flags = SA_ONSTACK;
    for (int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT}) {
        struct sigaction former;
        sigaction(signal, nullptr, &former);
        if (former.sa_handler == SIG_DFL) sigaction(signal, &trace, nullptr);  // else a sanitizer reports it
    }
}

void fail(int id, std::string_view text) {
    throw Error(id, std::string(text));
}

void failNull() {
    fail(error::NULL_REFERENCE, "null reference");
}

std::string readableName(const char* typeName) {
    return boost::core::demangle(typeName);
}

}  // namespace rt
