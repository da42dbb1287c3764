# Language, warnings, sanitizers, and the helpers that make builds quick where they are installed.
set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR})
set(CMAKE_LIBRARY_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR})

add_compile_options(-Wall -Wextra -Wnon-virtual-dtor -Wno-missing-field-initializers -Werror)
# g++ 12 gives these warnings by mistake where a text becomes a single letter.
add_compile_options(-Wno-restrict -Wno-stringop-overflow)
# Programs and libraries share their precompiled headers, so they must agree on these.
add_compile_options(-fPIC)
add_compile_definitions(_REENTRANT)
add_compile_options(-fno-semantic-interposition)  # calls inside the shared runtime stay direct
set(CMAKE_CXX_FLAGS_RELEASE "-O2 -DNDEBUG")  # at -O3, g++ 12 warns of overflows that can't happen

if(SANITIZE)
    # Without null, alignment and vptr the build takes a quarter of the time.
    set(sanitizers -fsanitize=address,undefined -fno-sanitize=null,alignment,vptr -fno-sanitize-recover=all)
    add_compile_options(${sanitizers})
    add_link_options(${sanitizers})
    set(CMAKE_CXX_FLAGS_DEBUG "-O0 -g1")
endif()

find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER ${PROJECT_SOURCE_DIR}/cmake/compile ${CCACHE})
    add_compile_options($<$<COMPILE_LANGUAGE:CXX>:-fpch-preprocess>)
endif()

find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()
