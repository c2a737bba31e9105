# The map's pictures: the country first, then a command for each row of tiles, so that all cores help.
set(map_tiles ${Python3_EXECUTABLE} ${CMAKE_CURRENT_LIST_DIR}/tiles.py)
set(map_country ${CMAKE_BINARY_DIR}/content/map)
file(GLOB map_sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_LIST_DIR}/*.py ${CMAKE_CURRENT_LIST_DIR}/*.txt ${CMAKE_CURRENT_LIST_DIR}/*.json)
list(FILTER map_sources EXCLUDE REGEX "/test_")
list(APPEND map_sources ${CMAKE_CURRENT_LIST_DIR}/../tables/places.py ${CMAKE_CURRENT_LIST_DIR}/../tables/places.tsv
  ${CMAKE_CURRENT_LIST_DIR}/../art/kit.py ${CMAKE_CURRENT_LIST_DIR}/../art/land.py)
add_custom_command(OUTPUT ${map_country}.stamp
  COMMAND ${map_tiles} country ${map_country}
  COMMAND ${CMAKE_COMMAND} -E touch ${map_country}.stamp
  DEPENDS ${map_sources}
  COMMENT "Map: the country" VERBATIM)
set(map_parts far)
foreach(row RANGE 19)
  list(APPEND map_parts ${row})
endforeach()
foreach(part ${map_parts})
  set(stamp ${map_country}_${part}.stamp)
  add_custom_command(OUTPUT ${stamp}
    COMMAND ${map_tiles} ${part} ${map_country} ${ASSETS_DIR}/pic/map
    COMMAND ${CMAKE_COMMAND} -E touch ${stamp}
    DEPENDS ${map_country}.stamp
    COMMENT "Map: ${part}" VERBATIM)
  list(APPEND ASSET_OUTPUTS ${stamp})
endforeach()
add_test(NAME content_map COMMAND ${Python3_EXECUTABLE} ${CMAKE_CURRENT_LIST_DIR}/test_map.py)
