target_compile_definitions(${test} PRIVATE SOURCE_DIR="${CMAKE_SOURCE_DIR}")
target_link_libraries(${test} PRIVATE PkgConfig::TINYXML2)
