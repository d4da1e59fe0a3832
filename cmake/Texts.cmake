# The table of all texts. Its first line names the languages that the client speaks; every list of them is made from it.
set(AULIVO_TEXTS ${CMAKE_SOURCE_DIR}/assets/language_source.txt)
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${AULIVO_TEXTS})
file(STRINGS ${AULIVO_TEXTS} AULIVO_LANGUAGES LIMIT_COUNT 1)
string(REPLACE "\t" ";" AULIVO_LANGUAGES "${AULIVO_LANGUAGES}")
list(POP_FRONT AULIVO_LANGUAGES)
