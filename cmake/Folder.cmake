# join_folders(TARGET SOURCE...) compiles the sources of a folder as one, which takes a sixth of the time. A source
# whose names clash with its neighbours' is excluded by SKIP_UNITY_BUILD_INCLUSION. The tree of the preset "app" joins
# nothing, because tools/check-clang reads there how each source is compiled.
function(join_folders target)
    if(NOT BUILD_TESTING)
        return()
    endif()
    foreach(source ${ARGN})
        cmake_path(GET source PARENT_PATH folder)
        cmake_path(RELATIVE_PATH folder BASE_DIRECTORY ${PROJECT_SOURCE_DIR})
        string(MAKE_C_IDENTIFIER ${folder} folder)
        set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${folder})
    endforeach()
    set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
    target_compile_options(${target} PRIVATE -Wno-subobject-linkage)  # g++ takes joined sources for headers
endfunction()

# add_group(NAME [SHARED] [USES target...] [PRIVATE target...])
# Makes a library of every source below src/NAME.
function(add_group name)
    cmake_parse_arguments(PARSE_ARGV 1 arg "SHARED" "" "USES;PRIVATE")
    set(kind STATIC)
    if(arg_SHARED)
        set(kind SHARED)
    endif()
    set(folder ${PROJECT_SOURCE_DIR}/src/${name})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp ${folder}/*.hpp)
    add_library(${name} ${kind} ${sources})
    join_folders(${name} ${sources})
    set_target_properties(${name} PROPERTIES DEFINE_SYMBOL "")  # or it couldn't share its precompiled header
    target_include_directories(${name} PUBLIC ${PROJECT_SOURCE_DIR}/src)
    target_link_libraries(${name} PUBLIC ${arg_USES} PRIVATE ${arg_PRIVATE})
    if(name MATCHES "^(runtime|common)$")  # the runtime's libraries add definitions of their own
        target_precompile_headers(${name} PRIVATE ${PROJECT_SOURCE_DIR}/src/runtime/Precompiled.hpp)
    else()
        target_precompile_headers(${name} REUSE_FROM common)
    endif()
endfunction()

# add_tests(NAME FOLDER [USES target...])
# Makes the test program NAME-tests of every source below FOLDER.
function(add_tests name folder)
    cmake_parse_arguments(PARSE_ARGV 2 arg "" "" "USES")
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp ${folder}/*.hpp)
    add_executable(${name}-tests ${sources})
    target_link_libraries(${name}-tests PRIVATE kit ${arg_USES} GTest::gtest_main)
    target_precompile_headers(${name}-tests REUSE_FROM kit)
    join_folders(${name}-tests ${sources})
    add_dependencies(${name}-tests package-made)  # views in tests use the shipped skin
    set(found ${CMAKE_CURRENT_BINARY_DIR}/${name}-tests.cmake)
    file(WRITE ${found} "set(PROGRAM ${CMAKE_RUNTIME_OUTPUT_DIRECTORY}/${name}-tests)
include(${PROJECT_SOURCE_DIR}/cmake/Suites.cmake)\n")
    set_property(DIRECTORY APPEND PROPERTY TEST_INCLUDE_FILES ${found})
endfunction()
