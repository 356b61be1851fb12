#pragma once

#include <dlfcn.h>

/// A function that this program defines is found before that of a library. This is the library's.
template <auto hiding>
auto hidden() {
    static const auto function = [] {
        Dl_info symbol;
        dladdr(reinterpret_cast<void*>(hiding), &symbol);
        return reinterpret_cast<decltype(hiding)>(dlsym(RTLD_NEXT, symbol.dli_sname));
    }();
    return function;
}
