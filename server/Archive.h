/*
 * Turns values into JSON and back, choosing the way by type at compile time: numbers, booleans and
 * texts directly, maps as objects, lists as arrays. Other types need a free function
 * fields(archive, value), which names their members once for JsonWriter and JsonReader alike.
 * These call toJson or fromJson for each member, so nested values work the same way.
 */
#pragma once

#include <json/json.h>

#include <type_traits>

#include "server/Role.h"

/// Values as readable JSON and back. What a text lacks keeps its value, so files of an older version still load.

namespace loopback {

// Declared ahead because the writer and reader call these two, which in turn use the writer and
// reader.
template <class T>
Json::Value toJson(const T& value);
template <class T>
void fromJson(const Json::Value& from, T& value);

struct JsonWriter {
    Json::Value& to;
    template <class T>
    void operator()(const char* name, const T& value) {
        to[name] = toJson(value);
    }
};
struct JsonReader {
    const Json::Value& from;
    template <class T>
    void operator()(const char* name, T& value) {
        if (from.isMember(name)) fromJson(from[name], value);
    }
};

template <class T>
concept Map = requires { typename T::mapped_type; };
// A string has begin() too and would be stored letter by letter. Maps also fit this concept, so
// the branches below test Map first.
template <class T>
concept List = !std::is_same_v<T, std::string> && requires(T list) { list.begin(); };

// JSON names are text, so a number key is stored as "12" and comes back as 12. stoull throws on a
// name that isn't a number.
template <class Key>
Key keyOf(const std::string& text) {
    if constexpr (std::is_same_v<Key, std::string>)
        return text;
    else
        return static_cast<Key>(std::stoull(text));
}

template <class T>
Json::Value toJson(const T& value) {
    // bool counts as unsigned in C++, so it must be caught before the next branch, or true would
    // be stored as 1.
    if constexpr (std::is_same_v<T, bool> || std::is_floating_point_v<T> || std::is_same_v<T, std::string>) {
        return value;
    } else if constexpr (std::is_unsigned_v<T>) {
        return Json::UInt64(value);
    } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
        return Json::Int64(value);
    } else if constexpr (Map<T>) {
        Json::Value found(Json::objectValue);
        for (const auto& [key, entry] : value) {
            if constexpr (std::is_same_v<std::decay_t<decltype(key)>, std::string>)
                found[key] = toJson(entry);
            else
                found[std::to_string(key)] = toJson(entry);
        }
        return found;
    } else if constexpr (List<T>) {
        Json::Value found(Json::arrayValue);
        for (const auto& entry : value) found.append(toJson(entry));
        return found;
    } else {
        Json::Value found(Json::objectValue);
        JsonWriter writer{found};
        // fields takes a changeable value because the reader fills it. The writer takes its values
        // as const, so nothing is changed through this cast.
        fields(writer, const_cast<T&>(value));
        return found;
    }
}

template <class T>
void fromJson(const Json::Value& from, T& value) {
    if constexpr (std::is_same_v<T, bool>) {
        value = from.asBool();
    } else if constexpr (std::is_same_v<T, std::string>) {
        value = from.asString();
    } else if constexpr (std::is_floating_point_v<T>) {
        value = static_cast<T>(from.asDouble());
    } else if constexpr (std::is_unsigned_v<T>) {
        value = static_cast<T>(from.asUInt64());
    } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
        value = static_cast<T>(from.asInt64());
    } else if constexpr (Map<T>) {
        value.clear();
        for (const auto& name : from.getMemberNames()) fromJson(from[name], value[keyOf<typename T::key_type>(name)]);
    } else if constexpr (requires { std::tuple_size<T>::value; }) {
        // A fixed array can't be cleared or grown, so this branch stands before List. The shorter
        // length counts: 5 entries for an array of 8 fill the first five, and the last three keep
        // their values.
        for (Json::ArrayIndex i = 0; i < value.size() && i < from.size(); ++i) fromJson(from[i], value[i]);
    } else if constexpr (List<T>) {
        value.clear();
        for (const auto& entry : from) {
            // New for each entry, so what an entry lacks gets its default and not the value of the
            // entry before.
            typename T::value_type one{};
            fromJson(entry, one);
            // This form of insert works for vectors and sets alike; a set takes the position as a
            // hint.
            value.insert(value.end(), std::move(one));
        }
    } else {
        JsonReader reader{from};
        fields(reader, value);
    }
}

}  // namespace loopback
