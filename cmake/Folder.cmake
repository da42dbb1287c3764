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
    set_target_properties(${name} PROPERTIES DEFINE_SYMBOL "")  # else its precompiled header would be its own
    target_include_directories(${name} PUBLIC ${PROJECT_SOURCE_DIR}/src)
    target_link_libraries(${name} PUBLIC ${arg_USES} PRIVATE ${arg_PRIVATE})
    if(name MATCHES "^(runtime|common)$")  # the runtime alone sees its libraries' definitions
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
    add_dependencies(${name}-tests package-made)  # views wear the shipped skin
    gtest_discover_tests(${name}-tests DISCOVERY_MODE PRE_TEST)
endfunction()
include(GoogleTest)
