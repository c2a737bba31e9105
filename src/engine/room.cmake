# The clock and the log are the two things of the foundation that the engine uses.
target_link_libraries(engine PUBLIC foundation)
