/*
 * Checks how the typed fields turn into bytes and back through MemWR, how their arithmetic wraps,
 * and what gets logged on the way. MData::mwrite and MData::mread take pointers to fields and work
 * through them in order until a nullptr, so each call has to end with one.
 */
#include "net/work/TypedFields.h"

#include <gtest/gtest.h>

#include "Image.h"
#include "engine/base/Log.h"

TEST(TypedFields, WriteTheWidthsOfTheWire) {
    mbool yes(true);
    mchar c(-1);
    mshort s(258);
    mwchar_t w(65);
    mlong l(-1);
    mlonglong ll(1);
    mfloat f(1.0f);
    mdouble d(1.0);
    mstring text("abc");
    MVecData item;
    MemWR out;
    MData::mwrite(&out, &yes, &c, &s, &w, &l, &ll, &f, &d, &text, &item, nullptr);
    // A text goes out with its closing zero and without a length, though getLen() says 3. An
    // untouched MVecData isn't zeros but 2, -1, 1.
    EXPECT_EQ(Image(out), Image("01 ff 0201 41000000 ffffffff 0100000000000000 0000803f 000000000000f03f 61626300"
                                "02000000 ffffffff 01000000"));
    EXPECT_EQ(text.getLen(), 3);
    EXPECT_EQ(l.getLen(), 4);

    mshort short2;
    mstring text2("old");
    MemWR in;
    in.writeType<std::int16_t>(7);
    in.writeString("new");
    MData::mread(&in, &short2, &text2, &s, nullptr);
    EXPECT_TRUE(short2 == 7);
    EXPECT_TRUE(text2 == "new");
    EXPECT_TRUE(s == 258) << "nothing left: it keeps its value";
}

TEST(TypedFields, CountLikeTheirTypes) {
    // The sum falls back to the field's own width: 200 - 256 = -56 here, 300 - 256 = 44 in the
    // next line.
    EXPECT_TRUE(mchar(100) + 100 == -56);
    EXPECT_TRUE(muchar(200) + 100 == 44);
    EXPECT_TRUE(mint(-7) / 2 == -3);
    EXPECT_TRUE(muint(1) < 0xffffffffu);
    EXPECT_TRUE(mint(1) > -1);
    mint sum(1);
    sum += 2;
    sum = sum + mint(3);
    EXPECT_TRUE(sum != mint(5) && sum != 5 && sum == 6);

    EXPECT_TRUE(mbool(true) + true);
    EXPECT_FALSE(mbool(true) - true);
    EXPECT_FALSE(mbool(false) * true);
    mbool odd(true);
    MemWR two;
    two.writeType<std::uint8_t>(2);
    odd.setData(&two);
    EXPECT_FALSE(odd);
    // The byte 2 counts as false, yet the field keeps it and writes it back behind the first,
    // hence 0202.
    odd.getData(&two);
    EXPECT_EQ(Image(two), Image("0202"));
}

TEST(TypedFields, AListTakesTheNumberBeforeItAsItsCount) {
    const std::string items = "02000000 e9030000 05000000  05000000 00000000 64000000";
    struct Case {
        std::string count;
        MData* field;
        int items;
    };
    mchar narrow;
    mint wide;
    // A count of -1 takes as many whole items as the rest holds: 24 / 12 = 2.
    for (const auto& [count, field, size] :
         {Case{"02", &narrow, 2}, {"01", &narrow, 1}, {"ffffffff", &wide, 2}, {"00000000", &wide, 0}}) {
        const Image body(count + items);
        MemWR in(body.data(), body.size());
        mvector<MVecData> list;
        MData::mread(&in, field, &list, nullptr);
        EXPECT_EQ(list.getLen(), 12 * size) << count;
        if (size > 0) {
            EXPECT_EQ(list.items[0].convert().code, 1001);
        }
    }
}

TEST(TypedFields, WritingLogsEachField) {
    std::vector<std::string> lines;
    engine::setLogListener([&](const std::string& line) { lines.push_back(line); });
    mint a, b;
    MemWR out;
    MData::mwrite(&out, &a, &b, nullptr);
    // The listener refers to the local lines, so it must go before they do.
    engine::setLogListener(nullptr);
    EXPECT_EQ(lines, (std::vector<std::string>{"begin mwrite 1", "end mwrite 1", "begin mwrite 2", "end mwrite 2",
                                               "begin mwrite 3"}));
}
