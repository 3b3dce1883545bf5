# Compiler, linker and cache: the same for every target.
set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)

option(OSTREL_SANITIZE "Build with address and undefined-behaviour sanitizers" OFF)

add_compile_options(-Wall -Wextra -Werror -Wno-missing-field-initializers)
# gcc 12 sees overflows in std::string's own insert and operator+ that are none.
add_compile_options(-Wno-stringop-overflow -Wno-array-bounds -Wno-restrict)
set(CMAKE_CXX_FLAGS_RELEASE "-O2")
set(CMAKE_CXX_FLAGS_DEBUG "-O1 -g1")
if(OSTREL_SANITIZE)
    add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
    # gcc warns about its own instrumentation in standard headers.
    add_compile_options(-Wno-maybe-uninitialized)
    add_link_options(-fsanitize=address,undefined)
endif()

find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()

find_program(CCACHE ccache)
if(CCACHE)
    # Work trees that lie side by side share one cache: paths are stored relative to their common parent, and the
    # precompiled header counts by the digest of its source, not by its bytes.
    cmake_path(GET CMAKE_SOURCE_DIR PARENT_PATH OSTREL_CACHE_ROOT)
    set(CMAKE_CXX_COMPILER_LAUNCHER
        ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${OSTREL_CACHE_ROOT} CCACHE_NOHASHDIR=1 CCACHE_PCH_EXTSUM=1
        CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
endif()

# One precompiled header of standard headers for the whole project.
file(WRITE ${CMAKE_BINARY_DIR}/empty.cpp "")
add_library(precompiled OBJECT ${CMAKE_BINARY_DIR}/empty.cpp)
target_precompile_headers(precompiled PRIVATE ${CMAKE_SOURCE_DIR}/engine/core/precompiled.h)
file(SHA256 ${CMAKE_SOURCE_DIR}/engine/core/precompiled.h OSTREL_PRECOMPILED_DIGEST)
file(WRITE ${CMAKE_BINARY_DIR}/CMakeFiles/precompiled.dir/cmake_pch.hxx.gch.sum ${OSTREL_PRECOMPILED_DIGEST})
