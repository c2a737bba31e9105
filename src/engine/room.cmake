# Not by pkg-config: Debian 13's names Kerberos in a way that CMake understands differently at its second run, which
# would build everything anew.
find_package(CURL REQUIRED)
target_link_libraries(engine PUBLIC CURL::libcurl)
target_link_libraries(engine PUBLIC GLESv2)  # a phone's toolchain has it without a pkg-config file
