target_link_libraries(${test} PRIVATE PkgConfig::CRYPTO)
target_compile_definitions(${test} PRIVATE SOURCE_FOLDER="${CMAKE_SOURCE_DIR}" BUILD_FOLDER="${CMAKE_BINARY_DIR}")
add_dependencies(${test} quelta gameserver)
