#include "game/world/ui/photo/TakePhotographs.h"

#include "engine/input/PlayKeys.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/ui/Sprite.h"

namespace game {

REGISTER(TakePhotographs)

void TakePhotographs::OnLateFrame() {
    if (PlayKeys::IsDown(KeyCode::SPACE)) CheckAndTakePhotograph();
}

void TakePhotographs::OnUIPressCenterTakePhoto() {
    isPress = true;
    timerPress = Clock::realTime();
    pressPosition = Input::mousePosition();
}

void TakePhotographs::OnUIReleaseCenterTakePhoto() {
    constexpr float TAP_SECONDS = 0.5f, TAP_PIXELS = 10;
    const bool isTap = Clock::realTime() - timerPress <= TAP_SECONDS && (Input::mousePosition() - pressPosition).length() <= TAP_PIXELS;
    if (std::exchange(isPress, false) && isTap) CheckAndTakePhotograph();
}

bool TakePhotographs::CheckAndTakePhotograph() {
    cam = virtualCamera;
    cam->clear = Camera::Clear::COLOR;
    return Parent::CheckAndTakePhotograph();
}

void TakePhotographs::ShowPolaroid(const Shared<Texture>& p_texture) {
    constexpr float SHOWN_SECONDS = 4;
    SceneObject& shot = imageShot->Instantiate(*imageShotParent);
    shot.SetLocalPlace({}, shot.localRotation(), Vector3::ONE);
    shot.SetActive(true);
    shot.GetInChildren<Picture>()->texture = p_texture;
    shot.Destroy(SHOWN_SECONDS);
}

}  // namespace game
