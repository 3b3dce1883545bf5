# A program finds what it ships in a folder "data" beside it (engine/core/files/shipped.h). In a build that is a link,
# so that panels and texts change without building.
file(CREATE_LINK ${CMAKE_SOURCE_DIR}/data ${CMAKE_BINARY_DIR}/data SYMBOLIC)

# `cmake --install build/release --prefix FOLDER`: the folder can be moved, and needs nothing of this tree.
install(TARGETS ostrel DESTINATION lib/ostrel)
install(DIRECTORY data DESTINATION lib/ostrel PATTERN builtin EXCLUDE PATTERN README.md EXCLUDE)
install(CODE "
    execute_process(COMMAND ${CMAKE_SOURCE_DIR}/tools/content OUTPUT_VARIABLE pack OUTPUT_STRIP_TRAILING_WHITESPACE
                    COMMAND_ERROR_IS_FATAL ANY)
    file(INSTALL \${pack}/builtin DESTINATION \${CMAKE_INSTALL_PREFIX}/lib/ostrel/data NO_SOURCE_PERMISSIONS)
    file(MAKE_DIRECTORY \$ENV{DESTDIR}\${CMAKE_INSTALL_PREFIX}/bin)
    file(CREATE_LINK ../lib/ostrel/ostrel \$ENV{DESTDIR}\${CMAKE_INSTALL_PREFIX}/bin/ostrel SYMBOLIC)
")
