# Splits the file in which Qt registers all QML types of the module into sixteen. The original includes the
# headers of all types, and takes 20 seconds to compile whenever one of them has changed.
#     cmake -DREGISTRATION=FILE -DHEADERS=FOLDER -DFOLDER=FOLDER -P SplitTypeRegistration.cmake
cmake_minimum_required(VERSION 3.25)
file(STRINGS ${REGISTRATION} headers REGEX "^#include <[A-Z]")
file(STRINGS ${REGISTRATION} types REGEX "^ +qmlRegister(Types|Anonymous)")
file(STRINGS ${REGISTRATION} module REGEX "^ +qmlRegisterModule")
string(REPLACE "\\;" ";" module ${module})

set(units 0 1 2 3 4 5 6 7 8 9 a b c d e f)
foreach(type IN LISTS types)
    string(REGEX MATCH "<([A-Za-z]+)" name ${type})
    set(name ${CMAKE_MATCH_1})
    string(MD5 unit ${name})
    string(SUBSTRING ${unit} 0 1 unit)
    if("#include <${name}.h>" IN_LIST headers)
        list(REMOVE_ITEM headers "#include <${name}.h>")
        string(APPEND includes_${unit} "#include <${name}.h>\n")
        # Also include the types that a class only forward-declares, because Qt needs their definitions.
        file(STRINGS ${HEADERS}/${name}.h named REGEX "^(class|struct) [A-Za-z]+.$")
        foreach(line IN LISTS named)
            string(REGEX MATCH " ([A-Za-z]+)" other ${line})
            if(EXISTS ${HEADERS}/${CMAKE_MATCH_1}.h)
                string(APPEND includes_${unit} "#include <${CMAKE_MATCH_1}.h>\n")
            endif()
        endforeach()
        string(APPEND types_${unit} "${type}\n")
    else()
        string(APPEND others "${type}\n")
    endif()
endforeach()

foreach(unit IN LISTS units)
    file(CONFIGURE OUTPUT ${FOLDER}/registration_${unit}.cpp @ONLY CONTENT
        "#include <QtQml/qqml.h>\n${includes_${unit}}\nvoid register_types_${unit}()\n{\n${types_${unit}}}\n")
    string(APPEND declarations "void register_types_${unit}();\n")
    string(APPEND calls "    register_types_${unit}();\n")
endforeach()
# The last file registers Qt's own types, and types with a different name than their header.
list(JOIN headers "\n" headers)
file(CONFIGURE OUTPUT ${FOLDER}/registration.cpp @ONLY CONTENT
    "#include <QtQml/qqmlmoduleregistration.h>\n#include <QtQuick/QQuickItem>\n${headers}\n\n${declarations}
void qml_register_types_Vyn()\n{\n${others}${calls}${module}\n}\n
static const QQmlModuleRegistration registration(\"Vyn\", qml_register_types_Vyn);\n")
