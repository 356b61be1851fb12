/*
 * Keeps bytes in one owned buffer with a write and a read position, where 0 <= iReadLen_ <=
 * iWriteLen_ <= iDataSize_. Writes make room through autoAddSize_ and append; reads check the
 * unread length first, then advance and remember where they began, so that readPreReadMem can copy
 * the same bytes again. A refused read moves neither position. A pointer from getMemData goes
 * stale when a write grows the buffer or an assignment replaces it.
 */
#include "base/MemWR.h"

#include <algorithm>

#include "engine/base/Log.h"

MemWR::MemWR(int capacity)
    : pData_(std::make_unique<unsigned char[]>(std::max(capacity, 0))), iDataSize_(std::max(capacity, 0)) {}

// Null data counts as length 0, and the other constructor raises a negative length to 0, so
// writeMem gets the corrected size and never has to grow the buffer.
MemWR::MemWR(const void* data, int length) : MemWR(data ? length : 0) { writeMem(data, iDataSize_); }

MemWR::MemWR(const MemWR& other) { *this = other; }

MemWR& MemWR::operator=(const MemWR& other) {
    if (this == &other) return *this;
    pData_ = std::make_unique<unsigned char[]>(other.iDataSize_);
    std::copy_n(other.pData_.get(), other.iWriteLen_, pData_.get());
    iWriteLen_ = other.iWriteLen_;
    iReadLen_ = other.iReadLen_;
    iPreReadLen_ = other.iPreReadLen_;
    iDataSize_ = other.iDataSize_;
    return *this;
}

void MemWR::autoAddSize_(int length) {
    if (length <= iDataSize_ - iWriteLen_) return;
    // With 120 of 128 bytes written, 20 more don't fit into the 8 left, so the size becomes 2 *
    // 128 + 20 = 276. Adding the length makes it enough even from size 0.
    iDataSize_ = 2 * iDataSize_ + length;
    auto grown = std::make_unique_for_overwrite<unsigned char[]>(iDataSize_);
    std::copy_n(pData_.get(), iWriteLen_, grown.get());
    pData_ = std::move(grown);
}

void MemWR::complain_() { engine::log("not have enough writed space to read"); }

void MemWR::resetMemory(bool isKeepUseful) {
    engine::log("call resetMemory function");
    if (isKeepUseful) {
        const int unread = getUnreadLength();
        // The two ranges may overlap, which memcpy doesn't allow.
        std::memmove(pData_.get(), pData_.get() + iReadLen_, unread);
        iWriteLen_ = unread;
        iReadLen_ = 0;
        if (unread > 0) {
            engine::log("---已使用的长度为%d", unread);
            engine::log("---剩余还有长度为%d的数据没有读取", unread);
        }
    } else {
        iWriteLen_ = iReadLen_ = iPreReadLen_ = 0;
        std::fill_n(pData_.get(), iDataSize_, 0);
    }
    engine::log("isKeepUseful %d", isKeepUseful);
    engine::log("iWriteLen_   %d", iWriteLen_);
    engine::log("iReadLen_    %d", iReadLen_);
    engine::log("iDataSize_   %d", iDataSize_);
}

void MemWR::writeMem(const void* data, int length) {
    if (length <= 0) return;
    if (!engine::expect(data, "MemWR::writeMem", "data is nullptr")) return;
    autoAddSize_(length);
    std::memcpy(pData_.get() + iWriteLen_, data, length);
    iWriteLen_ += length;
}

bool MemWR::readMem(void* to, int length) {
    if (!remainCapacity_(length)) return false;
    if (length > 0) std::memcpy(to, pData_.get() + iReadLen_, length);
    iPreReadLen_ = iReadLen_;
    iReadLen_ += length;
    return true;
}

void MemWR::readPreReadMem(void* to) const {
    if (const int length = getPreReadLength()) std::memcpy(to, pData_.get() + iPreReadLen_, length);
}

void MemWR::writeString(const char* text) { writeMem(text, static_cast<int>(std::strlen(text)) + 1); }

bool MemWR::readString(std::string& text) {
    const char* from = reinterpret_cast<const char*>(pData_.get()) + iReadLen_;
    const int length = static_cast<int>(strnlen(from, getUnreadLength()));
    text.clear();
    // Five unread bytes without a zero give length 5 but need 6, so an unterminated text is
    // refused and stays unread.
    if (!remainCapacity_(length + 1)) return false;
    text.assign(from, length);
    iPreReadLen_ = iReadLen_;
    iReadLen_ += length + 1;
    return true;
}

std::string MemWR::readString() {
    std::string text;
    readString(text);
    return text;
}
