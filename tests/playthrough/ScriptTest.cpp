#include "playthrough/language/Script.h"

#include <gmock/gmock.h>

namespace playthrough::script_test {

using testing::HasSubstr;
using testing::ThrowsMessage;

TEST(ScriptTest, SplitsLinesIntoWords) {
    const std::pair<const char*, Words> CASES[] = {
        {"  tap   Play  # and so on", {"tap", "Play"}},
        {R"(see "Room #1, isn't it?")", {"see", R"("Room #1, isn't it?")"}},
        {R"(tap List/"Old Ben"/..)", {"tap", R"(List/"Old Ben"/..)"}},
        {"drag 'left wall' to (1, 2)", {"drag", "'left wall'", "to", "(1, 2)"}},
        {"5 coins, level 2\r", {"5", "coins", ",", "level", "2"}},
    };
    for (const auto& [line, words] : CASES) EXPECT_EQ(SplitWords(line), words) << line;
}

TEST(ScriptTest, SubstitutesVariablesAsWordsAndInsideOfThem) {
    const Variables variables{{"name", {"\"Old Ben\""}}, {"x", {"4"}}, {"check", {"coins", ">", "5"}}};
    const std::pair<const char*, const char*> CASES[] = {
        {"see $name", R"(see "Old Ben")"},
        {R"(see "Hi, $name! 5 $")", R"(see "Hi, Old Ben! 5 $")"},
        {"walk to ($x, $x)", "walk to (4, 4)"},
        {"expect $check", "expect coins > 5"},
    };
    for (const auto& [line, result] : CASES) EXPECT_EQ(Substitute(SplitWords(line), variables), SplitWords(result)) << line;
    EXPECT_THROW(Substitute({"$nobody"}, variables), std::invalid_argument);
}

TEST(ScriptTest, ThePhraseWithTheMostLiteralWordsWins) {
    struct Entry {
        Phrase phrase;
    };
    const Entry entries[] = {{"expect $check..."}, {"expect $check... for $seconds seconds"}};
    const auto match = FindMatch(entries, SplitWords("expect coins = 5 for 1 second"));
    EXPECT_EQ(match.entry, &entries[1]);
    EXPECT_EQ(match.arguments, (Phrase::Arguments{{"coins", "=", "5"}, {"1"}}));
    EXPECT_FALSE(FindMatch(entries, {"expect"}));
}

TEST(ScriptTest, MistakesNameTheirLine) {
    const std::pair<const char*, const char*> CASES[] = {
        {"tap A\nsee \"open", "a.txt:2: a closing \" is missing"},
        {"together\n    tap A\n\n  tap B", "a.txt:4: the indentation fits no line above"},
        {"tap A\nelse\n    tap B", "a.txt:2: \"else\" follows no \"if\""},
        {"define go\n    tap A\ndefine go\n    tap B", "a.txt:3: define go: this step is defined twice"},
        {"tap A within many seconds", "a.txt:1: "},
    };
    for (const auto& mistake : CASES)
        EXPECT_THAT([&] { Script().Add(mistake.first, "a.txt"); }, ThrowsMessage<std::invalid_argument>(HasSubstr(mistake.second)));
}

}  // namespace playthrough::script_test
