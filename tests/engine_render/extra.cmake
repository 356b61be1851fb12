target_link_libraries(${test} PRIVATE PkgConfig::JPEG PkgConfig::PNG)
