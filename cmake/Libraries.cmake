# Debian's packages; `tools/packages` names them for apt.
find_package(PkgConfig REQUIRED)
foreach(library sdl2 epoxy egl freetype2 harfbuzz pugixml libpng libjpeg libcurl sqlite3 libarchive libcrypto icu-i18n
        icu-uc libpcre2-8 libsecret-1 libssl cpp-httplib)
    string(MAKE_C_IDENTIFIER ${library} name)
    pkg_check_modules(${name} REQUIRED IMPORTED_TARGET GLOBAL ${library})
    # glibc no longer needs the thread flags, and they would part us from our precompiled header.
    get_target_property(options PkgConfig::${name} INTERFACE_COMPILE_OPTIONS)
    if(options)
        list(REMOVE_ITEM options -pthread -D_REENTRANT)
        set_target_properties(PkgConfig::${name} PROPERTIES INTERFACE_COMPILE_OPTIONS "${options}")
    endif()
endforeach()
find_package(glm REQUIRED)
find_package(meshoptimizer REQUIRED)
find_package(Threads REQUIRED)
find_package(GTest REQUIRED)
