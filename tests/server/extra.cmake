set(label threads)
target_link_libraries(${test} PRIVATE PkgConfig::CRYPTO)
