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

# The same for libraries in which tests spend their time.
velora_headers(busy_headers ${VELORA_COMMON_HEADERS})
target_compile_options(busy_headers PUBLIC ${VELORA_BUSY_OPTIONS})

# Most of a compiler's time goes into reading the same headers again, so the sources of one folder are compiled as one
# unit. Replaces the list `variable` by those units. A file with flags of its own is compiled alone.
function(velora_join_folders target variable)
    foreach(source ${${variable}})
        cmake_path(ABSOLUTE_PATH source NORMALIZE)
        get_source_file_property(alone ${source} SKIP_UNITY_BUILD_INCLUSION)
        if(alone)
            list(APPEND units ${source})
            continue()
        endif()
        cmake_path(GET source PARENT_PATH folder)
        cmake_path(RELATIVE_PATH folder BASE_DIRECTORY ${PROJECT_SOURCE_DIR})
        string(REPLACE "/" "." folder ${folder})
        string(APPEND text_${folder} "#include \"${source}\"\n")
        list(APPEND folders ${folder})
    endforeach()
    list(REMOVE_DUPLICATES folders)
    foreach(folder ${folders})
        set(unit ${PROJECT_BINARY_DIR}/units/${target}/${folder}.cpp)
        file(CONFIGURE OUTPUT ${unit} CONTENT "${text_${folder}}")
        list(APPEND units ${unit})
    endforeach()
    set(${variable} ${units} PARENT_SCOPE)
endfunction()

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
    if(VELORA_UNITS)
        velora_join_folders(${target} ARG_SOURCES)
    endif()
    target_sources(${target} PRIVATE ${ARG_SOURCES})
    target_include_directories(${target} PRIVATE ${PROJECT_SOURCE_DIR}/src ${PROJECT_SOURCE_DIR}/src/platform)
    target_link_libraries(${target} PUBLIC ${ARG_PUBLIC} PRIVATE Qt6::Gui ${ARG_PRIVATE})
    target_precompile_headers(${target} REUSE_FROM ${ARG_HEADERS})
    target_compile_options(${target} PRIVATE $<TARGET_PROPERTY:${ARG_HEADERS},INTERFACE_COMPILE_OPTIONS>)
endfunction()

function(velora_library name folder)
    add_library(${name} STATIC)
    velora_fill(${name} ${folder} ${ARGN})
endfunction()

function(velora_program name folder)
    add_executable(${name})
    velora_fill(${name} ${folder} ${ARGN})
endfunction()

# The features of tools/layers.txt: each links the shared layers, and the features that its line names.
# Sets VELORA_FEATURES to their names.
function(velora_features)
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS tools/layers.txt)
    file(STRINGS tools/layers.txt lines REGEX "^src/features/")
    foreach(line ${lines})
        string(REGEX MATCHALL "src/features/[a-z_]+" needed "${line}")
        list(POP_FRONT needed folder)
        list(TRANSFORM needed REPLACE "src/features/" "feature_")
        file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
        if(sources)
            cmake_path(GET folder FILENAME name)
            velora_library(feature_${name} ${folder} PUBLIC cms ${needed})
            list(APPEND names ${name})
        endif()
    endforeach()
    set(VELORA_FEATURES ${names} PARENT_SCOPE)
endfunction()
