#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/Format.h"
#include "game/GameRecords.h"

namespace tinyxml2 {
class XMLDocument;
class XMLElement;
}  // namespace tinyxml2

/// One element of a table. What isn't there reads as empty: "", 0, false, an element without children.
///
///     for (XmlRow item : row) total += item.number("rewardCnt");  // all children, whatever their names
class XmlRow {
public:
    XmlRow(const tinyxml2::XMLElement* element = nullptr) : element_(element) {}
    explicit operator bool() const { return element_ != nullptr; }

    std::string name() const;
    /// The text inside the element.
    std::string text() const;

    // --- Attributes ---

    bool has(const char* attribute) const { return raw(attribute) != nullptr; }
    std::string text(const char* attribute) const;
    /// Up to the first character that isn't a decimal digit: "12abc" is 12, "0x10" is 0.
    int number(const char* attribute) const;
    float decimal(const char* attribute) const;
    /// A number other than 0, or exactly "true".
    bool flag(const char* attribute) const;
    /// The value of the attribute that stands first.
    std::string firstAttribute() const;

    // --- Neighbours; without a name the nearest one, whatever it is called ---

    XmlRow child(const char* name = nullptr) const;
    XmlRow next(const char* name = nullptr) const;

    class Iterator;
    Iterator begin() const;
    Iterator end() const;

private:
    const char* raw(const char* attribute) const;

    const tinyxml2::XMLElement* element_;
};

class XmlRow::Iterator {
public:
    explicit Iterator(XmlRow row) : row_(row) {}
    XmlRow operator*() const { return row_; }
    Iterator& operator++() {
        row_ = row_.next();
        return *this;
    }
    bool operator!=(const Iterator& other) const { return row_.element_ != other.row_.element_; }

private:
    XmlRow row_;
};
inline XmlRow::Iterator XmlRow::begin() const { return Iterator(child()); }
inline XmlRow::Iterator XmlRow::end() const { return Iterator(XmlRow()); }

/// Base of everything that reads an XML table from the resources.
///
/// A reader loads its table when it is made and answers look-ups from then on; the game shares one of each. A missing
/// or broken file leaves it empty. Rows handed out by pointer live as long as the reader.
class XmlUtils {
public:
    XmlUtils();
    virtual ~XmlUtils();

    /// Loads the table anew, for readers that can.
    virtual bool reloadXml() { return true; }

    /// Loads a file, whose rows are the children of `root` then. False when it is missing, broken or empty.
    bool initConfigFile(const std::string& fileName);
    /// The same with a text that is at hand.
    bool parseXml(std::string_view xml);
    void deleDocXml();
    XmlRow root() const { return root_; }

    /// Appends one item for every child of the element.
    static void initRewardData(XmlRow element, std::vector<AchievementReward::VecData>* items);
    /// "08:30" is hour 8 and "seconds" 30: what stands before and behind the colon.
    static int parseHour(const std::string& time);
    static int parseSeconds(const std::string& time);

protected:
    /// The one reader that the whole game uses; made on the first call.
    template <class Reader>
    static Reader* shared() {
        static Reader instance;
        return &instance;
    }
    /// Loads a file, hands its rows over one by one and frees it. False when it couldn't be loaded.
    template <class Read>
    bool readRows(const std::string& fileName, Read read) {
        const bool loaded = initConfigFile(fileName);
        for (XmlRow row : root_) read(row);
        deleDocXml();
        return loaded;
    }
    /// Hands over the children named by the format with 1, 2, 3 ... up to the first missing one.
    template <class Read>
    static void eachNumbered(XmlRow parent, const char* format, Read read) {
        for (int i = 1; XmlRow row = parent.child(strFormat(format, i).c_str()); ++i) read(row);
    }

private:
    std::unique_ptr<tinyxml2::XMLDocument> doc_;
    XmlRow root_;
};

/// The first row whose member has that value, or null.
template <class Rows, class Row, class Field, class Value>
auto findRow(Rows& rows, Field Row::* member, const Value& value) -> decltype(&*rows.begin()) {
    for (auto& row : rows) {
        if (row.*member == value) return &row;
    }
    return nullptr;
}

/// What a map holds under the key, or null.
template <class Map>
auto findKey(Map& map, const typename Map::key_type& key) -> decltype(&map.begin()->second) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}
