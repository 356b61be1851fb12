# The built package is read as the game reads it.
target_compile_definitions(${test} PRIVATE PACKAGE="${CMAKE_BINARY_DIR}/package/")
