#include <gmock/gmock.h>

#include <array>

#include "engine/ui/Controls.h"
#include "engine/ui/TextField.h"
#include "playthrough/client/Vocabulary.h"
#include "support/Fingers.h"

namespace playthrough::steps_test {

class StepsTest : public testing::Test {
protected:
    // Runs a script. Returns what the first unfinished step is waiting for, or the error.
    static std::string Play(std::string_view p_lines) try {
        for (const std::string_view line : Split(p_lines, "\n")) {
            Task step = Vocabulary::StartStep(SplitWords(line));
            for (int tick = 0; !step.Resume(); ++tick) {
                if (tick == 5 * TICKS_PER_SECOND) return Vocabulary::waitingFor.empty() ? "it does not end" : Vocabulary::waitingFor;
                Frame::Run(1.f / TICKS_PER_SECOND);
            }
        }
        return "";
    } catch (const std::exception& error) {
        return error.what();
    }

    SceneObject& form = MakeInterface(R"({
        "/Name": { "at": [0, 200], "use": "UI/Common/TextField" },
        "/Sound": { "use": "UI/Common/Toggle" },
        "/Volume": { "at": [0, -200], "use": "UI/Common/Slider" },
        "/Purse": { "at": [-600, 400], "Label": { "text": "[1E9E62]1,250[-] coins." } },
        "/Faded": { "at": [-600, 300], "Label": { "text": "Faded", "alpha": 0 } },
        "/Away": { "at": [-1200, 0], "Label": { "text": "Away" } },
        "/Under": { "at": [600, 0], "Label": { "text": "Under the card" } },
        "/Card": { "at": [600, 0], "Sprite": { "spriteName": "card", "size": [400, 200] }, "/On": { "Label": { "text": "On the card" } } },
        "/Ring": { "at": [600, 0], "Sprite": { "spriteName": "ring", "size": [400, 400] } },
        "/Window": { "at": [-600, -200], "ClipPanel": { "size": [300, 100] }, "/Row": { "at": [0, -200], "Label": { "text": "Last row" } } },
        "/List": { "at": [-600, 0], "/Rows": {
            "ClipPanel": { "size": [300, 200] }, "TouchArea": {}, "ScrollView": { "panel": "." },
            "/First": { "at": [0, 60], "Label": { "text": "Top" } }, "/Second": { "at": [0, -600], "Label": { "text": "Bottom" } } } },
        "/Veil": { "active": false, "Sprite": { "spriteName": "square", "size": [1920, 1080], "color": "#00000080" }, "TouchArea": {} },
    })");
};

TEST_F(StepsTest, PlaysAsAPlayerWould) {
    EXPECT_EQ(Play(R"(tap Interface/Name
        type "Mira"
        press LEFT_SHIFT+HOME
        type "Zoe"
        see "Zoe"
        tap Sound
        drag Volume by 100 0)"),
              "");
    EXPECT_EQ(form.Find("Name")->Get<TextField>()->text(), "Zoe");
    EXPECT_TRUE(form.Find("Sound")->Get<Toggle>()->isSet);
    EXPECT_GT(form.Find("Volume")->Get<Slider>()->value, 0.7f);
}

TEST_F(StepsTest, TapsWithASecondFingerWhileOneStaysDown) {
    EXPECT_EQ(Play("put finger on Volume\ntap Sound\nmove finger by 100 0"), "");
    EXPECT_TRUE(form.Find("Sound")->Get<Toggle>()->isSet);
    EXPECT_GT(form.Find("Volume")->Get<Slider>()->value, 0.7f);
    EXPECT_EQ(Input::touches().size(), 1u);
    EXPECT_EQ(Play("lift finger"), "");
    EXPECT_TRUE(Input::touches().empty());
}

TEST_F(StepsTest, MovesARestingFingerToATarget) {
    EXPECT_EQ(Play("move finger to Card"), "No finger has been put down.");
    EXPECT_EQ(Play("put finger on Volume\nmove finger to \"Under the card\""), "Interface/Card lies over it");
    EXPECT_EQ(Play("move finger to Card"), "");
    ASSERT_EQ(Input::touches().size(), 1u);
    EXPECT_LT((Input::touches()[0].position - ToScreen({600, 0})).length(), 1);
    EXPECT_EQ(form.Find("Volume")->Get<Slider>()->value, 1);
    EXPECT_EQ(Play("lift finger"), "");
}

TEST_F(StepsTest, TurnsTheWheelOverItsTargetOnly) {
    EXPECT_EQ(Play("wheel -3 over Card\nwheel -3\nexpect see \"Top\" for 1 second"), "");
    EXPECT_EQ(Play("wheel -3 over \"Away\""), "it is off the screen");
    EXPECT_EQ(Play("wheel -3 over \"Top\"\nsee no \"Top\""), "");
}

TEST_F(StepsTest, ScrollsAcrossAnEmptyStretchOfAList) { EXPECT_EQ(Play("scroll to \"Bottom\"\nsee \"Bottom\" and see no \"Top\""), ""); }

TEST_F(StepsTest, HoldsKeysAndButtonsOfPadAndMouseUntilTheStepEnds) {
    const auto held = [] { return std::array{Input::IsHeld(KeyCode::W), Input::IsHeld(PadButton::A), Input::IsMouseHeld(0), Input::IsMouseHeld(1)}; };
    const std::pair<const char*, std::array<bool, 4>> CASES[] = {
        {"PAD_A", {false, true, false, false}}, {"MOUSE_LEFT", {false, false, true, false}}, {"W+PAD_A+MOUSE_RIGHT", {true, true, false, true}}};
    for (const auto& [keys, expected] : CASES) {
        Task step = Vocabulary::StartStep(SplitWords(Text("hold ", keys, " for 0.5 seconds")));
        for (int tick = 0; !step.Resume(); ++tick) {
            Frame::Run(1.f / TICKS_PER_SECOND);
            EXPECT_EQ(held(), (tick < TicksOf(0.5f) ? expected : std::array<bool, 4>{})) << keys << " in tick " << tick;
        }
    }
    EXPECT_EQ(Play("hover over Sound\npress MOUSE_LEFT\nexpect field isSet of Sound = true"), "");
    for (const char* key : {"PAD_NOTHING", "MOUSE_NOTHING"}) EXPECT_THAT(Play(Text("press ", key)), testing::HasSubstr("NOTHING"));
}

TEST_F(StepsTest, ChecksSayWhyTheyAreNotMet) {
    const std::pair<const char*, const char*> CASES[] = {
        {R"(see "On the card")", ""},
        {R"(see "Under the card")", "Interface/Card lies over it"},
        {R"(see "Faded")", "it is transparent"},
        {R"(see "Away")", "it is off the screen"},
        {R"(see "Last row")", "it is scrolled out of view"},
        {R"(see Purse/"card")", R"(there is no Purse/"card")"},
        {R"(see no "Under the card" for 1 second)", ""},
        {R"(see no "the card")", R"("the card" is seen)"},
        {R"(tap "coins")", "it takes no touches"},
        {"Veil is gone", ""},
        {"expect Veil exists or Toggle exists", ""},
        {"expect Veil exists and Toggle exists", "there is no Veil"},
        {"expect not see Card", R"("see Card" still holds)"},
        {"expect number in Purse = 1300 - 50", ""},
        {"expect number in Purse > 1250", "number in Purse is 1250, against 1250"},
        {R"(expect text in "On the"/.. = "On the card")", ""},
        {"expect field isSet of Sound = true", "field isSet of Sound is false, against true"},
        {"expect coinz != 5", R"(There is no query "coinz". Texts stand in double quotes.)"},
        {R"(see "250 coins")", ""},
        {R"(see "50 coins")", R"(there is no "50 coins")"},
        {R"(see "1,25")", R"(there is no "1,25")"},
        {"expect see Veil for 0 seconds", "there is no Veil"},
        {"expect not number in Veil = 5", "there is no Veil"},
        {"expect not number in Purse = 5", ""},
        {"expect 20000001 = 20000000", "20000001 is 20000001, against 20000000"},
        {"expect position of Sound != (0,0,0.0)", "position of Sound is (0, 0, 0), against (0, 0, 0)"},
        {R"(expect "9" > "10")", R"("9" and "10" cannot be compared.)"},
        {R"(expect field isSet of Sound != "false")", R"(false and "false" cannot be compared.)"},
        {R"(expect count of Card != "1")", R"(1 and "1" cannot be compared.)"},
    };
    for (const auto& [line, reason] : CASES) EXPECT_EQ(Play(line), reason) << line;
}

TEST_F(StepsTest, NothingBehindTheShadeOfADialogIsSeenOrTouched) {
    form.Find("Veil")->SetActive(true);
    EXPECT_EQ(Play("tap Sound"), "Interface/Veil lies over it");
    EXPECT_EQ(Play(R"(see "On the card")"), "Interface/Veil lies over it");
    EXPECT_FALSE(form.Find("Sound")->Get<Toggle>()->isSet);
}

}  // namespace playthrough::steps_test
