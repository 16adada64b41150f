# Pictures, sounds, videos and levels are made from their sources into ${made}/Assets, again only when those changed.
if(SIXFOLD_SANITIZE)
  set(made ${CMAKE_SOURCE_DIR}/build/made)  # ./test makes them first
  add_custom_target(assets)
  return()
endif()
set(made ${CMAKE_BINARY_DIR}/made)
set(stamps)

file(GLOB_RECURSE drawings CONFIGURE_DEPENDS art/*.svg)
if(drawings)
  add_custom_command(OUTPUT ${made}/art.stamp DEPENDS tools/make_art tools/art_strokes.py ${drawings}
                     COMMAND ${CMAKE_SOURCE_DIR}/tools/make_art ${made}
                     COMMAND ${CMAKE_COMMAND} -E touch ${made}/art.stamp COMMENT "Drawing the pictures")
  # Not linked with the whole game, so that it runs while the game is still being compiled.
  add_executable(pack_pictures tools/pack_pictures.cpp src/engine/draw/Bitmap.cpp src/engine/draw/PixelMemory.cpp
                 src/engine/draw/PixelPool.cpp src/engine/platform/Gzip.cpp)
  target_link_libraries(pack_pictures ${LIBRARIES_LINK_LIBRARIES} Threads::Threads)
  add_custom_command(OUTPUT ${made}/packed.stamp DEPENDS pack_pictures ${made}/art.stamp
                     COMMAND pack_pictures ${made}
                     COMMAND ${CMAKE_COMMAND} -E touch ${made}/packed.stamp COMMENT "Packing the pictures")
  list(APPEND stamps ${made}/art.stamp ${made}/packed.stamp)
endif()

if(EXISTS ${CMAKE_SOURCE_DIR}/tools/make_sounds.cpp)
  pkg_check_modules(VORBIS REQUIRED vorbisenc vorbisfile vorbis ogg)
  file(GLOB sounds CONFIGURE_DEPENDS tools/sounds/*.cpp)
  add_executable(make_sounds tools/make_sounds.cpp ${sounds})
  target_link_libraries(make_sounds ${VORBIS_LINK_LIBRARIES} Threads::Threads)
  add_custom_command(OUTPUT ${made}/sounds.stamp DEPENDS make_sounds
                     COMMAND make_sounds ${made}
                     COMMAND ${CMAKE_COMMAND} -E touch ${made}/sounds.stamp COMMENT "Making the sounds")
  list(APPEND stamps ${made}/sounds.stamp)
endif()

file(GLOB_RECURSE recipes CONFIGURE_DEPENDS
     tools/videos/*.py Assets/Configs/SkillConfigs/*.json Assets/Configs/CharacterConfigs/*.json)
add_custom_command(OUTPUT ${made}/videos.stamp DEPENDS tools/make_videos ${recipes} ${made}/art.stamp
                           ${made}/sounds.stamp
                   COMMAND ${CMAKE_SOURCE_DIR}/tools/make_videos ${made}
                   COMMAND ${CMAKE_COMMAND} -E touch ${made}/videos.stamp COMMENT "Making the videos")
list(APPEND stamps ${made}/videos.stamp)

file(GLOB_RECURSE plans CONFIGURE_DEPENDS levels/*.toml Assets/Configs/CharacterConfigs/*.json)
add_custom_command(OUTPUT ${made}/levels.stamp DEPENDS tools/make_levels ${plans}
                   COMMAND ${CMAKE_SOURCE_DIR}/tools/make_levels ${made}
                   COMMAND ${CMAKE_COMMAND} -E touch ${made}/levels.stamp COMMENT "Making the levels")
list(APPEND stamps ${made}/levels.stamp)

add_custom_command(OUTPUT ${made}/ladders.stamp DEPENDS tools/make_ladders levels/ladders.toml
                   COMMAND ${CMAKE_SOURCE_DIR}/tools/make_ladders ${made}
                   COMMAND ${CMAKE_COMMAND} -E touch ${made}/ladders.stamp COMMENT "Making the arenas' ladders")
list(APPEND stamps ${made}/ladders.stamp)

add_custom_target(assets ALL DEPENDS ${stamps})
