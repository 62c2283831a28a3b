# The Debian package of the program: `./package` makes it.
set(VYN_REPOSITORY "" CACHE STRING "Address of the apt repository where an installed program finds newer ones, with https")
set(VYN_REPOSITORY_KEY "" CACHE FILEPATH "What that one is signed with: the public key, as text")
option(VYN_FREE_UPDATES "Whoever sits at the computer may install newer versions without an administrator's password" OFF)

# What the program loads while it runs: dpkg-shlibdeps sees none of it. Only without Qt Quick's modules it doesn't start.
file(STRINGS packages recommended REGEX "^run ")
list(TRANSFORM recommended REPLACE "^run " "")
set(needed ${recommended})
list(FILTER needed INCLUDE REGEX "^qml6-")
list(FILTER recommended EXCLUDE REGEX "^qml6-")
# Only an installed program is kept up to date.
list(APPEND recommended packagekit)
list(JOIN needed ", " CPACK_DEBIAN_PACKAGE_DEPENDS)
list(JOIN recommended ", " CPACK_DEBIAN_PACKAGE_RECOMMENDS)
set(CPACK_DEBIAN_PACKAGE_SHLIBDEPS ON)

if(VYN_REPOSITORY)
    # The key stands in the same file: a removed package leaves that, and apt would miss the key.
    file(READ ${VYN_REPOSITORY_KEY} key)
    string(STRIP "${key}" key)
    string(REPLACE "\n\n" "\n.\n" key "${key}")
    string(REPLACE "\n" "\n " key "${key}")
    set(source ${CMAKE_BINARY_DIR}/vyn-os.sources)
    file(WRITE ${source} "Types: deb\nURIs: ${VYN_REPOSITORY}\nSuites: stable\nComponents: main\nSigned-By:\n ${key}\n")
    install(FILES ${source} DESTINATION /etc/apt/sources.list.d)
    # Whoever changes it keeps that.
    file(WRITE ${CMAKE_BINARY_DIR}/conffiles "/etc/apt/sources.list.d/vyn-os.sources\n")
    set(CPACK_DEBIAN_PACKAGE_CONTROL_EXTRA ${CMAKE_BINARY_DIR}/conffiles)
endif()
if(VYN_FREE_UPDATES)
    install(FILES app/vyn-os.rules DESTINATION share/polkit-1/rules.d)
endif()

set(CPACK_GENERATOR DEB)
set(CPACK_PACKAGE_NAME vyn-os)
set(CPACK_PACKAGE_VERSION ${PROJECT_VERSION}+${VYN_BUILD})
set(CPACK_PACKAGE_CONTACT "Vyn <vyn-os@example.com>")
set(CPACK_PACKAGE_DESCRIPTION_SUMMARY "chat with people and agents")
set(CPACK_PACKAGE_DESCRIPTION "A desktop messenger in which people and AI agents talk in the same chats.")
set(CPACK_DEBIAN_PACKAGE_SECTION net)
set(CPACK_DEBIAN_FILE_NAME DEB-DEFAULT)
set(CPACK_STRIP_FILES ON)
# For /etc
set(CPACK_SET_DESTDIR ON)
set(CPACK_INSTALL_PREFIX /usr)
include(CPack)
