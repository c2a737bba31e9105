file(GLOB sound_sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_LIST_DIR}/*.py)
set(sounds_stamp ${CMAKE_BINARY_DIR}/content/sounds.stamp)
add_custom_command(OUTPUT ${sounds_stamp}
  COMMAND ${Python3_EXECUTABLE} -B ${CMAKE_CURRENT_LIST_DIR}/build.py ${ASSETS_DIR}/audio
  COMMAND ${CMAKE_COMMAND} -E touch ${sounds_stamp}
  DEPENDS ${sound_sources}
  COMMENT "Sounds" VERBATIM)
list(APPEND ASSET_OUTPUTS ${sounds_stamp})
