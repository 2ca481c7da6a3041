/*
 * Switches the share screen between a still image and a clip, and shows a message where there is
 * nothing to show. Enabling the screen and switching the format both go through ShowFormat, so
 * ImgTex must be set before the screen is enabled.
 */
#include "game/minigames/arcade/templerunner/screens/ShareScreen.h"

#include "engine/object/Register.h"
#include "engine/render/Texture.h"
#include "game/core/DbLog.h"

namespace game::arcade::templerunner {

REGISTER(ScreenshotSharer)
REGISTER(ShareUIController)

void ShareUIController::SwitchFormat() {
    _imageType = _imageType == ImageFormat::GIF ? ImageFormat::PNG : ImageFormat::GIF;
    ShowFormat();
}

void ShareUIController::ShowFormat() {
    const bool isClip = _imageType == ImageFormat::GIF;
    // Stops a waiting ShowNoClip, which would otherwise show its message over the still image one
    // frame later.
    StopRoutines();
    clipPlayer->SetActive(isClip);
    noClipMsg->SetActive(false);
    staticImage->object().SetActive(!isClip && ImgTex);
    noImageMsg->SetActive(!isClip && !ImgTex);
    if (isClip) StartRoutine(ShowNoClip());
    else if (ImgTex) ShowStaticImage();
}

void ShareUIController::ShowStaticImage() const {
    // One side of the container is kept and the other follows from the aspect: in AutoHeight, an
    // 800 x 400 image in a container 300 wide gets a height of 150.
    const float aspect = static_cast<float>(ImgTex->width()) / static_cast<float>(ImgTex->height());
    Vector2 size = container->size;
    if (scaleMode == ScaleMode::AutoHeight) size.y = size.x / aspect;
    else size.x = size.y * aspect;
    container->size = staticImage->size = size;
    staticImage->texture = ImgTex;
}

Routine ShareUIController::ShowNoClip() {
    co_await NextFrame();
    noClipMsg->SetActive(true);
}

void ShareUIController::Share() {
    if (_imageType == ImageFormat::PNG && !ImgTex) return DbLog::Log("SharePNG failed: no captured screenshot.");
    DbLog::Log("Sharing needs a sharing service, which the game does not include.");
}

void ShareUIController::OnFrame() {
    const bool isClip = _imageType == ImageFormat::GIF;
    gifButton->color = isClip ? buttonEnableColor : buttonDisableColor;
    pngButton->color = isClip ? buttonDisableColor : buttonEnableColor;
}

}  // namespace game::arcade::templerunner
