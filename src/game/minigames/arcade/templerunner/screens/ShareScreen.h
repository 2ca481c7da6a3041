#pragma once

#include <string>

#include "engine/ui/Sprite.h"
#include "game/Engine.h"

namespace game::arcade::templerunner {

enum class ImageFormat { GIF, PNG };

// What is shared of a run. No picture of it is ever captured.
class ScreenshotSharer : public Component {
    EXPOSE(ScreenshotSharer, Component, disableSharing, sharedImageFormat, shareMessage, pngFilename)
public:
    bool disableSharing = false;  // the share screen does not open
    ImageFormat sharedImageFormat = ImageFormat::GIF;
    std::string shareMessage, pngFilename;
    Shared<Texture> CapturedScreenshot;
};

// The share screen: a still image or a clip of the run, or the message that there is none. The game includes no service to share them with.
class ShareUIController : public Component {
    EXPOSE(ShareUIController, Component, container, staticImage, noImageMsg, clipPlayer, noClipMsg, toolbar, gifButton, pngButton, buttonEnableColor,
           buttonDisableColor, scaleMode, SwitchFormat, Share)
public:
    enum class ScaleMode { AutoHeight, AutoWidth };

    Shared<Texture> ImgTex;
    Ref<Widget> container;  // around the image; one of its sides adapts to the image
    Ref<Picture> staticImage;
    Ref<SceneObject> noImageMsg, clipPlayer, noClipMsg, toolbar;
    Ref<Sprite> gifButton, pngButton;
    Color buttonEnableColor, buttonDisableColor;
    ScaleMode scaleMode = ScaleMode::AutoHeight;

    void SwitchFormat();
    void Share();
    void ShowToolbar(bool p_isShown) const { toolbar->SetActive(p_isShown); }

    void OnEnable() override { ShowFormat(); }
    void OnFrame() override;

private:
    void ShowFormat();
    void ShowStaticImage() const;
    Routine ShowNoClip();

    ImageFormat _imageType = ImageFormat::GIF;
};

}  // namespace game::arcade::templerunner
