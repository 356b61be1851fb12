target_sources(${test} PRIVATE service/Session.cpp service/Replies.cpp  # a player who is logged in
                               net/Clock.cpp)                           # and waits half a minute in no time
target_link_libraries(${test} PRIVATE loopback)
add_dependencies(${test} resources)
