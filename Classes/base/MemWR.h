#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <cstring>
#include <memory>
#include <string>
#include <type_traits>
#include <vector>

/// Fields of a fixed record that aren't plain numbers; `MemWR::writeFields` and `readFields` take them.
namespace wire {

template <int N, class String>
struct Text {
    String& value;
};
template <class Number, class Value>
struct As {
    Value& value;
};
template <int N>
struct Gap {};

/// A text in a field of N bytes. It ends at its first zero byte or at the width; the rest is zeros.
template <int N, class String>
Text<N, String> text(String& value) {
    return {value};
}
/// A number that has another type on the wire than in memory.
template <class Number, class Value>
As<Number, Value> as(Value& value) {
    return {value};
}
/// N reserved bytes: written as zeros, ignored on reading.
template <int N>
inline constexpr Gap<N> gap{};

/// Numbers and arrays of numbers travel as their own little-endian bytes.
template <class T>
struct Codec {
    static_assert(std::is_trivially_copyable_v<T> && !std::is_pointer_v<T>);
    static constexpr int kSize = sizeof(T);
    static void put(unsigned char* to, const T& value) { std::memcpy(to, &value, sizeof(T)); }
    static void get(const unsigned char* from, T& value) { std::memcpy(&value, from, sizeof(T)); }
};
template <>
struct Codec<bool> {
    static constexpr int kSize = 1;
    static void put(unsigned char* to, bool value) { *to = value; }
    static void get(const unsigned char* from, bool& value) { value = *from != 0; }
};
template <int N, class String>
struct Codec<Text<N, String>> {
    static constexpr int kSize = N;
    static void put(unsigned char* to, Text<N, String> field) {
        const auto length = strnlen(field.value.data(), std::min<std::size_t>(field.value.size(), N));
        std::memcpy(to, field.value.data(), length);
        std::memset(to + length, 0, N - length);
    }
    static void get(const unsigned char* from, Text<N, String> field) {
        const char* text = reinterpret_cast<const char*>(from);
        field.value.assign(text, strnlen(text, N));
    }
};
template <class Number, class Value>
struct Codec<As<Number, Value>> {
    static constexpr int kSize = sizeof(Number);
    static void put(unsigned char* to, As<Number, Value> field) {
        Codec<Number>::put(to, static_cast<Number>(field.value));
    }
    static void get(const unsigned char* from, As<Number, Value> field) {
        Number number;
        Codec<Number>::get(from, number);
        field.value = static_cast<Value>(number);
    }
};
template <int N>
struct Codec<Gap<N>> {
    static constexpr int kSize = N;
    static void put(unsigned char* to, Gap<N>) { std::memset(to, 0, N); }
    static void get(const unsigned char*, Gap<N>) {}
};

template <class... Fields>
inline constexpr int kSizeOf = (0 + ... + Codec<std::remove_cvref_t<Fields>>::kSize);

}  // namespace wire

/// The byte container of the game protocol: writes append at the end, reads take from the front.
///
/// Numbers are little-endian and packed, texts end with a zero byte, blocks carry no length. A read past the end takes
/// nothing and gives false, 0 or "", so a parser may go on and look at the results later.
class MemWR {
public:
    MemWR() : MemWR(128) {}
    explicit MemWR(int capacity);
    /// Holds a copy of a received body, ready to be read.
    MemWR(const void* data, int length);
    MemWR(const MemWR& other);
    MemWR& operator=(const MemWR& other);
    virtual ~MemWR() = default;

    unsigned char* getMemData() { return pData_.get(); }
    const unsigned char* getMemData() const { return pData_.get(); }
    int getWriteLength() const { return iWriteLen_; }
    int getReadLength() const { return iReadLen_; }
    int getSize() const { return iDataSize_; }
    int getUnreadLength() const { return iWriteLen_ - iReadLen_; }
    void resetLength() {}
    void setLock(bool lock) { bLock_ = lock; }
    bool isLock() const { return bLock_; }
    /// Moves the unread bytes to the front, or forgets everything.
    void resetMemory(bool isKeepUseful);

    void writeMem(const void* data, int length);
    bool readMem(void* to, int length);
    /// Copies what the last successful read took once more: `getPreReadLength()` bytes.
    void readPreReadMem(void* to) const;
    int getPreReadLength() const { return iReadLen_ > iPreReadLen_ ? iReadLen_ - iPreReadLen_ : 0; }

    void writeString(const char* text);
    void writeString(const std::string& text) { writeString(text.c_str()); }
    bool readString(std::string& text);
    std::string readString();

    template <class T>
    void writeType(const T& value) {
        writeFields(value);
    }
    template <class T>
    T readType() {
        T value{};
        readFields(value);
        return value;
    }
    template <class T>
    bool readType(T* to) {
        *to = T{};
        return readFields(*to);
    }

    /// Appends the fields of a record in wire order.
    template <class... Fields>
    void writeFields(const Fields&... fields) {
        constexpr int kSize = wire::kSizeOf<Fields...>;
        autoAddSize_(kSize);
        [[maybe_unused]] unsigned char* to = pData_.get() + iWriteLen_;  // unused without fields
        ((wire::Codec<Fields>::put(to, fields), to += wire::Codec<Fields>::kSize), ...);
        iWriteLen_ += kSize;
    }
    /// Reads all these fields, or none of them when fewer bytes remain.
    template <class... Fields>
    bool readFields(Fields&&... fields) {
        constexpr int kSize = wire::kSizeOf<Fields...>;
        if (!remainCapacity_(kSize)) return false;
        const unsigned char* from = pData_.get() + iReadLen_;
        ((wire::Codec<std::remove_cvref_t<Fields>>::get(from, fields),
          from += wire::Codec<std::remove_cvref_t<Fields>>::kSize),
         ...);
        iPreReadLen_ = iReadLen_;
        iReadLen_ += kSize;
        return true;
    }

    /// Reads field by field up to the first that doesn't fit; gives false then.
    template <class... Fields>
    bool readEach(Fields&&... fields) {
        return (readFields(fields) && ...);
    }

    /// Records one after the other, without a count.
    template <class Record>
    void writeVec(const std::vector<Record>* records) {
        for (const Record& record : *records) record.write(*this);
    }
    /// Appends up to `count` records to the list. Stops at the first that doesn't fit and gives false then.
    template <class Record>
    bool readVec(std::vector<Record>* records, int count) {
        for (int i = 0; i < count; ++i) {
            Record record;
            if (!record.read(*this)) return false;
            records->push_back(std::move(record));
        }
        return true;
    }
    /// The same with the count in front, a number of type Count. A negative count reads no records.
    template <class Count, class Record>
    void writeList(const std::vector<Record>& records) {
        writeType(static_cast<Count>(records.size()));
        writeVec(&records);
    }
    template <class Count, class Record>
    bool readList(std::vector<Record>& records) {
        Count count;
        return readType(&count) && readVec(&records, static_cast<int>(count));
    }

private:
    void autoAddSize_(int length);
    bool remainCapacity_(int length) const {
        if (length >= 0 && iWriteLen_ - iReadLen_ >= length) return true;
        complain_();
        return false;
    }
    static void complain_();

    std::unique_ptr<unsigned char[]> pData_;
    std::int32_t iWriteLen_ = 0;
    std::int32_t iReadLen_ = 0;
    std::int32_t iPreReadLen_ = 0;
    std::int32_t iDataSize_ = 0;
    bool bLock_ = false;
};
