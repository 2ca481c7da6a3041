/*
 * Drives the colour wheel and the colour strip with simulated fingers. The fixture places a picker
 * from the named template in an interface and counts its change and release events, and the tests
 * read the picked value and the indicator's position after each touch.
 */
#include "game/ui/CustomColorPicker.h"

#include <gtest/gtest.h>

#include "support/Fingers.h"

namespace game::custom_color_picker_test {

class CustomColorPickerTest : public testing::Test {
protected:
    CustomColorPicker& Show(const char* p_template) {
        auto& picker = *MakeInterface(Text(R"({ "/Picker": { "use": ")", p_template, R"(" } })")).Find("Picker")->Get<CustomColorPicker>();
        picker.EventOnChangeColor = [this](const Color&) { ++changes; };
        picker.EventOnRelease = [this] { ++releases; };
        return picker;
    }
    int changes = 0, releases = 0;
};

TEST_F(CustomColorPickerTest, AWheelPicksTheNearestColourWithinItsRim) {
    CustomColorPicker& wheel = Show("UI/Common/ColorWheel");
    EXPECT_EQ(changes, 0) << "showing the first color is no change";
    PutFinger({0, 0});
    EXPECT_NEAR(wheel.value.r + wheel.value.g + wheel.value.b, 3, 0.05f) << "white in the middle";
    // The finger is already down on the wheel, so this is a drag beyond the rim. It still picks a
    // colour, and the indicator stops short of the edge by the border.
    PutFinger({900, 0});
    EXPECT_EQ(changes, 2);
    EXPECT_NEAR(wheel.value.r, 1, 0.01f);
    EXPECT_LT(wheel.value.b, 0.2f);
    EXPECT_EQ(wheel.indicator->localPosition(), (Vector3{180 - wheel.border, 0, 0}));
    LiftFinger({900, 0});
    EXPECT_EQ(releases, 1);
    // This touch begins outside the wheel, unlike the drag before, so it must not count as a
    // release.
    TapAt({900, 0});
    EXPECT_EQ(releases, 1) << "a touch beside it";
}

TEST_F(CustomColorPickerTest, AStripEndsWithItsFirstAndLastColour) {
    CustomColorPicker& strip = Show("UI/Common/ColorStrip");
    PutFinger({0, 0});
    EXPECT_NEAR(strip.value.r, 0, 0.05f);
    EXPECT_NEAR(strip.value.g + strip.value.b, 2, 0.05f);
    const Texture& colors = *strip.uiColorTexture->texture;
    // Only the position along the strip counts. Beyond its ends the first or last pixel is taken,
    // and the indicator stays on the middle line despite the height of 300.
    PutFinger({-900, 300});
    EXPECT_EQ(strip.value, colors.At(0, 0));
    PutFinger({900, 300});
    EXPECT_EQ(strip.value, colors.At(colors.width() - 1, 0));
    EXPECT_EQ(strip.indicator->localPosition(), (Vector3{240, 0, 0}));
}

}  // namespace game::custom_color_picker_test
