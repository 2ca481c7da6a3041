#include "game/world/ui/photo/PolaroidPanel.h"

#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "game/character/CharacterBaseInput.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/core/WorldUIEventId.h"
#include "game/ui/InstantiatePanel.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/ui/photo/Polaroid.h"
#include "game/world/ui/photo/PolaroidFilm.h"
#include "game/world/ui/photo/PolaroidGalleryPanel.h"

namespace game {

REGISTER(PolaroidPanel)

PolaroidPanel& PolaroidPanel::GeneratePanel(const std::string& p_path) { return InstantiatePanel<PolaroidPanel>(p_path); }

void PolaroidPanel::Init() {
    Parent::Init();
    polaroidFilm = &PolaroidFilm::GeneratePanel(*gallery);
    polaroidFilm->object().SetParent(container, false);
    polaroidFilm->OnPolaroidFilmFinishedAnim.Add(Call<&PolaroidPanel::OnPolaroidFilmDoneAnim>(this));
    scrollBar->EventChange.Add(Call<&PolaroidPanel::OnCameraZoomUpdate>(this));
}

// ---- Opening and closing

// A tap in the viewfinder does nothing in the world.
void PolaroidPanel::LockPlayerControl(bool p_lock) const {
    const Ref<WorldPlayerController> player = WorldController::worldPlayer();
    if (!player) return;
    player->input()->LockControl(*this, p_lock);
    player->worldController->handlerObject->SetAllowInputObject(!p_lock);
}

void PolaroidPanel::Show() {
    Parent::Show();
    if (!polaroid && WorldController::worldCam()) polaroid = WorldController::worldCam()->object().Get<Polaroid>();
    if (!polaroid) return;
    // Ends terraforming and building, or the drag that frames a photo would dig or build.
    if (WorldController::instance->handleMode != WorldHandleMode::NONE) WorldController::instance->SwitchHandleMode(WorldHandleMode::NONE);
    polaroid->Init();
    polaroid->OpenCamera();
    polaroid->OnPolaroidFinished.Add(Call<&PolaroidPanel::OnPolaroidDeveloped>(this));
    UpdateScrollValByZoomValue();
    LockPlayerControl(true);
}

void PolaroidPanel::Hide() {
    if (!isShow()) return;
    ShowGallery(false);
    polaroidFilm->StopCollecting();
    polaroidFilmDoneAnim = true;
    Parent::Hide();
    if (!polaroid) return;
    polaroid->CloseCamera();
    polaroid->OnPolaroidFinished.Remove(Call<&PolaroidPanel::OnPolaroidDeveloped>(this));
    LockPlayerControl(false);
}

void PolaroidPanel::Close(bool p_destroy) {
    if (!polaroidFilmDoneAnim) return;
    EventManager::DispatchEvent(WorldUIEventId::SHOW_POLAROID_PANEL, PanelState::HIDE);
    Audio::Play("ui_exit");
    Parent::Close(p_destroy);
}

// ---- The camera page

void PolaroidPanel::OnFrame() {
    if (Input::IsDown("Shutter") && cameraPanelPanelTransform->isActive()) OnClickBtnTakePicture();
    UpdateScrollValByZoomValue();
}

void PolaroidPanel::OnClickBtnTakePicture() {
    if (!polaroid || !polaroidFilmDoneAnim || !polaroid->CheckAndTakePhotograph()) return;
    polaroidFilmDoneAnim = false;
    Audio::Play("oru_camera_takephoto");
}

void PolaroidPanel::OnPolaroidDeveloped(const Shared<Texture>& p_texture) { polaroidFilm->ShowAndCollect(p_texture); }

void PolaroidPanel::OnClickBtnFlash() {
    flashIsOn = !flashIsOn;
    if (polaroid) polaroid->isFlash = flashIsOn;
    flashSprite->spriteName = flashIsOn ? "BTN_Flash_On" : "BTN_Flash_Off";
    Audio::Play("oru_camera_select");
}

void PolaroidPanel::OnClickBtnSelfie() {
    if (!polaroid) return;
    polaroid->ToggleSelfie();
    Audio::Play("oru_camera_select");
}

void PolaroidPanel::OnCameraZoomUpdate(float p_value) {
    if (!polaroid) return;
    polaroid->ZoomCamera(p_value);
    if (!Audio::IsPlaying("oru_camera_zoom")) Audio::Play("oru_camera_zoom");
}

// The wheel, a pinch and the selfie button change the zoom too.
void PolaroidPanel::UpdateScrollValByZoomValue() {
    if (polaroid) scrollBar->Set(polaroid->GetScrollValueFromZoom(), false);
}

// ---- The gallery page

void PolaroidPanel::ShowGallery(bool p_show) {
    galleryPanelTransform->SetActive(p_show);
    cameraPanelPanelTransform->SetActive(!p_show);
    if (p_show) galleryPanel->Reset();
    else galleryPanel->DisableItems();
}

void PolaroidPanel::OnClickBtnGallery() {
    ShowGallery(true);
    Audio::Play("oru_camera_select");
}

void PolaroidPanel::OnClickGalleryBtnExit() {
    ShowGallery(false);
    Audio::Play("ui_exit");
}

void PolaroidPanel::OnClickGalleryBtnDelete() {
    galleryPanel->DeleteItem();
    Audio::Play("oru_gallery_select");
}

void PolaroidPanel::OnClickGalleryBtnShare() { Audio::Play("oru_gallery_select"); }
void PolaroidPanel::OnClickMenuToggle() { Audio::Play("oru_gallery_select"); }

}  // namespace game
