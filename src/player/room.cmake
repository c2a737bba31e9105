# Each row of panels.def becomes panel/<Class>.h, by which others open that dialog, and a line of ui/dialogs.cpp.
set(generated ${CMAKE_BINARY_DIR}/generated)
set(ui ${CMAKE_SOURCE_DIR}/src/ui)
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${folder}/panels.def ${folder}/panels.py)
file(GLOB_RECURSE headers CONFIGURE_DEPENDS ${ui}/*.h)
execute_process(COMMAND ${Python3_EXECUTABLE} ${folder}/panels.py ${folder}/panels.def ${ui} ${generated}
  COMMAND_ERROR_IS_FATAL ANY)
