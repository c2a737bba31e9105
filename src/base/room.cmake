if(ANDROID)
  target_link_libraries(base PUBLIC log)
endif()
