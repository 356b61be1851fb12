target_compile_definitions(${test} PRIVATE LAYOUTS_FOLDER="${CMAKE_SOURCE_DIR}/resources/layouts")
