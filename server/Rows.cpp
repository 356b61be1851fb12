/*
 * Finds the row of a command among the tables of all handler groups, and checks a body's length
 * against it.
 */
#include <map>

#include "server/Call.h"

namespace loopback {

const Row* findRow(int command) {
    // Built once, at the first call. If two tables name the same command, emplace() keeps the
    // earlier one.
    static const auto all = [] {
        std::map<int, Row> found;
        for (const auto rows : {loginRows(), loadRows(), battleRows(), generalRows(), propRows(), streetRows(),
                                arenaRows(), shopRows(), socialRows(), rewardRows()})
            for (const Row& row : rows) found.emplace(row.command, row);
        return found;
    }();
    const auto it = all.find(command);
    return it == all.end() ? nullptr : &it->second;
}

bool fits(const Row& row, std::span<const std::uint8_t> body) {
    const auto size = static_cast<int>(body.size());
    if (!row.itemSize) return size == row.size;
    if (size < row.size) return false;
    int count = body[std::size_t(row.countAt)];
    // A street report without a gift sends an empty item all the same.
    if (row.command == 3114 && count == 0) count = 1;
    // With size 10, items of 4 bytes and a count of 3, the body must have exactly 22 bytes.
    return size == row.size + row.itemSize * count;
}

}  // namespace loopback
