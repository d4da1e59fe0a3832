# Read whenever a package is made: each has a version of its own, or apt would keep the program of the one before.
string(TIMESTAMP now "%Y%m%d%H%M%S" UTC)
string(TIMESTAMP now_in_words "%a, %d %b %Y %H:%M:%S +0000" UTC)
string(APPEND CPACK_PACKAGE_VERSION "+${now}")

configure_file("${CMAKE_CURRENT_LIST_DIR}/changelog.in" "${CPACK_PACKAGE_DIRECTORY}/changelog" @ONLY)
file(ARCHIVE_CREATE OUTPUT "${CPACK_PACKAGE_DIRECTORY}/changelog.gz" PATHS "${CPACK_PACKAGE_DIRECTORY}/changelog"
     FORMAT raw COMPRESSION GZip COMPRESSION_LEVEL 9)
