/*
 * Compares the engine's text functions with exact results for fixed examples: numbers and times
 * written by patterns, edits of Unicode text, and conversion between UTF-8 and whole characters.
 * The tests pass no data to each other.
 */
#include "engine/data/Text.h"

#include <gtest/gtest.h>

#include <cstdlib>

namespace engine::text_test {

// Halves go to the even neighbour: 0.5 gives 0, 1.5 gives 2 and 12500.25 gives 12,500.2. A value
// that rounds to zero loses its minus sign.
TEST(TextTest, WritesNumbersByPatterns) {
    const std::tuple<double, const char*, const char*> cases[] = {
        {1234567.5, "#,##0", "1,234,568"},
        {999, "#,##0", "999"},
        {-1000, "#,##0", "-1,000"},
        {12500.25, "#,##0.#", "12,500.2"},
        {7, "00", "07"},
        {123, "00", "123"},
        {2.5, "0.##", "2.5"},
        {2, "0.##", "2"},
        {-0.04, "0.0", "0.0"},
        {1.995, "0.00", "2.00"},
        {0, "0", "0"},
        {0.5, "0", "0"},
        {1.5, "0", "2"},
        {41, "000000", "000041"},
    };
    for (const auto& [number, pattern, text] : cases) EXPECT_EQ(FormatNumber(number, pattern), text) << number << " " << pattern;
}

TEST(TextTest, WritesLocalTimes) {
    setenv("TZ", "XYZ-2", 1);  // two hours east of Greenwich
    // In UTC this moment is 23:04 on 29 February, so the two hours must carry into the next day
    // and month of a leap year.
    EXPECT_EQ(FormatTime("dd-MM-yyyy HH:mm:ss.fff", 1709247845067), "01-03-2024 01:04:05.067");
    EXPECT_EQ(FormatTime("dd-MM-yyyy HH:mm", 1709247845067, TimeZone::UTC), "29-02-2024 23:04");
    // A single f is the first digit of the milliseconds, cut off and not rounded: 967 gives 9.
    EXPECT_EQ(FormatTime("_d-M-yyyy-H-mm-ss-f", 1709247845967), "_1-3-2024-1-04-05-9");
}

TEST(TextTest, CountsAndChangesCharacters) {
    EXPECT_EQ(LengthOf("Ünal 🐢"), 7) << "the turtle is two units of UTF-16";
    // Six units would end between the two halves of the turtle, so StartOf leaves it out entirely.
    EXPECT_EQ(StartOf("Ünal 🐢!", 6), "Ünal ");
    EXPECT_EQ(StartOf("Ünal 🐢!", 7), "Ünal 🐢");
    EXPECT_EQ(ToUpper("Łódź, señor. Οδός 7 ñ"), "ŁÓDŹ, SEÑOR. ΟΔΌΣ 7 Ñ");
    EXPECT_EQ(ToLower("ŽIVJELI, ÇA VA? ПРИВЕТ"), "živjeli, ça va? привет");
    EXPECT_EQ(Trim(" \t a b\r\n"), "a b");
    EXPECT_EQ(Trim(" \n"), "");
    EXPECT_EQ(Trim("\u3000Mira \u00A0"), "Mira");
}

// Each byte that starts no complete character becomes U+FFFD.
TEST(TextTest, ReplacesInvalidUtf8) {
    // The four-byte case would encode 0x110000, just above the highest code point, 0x10FFFF.
    const std::pair<const char*, const char32_t*> cases[] = {
        {"a\xC3", U"a\uFFFD"},                    // cut off
        {"\xC0\xAF", U"\uFFFD\uFFFD"},            // an overlong encoding of a slash
        {"\xED\xA0\x80", U"\uFFFD\uFFFD\uFFFD"},  // half of a surrogate pair
        {"\xF4\x90\x80\x80", U"\uFFFD\uFFFD\uFFFD\uFFFD"},
        {"\x80z", U"\uFFFDz"},
    };
    for (const auto& [text, characters] : cases) EXPECT_TRUE(ToCharacters(text) == characters) << text;
    EXPECT_EQ(FromCharacters(ToCharacters("aé€🐢")), "aé€🐢");
}

}  // namespace engine::text_test
