# `cmake --install` and CPack. tools/package makes the Debian package and the archive.
#
# The component "game" is all that the Debian package holds; it depends on Debian's fonts. The archive and
# `cmake --install` add the component "fonts", so that they work wherever they are put.
set(share share/sixfold)

set_target_properties(sixfold PROPERTIES INSTALL_RPATH $ORIGIN/../lib/sixfold)
install(TARGETS sixfold DESTINATION bin COMPONENT game)
install(TARGETS ${module_targets} DESTINATION lib/sixfold COMPONENT game)
install(DIRECTORY Assets DESTINATION ${share} COMPONENT game PATTERN README.md EXCLUDE)
install(DIRECTORY ${made}/Assets DESTINATION ${share} COMPONENT game
        PATTERN *.png EXCLUDE  # they are packed
        PATTERN art.state EXCLUDE)
install(FILES packaging/sixfold.desktop DESTINATION share/applications COMPONENT game)
install(FILES ${made}/Assets/Sprites/UI/App_Icon.png DESTINATION share/icons/hicolor/512x512/apps RENAME sixfold.png
        COMPONENT game)
install(FILES packaging/NOTICES DESTINATION share/doc/sixfold COMPONENT game)

set(wenkai /usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai)
file(GLOB wenkai_bold ${wenkai}-Bold.ttf ${wenkai}-Medium.ttf)  # Debian 12 has the one, Debian 13 the other
install(FILES /usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc /usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc
              ${wenkai}-Regular.ttf ${wenkai_bold}
        DESTINATION ${share}/Assets/Fonts COMPONENT fonts)

# The licences of the fonts, and of the one library that is compiled in.
foreach(package fonts-noto-cjk fonts-lxgw-wenkai nlohmann-json3-dev)
  install(FILES /usr/share/doc/${package}/copyright DESTINATION share/doc/sixfold/licences RENAME ${package}
          COMPONENT game OPTIONAL)
endforeach()

set(SIXFOLD_CONTACT "The Sixfold team <contact@sixfold.example>" CACHE STRING "The maintainer that the package names")
set(CPACK_PACKAGE_CONTACT ${SIXFOLD_CONTACT})
set(CPACK_PACKAGE_DESCRIPTION_SUMMARY "A single-player role-playing game in Chinese")
set(CPACK_GENERATOR DEB TGZ)
set(CPACK_STRIP_FILES ON)
set(CPACK_PROJECT_CONFIG_FILE ${CMAKE_SOURCE_DIR}/packaging/PerGenerator.cmake)
set(CPACK_DEBIAN_FILE_NAME DEB-DEFAULT)
set(CPACK_DEBIAN_PACKAGE_SECTION games)
set(CPACK_DEBIAN_PACKAGE_DESCRIPTION "Gather humans, monsters and chaos beings, walk maps and fight turn-based battles.")
set(CPACK_DEBIAN_PACKAGE_SHLIBDEPS ON)
set(CPACK_DEBIAN_PACKAGE_DEPENDS "fonts-noto-cjk, fonts-lxgw-wenkai, ca-certificates")
set(CPACK_DEBIAN_PACKAGE_RECOMMENDS "libgl1")
include(CPack)
