# How every target of the project is built.

find_program(CCACHE ccache)
if(CCACHE)
    # Precompiled headers and builds in several folders share one cache.
    set(CMAKE_CXX_COMPILER_LAUNCHER
        ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_INODECACHE=1
        CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime)
    if(AULIVO_TIDY)
        list(APPEND CMAKE_CXX_COMPILER_LAUNCHER CCACHE_PREFIX=${CMAKE_SOURCE_DIR}/cmake/compileAndTidy
             CCACHE_EXTRAFILES=${CMAKE_SOURCE_DIR}/.clang-tidy)
    endif()
    list(APPEND CMAKE_CXX_COMPILER_LAUNCHER ${CCACHE})
endif()

find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()

add_compile_options(-Wall -Wextra -Wno-missing-field-initializers -fno-omit-frame-pointer)
if(AULIVO_WARNINGS_ARE_ERRORS)
    add_compile_options(-Werror)
endif()
if(AULIVO_SANITIZE)
    add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined)
    add_compile_definitions(_GLIBCXX_ASSERTIONS)  # an empty optional that is read, an index beyond the end
    # In sanitized code gcc sees uninitialized values where there are none
    add_compile_options($<$<CXX_COMPILER_ID:GNU>:-Wno-maybe-uninitialized>)
    add_link_options(-fsanitize=address,undefined)
endif()
if(AULIVO_FUZZ)
    add_compile_options(-fsanitize=fuzzer-no-link)
endif()
# What people get decodes what strangers send: it is hardened as Debian's own packages are.
add_compile_options("$<$<CONFIG:RelWithDebInfo>:-D_FORTIFY_SOURCE=2;-fstack-protector-strong>")
add_link_options($<$<CONFIG:RelWithDebInfo>:LINKER:-z,now>)
add_compile_definitions(QT_NO_KEYWORDS QT_NO_CAST_TO_ASCII)

include_directories(${CMAKE_SOURCE_DIR}/src)

# Precompiled once for all that uses runtime, and once for all tests: that is 100 MB and some seconds each time.
# In angle brackets, as full paths would keep ccache from helping builds in other folders.
set(AULIVO_PRECOMPILED
    <QHash> <QString> <QStringList> <algorithm> <functional> <map> <memory> <optional> <string> <variant> <vector>
    <runtime/text/literals.h>)
if(CMAKE_CXX_COMPILER_ID STREQUAL "Clang")
    # Its precompiled headers name their folder, which keeps ccache from helping other folders.
    set(CMAKE_DISABLE_PRECOMPILE_HEADERS ON)
    foreach(header ${AULIVO_PRECOMPILED})
        string(REGEX REPLACE "[<>]" "" header ${header})
        add_compile_options("SHELL:-include ${header}")
    endforeach()
endif()

# For the few sources that need more of Qt than it offers to programs.
set(AULIVO_BELOW_QT
    "$<TARGET_PROPERTY:Qt6::GuiPrivate,INTERFACE_INCLUDE_DIRECTORIES>;$<TARGET_PROPERTY:Qt6::CorePrivate,INTERFACE_INCLUDE_DIRECTORIES>")
set(AULIVO_BELOW_QT "-idirafter$<JOIN:${AULIVO_BELOW_QT},;-idirafter>")

# A static library made of all sources below the present folder, used as "<name>/…" from src/.
# What it PRECOMPILES others can reuse.
function(aulivo_library name)
    cmake_parse_arguments(ARG "" "" "USES;PRECOMPILES" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp *.h)
    add_library(${name} STATIC ${sources})
    target_link_libraries(${name} PUBLIC ${ARG_USES})
    if(ARG_PRECOMPILES)
        target_precompile_headers(${name} PRIVATE ${ARG_PRECOMPILES})
    else()
        target_precompile_headers(${name} REUSE_FROM runtime)
    endif()
endfunction()

# A program made of the given sources.
function(aulivo_program name)
    cmake_parse_arguments(ARG "" "" "SOURCES;USES" ${ARGN})
    add_executable(${name} ${ARG_SOURCES})
    target_link_libraries(${name} PRIVATE ${ARG_USES})
    target_precompile_headers(${name} REUSE_FROM runtime)
endfunction()

# One test program made of all sources below the present folder.
function(aulivo_tests name)
    cmake_parse_arguments(ARG "" "" "USES" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp *.h)
    add_executable(${name} ${sources})
    target_link_libraries(${name} PRIVATE ${ARG_USES} test_support)
    target_precompile_headers(${name} REUSE_FROM test_support)
    add_test(NAME ${name} COMMAND ${name})
    add_dependencies(all_tests ${name})
    set_tests_properties(${name} PROPERTIES ENVIRONMENT "QT_QPA_PLATFORM=offscreen;QT_LOGGING_RULES=" TIMEOUT 600)
endfunction()

# What a build for users is given, with -D or as a variable of the environment, which isn't remembered: the next package
# may be for others. Debug builds have a value for it. A release can't do without it, unless it is OPTIONAL. What doesn't
# match is refused, in words of MUST.
function(aulivo_setting name)
    cmake_parse_arguments(ARG "OPTIONAL" "DEBUG;MATCHES;MUST" "" ${ARGN})
    set(${name} "" CACHE STRING "It must ${ARG_MUST}")
    set(value "${${name}}")
    if(value STREQUAL "")
        set(value "$ENV{${name}}")
    endif()
    if(value STREQUAL "" AND CMAKE_BUILD_TYPE STREQUAL "Debug")
        set(value "${ARG_DEBUG}")
    endif()
    if(NOT (value STREQUAL "" AND ARG_OPTIONAL) AND NOT value MATCHES "^(${ARG_MATCHES})$")
        message(FATAL_ERROR "${name}, set with -D or in the environment, must ${ARG_MUST}")
    endif()
    set(${name} "${value}" PARENT_SCOPE)
endfunction()
