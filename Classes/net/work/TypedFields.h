#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <type_traits>
#include <vector>

#include "base/MemWR.h"
#include "game/GameRecords.h"

/// A value that writes and reads itself, so that a record can be declared as a row of fields:
///     MData::mwrite(&buffer, &level, &name, nullptr);
class MData {
public:
    virtual void getData(MemWR* out) = 0;
    /// Keeps its value when too few bytes remain.
    virtual void setData(MemWR* in) = 0;
    virtual int getLen() = 0;

    /// The fields end with a null pointer.
    template <class... Fields>
    static void mwrite(MemWR* out, Fields... fields) {
        writeAll(out, {static_cast<MData*>(fields)...});
    }
    template <class... Fields>
    static void mread(MemWR* in, Fields... fields) {
        readAll(in, {static_cast<MData*>(fields)...});
    }

private:
    static void writeAll(MemWR* out, std::initializer_list<MData*> fields);
    static void readAll(MemWR* in, std::initializer_list<MData*> fields);
};

/// A number. It counts like its type: narrow ones are computed as int and cut off.
template <class T>
class MNumber : public MData {
public:
    MNumber() = default;
    MNumber(const T& value) : value_(value) {}
    operator T() const { return value_; }

    void getData(MemWR* out) override { out->writeType(value_); }
    void setData(MemWR* in) override { in->readFields(value_); }
    int getLen() override { return sizeof(T); }

    // Operands are templates, so that a literal needs no conversion and stays unambiguous.
    template <class U, class = std::enable_if_t<std::is_arithmetic_v<U>>>
    MNumber operator+(U other) const {
        return cut(value_ + T(other));
    }
    template <class U, class = std::enable_if_t<std::is_arithmetic_v<U>>>
    MNumber operator-(U other) const {
        return cut(value_ - T(other));
    }
    template <class U, class = std::enable_if_t<std::is_arithmetic_v<U>>>
    MNumber operator*(U other) const {
        return cut(value_ * T(other));
    }
    template <class U, class = std::enable_if_t<std::is_arithmetic_v<U>>>
    MNumber operator/(U other) const {
        return cut(value_ / T(other));
    }
    MNumber operator+(const MNumber& other) const { return *this + other.value_; }
    void operator+=(T other) { *this = *this + other; }
    void operator-=(T other) { *this = *this - other; }
    void operator*=(T other) { *this = *this * other; }
    void operator/=(T other) { *this = *this / other; }
    template <class U, class = std::enable_if_t<std::is_arithmetic_v<U>>>
    bool operator<(U other) const {
        return value_ < T(other);
    }
    template <class U, class = std::enable_if_t<std::is_arithmetic_v<U>>>
    bool operator>(U other) const {
        return value_ > T(other);
    }
    template <class U, class = std::enable_if_t<std::is_arithmetic_v<U>>>
    bool operator==(U other) const {
        return value_ == T(other);
    }
    bool operator<(const MNumber& other) const { return value_ < other.value_; }
    bool operator>(const MNumber& other) const { return value_ > other.value_; }
    bool operator==(const MNumber& other) const { return value_ == other.value_; }

private:
    template <class Wide>
    static T cut(Wide result) {
        return static_cast<T>(result);
    }
    T value_{};
};

/// A truth value: the lowest bit of the byte that was read.
class mbool : public MData {
public:
    mbool() = default;
    mbool(bool value) : byte_(value) {}
    operator bool() const { return byte_ & 1; }

    void getData(MemWR* out) override { out->writeType(byte_); }
    void setData(MemWR* in) override { in->readFields(byte_); }
    int getLen() override { return 1; }

    mbool operator+(bool other) const { return *this || other; }
    mbool operator-(bool other) const { return bool(*this) != other; }
    mbool operator*(bool other) const { return *this && other; }
    mbool operator/(bool) const { return bool(*this); }
    void operator+=(bool other) { *this = *this + other; }
    void operator-=(bool other) { *this = *this - other; }
    void operator*=(bool other) { *this = *this * other; }
    void operator/=(bool other) { *this = *this / other; }

private:
    std::uint8_t byte_ = 0;
};

// The widths are those of the wire, not the platform's.
using mchar = MNumber<std::int8_t>;
using muchar = MNumber<std::uint8_t>;
using mwchar_t = MNumber<std::uint32_t>;
using mshort = MNumber<std::int16_t>;
using mushort = MNumber<std::uint16_t>;
using mint = MNumber<std::int32_t>;
using muint = MNumber<std::uint32_t>;
using mlong = MNumber<std::int32_t>;
using mulong = MNumber<std::uint32_t>;
using mlonglong = MNumber<std::int64_t>;
using mulonglong = MNumber<std::uint64_t>;
using mfloat = MNumber<float>;
using mdouble = MNumber<double>;

/// A text with a zero byte behind it.
class mstring : public MData {
public:
    mstring() = default;
    mstring(const char* text) : text_(text) {}
    mstring(const std::string& text) : text_(text) {}

    void getData(MemWR* out) override { out->writeString(text_); }
    void setData(MemWR* in) override { in->readString(text_); }
    int getLen() override { return static_cast<int>(text_.size()); }

    mstring operator+(const mstring& other) const { return text_ + other.text_; }
    void operator+=(const mstring& other) { text_ += other.text_; }
    bool operator<(const mstring& other) const { return text_ < other.text_; }
    bool operator>(const mstring& other) const { return text_ > other.text_; }
    bool operator==(const mstring& other) const { return text_ == other.text_; }

private:
    std::string text_;
};

template <class T>
class mvector;

/// A reward item.
class MVecData : public MData {
public:
    MVecData() { item_.code = -1; }

    void getData(MemWR* out) override { item_.write(*out); }
    void setData(MemWR* in) override { item_.read(*in); }
    int getLen() override { return 12; }

    AchievementReward::VecData convert() const { return item_; }
    static MVecData convert(const AchievementReward::VecData& item);
    static std::vector<AchievementReward::VecData> convert(const std::vector<MVecData>* items);
    static mvector<MVecData> convert(const std::vector<AchievementReward::VecData>* items);

private:
    AchievementReward::VecData item_;
};

/// A list of reward items. It writes no count; on reading, the number read just before it is the count.
template <>
class mvector<MVecData> : public MData {
public:
    std::vector<MVecData> items;

    void getData(MemWR* out) override;
    void setData(MemWR* in) override;
    int getLen() override { return 12 * static_cast<int>(items.size()); }
};
