#include <gmock/gmock.h>

#include "engine/ui/Controls.h"
#include "engine/ui/TextField.h"
#include "playthrough/client/Vocabulary.h"
#include "support/Fingers.h"

namespace playthrough::steps_test {

class StepsTest : public testing::Test {
protected:
    // Returns what the first step that does not get through is waiting for, or why it has failed.
    static std::string Play(std::string_view p_lines) try {
        for (const std::string_view line : Split(p_lines, "\n")) {
            Task step = Vocabulary::StartStep(SplitWords(line));
            for (int tick = 0; !step.Resume(); ++tick) {
                if (tick == 2 * TICKS_PER_SECOND) return Vocabulary::waitingFor;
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
