# One test program for each folder of tests/, and one program of measurements. tests/support/ is for all of them.
# ./play builds none of them: a machine that only plays lacks the libraries.
enable_testing()

# Saves for the journeys (tests/support/PlayedSave.h). Playing takes seconds, so they are not made again for every
# change of the code: a save from an older game has to load anyway. The sanitizers' build uses those of the normal one.
set_source_files_properties(tests/support/PlayedSave.cpp PROPERTIES COMPILE_DEFINITIONS
                            SIXFOLD_PLAYED_SAVES="${made}/saves")
if(NOT SIXFOLD_SANITIZE)
  set(stages Early Middle Late)
  set(levels 6 35 100)
  foreach(stage level IN ZIP_LISTS stages levels)
    add_custom_command(OUTPUT ${made}/saves/${stage}/save.json DEPENDS ${made}/levels.stamp
                       COMMAND pace --save-at ${level} ${made}/saves/${stage} COMMENT "Playing to level ${level}")
    list(APPEND saves ${made}/saves/${stage}/save.json)
  endforeach()
endif()
add_custom_target(played_saves DEPENDS ${saves})
add_dependencies(played_saves assets)

file(GLOB_RECURSE test_sources CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR} tests/*.cpp)
set(folders ${test_sources})
list(TRANSFORM folders REPLACE "^tests/([^/]+)/.*" "\\1")
list(REMOVE_DUPLICATES folders)

# The measurements follow the journeys' routes to every panel.
set(routes tests/journeys/restless/Routes.cpp tests/journeys/restless/Sight.cpp)
list(REMOVE_ITEM test_sources ${routes})
add_library(routes OBJECT ${routes})
target_link_libraries(routes support)

foreach(folder IN LISTS folders)
  set(own ${test_sources})
  list(FILTER own INCLUDE REGEX "^tests/${folder}/")
  if(folder STREQUAL support)
    list(REMOVE_ITEM own tests/support/Main.cpp)
    file(GLOB player CONFIGURE_DEPENDS tools/player/*.cpp)  # the simulated player
    add_library(support OBJECT ${own} ${player})
    add_library(test_main OBJECT tests/support/Main.cpp)
    target_include_directories(support PUBLIC tests tools)
    target_link_libraries(support game)
    continue()
  endif()

  set(program test_${folder})
  add_executable(${program} ${own})
  if(folder STREQUAL bench)
    target_link_libraries(${program} game support routes benchmark gtest)  # as the game itself is linked
    continue()
  endif()
  target_link_libraries(${program} game_library support test_main gmock gtest)

  # Each folder's tests run in several processes, so that one long folder does not keep the others waiting.
  set(parts 4)
  if(folder STREQUAL journeys)
    set(parts 12)
  endif()
  foreach(part RANGE 1 ${parts})
    math(EXPR index "${part} - 1")
    add_test(NAME ${folder}.${part} COMMAND ${program} --gtest_brief=1 WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
    set_tests_properties(${folder}.${part} PROPERTIES ENVIRONMENT "GTEST_TOTAL_SHARDS=${parts};GTEST_SHARD_INDEX=${index}"
                         LABELS ${folder} TIMEOUT 600)
  endforeach()
endforeach()
# The sanitizers' build makes no assets, so it tests the normal build's tools.
cmake_path(GET made PARENT_PATH tools_folder)
set_source_files_properties(tests/art/PackPicturesTest.cpp PROPERTIES COMPILE_DEFINITIONS
                            SIXFOLD_PACK_PICTURES="${tools_folder}/pack_pictures")
set_source_files_properties(tests/art/MakeSoundsTest.cpp PROPERTIES COMPILE_DEFINITIONS
                            SIXFOLD_CHECK_SOUNDS="${tools_folder}/make_sounds --check ${made}")
target_link_libraries(test_journeys routes)
add_dependencies(test_journeys played_saves)
add_dependencies(test_bench played_saves)
