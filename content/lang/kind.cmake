file(GLOB lang_sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_LIST_DIR}/*.txt)
set(lang_stamp ${CMAKE_BINARY_DIR}/content/lang.stamp)
add_custom_command(OUTPUT ${lang_stamp}
  COMMAND ${Python3_EXECUTABLE} ${CMAKE_CURRENT_LIST_DIR}/build.py ${ASSETS_DIR}/static_data/lang/cn
  COMMAND ${CMAKE_COMMAND} -E make_directory ${CMAKE_BINARY_DIR}/content
  COMMAND ${CMAKE_COMMAND} -E touch ${lang_stamp}
  DEPENDS ${lang_sources} ${CMAKE_CURRENT_LIST_DIR}/build.py
  COMMENT "Language texts" VERBATIM)
list(APPEND ASSET_OUTPUTS ${lang_stamp})
