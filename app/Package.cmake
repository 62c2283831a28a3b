# Settings for the Debian package, which `./package` builds.
set(VYN_REPOSITORY "" CACHE STRING "URL of the apt repository from which installed programs are updated, with https")
set(VYN_REPOSITORY_KEY "" CACHE FILEPATH "Public key with which the repository is signed, as text")
option(VYN_FREE_UPDATES "Let users install updates without an administrator's password" OFF)

# dpkg-shlibdeps doesn't see what is loaded at runtime. The program can't start without the QML modules;
# everything else is only recommended.
file(STRINGS dependencies recommended REGEX "^run ")
list(TRANSFORM recommended REPLACE "^run " "")
set(needed ${recommended})
list(FILTER needed INCLUDE REGEX "^qml6-")
list(FILTER recommended EXCLUDE REGEX "^qml6-")
# Updates are installed through PackageKit.
list(APPEND recommended packagekit)
list(JOIN needed ", " CPACK_DEBIAN_PACKAGE_DEPENDS)
list(JOIN recommended ", " CPACK_DEBIAN_PACKAGE_RECOMMENDS)
set(CPACK_DEBIAN_PACKAGE_SHLIBDEPS ON)

if(VYN_REPOSITORY)
    # The key is embedded in the .sources file. That is a conffile, which stays when the package is removed; a
    # key in a file of its own would be gone, and apt would report an error.
    file(READ ${VYN_REPOSITORY_KEY} key)
    string(STRIP "${key}" key)
    string(REPLACE "\n\n" "\n.\n" key "${key}")
    string(REPLACE "\n" "\n " key "${key}")
    set(source ${CMAKE_BINARY_DIR}/vyn-os.sources)
    file(WRITE ${source} "Types: deb\nURIs: ${VYN_REPOSITORY}\nSuites: stable\nComponents: main\nSigned-By:\n ${key}\n")
    install(FILES ${source} DESTINATION /etc/apt/sources.list.d)
    # As a conffile, it keeps the administrator's changes when the package is updated.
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

# The documents that every Debian package contains. Those that are compressed must not contain the time of that.
string(TIMESTAMP date "%a, %d %b %Y %H:%M:%S +0000" UTC)
file(WRITE ${CMAKE_BINARY_DIR}/changelog "vyn-os (${CPACK_PACKAGE_VERSION}) stable; urgency=medium

  * Build ${VYN_BUILD} of version ${PROJECT_VERSION}, for the service at ${VYN_API_HOST}.

 -- ${CPACK_PACKAGE_CONTACT}  ${date}
")
foreach(document ${CMAKE_BINARY_DIR}/changelog ${CMAKE_SOURCE_DIR}/app/vyn-os.1)
    get_filename_component(name ${document} NAME)
    execute_process(COMMAND gzip -9nc ${document} OUTPUT_FILE ${CMAKE_BINARY_DIR}/${name}.gz)
endforeach()
install(FILES app/copyright ${CMAKE_BINARY_DIR}/changelog.gz DESTINATION share/doc/vyn-os)
install(FILES ${CMAKE_BINARY_DIR}/vyn-os.1.gz DESTINATION share/man/man1)

set(CPACK_PACKAGE_DESCRIPTION_SUMMARY "chat with people and agents")
set(CPACK_PACKAGE_DESCRIPTION "A desktop messenger in which people and AI agents talk in the same chats.")
set(CPACK_DEBIAN_PACKAGE_SECTION net)
set(CPACK_DEBIAN_FILE_NAME DEB-DEFAULT)
set(CPACK_STRIP_FILES ON)
# Needed to install files into /etc, outside of the prefix.
set(CPACK_SET_DESTDIR ON)
set(CPACK_INSTALL_PREFIX /usr)
include(CPack)
