target_link_libraries(${test} PRIVATE loopback PkgConfig::ZIP)
target_sources(${test} PRIVATE ${CMAKE_SOURCE_DIR}/tests/net/Clock.cpp)  # half a minute of silence takes no time
add_dependencies(${test} resources)  # the server's rules are made with them
