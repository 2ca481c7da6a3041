#include "game/world/ui/photo/PolaroidFilm.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/resources/Templates.h"
#include "engine/ui/Touches.h"

namespace game {

REGISTER(PolaroidFilm)

PolaroidFilm& PolaroidFilm::GeneratePanel(SceneObject& p_target) {
    PolaroidFilm& film = *Templates::Instantiate<PolaroidFilm>("UI/Polaroid/PolaroidFilm");
    film.tweenTargetPos = &p_target;
    film.Rest();
    return film;
}

void PolaroidFilm::Show(const Shared<Texture>& p_texture) {
    polaroidFrameSprite->enabled = true;
    polaroidFilmTexture->texture = p_texture;
}

void PolaroidFilm::ShowAndCollect(const Shared<Texture>& p_texture) {
    Show(p_texture);
    StartRoutine(Collect());
}

void PolaroidFilm::StopCollecting() {
    StopRoutines();
    Rest();
    object().SetLocalPosition({});
}

void PolaroidFilm::ShowAndDisplay(const Shared<Texture>& p_texture) {
    object().SetActive(true);
    isActive = true;
    Show(p_texture);
    object().Get<TouchArea>()->enabled = true;
    dragScrollView->scrollView = object().GetInParents<ScrollView>();
    dragScrollView->enabled = true;
}

static void Animate(Tweener& p_tween, const Vector3& p_from, const Vector3& p_to, float p_duration) {
    p_tween.from = p_from;
    p_tween.to = p_to;
    p_tween.duration = p_duration;
    p_tween.Restart();
}

void PolaroidFilm::AnimateScale(float p_from, float p_to, float p_duration) {
    Animate(*tweenScale, Vector3::ONE * p_from, Vector3::ONE * p_to, p_duration);
}

void PolaroidFilm::AnimateRotation(float p_from, float p_to, float p_duration) { Animate(*tweenRotation, {0, 0, p_from}, {0, 0, p_to}, p_duration); }

Routine PolaroidFilm::Collect() {
    constexpr float TILT = 20;
    object().SetLocalRotation(Quaternion::FromEuler({0, 0, TILT}));
    AnimateScale(0.5f, 1.2f, 0.2f);
    co_await Seconds(0.2f);
    AnimateScale(1.2f, 1, 0.2f);
    co_await Seconds(1);

    AnimateScale(1, 0.2f, 0.8f);
    AnimateRotation(TILT, -90, 0.8f);
    const Vector3& target = tweenTargetPos->localPosition();
    const Ref<SceneObject> around = tweenTargetPos->parent();
    Animate(*tweenPosition, {}, {target.x + (around ? around->localPosition().x : 0), target.y, 0}, tweenPosition->duration);
    co_await Until([this] { return !tweenPosition->enabled; });
    Rest();
    object().SetLocalPosition({});
    OnPolaroidFilmFinishedAnim();
}

void PolaroidFilm::DisableItem() {
    isActive = false;
    StartRoutine(Dismiss());
}

Routine PolaroidFilm::Dismiss() {
    co_await Seconds(0.3f);
    AnimateRotation(0, -90, 0.5f);
    AnimateScale(1, 0.2f, 0.5f);
    co_await Seconds(0.5f);
    Rest();
    object().SetActive(false);
}

void PolaroidFilm::Rest() {
    for (Tweener* tween : std::initializer_list<Tweener*>{&*tweenPosition, &*tweenRotation, &*tweenScale}) tween->enabled = false;
    object().SetLocalRotation({});
    object().SetLocalScale(Vector3::ONE);
    polaroidFrameSprite->enabled = false;
    polaroidFilmTexture->texture = nullptr;
}

void PolaroidFilm::OnSelectItem() {
    Parent::OnSelectItem();
    Audio::Play("oru_gallery_toggle");
}

}  // namespace game
