# One command for each file in sheets/, so that a change draws little anew and all cores help.
file(GLOB art_sheets CONFIGURE_DEPENDS ${CMAKE_CURRENT_LIST_DIR}/sheets/*.py)
set(art_build ${CMAKE_CURRENT_LIST_DIR}/build.py)
file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/content)
foreach(sheet ${art_sheets})
  get_filename_component(name ${sheet} NAME_WE)
  set(stamp ${CMAKE_BINARY_DIR}/content/art_${name}.stamp)
  add_custom_command(OUTPUT ${stamp}
    COMMAND ${Python3_EXECUTABLE} ${art_build} ${name} ${ASSETS_DIR} ${stamp}.d ${stamp}
    DEPENDS ${sheet} ${art_build}
    DEPFILE ${stamp}.d
    COMMENT "Pictures: ${name}" VERBATIM)
  list(APPEND ASSET_OUTPUTS ${stamp})
  list(APPEND art_stamps ${stamp})
endforeach()

# Every frame on a few pages, for looking at them beside each other.
add_custom_target(contact
  COMMAND ${Python3_EXECUTABLE} ${art_build} contact ${ASSETS_DIR} ${CMAKE_BINARY_DIR}/contact
  DEPENDS ${art_stamps} COMMENT "Contact sheets in ${CMAKE_BINARY_DIR}/contact" VERBATIM)
add_test(NAME content_art COMMAND ${Python3_EXECUTABLE} ${CMAKE_CURRENT_LIST_DIR}/test_art.py)
