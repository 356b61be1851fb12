/*
 * Parses a table into a document that the reader owns and lets XmlRow walk over it. A row is a
 * bare pointer into that document, so it is valid only until deleDocXml or the next load, and
 * readers must copy what they keep while readRows runs. An absent element is a null pointer that
 * the accessors turn into empty values, so calls can be chained without checks.
 */
#include "tool/XmlUtils.h"

#include <cstdlib>
#include <string_view>

#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include "tinyxml2.h"

namespace {
// A std::string must not be made from a null pointer, which tinyxml2 returns for missing text.
std::string orEmpty(const char* text) { return text ? text : ""; }
}  // namespace

const char* XmlRow::raw(const char* attribute) const { return element_ ? element_->Attribute(attribute) : nullptr; }

std::string XmlRow::name() const { return element_ ? element_->Name() : ""; }

std::string XmlRow::text() const { return element_ ? orEmpty(element_->GetText()) : ""; }

std::string XmlRow::text(const char* attribute) const { return orEmpty(raw(attribute)); }

int XmlRow::number(const char* attribute) const {
    const char* value = raw(attribute);
    return value ? std::atoi(value) : 0;
}

float XmlRow::decimal(const char* attribute) const {
    const char* value = raw(attribute);
    return value ? std::strtof(value, nullptr) : 0;
}

bool XmlRow::flag(const char* attribute) const {
    // has() must come before the comparison, since a string_view can't be made from null either.
    return number(attribute) != 0 || (has(attribute) && std::string_view(raw(attribute)) == "true");
}

std::string XmlRow::firstAttribute() const {
    return element_ && element_->FirstAttribute() ? element_->FirstAttribute()->Value() : "";
}

XmlRow XmlRow::child(const char* name) const { return element_ ? element_->FirstChildElement(name) : nullptr; }

XmlRow XmlRow::next(const char* name) const { return element_ ? element_->NextSiblingElement(name) : nullptr; }

XmlUtils::XmlUtils() = default;
XmlUtils::~XmlUtils() = default;

bool XmlUtils::initConfigFile(const std::string& fileName) {
    // Dropping the old table first means that a failed load leaves no rows of it behind.
    deleDocXml();
    const std::vector<std::uint8_t> data = engine::Files::instance().readData(fileName);
    if (data.empty()) {
        engine::log("Error: not found file:%s", fileName.c_str());
        return false;
    }
    return parseXml({reinterpret_cast<const char*>(data.data()), data.size()});
}

bool XmlUtils::parseXml(std::string_view xml) {
    deleDocXml();
    auto doc = std::make_unique<tinyxml2::XMLDocument>();
    if (doc->Parse(xml.data(), xml.size()) != tinyxml2::XML_SUCCESS) return false;
    root_ = doc->RootElement();
    // Moving the pointer leaves the document where it is, so root_ stays valid.
    doc_ = std::move(doc);
    return static_cast<bool>(root_);
}

void XmlUtils::deleDocXml() {
    // root_ points into the document and would dangle if it outlived it.
    root_ = {};
    doc_.reset();
}

void XmlUtils::initRewardData(XmlRow element, std::vector<AchievementReward::VecData>* items) {
    for (XmlRow item : element) {
        items->push_back({.type = static_cast<std::int8_t>(item.number("rewardType")),
                          .code = item.number("rewardCode"),
                          .count = item.number("rewardCnt")});
    }
}

int XmlUtils::parseHour(const std::string& time) { return std::atoi(time.c_str()); }

int XmlUtils::parseSeconds(const std::string& time) {
    const auto colon = time.find(':');
    // For "08:30" the colon is at 2 and reading starts at 3, which gives 30.
    return colon == std::string::npos ? 0 : std::atoi(time.c_str() + colon + 1);
}
