# The pages that the start screen's policy buttons open; the local server's gate serves them.
file(GLOB pages CONFIGURE_DEPENDS ${CMAKE_CURRENT_LIST_DIR}/*.html)
set(pages_stamp ${CMAKE_BINARY_DIR}/content/pages.stamp)
add_custom_command(OUTPUT ${pages_stamp}
  COMMAND ${CMAKE_COMMAND} -E make_directory ${ASSETS_DIR}/pages ${CMAKE_BINARY_DIR}/content
  COMMAND ${CMAKE_COMMAND} -E copy_if_different ${pages} ${ASSETS_DIR}/pages
  COMMAND ${CMAKE_COMMAND} -E touch ${pages_stamp}
  DEPENDS ${pages}
  COMMENT "Policy pages" VERBATIM)
list(APPEND ASSET_OUTPUTS ${pages_stamp})
