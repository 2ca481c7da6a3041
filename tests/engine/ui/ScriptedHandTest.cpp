/*
 * Plays small scripts of taps, key presses and drags against a form and checks what they leave
 * behind in its controls. A script is handed to ScriptedHand, frames run until it has stopped the
 * application, and only then are the controls or the reported errors looked at.
 */
#include "engine/ui/ScriptedHand.h"

#include <gtest/gtest.h>

#include "engine/Application.h"
#include "engine/ui/Controls.h"
#include "engine/ui/TextField.h"
#include "support/Errors.h"
#include "support/Fingers.h"

namespace engine::scripted_hand_test {

class ScriptedHandTest : public testing::Test {
protected:
    static void Play(const char* p_script) {
        ScriptedHand::Play(p_script, "build");
        // At most 2000 frames, or 40 seconds of the game's time, so a script that hangs fails the
        // check below instead of running forever.
        for (int i = 0; i < 2000 && Application::isRunning(); ++i) Frame::Run(0.02f);
        EXPECT_FALSE(Application::isRunning());
    }

    SceneObject& form = MakeInterface(R"({
        "/Name": { "at": [0, 200], "use": "UI/Common/TextField" },
        "/Sound": { "use": "UI/Common/Toggle" },
        "/Volume": { "at": [0, -200], "use": "UI/Common/Slider" },
        "/Veil": { "active": false, "Sprite": { "size": [1920, 1080] }, "TouchArea": {} },
    })");
};

TEST_F(ScriptedHandTest, PlaysAsAPlayerWould) {
    // SHIFT+HOME selects all of Mira, so Zoe replaces it.
    Play(R"(
        # what a player does
        tap Interface/Name
        type Mira
        press LEFT_SHIFT+HOME
        type Zoe
        see Zoe
        tap Sound
        wait 0.2
        drag Volume 100 0
    )");
    EXPECT_EQ(form.Find("Name")->Get<TextField>()->text(), "Zoe");
    EXPECT_TRUE(form.Find("Sound")->Get<Toggle>()->isSet);
    EXPECT_GT(form.Find("Volume")->Get<Slider>()->value, 0.7f);
}

TEST_F(ScriptedHandTest, HoldsWithSeveralFingers) {
    Play(R"(
        put 0 Sound 0 0
        put 1 Volume 0 0
        put 1 Volume 100 0
        lift 0
    )");
    EXPECT_TRUE(form.Find("Sound")->Get<Toggle>()->isSet);
    EXPECT_GT(form.Find("Volume")->Get<Slider>()->value, 0.7f);
    // Only finger 0 was lifted; the end of a script leaves the others on the screen.
    EXPECT_TRUE(Input::FindTouch(1));
}

TEST_F(ScriptedHandTest, TellsWhatCannotBeDone) {
    const Errors errors;
    form.Find("Veil")->SetActive(true);
    Play("wait 0.1\ntap Sound\ntap Name");
    EXPECT_EQ(errors.lines, std::vector<std::string>{"Hand (ScriptedHand): line 2, tap Sound: Veil lies over it"});
}

}  // namespace engine::scripted_hand_test
