# Functions that make the build of the program's library faster. Without them, `src/CMakeLists.txt` would be an
# ordinary Qt module. The comments say what each of them saves, in seconds of one processor core.

# The test programs share one library: linking it statically would take 10 s and 300 MB for each of them. They do
# without compiled views, which saves 30 s in a first build.
if(VYN_TESTS)
    set(library_type SHARED)
    set(module_options NO_CACHEGEN)
else()
    set(library_type STATIC)
    set(module_options)
endif()

# link_files(FOLDER FILE...): links to the files from the folder, and removes outdated links.
function(link_files folder)
    file(MAKE_DIRECTORY ${folder})
    file(GLOB outdated ${folder}/*.h ${folder}/*.qml)
    foreach(file IN LISTS ARGN)
        get_filename_component(name ${file} NAME)
        file(CREATE_LINK ${CMAKE_CURRENT_SOURCE_DIR}/${file} ${folder}/${name} SYMBOLIC)
        list(REMOVE_ITEM outdated ${folder}/${name})
    endforeach()
    if(outdated)
        file(REMOVE ${outdated})
    endif()
endfunction()

# link_headers(TARGET SOURCE...): lets all files include the headers by their names alone, through one folder of
# links. If each folder were on the include path instead, a new one would compile every file again, which takes
# 15 minutes.
function(link_headers target)
    list(FILTER ARGN INCLUDE REGEX "[.]h$")
    link_files(${CMAKE_BINARY_DIR}/headers ${ARGN})
    target_include_directories(${target} PUBLIC ${CMAKE_BINARY_DIR}/headers)
endfunction()

# link_views(VARIABLE FOLDER): replaces the views in the variable by links in the folder of the QML module. Saves
# 4 s whenever CMake runs, because Qt would start a process to copy each view there.
function(link_views variable folder)
    link_files(${folder} ${${variable}})
    set(links)
    foreach(view IN LISTS ${variable})
        get_filename_component(name ${view} NAME)
        list(APPEND links ${folder}/${name})
        set_source_files_properties(${folder}/${name} PROPERTIES QT_RESOURCE_ALIAS ${name})
        file(STRINGS ${view} singleton REGEX "^pragma Singleton")
        if(singleton)
            set_source_files_properties(${folder}/${name} PROPERTIES QT_QML_SINGLETON_TYPE TRUE)
        endif()
    endforeach()
    set(${variable} ${links} PARENT_SCOPE)
endfunction()

# Splits the file in which Qt registers all QML types, and which includes all of their headers. Saves 20 s whenever
# one of these headers has changed.
function(split_type_registration target)
    set(original ${CMAKE_CURRENT_BINARY_DIR}/${target}_qmltyperegistrations.cpp)
    set(folder ${CMAKE_CURRENT_BINARY_DIR}/registration)
    set(script ${CMAKE_CURRENT_FUNCTION_LIST_DIR}/SplitTypeRegistration.cmake)
    set(parts ${folder}/registration.cpp)
    foreach(part 0 1 2 3 4 5 6 7 8 9 a b c d e f)
        list(APPEND parts ${folder}/registration_${part}.cpp)
    endforeach()
    get_target_property(module ${target} QT_QML_MODULE_OUTPUT_DIRECTORY)
    add_custom_command(OUTPUT ${parts}
        COMMAND ${CMAKE_COMMAND} -DREGISTRATION=${original} -DHEADERS=${CMAKE_BINARY_DIR}/headers
            -DFOLDER=${folder} -P ${script}
        DEPENDS ${original} ${module}/${target}.qmltypes ${script})
    set_source_files_properties(${original} PROPERTIES HEADER_FILE_ONLY ON)
    set_source_files_properties(${parts} PROPERTIES SKIP_AUTOGEN ON SKIP_UNITY_BUILD_INCLUSION ON)
    target_sources(${target} PRIVATE ${parts})
endfunction()

# compile_folders_together(TARGET SOURCE...): compiles the files of each folder as one (unity build). Saves half of
# the time of a first build: the 12 files in `notifications` take 11 s instead of 25 s. Files that were edited after
# that are compiled alone. Deleting the file `unity_stamp` forces a full unity build.
function(compile_folders_together target)
    set_target_properties(${target} PROPERTIES UNITY_BUILD ${VYN_UNITY_BUILD} UNITY_BUILD_MODE GROUP)
    set(stamp ${CMAKE_BINARY_DIR}/CMakeFiles/unity_stamp)
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${stamp})
    list(FILTER ARGN INCLUDE REGEX "[.]cpp$")
    # These folders include system libraries whose names clash.
    list(FILTER ARGN EXCLUDE REGEX "^platform/(desktop|storage)/[^/]*$")
    set(edited)
    foreach(source IN LISTS ARGN)
        if(${CMAKE_CURRENT_SOURCE_DIR}/${source} IS_NEWER_THAN ${stamp})
            list(APPEND edited ${source})
        endif()
    endforeach()
    # So many changed files mean that this is a new clone.
    list(LENGTH edited count)
    if(count GREATER 60)
        file(TOUCH ${stamp})
        set(edited)
    endif()
    foreach(source IN LISTS ARGN)
        if(NOT source IN_LIST edited)
            get_filename_component(folder ${source} DIRECTORY)
            string(MAKE_C_IDENTIFIER "${folder}" folder)
            set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${folder})
            set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${source})
        endif()
    endforeach()
    # Compiled views are small, so those with the same first letter are compiled together.
    get_target_property(views ${target} SOURCES)
    foreach(view IN LISTS views)
        if(view MATCHES "/qmlcache/.*/(.)[^/]*$")
            set_source_files_properties(${view} PROPERTIES UNITY_GROUP views_${CMAKE_MATCH_1})
        endif()
    endforeach()
endfunction()
