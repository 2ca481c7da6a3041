// Photo prints, signs in the world, durations, selectable items, copied texts and methods by name.
#include <gtest/gtest.h>

#include "engine/camera/CameraBrain.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "game/ui/ScriptHelper.h"
#include "game/ui/SelectableItem.h"
#include "game/ui/SignScaler.h"
#include "game/ui/TextCopier.h"
#include "game/ui/TimeLeft.h"
#include "game/world/ui/buddies/WorldSetPlayerNamePanel.h"
#include "game/world/ui/photo/PolaroidFilm.h"
#include "support/Make.h"

namespace game::small_parts_test {

TEST(FormatDurationTest, CountsOnInTheLargestUnit) {
    // The largest unit in the pattern does not wrap: 4500 seconds are 75:00 in minutes, and 90,000
    // seconds are 25 hours. A single letter leaves that unit unpadded, while a double one pads it
    // to two digits, as 04:30 shows.
    const struct {
        int seconds;
        const char *pattern, *text;
    } durations[] = {{0, "m:ss", "0:00"},          {59, "m:ss", "0:59"},         {125, "m:ss", "2:05"},
                     {600, "m:ss", "10:00"},       {4500, "m:ss", "75:00"},      {270, "mm:ss", "04:30"},
                     {3599, "h:mm:ss", "0:59:59"}, {3725, "h:mm:ss", "1:02:05"}, {90'000, "hh:mm:ss", "25:00:00"}};
    for (const auto& [seconds, pattern, text] : durations) EXPECT_EQ(FormatDuration(seconds, pattern), text);
}

TEST(SignScalerTest, FollowsALeapOfTheCameraInTheSameFrame) {
    SceneObject &sign = MakeAt("Sign", {0, 0, 8}), &eye = MakeAt("Eye", {0, 0, 0}), &view = MakeAt("View", {0, 0, 0});
    sign.Add<SignScaler>();
    eye.tag = "MainCamera";
    eye.Add<Camera>();
    eye.Add<CameraBrain>();
    // The brain moves the real camera to this view during the frame. The sign must therefore be
    // scaled after the brain has run, or it would still use the old distance.
    view.Add<VirtualCamera>();
    Frame::Run(0.1f);
    EXPECT_EQ(sign.localScale(), Vector3::ONE);
    // From 1008 metres away the sign does not grow in proportion but stops at twice its size.
    view.SetPosition({0, 0, -1000});
    Frame::Run(0.1f);
    EXPECT_EQ(sign.localScale(), Vector3::ONE * 2);
}

TEST(SignScalerTest, ComesForwardButNotThroughWalls) {
    SceneObject &sign = MakeAt("Sign", {0, 0, 8}), &eye = MakeAt("Eye", {0, 0, 0}), &wall = MakeAt("Wall", {0, 0, 7});
    // The sign may come up to two metres towards the camera, from z 8 to z 6, unless something is
    // in between. The wall around z 7 holds it back behind its far side at 7.5.
    sign.Add<SignScaler>().forward = 2;
    eye.tag = "MainCamera";
    eye.Add<Camera>();
    wall.Add<BoxCollider>();
    Frame::Run(0.1f);
    EXPECT_GT(sign.position().z, 7.5f);
    wall.SetActive(false);
    Frame::Run(0.1f);
    EXPECT_EQ(sign.position(), Vector3(0, 0, 6));
    // At 6 instead of 8 metres, a scale of 6 / 8 = 0.75 covers the same part of the view.
    EXPECT_EQ(sign.localScale(), Vector3::ONE * 0.75f) << "as large as before on the screen";
}

TEST(SignScalerTest, ALowCeilingDoesNotCutOffWhatIsSaid) {
    constexpr float BUBBLES = 1.8f, CEILING = 0.5f;  // metres above the sign
    // The ceiling is 1 thick and its centre lies half a metre above CEILING, so its underside is
    // exactly at CEILING.
    SceneObject &sign = MakeAt("Sign", {0, 0, 8}), &eye = MakeAt("Eye", {0, 0.2f, 0}), &ceiling = MakeAt("Ceiling", {0, CEILING + 0.5f, 0});
    sign.Add<SignScaler>().forward = 2;
    eye.tag = "MainCamera";
    eye.Add<Camera>();
    ceiling.Add<BoxCollider>().size = {20, 1, 20};
    Frame::Run(0.1f);
    // The bubbles scale with the sign, so their top is its height plus 1.8 times its scale.
    EXPECT_LT(sign.position().y + sign.localScale().y * BUBBLES, CEILING);

    // With the camera a centimetre below the ceiling there is hardly room to lower the sign, and
    // it must not end up in the camera itself.
    eye.SetPosition({0, CEILING - 0.01f, 0});
    Frame::Run(0.1f);
    EXPECT_GT(Distance(sign.position(), eye.position()), 0.2f) << "still in the camera's sight";

    eye.SetPosition({0, -0.4f, 0});
    // The underside is now at -0.2 and the sign's own place at height 0 is inside the box. It has
    // to come out below, where the camera is.
    ceiling.SetPosition({0, 0.3f, 0});  // somebody stands on a bed, and their sign is within it
    Frame::Run(0.1f);
    EXPECT_LT(sign.position().y + sign.localScale().y * BUBBLES, -0.2f);
    // Its top meets the ceiling's underside at -0.2, so the camera now looks from outside at a
    // closed front. The sign then keeps to its usual two metres forward, z 6.
    MakeAt("Wall", {0, -2.2f, 6}).Add<BoxCollider>().size = {20, 4, 0.2f};
    Frame::Run(0.1f);
    EXPECT_NEAR(sign.position().z, 6, 0.01f) << "from outside, no nearer than elsewhere";
}

TEST(PolaroidFilmTest, PopsUpAndFliesIntoTheGallery) {
    SceneObject& corner = MakeAt("Corner", {100, 50, 0});
    SceneObject& gallery = MakeAt("Gallery", {130, 60, 0}, corner);
    PolaroidFilm& film = PolaroidFilm::GeneratePanel(gallery);
    int arrivals = 0;
    // Counts the arrivals, since the film must report the end of its flight exactly once.
    film.OnPolaroidFilmFinishedAnim.Add([&arrivals] { ++arrivals; });
    EXPECT_FALSE(film.polaroidFrameSprite->enabled);

    film.ShowAndCollect(std::make_shared<Texture>());
    EXPECT_TRUE(film.polaroidFrameSprite->enabled && film.polaroidFilmTexture->texture);
    // The frames add up to 1.1 seconds, when it has popped up to full size, then to 1.9, when it
    // is in flight, and to 2.3, when it has arrived.
    RunFrames(11, 0.1f);
    EXPECT_EQ(film.object().localScale(), Vector3::ONE);
    RunFrames(8, 0.1f);
    EXPECT_GT(film.object().localPosition().x, 50) << "on its way";
    EXPECT_EQ(arrivals, 0);
    RunFrames(4, 0.1f);
    EXPECT_EQ(arrivals, 1);
    // On arrival it is back at its resting place and size, with its frame hidden and its picture
    // released, ready to be shown again.
    EXPECT_EQ(film.object().localPosition(), Vector3());
    EXPECT_EQ(film.object().localScale(), Vector3::ONE);
    EXPECT_FALSE(film.polaroidFrameSprite->enabled || film.polaroidFilmTexture->texture);
}

TEST(PolaroidFilmTest, IsACardOfTheGalleryUntilItIsDismissed) {
    PolaroidFilm& film = PolaroidFilm::GeneratePanel(SceneObject::Make("Gallery"));
    film.ShowAndDisplay(std::make_shared<Texture>());
    int touched = 0;
    film.onSelectButton = [&touched](const Shared<Record>&) { ++touched; };
    EXPECT_TRUE(Touch(film.object()));
    EXPECT_EQ(touched, 1);
    film.object().SetLocalPosition({300, 0, 0});
    // The flag changes at once, but the object is switched off only after its animation, for which
    // the frames below leave 0.9 seconds.
    film.DisableItem();
    EXPECT_FALSE(film.isActive);
    RunFrames(9, 0.1f);
    EXPECT_FALSE(film.object().isActive());
    // Leaving must not shift the card from where it was put.
    EXPECT_EQ(film.object().localPosition().x, 300) << "its place in the gallery";
}

TEST(SelectableItemTest, ShowsTheChoiceByItsBackgroundOrByItsBrightness) {
    auto& item = Make<SelectableItem>(R"({ "SelectableItem": { "bgSprite": "Back" }, "/Back": { "Sprite": {} } })");
    item.Select(false);
    EXPECT_FALSE(item.bgSprite->object().isActive());
    // Forces the background to show without a selection, so the look and IsSelected can differ.
    item.forceHighLight = true;
    item.Select(false);
    EXPECT_TRUE(item.bgSprite->object().isActive());
    EXPECT_FALSE(item.IsSelected);

    // Without a background the choice shows in the main sprite, at half opacity when not selected.
    auto& plain = Make<SelectableItem>(R"({ "SelectableItem": { "mainSprite": "." }, "Sprite": {} })");
    plain.Select(false);
    EXPECT_EQ(plain.mainSprite->alpha, 0.5f);
    plain.Select(true);
    EXPECT_EQ(plain.mainSprite->alpha, 1);
}

TEST(ScriptHelperTest, FindsInheritedMethods) {
    const auto& panel = Make<WorldSetPlayerNamePanel>(R"({ "WorldSetPlayerNamePanel": {} })");
    for (const char* method : {"OnUIClickRandomName", "OnUIClickClose"}) EXPECT_TRUE(ScriptHelper::HasMethod(panel, method)) << method;
    EXPECT_FALSE(ScriptHelper::HasMethod(panel, "lblResponse")) << "a field";
}

TEST(TextCopierTest, FollowsInTheSameFrame) {
    auto& copier = Make<TextCopier>(R"({ "TextCopier": { "labelToCopy": "Other" }, "Label": {}, "/Other": { "Label": { "text": "12" } } })");
    // Has neither a label to copy from nor one of its own, and the frame must get past it without
    // failing.
    Make<TextCopier>(R"({ "TextCopier": {} })");
    // A single frame of no length is enough for the text to arrive.
    Frame::Run(0);
    EXPECT_EQ(copier.object().Get<Label>()->text, "12");
}

}  // namespace game::small_parts_test
