# The Debian package that users install: cmake --build --preset release --target package
set(CPACK_GENERATOR DEB)
set(CPACK_PACKAGE_NAME aulivo)
set(CPACK_PACKAGE_CONTACT "Aulivo <support@aulivo.example>")
set(CPACK_PACKAGE_DESCRIPTION_SUMMARY "joins live seminars, plays recordings and documents")
set(CPACK_PACKAGE_DESCRIPTION "Watch and hear the presenter of a live seminar, follow the whiteboard, chat,
answer polls, and speak when you are called on. The client plays recordings and
documents, too, and checks whether your network is good enough.")
set(CPACK_STRIP_FILES ON)
set(CPACK_SET_DESTDIR ON)  # what is installed names its folder
set(CPACK_INSTALL_PREFIX /usr)
set(CPACK_DEBIAN_FILE_NAME DEB-DEFAULT)
set(CPACK_DEBIAN_PACKAGE_SECTION education)
set(CPACK_PROJECT_CONFIG_FILE ${CMAKE_SOURCE_DIR}/cmake/debian/nameBuild.cmake)

# What the program is linked to is found by itself; what it only asks for while it runs is listed.
set(CPACK_DEBIAN_PACKAGE_SHLIBDEPS ON)
file(STRINGS scripts/packages/running.txt needed_for_running)
list(JOIN needed_for_running ", " CPACK_DEBIAN_PACKAGE_DEPENDS)

install(FILES cmake/debian/copyright ${CMAKE_BINARY_DIR}/changelog.gz DESTINATION share/doc/aulivo
        PERMISSIONS OWNER_READ OWNER_WRITE GROUP_READ WORLD_READ OPTIONAL)
include(CPack)
