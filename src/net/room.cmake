# The message records and their codec are made from messages.txt at build time.
set(generated ${CMAKE_BINARY_DIR}/generated)
set(files Messages.h Handlers.h MessageFields.h Dispatch.cpp)
foreach(part RANGE 5)  # compiled side by side
  list(APPEND files Codec${part}.cpp)
endforeach()
list(TRANSFORM files PREPEND ${generated}/net/)
add_custom_command(OUTPUT ${files}
  COMMAND Python3::Interpreter ${folder}/generate.py ${folder}/messages.txt ${generated}/net
  DEPENDS ${folder}/generate.py ${folder}/messages.txt
  COMMENT "Generating the message records" VERBATIM)
target_sources(net PRIVATE ${files})
target_include_directories(net PUBLIC ${generated})
