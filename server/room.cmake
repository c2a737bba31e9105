# What the server remembers becomes records at build time, and rules/<Area>.cpp is called by its name.
set(generated ${CMAKE_BINARY_DIR}/generated)
set(net_folder ${CMAKE_SOURCE_DIR}/src/net)
file(GLOB schemas CONFIGURE_DEPENDS ${folder}/rules/*.txt)
list(TRANSFORM schemas REPLACE ".*/(.*)\\.txt" "${generated}/server/records/\\1.h" OUTPUT_VARIABLE records)
add_custom_command(OUTPUT ${generated}/server/State.h ${generated}/server/StateFields.h ${generated}/server/State.cpp ${records}
  COMMAND Python3::Interpreter ${net_folder}/generate.py ${net_folder}/messages.txt ${generated}/server ${folder}/state.txt ${schemas}
  DEPENDS ${net_folder}/generate.py ${net_folder}/messages.txt ${folder}/state.txt ${schemas} ${folder}/WorldFormats.h
  COMMENT "Generating the server's records" VERBATIM)

set(tables ${CMAKE_SOURCE_DIR}/content/tables)
add_custom_command(OUTPUT ${generated}/server/Promises.h
  COMMAND Python3::Interpreter ${tables}/promises.py ${generated}/server/Promises.h
  DEPENDS ${tables}/promises.py ${tables}/promises.txt
  COMMENT "Writing down what the rule pages promise")

file(GLOB areas CONFIGURE_DEPENDS ${folder}/rules/*.cpp)
set(declarations "")
set(calls "")
foreach(area ${areas})
  get_filename_component(area ${area} NAME_WE)
  string(APPEND declarations "void add${area}Rules(Rules& rules);\n")
  string(APPEND calls "    add${area}Rules(*this);\n")
endforeach()
file(CONFIGURE OUTPUT ${generated}/server/AllRules.cpp
  CONTENT "#include \"server/Rules.h\"\n\n@declarations@\nRules::Rules() {\n@calls@}\n" @ONLY)

target_sources(server PRIVATE ${generated}/server/Promises.h ${generated}/server/State.h ${generated}/server/State.cpp ${generated}/server/AllRules.cpp)
