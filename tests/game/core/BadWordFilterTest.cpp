/*
 * Checks the filter that finds bad words in chat texts, with small lists written here, with the
 * shipped lists and with lists fetched from a web server. Leet lines say which letters a sign
 * stands for, black lines are patterns to refuse, and white lines are exceptions. The filter is
 * static, so the fixture initialises it and then replaces its three lists before each of its
 * tests. The last test has newer lists loaded in the background and lets frames run until they
 * count.
 */
#include "game/core/BadWordFilter.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "game/core/GameConfig.h"
#include "game/core/ServerConfig.h"
#include "support/GameLog.h"
#include "support/OwnAssets.h"
#include "support/WebServer.h"

namespace game::bad_word_filter_test {

using testing::ElementsAre, testing::IsEmpty;

class BadWordFilterTest : public testing::Test {
protected:
    BadWordFilterTest() {
        BadWordFilter::Initialise();
        // A line holds a sign, a tab and its replacement. One line here lacks the sign and one the
        // tab; neither may spoil the pair that turns "b4d" into "bad".
        BadWordFilter::LoadLeetData("4\ta\n\tx\nno pair\r\n3\te\n");
        // The blank line must be skipped, as an empty pattern can match in harmless texts such as
        // "Hello there!".
        BadWordFilter::LoadBlackData("bad\r\n\r\nvery bad\n");
        BadWordFilter::LoadWhiteData("bads\n");
    }
};

TEST_F(BadWordFilterTest, FindsWholeWordsInAnyDisguise) {
    // Words are returned in the text's own case, with leet replaced and runs of spaces shortened.
    // Equal results appear once, so "b4d" and "bad" give one entry, but "Bad" and "bad" give two.
    // A black word also matches with an s at its end, so "bads" passes only because the white list
    // names it.
    const std::pair<const char*, std::vector<std::string>> cases[] = {
        {"BAD", {"BAD"}},
        {"a b4d  idea, bad!", {"bad"}},
        {"Bad bad", {"Bad", "bad"}},
        {"very   bad", {"very bad"}},
        {"badge xbad bad_x", {}},
        {"bads", {}},
        {"Hello there!", {}},
        {"", {}},
    };
    for (const auto& [text, words] : cases) {
        EXPECT_EQ(BadWordFilter::GetAll(text), words) << text;
        EXPECT_EQ(BadWordFilter::IsOk(text), words.empty()) << text;
    }
}

TEST_F(BadWordFilterTest, DisguisesMayStandForLongerWordsButCannotFillTheMemory) {
    std::string lines = "2\tto\n";
    // Applied one after another without a limit, sixty lines that each double an a would turn one
    // letter into 2 to the power of 60.
    for (int i = 0; i < 60; ++i) lines += "a\taa\n";
    BadWordFilter::LoadLeetData(lines);
    EXPECT_EQ(BadWordFilter::ReplaceLeet("go 2 it"), "go to it");
    EXPECT_LT(BadWordFilter::ReplaceLeet("a banana").size(), 2000u);
}

TEST_F(BadWordFilterTest, RefusesTextsThatTakeTooLongToSearchAndFaultyLists) {
    // The nested repetition can split a row of a's in exponentially many ways, and the c at the
    // end makes each of them fail. The search is given up, and the text then counts as bad.
    BadWordFilter::LoadBlackData("(a+)+b");
    EXPECT_TRUE(BadWordFilter::HasBadWord(std::string(60, 'a') + "c"));
    BadWordFilter::LoadBlackData("");
    EXPECT_TRUE(BadWordFilter::HasBadWord("aab")) << "an empty list changes nothing";
    // An unclosed bracket is no valid pattern. The exception must come before the old list is
    // replaced, so "aab" is still found afterwards.
    EXPECT_THROW(BadWordFilter::LoadBlackData("("), DataError);
    EXPECT_TRUE(BadWordFilter::HasBadWord("aab"));
}

TEST(ShippedWordListsTest, RefuseBadWordsInEveryFormAndNothingElse) {
    // Each form sets disguises that must be refused against look-alikes that must pass. A change
    // to the lists has to satisfy both halves, since a wider pattern easily takes in names, places
    // or words of other languages.
    struct Form {
        const char* name;
        std::vector<const char*> bad;
        std::vector<const char*> harmless;
    };
    const Form forms[] = {
        {"endings",
         {"You shitbag", "slutface", "wanked", "twathead", "dirty faggots", "are you horny"},
         {"shiitake", "Wankel", "smartwatch", "Dickens", "Hornyak", "Penistone", "my therapist", "cocktail and cockpit"}},
        {"beginnings",
         {"dipshit", "mumisawhore", "my ass", "you big asshole"},
         {"a grass hole", "GlassHole", "the class passes", "Scunthorpe", "Harshita", "grape juice", "I niggle at it", "essexyouth"}},
        {"joined names",
         {"MrDick", "Big_Dick", "IRapeKids", "MiraKYS", "Hitler88", "Sex420"},
         {"PeaCock", "MobyDick", "MrsHitchens", "RabbitChloe", "MagicUntold", "OpenIsland", "EwanKing", "ObiWanKenobi"}},
        {"repeated letters", {"fuuuuck", "SSShit", "biiitchhh", "sexxxx"}, {"Hoooray", "pass it on"}},
        {"short forms",
         {"fk u", "FK YOU", "fkn", "fking", "fcked", "fuked", "phuk", "dikhead"},
         {"FK Haugesund", "FKSmith", "Fukuoka", "Phuket", "PhucKhang"}},
        {"spelled out", {"f u c k", "F.u.c.k", "c_u_n_t", "d-i-c-k"}, {"J.F.K.", "f u n n y", "c o c k p i t", "5-7 pm"}},
        {"stars", {"f*ck you", "f**k off", "s**t"}, {"What is 5*7?", "3*4", "l*w*h", "*hugs*", "length*width"}},
        {"digits and signs",
         {"5H1T", "n1gg3rs", "my 4ss", "a$$hole", "b!tch"},
         {"my 455 coins", "7175 coins", "Laura55", "Aspen15", "SugarSpice98", "a 5hit combo", "2 + 2 = 4, at 10:30!"}},
        {"other alphabets", {"fúck", "сunt", "shіt"}, {"Zoë", "привет"}},
        {"letter styles", {"𝐟𝐮𝐜𝐤", "ｆｕｃｋ", "ⓕⓤⓒⓚ", "🅵🆄🅲🅺", "🇫🇺🇨🇰", "ꜰᴜᴄᴋ", "f̶u̶c̶k̶", "fu\u00ADck"}, {"𝐡𝐞𝐥𝐥𝐨", "हिन्दी"}},
        {"phrases",
         {"a pic without clothes", "kill yourself", "go and die", "I hope you die", "you prick and liar", "racist dick", "I'm cumming", "great tits"},
         {"kill your spider", "faggots and peas", "blue tits", "a great tit", "great tits sing", "pussy-cat", "Dick Whittington", "the cock crows",
          "I prick my finger", "Mr Cumming"}},
        {"words that are bad in English alone",
         {"you kunt", "molester", "retard", "rape"},
         {"je kunt het", "me molesta", "je suis en retard", "fromage râpé", "lo spazio", "die Brücke wankt", "ein Dickkopf", "avslutning"}},
    };
    for (const Form& form : forms) {
        for (const char* text : form.bad) EXPECT_FALSE(BadWordFilter::IsOk(text)) << form.name << ": " << text;
        // GetAll() instead of IsOk(), so that a failure shows which word was found.
        for (const char* text : form.harmless) EXPECT_THAT(BadWordFilter::GetAll(text), IsEmpty()) << form.name << ": " << text;
    }
}

TEST(ShippedWordListsTest, AreFastOnLongRepetitions) {
    // Every part is repeated to at least 3000 characters, a length at which patterns that
    // backtrack too much would exhaust the search.
    for (const char* part : {"a", "f", "fu", "f*", "ph*", "s", "b", "cu", "_", "aB", "my"}) {
        std::string text;
        while (text.size() < 3000) text += part;
        EXPECT_THAT(BadWordFilter::GetAll(text), IsEmpty()) << part << ": such a text is refused if the search is given up";
    }
}

using EmptyWordListsTest = OwnAssets;

TEST_F(EmptyWordListsTest, LeaveTheChatAlive) {
    // The files are emptied before the filter is asked. "Damn!" is refused all the same, so an
    // empty black list does not leave the filter without words.
    for (const char* list : {"leet", "black", "white"}) Files::Write(Text("assets/Texts/BWF/", list, ".txt"), "");
    EXPECT_TRUE(BadWordFilter::IsOk("Hello there!"));
    EXPECT_FALSE(BadWordFilter::IsOk("Damn!"));
}

constexpr std::string_view BLACK_ZIP =
    "504b030414000000000000002100c41d765b040000000400000009000000626c61636b2e7478746d75640a504b0102140314000000000000002100c41d765b040000000400000009"
    "0000000000000000000000800100000000626c61636b2e747874504b05060000000001000100370000002b0000000000";

// Turns each pair of hex digits into one byte, for example "1f" into 31, so the number of digits
// must be even.
std::string Archive() {
    std::string bytes;
    for (std::size_t i = 0; i < BLACK_ZIP.size(); i += 2) bytes += static_cast<char>(std::stoi(std::string(BLACK_ZIP.substr(i, 2)), nullptr, 16));
    return bytes;
}

TEST_F(BadWordFilterTest, TakesNewerListsWhileItRuns) {
    // Atomic, because the server may call its handler from another thread.
    std::atomic<int> visits = 0;
    const WebServer server([&visits](const std::string& p_path) {
        ++visits;
        if (p_path == "/bwf/black.zip") return WebServer::Page(Archive());
        return p_path == "/words" ? WebServer::Page("mud\n") : std::string("HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n");
    });
    const GameLog log;
    ServerConfig::WEB_HOST = server.Address("");
    // No address is given for the black list, so version 2 comes from /bwf/black.zip on WEB_HOST.
    // Leet version 1 causes no download.
    GameConfig::LoadConfigData(R"({ "bwf": { "leet_ver": 1, "black_ver": 2 } })");
    EXPECT_TRUE(BadWordFilter::HasBadWord("bad")) << "the old list counts until the new one is there";
    EXPECT_TRUE(RunUntil([] { return BadWordFilter::HasBadWord("mud"); }));
    EXPECT_TRUE(BadWordFilter::HasBadWord("MUDS") && BadWordFilter::IsOk("bad"));

    // This version is already loaded, so nothing is fetched. The three visits counted below are
    // those for black.zip, /words and /gone.
    GameConfig::LoadConfigData(R"({ "black_ver": 2 })");
    GameConfig::LoadConfigData(
        Text(R"({ "white_ver": 7, "white": ")", server.Address("/words"), R"(", "leet_ver": 2, "leet": ")", server.Address("/gone"), R"(" })"));
    EXPECT_TRUE(RunUntil([] { return !BadWordFilter::isLoading(); }));
    // The new white list holds "mud" and excuses just that word, while "muds" is still refused by
    // the black list. The 404 for the leet list stops neither.
    EXPECT_TRUE(BadWordFilter::IsOk("mud"));
    EXPECT_TRUE(BadWordFilter::HasBadWord("muds"));
    EXPECT_EQ(visits, 3);
    for (const char* line : {"[LOG] unzip black", "[LOG] Load BWF whites: 1", "[LOG] Load badword leet file error: http://127.0.0.1"})
        EXPECT_THAT(log.Lines(), testing::Contains(testing::StartsWith(line)));
}

}  // namespace game::bad_word_filter_test
