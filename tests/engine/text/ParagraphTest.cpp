/*
 * Checks how marked-up text becomes placed letters: where lines break, how marks colour, resize
 * and insert icons, which text players write is kept harmless, and where carets stand in
 * left-to-right and right-to-left text. A test builds a Paragraph from a string and a Form and
 * then reads its characters, letters, icons and size; LinesOf turns the letters back into strings
 * for comparison. Letters point into characters by index, and blanks have none, so expected lines
 * are written without spaces. The test of key names also depends on the last input device and on
 * Window::keySymbols, which are shared state.
 */
#include "engine/text/Paragraph.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/input/Window.h"
#include "engine/text/Markup.h"

namespace engine::paragraph_test {

// Returns the text of each line.
std::vector<std::string> LinesOf(const Paragraph& p_paragraph) {
    std::vector<std::string> lines;
    // Places grow upwards, so a new line shows as a drop of more than 10. Starting at 1 makes the
    // first letter open the first line, provided that it lies below -9; otherwise lines.back()
    // would be called on an empty vector.
    float pen = 1;
    for (const Paragraph::Letter& letter : p_paragraph.letters) {
        if (letter.pen.y < pen - 10) lines.emplace_back();
        pen = letter.pen.y;
        // The dots that replace cut text are recognized by their glyph, because the character such
        // a letter refers to need not be a dot.
        const bool isDot = letter.glyph == letter.font->NumberOf(U'.');
        lines.back() += isDot ? "." : FromCharacters(p_paragraph.characters.substr(static_cast<std::size_t>(letter.character), 1));
    }
    return lines;
}

// Glyph number 0 counts as missing, and it is enough that one of the fonts found under a name has
// the character. The characters are char32_t, so the emoji is a single one, too.
TEST(FontTest, NamesInCommonScriptsHaveGlyphs) {
    for (const char* name : {"normal", "bold"})
        for (const char32_t character : std::u32string_view(U"éЖΩはナ花하🎉"))
            EXPECT_TRUE(std::ranges::any_of(Font::Find(name), [character](const auto& p_font) { return p_font->NumberOf(character) != 0; }))
                << name << " lacks " << static_cast<int>(character);
}

TEST(ParagraphTest, BreaksLinesBetweenWords) {
    const struct {
        const char* text;
        Paragraph::Form form;
        std::vector<std::string> lines;
        // False in two situations: when lines were cut off at maxLines, and when a word had to be
        // split because it is wider than a line, although no letter is lost then.
        bool isWhole;
    } cases[] = {
        {"one two", {}, {"onetwo"}, true},
        {"one\ntwo", {}, {"one", "two"}, true},
        {"one two three", {.width = 130}, {"onetwo", "three"}, true},
        {"one two three a", {.align = TextAlign::CENTER, .width = 190}, {"onetwo", "threea"}, true},
        {"one two-three", {.width = 130}, {"onetwo-", "three"}, true},
        {"one <key>A B</key> two", {.width = 80}, {"one", "A\u00A0B", "two"}, true},
        {"一二三。四五（六", {.width = 90}, {"一二", "三。四", "五（六"}, true},
        {"incomprehensibilities", {.width = 130}, {"incompre", "hensibiliti", "es"}, false},
        {"one two three four", {.width = 130, .maxLines = 2}, {"onetwo", "three..."}, false},
        {"Bartholomew", {.width = 130, .maxLines = 1}, {"Barthol..."}, false},
    };
    for (const auto& [text, form, lines, isWhole] : cases) {
        const Paragraph paragraph(text, form);
        EXPECT_EQ(LinesOf(paragraph), lines);
        EXPECT_EQ(paragraph.isWhole, isWhole) << text;
        // A width of 0 sets no limit, so these cases are only held to a generous 1000.
        EXPECT_LE(paragraph.size.x, form.width > 0 ? form.width : 1000) << text;
    }
}

TEST(ParagraphTest, NamesKeysOnlyWhereThereAreSome) {
    // Builds a new paragraph at each call, because the input device and the key symbols are
    // consulted while the text is being read.
    const auto read = [] { return Paragraph("Walk with <keys>[FF0000]W A S D[-] or </keys>the stick.", {}).characters; };
    Input::SetFinger(0, {}, true);
    Input::Read();
    EXPECT_EQ(read(), U"Walk with the stick.");
    Input::MoveMouse({});
    Input::Read();
    EXPECT_EQ(read(), U"Walk with W\u00A0A\u00A0S\u00A0D or the stick.");
    Window::keySymbols = {{KeyCode::W, 'Z'}, {KeyCode::A, 'Q'}};
    EXPECT_EQ(read(), U"Walk with Z\u00A0Q\u00A0S\u00A0D or the stick.") << "what is printed there on a French keyboard";
    // The symbols are static and would otherwise rename keys in later tests.
    Window::keySymbols.clear();
}

TEST(ParagraphTest, MarksColourAndPutIcons) {
    // Colours nest: [-] returns to the colour before, so d is red again and e has none. The icon
    // takes one character, U+FFFC, but no letter, which leaves seven characters and six letters.
    const Paragraph paragraph("a[FF0000]b[00FF0080]c[-]d[-]e<sprite=check><size=200%>f</size>", {});
    EXPECT_EQ(paragraph.characters, U"abcde\uFFFCf");
    const std::vector<std::optional<Color>> colors{std::nullopt,   Color{1, 0, 0}, Color{0, 1, 0, 128 / 255.f},
                                                   Color{1, 0, 0}, std::nullopt,   std::nullopt};
    ASSERT_EQ(paragraph.letters.size(), colors.size());
    for (std::size_t i = 0; i < colors.size(); ++i) EXPECT_EQ(paragraph.letters[i].color, colors[i]) << i;
    ASSERT_EQ(paragraph.icons.size(), 1u);
    EXPECT_EQ(paragraph.icons[0].name, "check");
    // Twice the ordinary size, which is 28.
    EXPECT_EQ(paragraph.letters.back().size, 56);

    const Paragraph other("<color=#FF0000>a<color='#00FF00'>b</color>c</color>d", {});
    EXPECT_EQ(other.characters, U"abcd");
    const std::vector<std::optional<Color>> nested{Color{1, 0, 0}, Color{0, 1, 0}, Color{1, 0, 0}, std::nullopt};
    for (std::size_t i = 0; i < nested.size(); ++i) EXPECT_EQ(other.letters[i].color, nested[i]) << i;
}

TEST(ParagraphTest, NothingThatPlayersWriteIsAMark) {
    for (const char* name : {"[FF0000]red[-]", "<size=900%>big", "<sprite=0>", "<color=#FF0000>red</color>", "a [b] <c> [-", "[00", "<size=x%>"}) {
        const Paragraph paragraph(WithoutMarks(name), {});
        // Whatever WithoutMarks does to disarm a mark must leave no trace in the characters.
        EXPECT_EQ(FromCharacters(paragraph.characters), name);
        EXPECT_TRUE(paragraph.icons.empty());
    }
    EXPECT_EQ(Paragraph("[1] <3 [-x] [FFF] <color=> <size=9999%>", {}).characters, U"[1] <3 [-x] [FFF] <color=> <size=9999%>")
        << "nor is what only looks like one";
}

TEST(ParagraphTest, PlayersCannotPileMarksOnALetter) {
    std::string pile = "a";
    // Adds an accent and a zero-width joiner each time, 101 characters in all, of which at most
    // six may remain. Vietnamese and Burmese, which need several marks on a letter, must come
    // through unchanged.
    for (int i = 0; i < 50; ++i) pile += "\u0301\u200D";
    EXPECT_LE(Paragraph(WithoutMarks(pile), {}).characters.size(), 6u);
    EXPECT_EQ(FromCharacters(Paragraph(WithoutMarks("Việt, လျှော့"), {}).characters), "Việt, လျှော့");
}

TEST(ParagraphTest, LeavesOutWhatNobodyReads) {
    // More than three million signs that might each begin a mark: reading has to stop early, yet
    // keep more than fits on any screen.
    const Paragraph paragraph(std::string(3 << 20, '<') + ">", {.width = 300});
    EXPECT_GT(paragraph.letters.size(), 1000u);
    EXPECT_LT(paragraph.letters.size(), 10'000u);

    std::string cyrillic;
    // Two bytes each in UTF-8, so 12,000 bytes, which a limit counted in bytes could cut.
    for (int i = 0; i < 6000; ++i) cyrillic += "Ж";
    EXPECT_EQ(Paragraph(cyrillic, {}).letters.size(), 6000u) << "letters count, not their bytes";
}

TEST(ParagraphTest, KnowsWhereItsSignsStand) {
    const Paragraph paragraph("AV wide", {});
    const Paragraph first("A", {}), second("V", {});
    EXPECT_LT(paragraph.PlaceOf(2), first.size.x + second.size.x) << "some letters stand closer together";
    // One unit right of a character's left edge still belongs to that character. Index 7, one past
    // the last, stands for the end of the text.
    for (int character = 0; character < 7; ++character) EXPECT_EQ(paragraph.CharacterAt(paragraph.PlaceOf(character) + 1), character);
    EXPECT_EQ(paragraph.CharacterAt(1000), 7);
    EXPECT_EQ(paragraph.PlaceOf(7), paragraph.size.x);

    const Paragraph off("off", {});  // "ff" is one glyph
    EXPECT_EQ(off.CharacterAt(1000), 3);
    // The caret between the two letters of a joined glyph stands at its middle.
    EXPECT_NEAR(off.PlaceOf(2), (off.PlaceOf(1) + off.PlaceOf(3)) / 2, 0.01f);
}

TEST(ParagraphTest, ReadsHebrewFromRightToLeft) {
    const struct {
        const char* text;
        float width;
        // The second case shows the rule: Hebrew runs from right to left, but Mia (3, 4, 5) and 12
        // (7, 8) keep their own order within it. The last case shows that lines are broken in
        // reading order first and reversed afterwards, so the upper line holds 0 to 2.
        std::vector<std::vector<int>> lines;  // the characters from left to right, without blanks
    } cases[] = {
        {"אב גד", 0, {{4, 3, 1, 0}}},
        {"אב Mia 12, גד", 0, {{12, 11, 9, 3, 4, 5, 7, 8, 1, 0}}},
        {"Mia: אב (ג)", 0, {{0, 1, 2, 3, 10, 9, 8, 6, 5}}},
        {"אבג דהו", 70, {{2, 1, 0}, {6, 5, 4}}},
    };
    for (const auto& [text, width, lines] : cases) {
        std::vector<std::vector<int>> shown;
        float pen = 1;
        // The temporary paragraph lives until the loop ends, because the loop binds directly to
        // its member.
        for (const Paragraph::Letter& letter : Paragraph(text, {.width = width}).letters) {
            if (std::exchange(pen, letter.pen.y) > letter.pen.y + 10) shown.emplace_back();
            shown.back().push_back(letter.character);
        }
        EXPECT_EQ(shown, lines) << text;
    }
    const Paragraph typed("אב", {});
    // The caret before the first letter stands at the right edge, and the one after the last at 0.
    EXPECT_EQ(typed.PlaceOf(0), typed.size.x);
    EXPECT_EQ(typed.PlaceOf(2), 0);
    EXPECT_EQ(typed.CharacterAt(1), 2);
    const Paragraph sentence(WithoutMarks("אב") + " wins", {});
    EXPECT_LT(sentence.PlaceOf(2), sentence.PlaceOf(5)) << "a name reverses no sentence";
    // U+202E makes all that follows it run from right to left, so it would turn the rest of the
    // sentence round if it were kept in force.
    const Paragraph overridden(WithoutMarks("\u202EMia") + " wins", {});
    EXPECT_LT(overridden.PlaceOf(2), overridden.PlaceOf(5)) << "nor does one with a direction override";
}

TEST(ParagraphTest, FindsLettersInOtherFontsToo) {
    const Paragraph paragraph("aЖ", {});
    ASSERT_EQ(paragraph.letters.size(), 2u);
    EXPECT_NE(paragraph.letters[0].font, paragraph.letters[1].font);
    EXPECT_NE(paragraph.letters[1].glyph, 0);
}

}  // namespace engine::paragraph_test
