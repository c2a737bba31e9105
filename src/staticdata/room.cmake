# The tables' records are made from tables.txt at build time.
set(generated ${CMAKE_BINARY_DIR}/generated)
set(table_files Records.h Holders.inc Loaders.inc)
list(TRANSFORM table_files PREPEND ${generated}/staticdata/)
add_custom_command(OUTPUT ${table_files}
  COMMAND Python3::Interpreter ${folder}/generate.py ${generated}/staticdata
  DEPENDS ${folder}/generate.py ${folder}/schema.py ${folder}/tables.txt
  COMMENT "Generating the tables' records" VERBATIM)
target_sources(staticdata PRIVATE ${table_files})
target_include_directories(staticdata PUBLIC ${generated})
