# The keys that may sign the slot modules which the app runs. Each build tree creates a key of its own and signs its
# modules with it. A release is built with TRUST_DEVELOPMENT_KEY=OFF and the publisher's keys.
set(PUBLISHED_KEYS "" CACHE STRING
    "The publisher's public keys, as module-tool prints them: one, or two while a new one takes over")
option(TRUST_DEVELOPMENT_KEY "Also run the modules that this build tree signs" ON)
if(NOT PUBLISHED_KEYS AND NOT TRUST_DEVELOPMENT_KEY)
    message(FATAL_ERROR "A build without PUBLISHED_KEYS and TRUST_DEVELOPMENT_KEY could run no slot")
endif()

set(DEVELOPMENT_KEY ${PROJECT_BINARY_DIR}/development.key CACHE INTERNAL "")
add_custom_command(OUTPUT ${DEVELOPMENT_KEY} COMMAND module-tool key ${DEVELOPMENT_KEY} VERBATIM)
add_custom_target(development-key DEPENDS ${DEVELOPMENT_KEY})

# trusted_keys(LIBRARY): lets it include "TrustedKeys.hpp".
function(trusted_keys library)
    set(header ${CMAKE_CURRENT_BINARY_DIR}/keys/TrustedKeys.hpp)
    file(MAKE_DIRECTORY ${CMAKE_CURRENT_BINARY_DIR}/keys)
    set(keys ${PUBLISHED_KEYS})
    if(TRUST_DEVELOPMENT_KEY)
        list(APPEND keys ${DEVELOPMENT_KEY})
    endif()
    add_custom_command(OUTPUT ${header} COMMAND module-tool trust ${header} ${keys}
        DEPENDS development-key ${DEVELOPMENT_KEY} VERBATIM)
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
    if(NOT TRUST_DEVELOPMENT_KEY)  # what players load names functions only
        add_custom_command(TARGET ${name} POST_BUILD
            COMMAND ${CMAKE_OBJCOPY} --strip-debug $<TARGET_FILE:${name}> VERBATIM)
    endif()
    target_link_libraries(${name} PRIVATE common)
    for_modules(${name})
endfunction()
