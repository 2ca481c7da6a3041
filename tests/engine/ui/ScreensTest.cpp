// The look of the interface. The pictures are saved in build/pictures.
#include <gtest/gtest.h>

#include "engine/data/Files.h"
#include "engine/render/QuadBatch.h"
#include "engine/resources/Scenes.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Scrolling.h"
#include "support/Fingers.h"

namespace engine::screens_test {

// Expects that every text is shown in full, and that nothing extends beyond the screen.
void ExpectAllInSight() {
    // The interface is 1080 units high at any size of the screen, and its width follows from the
    // aspect. The extra unit leaves half a unit on each side for rounding.
    const Rectangle screen = Rectangle::Around({}, {1080 * Screen::aspect() + 1, 1081});
    for (const Widget* widget : Widget::All()) {
        const auto* label = dynamic_cast<const Label*>(widget);
        // The message may use label although it can be null: it is evaluated only on failure, and
        // a widget that is no label cannot fail here.
        EXPECT_TRUE(!label || label->paragraph().isWhole) << label->text;
        const Bounds box = widget->bounds();
        const bool isIn = screen.Contains({box.min.x, box.min.y}) && screen.Contains({box.max.x, box.max.y});
        // What lies in a clip panel may reach beyond the screen, as a long list does.
        EXPECT_TRUE(isIn || widget->clipPanel()) << widget->object().name;
    }
}

// The parameters are the name of a scene and the width of the screen. Two scenes at three widths
// make six tests, all 1080 pixels high.
class ScreensTest : public testing::TestWithParam<std::tuple<std::string, int>> {};

TEST_P(ScreensTest, ShowsEverything) {
    const auto& [scene, width] = GetParam();
    const int height = 1080;
    Screen::SetSize(width, height);
    Scenes::Load("Tests/" + scene);
    RunFrames(3, 0.02f);
    ExpectAllInSight();
    Screen::OpenHidden(width, height);
    // The counter runs on from frame to frame, so only the difference tells what the single frame
    // after it has drawn. More than three calls would mean that the quads are no longer gathered
    // well.
    const int before = QuadBatch::drawCalls();
    Frame::Run(0.02f);
    EXPECT_LE(QuadBatch::drawCalls() - before, 3);
    const Image picture = Screen::TakePicture();
    // Written for people to look at, for example as Dialog-1440x1080.png; nothing compares it.
    Files::Write(Text("build/pictures/", scene, "-", width, "x", height, ".png"), picture.EncodePng());
}

// On a tablet, a desktop and a phone.
INSTANTIATE_TEST_SUITE_P(Scenes, ScreensTest, testing::Combine(testing::Values("Interface", "Dialog"), testing::Values(1440, 1920, 2400)));

// Seen from the side, the sign is still readable: the disc is drawn first, and then what lies on it.
TEST(SignTest, TurnsToTheCameraAsAWhole) {
    SceneObject& eye =
        Templates::Parse("Eye", R"({ "at": [-5, 0, 0], "turn": [0, 90, 0], "Camera": { "clear": "COLOR", "background": "#0000FF" } })").Instantiate();
    // At a scale of 0.01 the disc has a radius of 2 units, and the mark, with a radius of 0.5,
    // lies 1 unit to its right.
    SceneObject& sign = Templates::Parse("Sign", R"({
        "scale": 0.01, "Sprite": { "spriteName": "circle", "size": [400, 400], "color": "#FF0000", "isFacingCamera": true },
        "/Mark": { "at": [100, 0], "Sprite": { "spriteName": "circle", "size": [100, 100], "color": "#00FF00" } },
    })")
                            .Instantiate();
    sign.Get<Widget>()->enabled = false;  // enabling it again makes it newer than the widgets on it
    sign.Get<Widget>()->enabled = true;
    Screen::OpenHidden(200, 200);
    Frame::Run(0.02f);
    const Image picture = Screen::TakePicture();
    EXPECT_EQ(picture.At(5, 5), (Color{0, 0, 1}));
    EXPECT_EQ(picture.At(100, 100), (Color{1, 0, 0}));
    // The center of the mark. Its place fits a view of 60 degrees: from 5 units away, one unit
    // takes 100 / (5 * tan 30°), about 34.6 pixels.
    EXPECT_EQ(picture.At(134, 100), (Color{0, 1, 0}));

    // From 1 unit away a unit takes about 173 pixels, so the disc would fill the picture and the
    // mark would begin near 187. Blue at both points shows that neither is drawn.
    eye.SetPosition({-1, 0, 0});
    Frame::Run(0.02f);
    const Image fromNear = Screen::TakePicture();
    EXPECT_EQ(fromNear.At(100, 100), (Color{0, 0, 1})) << "it would cover all else";
    EXPECT_EQ(fromNear.At(190, 100), (Color{0, 0, 1})) << "the mark, too";
}

// The letter is many times as high as the picture, and its horizontal bar crosses the center.
TEST(SignTest, CanBeReadFromVeryNear) {
    Templates::Parse("Eye", R"({ "at": [0, 0, -10], "Camera": { "isOrthographic": true, "clear": "COLOR", "background": "#0000FF" } })")
        .Instantiate();
    auto& label = Make<Label>(R"({ "Label": { "text": "H", "height": 60, "weight": "BOLD", "color": "#FF0000" } })");
    Screen::OpenHidden(400, 400);
    Frame::Run(0.02f);
    EXPECT_EQ(Screen::TakePicture().At(200, 200), (Color{1, 0, 0}));
    label.text = "HHHHHHHHHHHHHHHHHHHHHHHHHHH";
    Frame::Run(0.02f);
    EXPECT_EQ(Screen::TakePicture().At(200, 200), (Color{1, 0, 0}));

    label.text = "THE QUICK BROWN FOX JUMPS OVER THE LAZY DOG. Sphinx of black quartz, judge my vow!";
    RunFrames(2, 0.02f);
    // Read only after two frames, in which new letters may still be added. If it went on changing
    // while the text stays the same, the letters would be driving each other out of the atlas.
    const int generation = GlyphAtlas::generation();
    RunFrames(2, 0.02f);
    EXPECT_EQ(GlyphAtlas::generation(), generation) << "all letters have room at once";
}

TEST(LabelTest, ColorsRunFromCornerToCorner) {
    const auto& label = *MakeInterface(R"({ "Label": {
        "text": "HHHH", "height": 300, "weight": "BOLD",
        "gradient": { "topLeft": "#FF0000", "topRight": "#00FF00", "bottomLeft": "#0000FF", "bottomRight": "#000000" },
    } })")
                             .Get<Label>();
    Screen::OpenHidden(960, 540);
    Frame::Run(0.02f);
    const Image picture = Screen::TakePicture();
    Files::Write("build/pictures/gradient.png", picture.EncodePng());
    const auto at = [&](std::size_t p_letter, float p_height) {  // a point in the left leg of a letter
        // Pens are relative to the top left corner of the label. The offset is a share of the
        // letter height: 0.13 * 300 = 39 units to the right and, for 0.65, 195 units above the
        // baseline.
        const Vector2 place = label.paragraph().letters[p_letter].pen + Vector2{0.13f, p_height} * 300.f;
        const Vector2 pixel = ToScreen(Vector2{label.place().left, label.place().top} + place);
        return picture.At(Truncate(pixel.x), Truncate(pixel.y));
    };
    // The points lie some way inside the corners, and the left leg of the last letter is not at
    // the right edge. The colours are therefore mixed, and the limits below are loose.
    const Color topLeft = at(0, 0.65f), bottomLeft = at(0, 0.05f), topRight = at(3, 0.65f), bottomRight = at(3, 0.05f);
    EXPECT_TRUE(topLeft.r > 0.5f && topLeft.g < 0.2f) << "red";
    EXPECT_TRUE(bottomLeft.b > 0.5f && bottomLeft.g < 0.2f) << "blue";
    EXPECT_TRUE(topRight.g > 0.4f && topRight.b < 0.2f) << "green";
    EXPECT_LT(std::max({bottomRight.r, bottomRight.g, bottomRight.b}), 0.4f) << "black";
}

}  // namespace engine::screens_test
