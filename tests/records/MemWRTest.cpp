/*
 * Checks the byte buffer under the records: how it grows, packs values, refuses reads that go too
 * far and drops what was read. Written and read lengths advance separately, so a test can write
 * first and read the same buffer afterwards.
 */
#include "base/MemWR.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "Image.h"

// An exact fit doesn't grow the buffer. The next byte does: 2 * 128 + 1 = 257.
TEST(MemWR, GrowsToTwiceItsSizeAndWhatIsNeeded) {
    MemWR buffer(128);
    const std::string bytes(128, 'x');
    buffer.writeMem(bytes.data(), 128);
    EXPECT_EQ(buffer.getSize(), 128);
    buffer.writeType<std::int8_t>(1);
    EXPECT_EQ(buffer.getSize(), 257);
    EXPECT_EQ(buffer.getWriteLength(), 129);
}

TEST(MemWR, PacksNumbersAndTextsLittleEndian) {
    MemWR buffer;
    buffer.writeType<std::int32_t>(1);
    buffer.writeType<std::uint64_t>(2);
    buffer.writeType<std::int8_t>(-1);
    buffer.writeString("");
    buffer.writeString("abc");
    // Nothing is padded: the eight-byte number follows the first four bytes directly, and an empty
    // text is its zero byte alone.
    EXPECT_EQ(Image(buffer), Image("01000000 0200000000000000 ff 00 61626300"));
    EXPECT_EQ(buffer.readType<std::int32_t>(), 1);
    EXPECT_EQ(buffer.readType<std::uint64_t>(), 2u);
    EXPECT_EQ(buffer.readType<std::int8_t>(), -1);
    EXPECT_EQ(buffer.readString(), "");
    EXPECT_EQ(buffer.readString(), "abc");
    EXPECT_EQ(buffer.getUnreadLength(), 0);
}

TEST(MemWR, AReadPastTheEndTakesNothingAndParsingGoesOn) {
    const Image body("07000000 616263");
    MemWR buffer(body.data(), body.size());
    // Eight bytes are asked of seven. The result is 0 and the position stays, so the next read
    // still finds the 7.
    EXPECT_EQ(buffer.readType<std::uint64_t>(), 0u);
    EXPECT_EQ(buffer.readType<std::int32_t>(), 7);
    std::string text = "old";
    EXPECT_FALSE(buffer.readString(text)) << "no zero byte among the unread ones";
    EXPECT_EQ(text, "");
    char bytes[8];
    EXPECT_FALSE(buffer.readMem(bytes, 4));
    EXPECT_FALSE(buffer.readMem(bytes, -1));
    buffer.writeMem(bytes, -1);
    std::int32_t again = 0;
    // Gives the last value read once more, in spite of the failed reads in between, and leaves the
    // position alone: the three letters can still be read.
    buffer.readPreReadMem(&again);
    EXPECT_EQ(again, 7);
    EXPECT_TRUE(buffer.readMem(bytes, 3));
}

TEST(MemWR, CompactionKeepsTheUnreadBytes) {
    const Image body("00010203 040506070809");
    MemWR buffer(128);
    buffer.writeMem(body.data(), body.size());
    buffer.readType<std::int32_t>();
    // Copied after four bytes were read and before compaction, so the copy goes on at byte 04 from
    // its own memory.
    MemWR copy = buffer;
    buffer.resetMemory(true);
    EXPECT_EQ(Image(buffer), Image("040506070809"));
    EXPECT_EQ(buffer.getReadLength(), 0);
    EXPECT_EQ(copy.getSize(), 128);
    EXPECT_EQ(copy.readType<std::int8_t>(), 4) << "a copy reads on by itself";
    // Without keeping, the whole 128 bytes are zeroed, not just the written ones.
    buffer.resetMemory(false);
    EXPECT_EQ(buffer.getWriteLength(), 0);
    EXPECT_EQ(std::count(buffer.getMemData(), buffer.getMemData() + 128, 0), 128);
}
