/*
 * Searches and replaces with regular expressions in UTF-8 text, including text with invalid bytes,
 * and expects a DataError from patterns that are faulty or take too long.
 */
#include "engine/data/Pattern.h"

#include <gmock/gmock.h>

#include "engine/data/DataError.h"

namespace engine::pattern_test {

using testing::ElementsAre;

TEST(PatternTest, FindsWholeWordsInAnyCase) {
    const Pattern words(R"((?<![\w\d])(bad|worse)s?(?![\w\d]))", Pattern::Letters::ANY_CASE);
    EXPECT_THAT(words.FindAll("A BAD, badge and xbad; bads bad_x. Worse Äbad"), ElementsAre("BAD", "bads", "Worse"));
    // The literal is split because "bad" consists of hex digits and would otherwise belong to the
    // \xFF.
    EXPECT_THAT(words.FindAll("\xFF"
                              "bad \xC3 bad"),
                ElementsAre("bad", "bad"))
        << "also between bytes that are no text";
    EXPECT_THAT(Pattern("É").FindAll("éÉ"), ElementsAre("É"));
    EXPECT_THAT(Pattern("x*").FindAll("axxb"), ElementsAre("xx")) << "an empty match is none";
}

TEST(PatternTest, ReplacesEveryMatch) {
    EXPECT_EQ(Pattern(R"(\s+)").Replace("  a \t\n b\u00A0c", " "), " a b c");
    // The pair comes first in the pattern, or "\r\n" would be replaced twice.
    EXPECT_EQ(Pattern("\r\n|\r|\n").Replace("a\r\nb\rc\n", "|"), "a|b|c|");
    EXPECT_EQ(Pattern("x").Replace("", "y"), "");
}

TEST(PatternTest, FaultyAndEndlessPatternsAreErrors) {
    EXPECT_THROW(Pattern("(a"), DataError);
    // The nested repetition can divide 60 letters in exponentially many ways before it fails at
    // the "!".
    EXPECT_THROW(Pattern("^(a+)+$").FindAll(std::string(60, 'a') + "!"), DataError);
}

}  // namespace engine::pattern_test
