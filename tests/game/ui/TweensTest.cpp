/*
 * Runs animations with frames of chosen length and checks the numbers they write: into plain
 * values, into the scale, place and rotation of objects, and into widgets. The fixture supplies an
 * object to animate and the string told, to which the callbacks append, so that both their order
 * and their absence can be checked. Tweens move on with Frame::Run, except LTweenItem, which its
 * holder advances by calling it. The expected numbers follow from the seconds given to the frames.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "engine/object/Register.h"
#include "game/ui/tweens/LFloatingMovement.h"
#include "game/ui/tweens/LShaking.h"
#include "game/ui/tweens/LTweenItem.h"
#include "game/ui/tweens/LTweens.h"
#include "support/Make.h"

namespace game::tweens_test {

class TweensTest : public testing::Test {
protected:
    // Switches isAutoPlay off so that the tween starts with Play(), once its fields and callbacks
    // are set. A delay or callback in p_start is not passed on.
    LTweenNumber& Start(LTweenStart<float> p_start) {
        LTweenNumber& tween = object.Add<LTweenNumber>();
        tween.isAutoPlay = false;
        tween.from = p_start.from;
        tween.to = p_start.to;
        tween.duration = p_start.time;
        tween.loop = p_start.loop;
        tween.isPingPong = p_start.isPingPong;
        tween.ease = p_start.ease;
        tween.OnCompleted = [this](LTweenBase&) { told += "done "; };
        tween.OnLoopCompleted = [this](int p_count, LTweenBase&) { told += Text(p_count, " "); };
        tween.Play();
        return tween;
    }
    // Returns the values in the next frames.
    static std::vector<int> Values(const LTweenNumber& p_tween, int p_count, float p_seconds) {
        std::vector<int> values;
        for (int i = 0; i < p_count; ++i) {
            // The frame runs before the value is read, so the first entry belongs to p_seconds,
            // not to the start. Rounding keeps small float errors out of the comparison.
            Frame::Run(p_seconds);
            values.push_back(static_cast<int>(std::lround(p_tween.current)));
        }
        return values;
    }
    using List = std::vector<int>;

    SceneObject& object = SceneObject::Make("Box");
    std::string told;
};

TEST_F(TweensTest, EasesBeginAndEndWhereTheyShould) {
    // Columns are the eased values at a quarter, at half and at the end of the time. EaseOut, for
    // example, follows a quarter of a sine wave: sin(45 degrees) = 0.7071 at half time. JumpSin
    // ends at 0 because it goes up and comes back, and ElasticOut passes 1 on its way.
    const struct {
        LTweenEase ease;
        float quarter, half, end;
    } cases[] = {
        {LTweenEase::Linear, 0.25f, 0.5f, 1},
        {LTweenEase::EaseIn, 0.0761205f, 0.2928932f, 1},
        {LTweenEase::EaseOut, 0.3826834f, 0.7071068f, 1},
        {LTweenEase::EaseInOut, 0.0908451f, 0.5f, 1},
        {LTweenEase::ElasticOut, 0.9116117f, 1.015625f, 1},
        {LTweenEase::BounceIn, 0.02734375f, 0.234375f, 1},
        {LTweenEase::BounceOut, 0.4726563f, 0.7656495f, 1},
        {LTweenEase::JumpSin, 0.7071068f, 1, 0},
        {LTweenEase::UseCurve, 0.25f, 0.5f, 1},
    };
    for (const auto& [ease, quarter, half, end] : cases) {
        EXPECT_NEAR(Ease(ease, 0), 0, 1e-3f) << static_cast<int>(ease);
        EXPECT_NEAR(Ease(ease, 0.25f), quarter, 1e-3f) << static_cast<int>(ease);
        EXPECT_NEAR(Ease(ease, 0.5f), half, 1e-3f) << static_cast<int>(ease);
        EXPECT_NEAR(Ease(ease, 1), end, 1e-3f) << static_cast<int>(ease);
    }
    // Three points give a quadratic curve: at 0.5 the weights are 1/4, 1/2, 1/4, so y = 4 / 2 = 2
    // and x = 2 / 4 = 0.5. The four numbers below give a cubic one: 3/8 * 8 + 3/8 * 8 = 6.
    EXPECT_EQ(CalculateBezier(0.5f, Vector3(), Vector3{0, 4, 0}, Vector3{2, 0, 0}), (Vector3{0.5f, 2, 0}));
    EXPECT_EQ(CalculateBezier(0.5f, 0.f, 8.f, 8.f, 0.f), 6);
}

TEST_F(TweensTest, RepeatsBackAndForth) {
    const LTweenNumber& tween = Start({.from = 0, .to = 100, .loop = 2, .isPingPong = true});
    // Three passes of one second each: up, back and up again. So a loop of 2 means two repeats
    // after the first pass, and "done" follows the two counts. After that the value stays at 100.
    EXPECT_EQ(Values(tween, 8, 0.5f), (List{50, 100, 50, 0, 50, 100, 100, 100}));
    EXPECT_EQ(told, "1 2 done ");
}

TEST_F(TweensTest, PausingHoldsThePictureButNotTheTime) {
    LTweenNumber& tween = Start({.from = 0, .to = 100});
    EXPECT_EQ(Values(tween, 1, 0.2f), List{20});
    tween.Pause();
    EXPECT_EQ(Values(tween, 2, 0.2f), (List{20, 20}));
    tween.Play();
    // 0.8 seconds have passed in all, 0.4 of them during the pause, and the value jumps from 20 to
    // 80 accordingly. Without the time of the pause it would be 40.
    EXPECT_EQ(Values(tween, 1, 0.2f), List{80}) << "playing it again only lets it go on";
    tween.Reverse();
    // Reverse() does not walk back from the 80 on show, which would give 70 after 0.1 seconds.
    EXPECT_EQ(Values(tween, 1, 0.1f), List{10});
    tween.Stop(true);
    EXPECT_EQ(tween.current, 0);
    tween.ResetTween();
    EXPECT_EQ(Values(tween, 1, 5), List{100});
    EXPECT_EQ(told, "") << "a stopped tween is not done";
}

TEST_F(TweensTest, PlaysOnAnyObjectAndIsGoneAfterwards) {
    const auto completed = [this](LTweenBase&) { told += "done "; };
    LTweenScale::Play(&object, {.from = {}, .to = Vector3::ONE, .time = 1, .delay = 0.5f, .onComplete = completed});
    EXPECT_EQ(object.localScale(), Vector3()) << "the start is seen during the delay";
    // One second has passed, half of it used up by the delay, so the scale is half way.
    RunFrames(2, 0.5f);
    EXPECT_EQ(object.localScale(), Vector3::ONE * 0.5f);
    // The first tween is still running here. Being replaced, it leaves a single LTweenScale on the
    // object and never calls its onComplete, so "done " is told once at the end.
    LTweenScale::Play(&object, {.from = Vector3::ONE, .to = Vector3::ONE * 2, .time = 1, .onComplete = completed, .replaceCurrentTween = true});
    Frame::Run(0.5f);
    EXPECT_EQ(object.localScale(), Vector3::ONE * 1.5f);
    EXPECT_EQ(object.GetAllInChildren<LTweenScale>().size(), 1u);
    Frame::Run(0.5f);
    EXPECT_EQ(told, "done ");
    EXPECT_FALSE(object.Get<LTweenScale>());
    EXPECT_FALSE(LTweenScale::Play(nullptr, {}));

    SceneObject& above = MakeAt("Above", {10, 0, 0});
    object.SetParent(&above);
    // With a time of 0 the goal is reached in the next frame. It is a place in the world: under a
    // parent at x 10 the local x has to become -9.
    LTweenPosition::PlayWorldPos(&object, {.to = {1, 2, 3}, .time = 0});
    Frame::Run(0.01f);
    EXPECT_EQ(object.position(), (Vector3{1, 2, 3}));
    // The angles are interpolated as plain numbers: half way from 350 to 10 is 180. The shortest
    // turn would pass through 0 instead.
    LTweenRotation::Play(&object, {.from = {0, 0, 350}, .to = {0, 0, 10}, .time = 1});
    Frame::Run(0.5f);
    EXPECT_FLOAT_EQ(Angle(object.localRotation(), Quaternion()), 180) << "the long way round, as the numbers go";
}

TEST_F(TweensTest, WritesIntoWidgets) {
    Sprite& sprite = object.Add<Sprite>();
    LTweenWidthUIWidget::Play(&sprite, {.from = 100, .to = 50, .time = 1});
    LTweenAlphaUIWidget::Play(&sprite, {.from = 0, .to = 1, .time = 1});
    LTweenFillUIWidget::Play(&sprite, {.from = 1, .to = 0, .time = 1});
    // The width is then 100 - 50 * 0.501 = 74.95, which is cut to 74; rounding would give 75.
    Frame::Run(0.501f);
    EXPECT_EQ(sprite.size.x, 74) << "whole pixels";
    EXPECT_FLOAT_EQ(sprite.alpha, 0.501f);
    EXPECT_FLOAT_EQ(sprite.fill, 0.499f);
}

TEST_F(TweensTest, TemplatesPlayTheirsByThemselvesOrTogether) {
    auto& viewer = Make<LTweenBaseViewer>(R"({
        "LTweenBaseViewer": { "tween1": "Pop", "tween1Active": true, "tween2": "Fade" },
        "/Pop": { "LTweenScale": { "from": [0, 0, 0], "to": [2, 2, 2], "isAutoPlay": false, "subTweens": ["Label"] } },
        "/Fade": { "Sprite": {}, "LTweenAlphaUIWidget": { "to": 0.5, "duration": 0.5, "ease": "EaseOut" } },
        "/Label": { "LTweenPosition": { "to": [0, 8, 0], "isAutoPlay": false } },
    })");
    Frame::Run(0.5f);
    EXPECT_EQ(viewer.tween1->object().localScale(), Vector3::ONE);
    // Fade lasts half a second, so its alpha has already arrived at its goal.
    EXPECT_EQ(viewer.tween2->object().Get<Sprite>()->alpha, 0.5f);
    viewer.Play();
    Frame::Run(0.5f);
    EXPECT_EQ(viewer.tween1->object().localScale(), Vector3::ONE);
    // Label has isAutoPlay off and moves because Pop names it in subTweens. Half a second after
    // Play() it is half way to 8, just as Pop is half way from 0 to 2.
    EXPECT_EQ(viewer.object().Find("Label")->localPosition(), (Vector3{0, 4, 0}));
    viewer.ResetTween();
    EXPECT_EQ(viewer.tween1->object().localScale(), Vector3());
}

TEST_F(TweensTest, AHolderCanMoveAnItemItself) {
    LTweenItem item;
    // The item goes from 10 to 20 in one second after a delay of 0.5. The first step uses up the
    // delay and still returns 10; half way through, EaseOut gives 10 + 10 * sin(45 degrees), about
    // 17.07; the step of 5 seconds stops at 20 and completes the item.
    item.Init(10, 20, 1, 0.5f, LTweenEase::EaseOut, [this] { told += "done "; });
    EXPECT_EQ(item.UpdateByDeltaTime(0.5f), 10);
    EXPECT_FLOAT_EQ(item.Update(0.5f), 10 + 10 * std::sin(0.7853982f));
    EXPECT_EQ(item.UpdateByDeltaTime(5), 20);
    EXPECT_TRUE(item.isComplete);
    EXPECT_EQ(told, "done ");
}

TEST_F(TweensTest, ShakesAndComesToRestWhereItWas) {
    object.SetLocalPosition({5, 5, 5});
    SceneObject& other = MakeAt("Other", {1, 0, 0});
    // The null in the list is passed over. The objects rest for the delay of one second, then
    // shake in x alone, as the strength in y is 0.
    LShaking::StartShaking({&object, nullptr, &other}, 2, 0, 0.5f, 1, [this] { told += "done "; });
    Frame::Run(0.9f);
    EXPECT_EQ(object.localPosition(), (Vector3{5, 5, 5}));
    Frame::Run(0.2f);
    EXPECT_NE(object.localPosition().x, 5);
    EXPECT_NEAR(object.localPosition().x - 5, other.localPosition().x - 1, 1e-5f) << "all move alike";
    EXPECT_EQ(object.localPosition().y, 5);
    // Starts while the first shaking is under way and the object is displaced. It must still come
    // to rest at its original place, not at the one where it was caught, and the callback of the
    // first shaking is dropped.
    LShaking::StartShaking(object, 1, 1, 0.5f);
    Frame::Run(0.1f);
    Frame::Run(0.5f);
    EXPECT_EQ(object.localPosition(), (Vector3{5, 5, 5})) << "also after shaking anew";
    EXPECT_EQ(told, "");
}

TEST_F(TweensTest, FloatsInWavesToItsGoal) {
    // One whole segment of 60 fits into the distance of 100. With two arcs the path would be back
    // at height 0 in the middle.
    const FloatingPath path{.from = {0, 0}, .to = {100, 0}, .flyingTime = 1, .segmentLength = 60, .segmentHeight = 20};
    EXPECT_EQ(path.At(0.5f), (Vector2{50, -10})) << "one arc, half as high in the middle";
    object.SetLocalPosition({7, 7, 7});
    // The callback still finds the object at its goal, but afterwards the object is destroyed and
    // this reference turns false. The fixture's own object must not be used from then on.
    const Ref<SceneObject> flying = &object;
    LFloatingMovement::Play(flying, path, [&] { told += Text("at ", Round(flying->localPosition().x)); });
    // The path sets x and y; z keeps its 7.
    EXPECT_EQ(object.localPosition(), (Vector3{0, 0, 7}));
    RunFrames(2, 0.5f);
    EXPECT_EQ(told, "at 100");
    EXPECT_FALSE(flying);
}

}  // namespace game::tweens_test
