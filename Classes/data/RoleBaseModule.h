#pragma once

#include <cstdint>
#include <string>

/// One role of the account.
struct RoleBaseModule {
    std::int64_t roleId = -1;
    std::string name;
    std::int8_t sex = 2;     // 1 man, 2 woman
    std::int8_t figure = 1;  // class: 1 merchant, 4 soldier
    std::int8_t kindC = 1;
    std::string message;  // left on the role's estates for visitors
};

/// Nothing fills the list of these.
struct GeneralsHireModule {};
