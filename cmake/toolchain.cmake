# How everything is compiled and linked.

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${PROJECT_BINARY_DIR}/bin)

# Thin archives only point at their object files, so a changed screen doesn't copy its whole library.
set(CMAKE_CXX_ARCHIVE_CREATE "<CMAKE_AR> qcT <TARGET> <LINK_FLAGS> <OBJECTS>")
set(CMAKE_CXX_ARCHIVE_FINISH "")

# Qt wants -fPIC. Designated initialisers leave fields out on purpose.
add_compile_options(-fPIC -Wall -Wextra -Wno-missing-field-initializers)
add_compile_definitions(QT_NO_KEYWORDS)
add_link_options(-Wl,--as-needed)

if(CMAKE_CXX_COMPILER_ID STREQUAL "Clang")
    add_compile_options("SHELL:-Xclang -fno-pch-timestamp") # Or ccache could not serve a precompiled header.
else()
    add_compile_options(-Wno-subobject-linkage) # It takes the files of a unit for headers.
endif()

if(VELORA_TESTS)
    set(sanitizers -fsanitize=address,undefined -fno-sanitize-recover=undefined)
    add_compile_options(${sanitizers} -fno-omit-frame-pointer -Werror)
    add_link_options(${sanitizers})

    # The checks of each single pointer double the time of a build, and find little that ends neither in a crash nor in
    # the address sanitizer.
    add_compile_options(-fno-sanitize=alignment,null,object-size,pointer-overflow,vptr)
    set(VELORA_BUSY_OPTIONS -O1) # It doubles the time of a build, so only what is busy in all tests gets it.
    add_link_options(-no-pie) # Each test starts its program anew, and would relocate all the sanitizers' tables.
else()
    add_compile_options(-fno-semantic-interposition)
endif()

find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()

# With these settings ccache accepts precompiled headers.
find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_DEPEND=1 CCACHE_INODECACHE=1
        CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
endif()

# Programs look for their resources in "../resources".
file(CREATE_LINK ${PROJECT_SOURCE_DIR}/resources ${PROJECT_BINARY_DIR}/resources SYMBOLIC)
