file(GLOB table_sources CONFIGURE_DEPENDS
  ${CMAKE_CURRENT_LIST_DIR}/*.py ${CMAKE_CURRENT_LIST_DIR}/*.tsv ${CMAKE_CURRENT_LIST_DIR}/*.txt
  ${CMAKE_CURRENT_LIST_DIR}/../lang/*.txt ${CMAKE_CURRENT_LIST_DIR}/../art/sheets/*.py)  # the buttons that texts name
set(tables_stamp ${CMAKE_BINARY_DIR}/content/tables.stamp)
add_custom_command(OUTPUT ${tables_stamp}
  COMMAND ${Python3_EXECUTABLE} ${CMAKE_CURRENT_LIST_DIR}/build.py ${ASSETS_DIR}/static_data
  COMMAND ${CMAKE_COMMAND} -E make_directory ${CMAKE_BINARY_DIR}/content
  COMMAND ${CMAKE_COMMAND} -E touch ${tables_stamp}
  DEPENDS ${table_sources} ${CMAKE_SOURCE_DIR}/src/staticdata/tables.txt ${CMAKE_SOURCE_DIR}/src/staticdata/schema.py
  COMMENT "Game tables" VERBATIM)
list(APPEND ASSET_OUTPUTS ${tables_stamp})
add_test(NAME content_tables COMMAND ${Python3_EXECUTABLE} ${CMAKE_CURRENT_LIST_DIR}/test_check.py)
