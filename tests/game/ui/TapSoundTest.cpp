/*
 * Touches one button per case and checks that exactly one sound is added to Audio::sounds(), and
 * which one. In the last case the click calls Speak(), which plays "fcoin" itself; that sound
 * takes the place of the usual tap sound instead of joining it.
 */
#include <gtest/gtest.h>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/resources/Assets.h"
#include "engine/ui/Touches.h"
#include "support/Make.h"

namespace game::tap_sound_test {

struct Speaker : Component {
    EXPOSE(Speaker, Component, Speak)
public:
    void Speak() { Audio::Play("fcoin"); }
};
REGISTER(Speaker)

TEST(TapSoundTest, ATapIsHeardOnceWhateverTheButtonDoes) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({ "use": "UI/Common/Button" })", "ui_toggle"},
        {R"({ "use": "UI/Common/PrimaryButton" })", "ui_positive"},
        {R"({ "use": "UI/Common/IconButton", "BackKey": {} })", "ui_exit"},
        {R"({ "use": "UI/Common/Button", "tap_sound_test::Speaker": {}, "click": "Speak" })", "fcoin"},
    };
    for (const auto& [button, heard] : cases) {
        // The list of sounds keeps growing from case to case, so the count is compared with the
        // one just before the touch.
        const std::size_t before = Audio::sounds().size();
        Touch(Templates::Parse("Test", button).Instantiate());
        ASSERT_EQ(Audio::sounds().size(), before + 1) << button;
        EXPECT_EQ(Audio::sounds().back()->id, heard);
    }
}

}  // namespace game::tap_sound_test
