target_compile_definitions(${test} PRIVATE LAYOUTS_FOLDER="${CMAKE_SOURCE_DIR}/resources/layouts"
                                           UPDATES_FOLDER="${CMAKE_BINARY_DIR}/updates")
