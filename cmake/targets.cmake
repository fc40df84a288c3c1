# The kinds of target that this project has. A target takes all sources in its folder: nobody keeps lists of files.

set(VELORA_COMMON_HEADERS
    <algorithm> <cmath> <functional> <map> <memory> <mutex> <optional> <unordered_map> <variant> <vector>
    <QColor> <QDateTime> <QHash> <QImage> <QList> <QMap> <QObject> <QPainter> <QRectF> <QSet> <QString> <QStringList>)

# velora_headers(name headers...): a set of library headers, compiled once for all targets that name it.
function(velora_headers name)
    file(CONFIGURE OUTPUT ${name}.cpp CONTENT "")
    add_library(${name} OBJECT ${CMAKE_CURRENT_BINARY_DIR}/${name}.cpp)
    target_link_libraries(${name} PUBLIC Qt6::Gui)
    target_precompile_headers(${name} PRIVATE ${ARGN})
endfunction()

velora_headers(common_headers ${VELORA_COMMON_HEADERS})

# What all kinds share: [SOURCES files...] [HEADERS set] [PUBLIC libraries...] [PRIVATE libraries...].
# Without SOURCES the target takes its folder, less a main.cpp if it is a library.
function(velora_fill target folder)
    cmake_parse_arguments(ARG "" "HEADERS" "SOURCES;PUBLIC;PRIVATE" ${ARGN})
    if(NOT ARG_SOURCES)
        file(GLOB_RECURSE ARG_SOURCES CONFIGURE_DEPENDS ${folder}/*.cpp)
        get_target_property(type ${target} TYPE)
        if(NOT type STREQUAL "EXECUTABLE")
            list(FILTER ARG_SOURCES EXCLUDE REGEX "/main\\.cpp$")
        endif()
    endif()
    if(NOT ARG_HEADERS)
        set(ARG_HEADERS common_headers)
    endif()
    if(NOT ARG_SOURCES)
        set(ARG_SOURCES ${PROJECT_BINARY_DIR}/common_headers.cpp) # A folder of headers alone.
    endif()
    target_sources(${target} PRIVATE ${ARG_SOURCES})
    target_include_directories(${target} PRIVATE ${PROJECT_SOURCE_DIR}/src ${PROJECT_SOURCE_DIR}/src/platform)
    target_link_libraries(${target} PUBLIC ${ARG_PUBLIC} PRIVATE Qt6::Gui ${ARG_PRIVATE})
    target_precompile_headers(${target} REUSE_FROM ${ARG_HEADERS})
endfunction()

function(velora_library name folder)
    add_library(${name} STATIC)
    velora_fill(${name} ${folder} ${ARGN})
endfunction()

function(velora_program name folder)
    add_executable(${name})
    velora_fill(${name} ${folder} ${ARGN})
endfunction()

# The features, in the order of tools/layers.txt: each links the one before it, the first all that lies below.
# Sets VELORA_FEATURES to their names, and VELORA_TOP_LAYER to the last library.
function(velora_features)
    set(below shell)
    if(TARGET cms)
        set(below cms)
    endif()
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS tools/layers.txt)
    file(STRINGS tools/layers.txt folders REGEX "^src/features/")
    list(TRANSFORM folders REPLACE " .*" "")
    foreach(folder ${folders})
        file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
        if(sources)
            cmake_path(GET folder FILENAME name)
            velora_library(feature_${name} ${folder} PUBLIC ${below})
            set(below feature_${name})
            list(APPEND names ${name})
        endif()
    endforeach()
    set(VELORA_FEATURES ${names} PARENT_SCOPE)
    set(VELORA_TOP_LAYER ${below} PARENT_SCOPE)
endfunction()
