/*
 * Small independent scripts for the scenes: the hidden repair during a pause, rows of icons,
 * facing a target, timed removal, explosions, a key for the main button and lasting music. They
 * share no state, but several show their effects through ShowEffect, and the repair reaches the
 * robot by its tag and the name of its operation.
 */
#include "game/minigames/arcade/dizavurod/ZODSceneScripts.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "engine/ui/Touches.h"
#include "game/minigames/arcade/dizavurod/ZODPlayer.h"

namespace game::arcade::dizavurod {

REGISTER(PausePanelControl)
REGISTER(IconRow)
REGISTER(ZODLookAt)
REGISTER(ZODRemoveAfterTime)
REGISTER(ZODExplodeGibs)
REGISTER(ZODSelectButton)
REGISTER(ZODGlobalMusic)

void ShowEffect(const Ref<SceneObject>& p_effect, const SceneObject& p_place) {
    // The copy is switched on explicitly, so the template itself may be inactive in the scene.
    if (p_effect) p_effect->Instantiate(p_place.position(), {}, *p_place.parent()).SetActive(true);
}

void PausePanelControl::OnPauseRelease() {
    isPress = false;
    pressCount = 0;
}

void PausePanelControl::OnFrame() {
    constexpr float HOLD_SECONDS = 5;
    if (!isPress) return;
    // Real time is counted because game time can stand still during a pause.
    pressCount += Clock::realDelta();
    if (pressCount <= HOLD_SECONDS) return;
    // Counting starts again while the button stays down, so holding it for ten seconds repairs
    // twice.
    pressCount = 0;
    if (const auto player = SceneObject::FindTagged("Player")) player->CallOperation("AddLife");
}

void IconRow::Show(int p_lit, int p_all) {
    constexpr Color GREY{0.5f, 0.5f, 0.5f};
    // Only missing icons are added and none are removed. With one icon in the row, Show(2, 3) adds
    // two, then lights those with index 0 and 1 and greys the third.
    for (int count = static_cast<int>(object().children().size()); count < p_all; ++count) icon->object().Instantiate(object());
    for (const auto& child : object().children()) child->Get<Sprite>()->color = child->index() < p_lit ? litColor : GREY;
}

void ZODLookAt::OnFrame() {
    if (alwaysLookAtTarget) Look();
}

void ZODLookAt::Look() {
    const Ref<SceneObject> target = lookAtObject ? lookAtObject : SceneObject::FindTagged(lookAtTag);
    const Vector3 offset = (target ? target->position() : lookAtPosition) - object().position();
    object().SetForward(lookAwayFromTarget ? -offset : offset);
}

void ZODRemoveAfterTime::OnStart() {
    const auto clips = object().Get<ClipPlayer>();
    const float length = clips ? clips->LengthOf(removeAnimation) : 0;
    // The clip starts early enough to end at the removal: with 10 seconds and a clip of 2 it
    // starts after 8. Without a clip the object just disappears at the end.
    if (length > 0) CallLater(removeAfterTime - length, {this, [this, clips] { clips->Play(removeAnimation); }});
    CallLater(removeAfterTime, Call<&ZODRemoveAfterTime::Remove>(this));
}

void ZODRemoveAfterTime::Remove() {
    ShowEffect(removeEffect, object());
    object().Destroy();
}

void ZODExplodeGibs::OnStart() {
    constexpr float RADIUS = 100, TORQUE = 500;
    for (const Ref<RigidBody>& gib : gibObjects) {
        gib->AddExplosion(explosionPower, object().position() + explosionCenter, RADIUS);
        gib->AddTorque(Vector3::ONE * TORQUE);
    }
}

void ZODSelectButton::OnFrame() {
    if (!Input::IsDown("Submit")) return;
    // The button counts as uncovered if the topmost touch area at its position on the screen is
    // its own.
    const Vector3 place = Camera::Of(selectedButton->layer)->WorldToScreen(selectedButton->position());
    const Ref<TouchArea> top = Touches::Find({place.x, place.y});
    if (top && &top->object() == selectedButton) Touch(*selectedButton);
}

void ZODGlobalMusic::OnStart() {
    // Music that is already playing is left alone, as starting it again would break it off at a
    // change of scene.
    if (Audio::currentMusic() != music) Audio::PlayMusic(music);
}

}  // namespace game::arcade::dizavurod
