# The app runs only slot modules that are signed with a key that it knows. Each build tree creates a key of its own
# for this. A release signs with the publisher's key instead, and doesn't know the tree's.
set(PUBLISHER_KEY "" CACHE STRING "The publisher's key file")
set(PUBLISHED_KEYS "" CACHE STRING "More public keys, as module-tool prints them, while a new key takes over")

set(DEVELOPMENT_KEY ${PROJECT_BINARY_DIR}/development.key CACHE INTERNAL "")
add_custom_command(OUTPUT ${DEVELOPMENT_KEY} COMMAND module-tool key ${DEVELOPMENT_KEY} VERBATIM)
add_custom_target(development-key DEPENDS ${DEVELOPMENT_KEY})

if(PUBLISHER_KEY)
    get_filename_component(key ${PUBLISHER_KEY} ABSOLUTE BASE_DIR ${PROJECT_SOURCE_DIR})
elseif(ASSET_ENVIRONMENT STREQUAL release)
    message(FATAL_ERROR "RIVIRE_PUBLISHER_KEY must name the publisher's key file. module-tool key FILE makes one.")
else()
    set(key ${DEVELOPMENT_KEY})
endif()
set(SIGNING_KEY ${key} CACHE INTERNAL "")

# trusted_keys(LIBRARY): lets it include "TrustedKeys.hpp".
function(trusted_keys library)
    set(header ${CMAKE_CURRENT_BINARY_DIR}/keys/TrustedKeys.hpp)
    file(MAKE_DIRECTORY ${CMAKE_CURRENT_BINARY_DIR}/keys)
    add_custom_command(OUTPUT ${header} COMMAND module-tool trust ${header} ${SIGNING_KEY} ${PUBLISHED_KEYS}
        DEPENDS development-key ${SIGNING_KEY} VERBATIM)
    target_sources(${library} PRIVATE ${header})
    target_include_directories(${library} PRIVATE ${CMAKE_CURRENT_BINARY_DIR}/keys)
endfunction()

# for_modules(TARGET) is for all code of modules.
function(for_modules target)
    # Otherwise g++ keeps a single copy of the static variables in inline functions for the whole process, which two
    # versions of a slot would share.
    target_compile_options(${target} PRIVATE $<$<CXX_COMPILER_ID:GNU>:-fno-gnu-unique>)
    # Traces need line numbers. All other debug information would make a module three times as large.
    target_compile_options(${target} PRIVATE $<$<CONFIG:RelWithDebInfo>:-g1>)
endfunction()

# add_slot_module(NAME SOURCE...): builds the code of a slot.
function(add_slot_module name)
    add_library(${name} MODULE ${ARGN})
    set_target_properties(${name} PROPERTIES DEFINE_SYMBOL "")  # else it could not use the precompiled header
    target_precompile_headers(${name} REUSE_FROM common)
    if(PUBLISHER_KEY)  # what players load names functions only
        add_custom_command(TARGET ${name} POST_BUILD
            COMMAND ${CMAKE_OBJCOPY} --strip-debug $<TARGET_FILE:${name}> VERBATIM)
    endif()
    target_link_libraries(${name} PRIVATE common)
    for_modules(${name})
endfunction()
