target_link_libraries(${test} PRIVATE loopback)
add_dependencies(${test} resources)  # the server's rules are made with them
