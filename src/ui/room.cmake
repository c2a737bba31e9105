target_sources(ui PRIVATE ${CMAKE_BINARY_DIR}/generated/ui/dialogs.cpp)  # by player/room.cmake
