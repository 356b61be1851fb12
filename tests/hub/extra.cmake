target_sources(${test} PRIVATE service/Session.cpp service/Replies.cpp)  # a player who is logged in
target_link_libraries(${test} PRIVATE loopback)
add_dependencies(${test} resources)
