# Texts and result codes get their names at build time: text/<Group>.h and foundation/Errors.h.
# Every room above this one waits for them. A header is rewritten only when it changed.
set(generated ${CMAKE_BINARY_DIR}/generated)
set(lang ${CMAKE_SOURCE_DIR}/content/lang)
set(errors ${CMAKE_SOURCE_DIR}/content/tables/errors.tsv)
file(GLOB groups CONFIGURE_DEPENDS ${lang}/*.txt)
list(TRANSFORM groups REPLACE "^.*/([^/]+)\\.txt$" "${generated}/text/\\1.h" OUTPUT_VARIABLE headers)
add_custom_command(OUTPUT ${generated}/names.stamp
  BYPRODUCTS ${headers} ${generated}/foundation/TextGroups.h ${generated}/foundation/Errors.h
  COMMAND Python3::Interpreter ${folder}/names.py ${lang} ${errors} ${generated}
  COMMAND ${CMAKE_COMMAND} -E touch ${generated}/names.stamp
  DEPENDS ${folder}/names.py ${lang}/build.py ${groups} ${errors}
  COMMENT "Naming texts and result codes" VERBATIM)
target_sources(foundation PRIVATE ${generated}/names.stamp)
target_include_directories(foundation PUBLIC ${generated})
