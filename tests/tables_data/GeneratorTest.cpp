// The table generator: what it writes hangs together, and it refuses lists that don't.
#include <gtest/gtest.h>
#include <tinyxml2.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <regex>
#include <set>
#include <sstream>

namespace {

namespace fs = std::filesystem;
// SOURCE_DIR is a macro that the build has to define. Both the lists and the generator script are
// found below it.
const fs::path kSource = SOURCE_DIR;

// Takes the first set by value, so the union is made in a copy. It serves attributes whose codes
// may come from two tables.
std::set<int> either(std::set<int> codes, const std::set<int>& others) {
    codes.insert(others.begin(), others.end());
    return codes;
}

// A file that can't be opened reads as an empty text and raises no error, so callers that need it
// to exist must check that themselves.
std::string readFile(const fs::path& path) {
    std::ostringstream text;
    text << std::ifstream(path).rdbuf();
    return text.str();
}

// Gives each test its own copy of the lists, which it may change, and a place for the output. A
// test calls generate() first and then looks at the written files through values() or readFile().
class Tables : public testing::Test {
protected:
    void SetUp() override {
        // The directory may be left over from a run that died under the same process number. An
        // old "out" in it would spoil the check that a failed run writes nothing.
        fs::remove_all(dir_);
        fs::create_directories(dir_);
        fs::copy(kSource / "resources/tables", dir_ / "lists", fs::copy_options::recursive);
    }
    void TearDown() override { fs::remove_all(dir_); }

    /// Exit code; the messages are in `messages`.
    int generate(const std::string& out = "out") {
        // Paths are quoted for the shell so that blanks in them do no harm, but they must not
        // contain a single quote. Errors are sent to the same file as normal output, and each run
        // overwrites it.
        const std::string command = "/usr/bin/python3 '" + (kSource / "tools/tables/make_tables.py").string() +
                                    "' --lists '" + (dir_ / "lists").string() + "' --out '" + (dir_ / out).string() +
                                    "' --names '" + (dir_ / "names").string() + "' > '" + (dir_ / "messages").string() +
                                    "' 2>&1";
        // On POSIX this is a wait status and not the bare exit code, so callers should only
        // compare it with 0.
        const int status = std::system(command.c_str());
        messages = readFile(dir_ / "messages");
        return status;
    }

    /// All integer values of one attribute, at any depth of a table.
    std::set<int> values(const std::string& table, const char* attribute) {
        // Reads from "out", so generate() must have run with its default argument. If loading
        // fails there is no root element, collect() does nothing, and the set stays empty.
        tinyxml2::XMLDocument document;
        EXPECT_EQ(document.LoadFile((dir_ / "out" / table).c_str()), tinyxml2::XML_SUCCESS) << table;
        std::set<int> found;
        collect(document.RootElement(), attribute, found);
        // An empty set would make a loop over the codes pass without checking anything, for
        // instance after an attribute has been renamed.
        EXPECT_FALSE(found.empty()) << table << " " << attribute;
        return found;
    }

    std::string messages;
    // The process number keeps test processes that run at the same time out of each other's files.
    const fs::path dir_ = fs::temp_directory_path() / ("tables_" + std::to_string(getpid()));

private:
    // Walks along the siblings in the loop and down to the children by recursion. A null element
    // ends either way, so a childless element needs no special case.
    static void collect(const tinyxml2::XMLElement* element, const char* attribute, std::set<int>& found) {
        for (; element; element = element->NextSiblingElement()) {
            // IntAttribute() gives 0 for an attribute that isn't there, which would put a code
            // into the set that the table doesn't hold.
            if (element->Attribute(attribute)) found.insert(element->IntAttribute(attribute));
            collect(element->FirstChildElement(), attribute, found);
        }
    }
};

TEST_F(Tables, EveryCodeIsDefinedWhereItBelongs) {
    // The sets below are read from the written tables, so going on after a failed run would only
    // bury its message.
    ASSERT_EQ(generate(), 0) << messages;
    auto things = values("resConfig.xml", "code");
    things.insert(0);  // silver, gold and the like
    // Each row says that the codes of this attribute must be among the known ones. The check goes
    // one way: a code that is defined but used nowhere passes. The buildID of a road may also be
    // 0.
    const struct {
        const char* table;
        const char* attribute;
        std::set<int> known;
    } cases[] = {
        {"general.xml", "skillCode", values("skill.xml", "skillCode")},
        {"general.xml", "defaultAssistSkill", values("skill.xml", "skillCode")},
        {"monsterCfg.xml", "generalsCode", values("general.xml", "code")},
        {"monsterCfg.xml", "fskillcode", values("skill.xml", "skillCode")},
        {"monsterCfg.xml", "rewardCode", values("rewardCfg.xml", "rewardCode")},
        {"gameRoleCfg.xml", "uplevelRewardCode", values("rewardCfg.xml", "rewardCode")},
        {"vipConfig.xml", "vipLvCode", values("rewardCfg.xml", "rewardCode")},
        {"vipConfig.xml", "vipWeekCode", values("rewardCfg.xml", "rewardCode")},
        {"rewardCfg.xml", "detailCode", things},
        {"AchievementCfg.xml", "rewardCode", things},
        {"PostHouse.xml", "rewardCode", things},
        {"GropRandom.xml", "rewardCode", things},
        {"SignIn.xml", "rewardCode", things},
        {"level_up_gift.xml", "rewardCode", things},
        {"sevenGifts.xml", "code", things},
        {"packClass.xml", "code", things},
        {"GropWuJiang.xml", "code", values("general.xml", "code")},
        {"initGeneralsConf.xml", "code", values("general.xml", "code")},
        {"allGenerals.xml", "code", values("general.xml", "code")},
        {"monsterCfg.xml", "sSkillCode", values("skill.xml", "skillCode")},
        {"technical.xml", "code", values("skill.xml", "skillCode")},
        {"mysteryGiftLowCfg.xml", "code", either(things, values("general.xml", "code"))},
        {"codeContent.xml", "buffcode", either(things, values("effect.xml", "effectCode"))},
        {"road2.xml", "buildID", either({0}, values("building2.xml", "code"))},
        {"road3.xml", "buildID", either({0}, values("building3.xml", "code"))},
    };
    for (const auto& c : cases)
        for (int code : values(c.table, c.attribute))
            EXPECT_TRUE(c.known.contains(code)) << c.table << " " << c.attribute << " " << code;
}

/// The build looks for all that is listed; so a file that isn't listed may be missing unseen.
TEST_F(Tables, EveryFileIsListed) {
    ASSERT_EQ(generate(), 0) << messages;
    std::set<std::string> listed;
    std::istringstream lines(readFile(dir_ / "names"));
    // The name is what stands before the first tab. A line without a tab is taken whole, as find()
    // then gives npos.
    for (std::string line; std::getline(lines, line);) listed.insert(line.substr(0, line.find('\t')));
    // A name counts only if it fills a whole attribute value or element text, as in "a.png" or
    // >a.png<. Files of another kind need their ending added here, or they go unchecked.
    const std::regex file(R"([">]([^"<>]+\.(png|jpg|plist|mp3|csb|json|atk))["<])");
    std::size_t found = 0;
    for (const auto& entry : fs::directory_iterator(dir_ / "out")) {
        // The match iterators point into this text, so it has to be a variable that outlives the
        // loop.
        const std::string text = readFile(entry.path());
        for (std::sregex_iterator match(text.begin(), text.end(), file), end; match != end; ++match, ++found) {
            EXPECT_TRUE(listed.contains((*match)[1])) << (*match)[1] << " in " << entry.path().filename();
        }
    }
    // Guards against a pattern that no longer matches and would let the test pass with nothing
    // compared.
    EXPECT_GT(found, 100u);
}

TEST_F(Tables, TheSameListsGiveTheSameTables) {
    ASSERT_EQ(generate("out"), 0) << messages;
    ASSERT_EQ(generate("again"), 0) << messages;
    // A file absent from the second run reads as empty and so differs from a filled one.
    for (const auto& entry : fs::directory_iterator(dir_ / "out"))
        EXPECT_EQ(readFile(entry.path()), readFile(dir_ / "again" / entry.path().filename())) << entry.path();
}

TEST_F(Tables, AGoodOnSaleCostsLess) {
    // The added row asks 70 at a rate of 7 tenths, so 70 * 7 / 10 = 49 must appear as the price.
    // The stream is a temporary and is closed at the end of the statement, before the generator
    // reads the list.
    std::ofstream(dir_ / "lists/black_market.txt", std::ios::app) << "1 | 小还丹×1 | 元宝×70 | 7\n";
    ASSERT_EQ(generate(), 0) << messages;
    EXPECT_NE(readFile(dir_ / "out/blackProps.xml").find("<Gold>49</Gold>"), std::string::npos);
}

TEST_F(Tables, ABrokenListWritesNothingAndNamesTheLine) {
    // Each row spoils one spot of one list. Raising 30 to 31 makes a sum miss 100, 11..19 leaves
    // 10 in no range, and 1O ends in a letter where a zero belongs.
    const struct {
        const char *list, *from, *to, *message;
    } cases[] = {
        {"stages.txt", "关羽碎片×1", "关公碎片×1", "nothing is called 关公碎片"},
        {"stages.txt", "5张角!", "5张脚!", "no enemy 张脚"},
        {"stages.txt", "2黄巾兵 5黄巾兵", "2黄巾兵 2黄巾兵", "cell 2 is taken"},
        {"generals.txt", "| 无双 |", "| 无单 |", "no skill 无单"},
        {"silk_bags.txt", "1 | 30 |", "1 | 31 |", "add up to 100"},
        {"unlocks.txt", "110105 | 成就", "110199 | 成就", "110199 opens nothing"},
        {"post_house.txt", "10..19", "11..19", "gap"},
        {"post_house.txt", "| 银币×1200", "银币×1200", "2 columns in place of 3"},
        {"post_house.txt", "meter | 10", "metre | 10", "metre"},
        {"post_house.txt", "meter | 10", "meter | 1O", "meter is no number"},
        {"street_events.txt", "4 | 24", "4 | 14", "add up to"},
        {"guide.txt", "布阵前", "布阵后", "布阵后"},
        {"streets.txt", "h#2#k", "h#%#k", "the road ends at 6, 5"},
    };
    for (const auto& c : cases) {
        const fs::path list = dir_ / "lists" / c.list;
        const std::string good = readFile(list);
        const auto at = good.find(c.from);
        // If a list has been reworded, the row must be adapted. Without this stop the replacement
        // would have no place to go.
        ASSERT_NE(at, std::string::npos) << c.from;
        // The change is made in a copy, because the untouched text is needed to put the list back
        // below.
        std::ofstream(list) << std::string(good).replace(at, std::string(c.from).size(), c.to);
        EXPECT_NE(generate(), 0) << c.from;
        EXPECT_NE(messages.find(c.message), std::string::npos) << messages;
        EXPECT_NE(messages.find(c.list), std::string::npos) << messages;
        // Every run in this test must fail, so "out" can't stem from an earlier row.
        EXPECT_FALSE(fs::exists(dir_ / "out"));
        // The next row may use another list, and its message must not be mixed with this error.
        std::ofstream(list) << good;
    }
}

}  // namespace
