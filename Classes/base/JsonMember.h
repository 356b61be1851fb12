#pragma once

#include <rapidjson/document.h>

#include <optional>
#include <string>
#include <string_view>

/// Null when the text is no JSON. However deep it is nested, it takes no stack.
inline rapidjson::Document parseJson(std::string_view text) {
    rapidjson::Document document;
    document.Parse<rapidjson::kParseIterativeFlag>(text.data(), text.size());
    return document;
}

// Members of JSON objects from outside. One that is missing, or of another type than wanted, reads as nothing.

inline const rapidjson::Value* jsonMember(const rapidjson::Value& object, const char* name) {
    if (!object.IsObject()) return nullptr;
    const auto found = object.FindMember(name);
    return found == object.MemberEnd() ? nullptr : &found->value;
}

inline std::optional<std::string> jsonText(const rapidjson::Value& object, const char* name) {
    const rapidjson::Value* member = jsonMember(object, name);
    if (!member || !member->IsString()) return {};
    return std::string(member->GetString(), member->GetStringLength());
}

/// An empty list when there is none.
inline rapidjson::Value::ConstArray jsonList(const rapidjson::Value& object, const char* name) {
    static const rapidjson::Value kNone(rapidjson::kArrayType);
    const rapidjson::Value* member = jsonMember(object, name);
    return (member && member->IsArray() ? *member : kNone).GetArray();
}
