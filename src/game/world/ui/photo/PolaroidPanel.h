#pragma once

#include "engine/ui/Controls.h"
#include "game/ui/BasePanel.h"

namespace game {

class Polaroid;
class PolaroidFilm;
class PolaroidGalleryPanel;

// The photo camera's full-screen panel: the viewfinder with its buttons, and the gallery as a second page. The player stands still meanwhile.
class PolaroidPanel : public BasePanel {
    EXPOSE(PolaroidPanel, BasePanel, gallery, scrollBar, galleryPanelTransform, cameraPanelPanelTransform, galleryPanel, flashSprite,
           OnClickBtnTakePicture, OnClickBtnFlash, OnClickBtnSelfie, OnClickMapScrollPlus, OnClickMapScrollMinus, OnClickBtnGallery,
           OnClickGalleryBtnExit, OnClickGalleryBtnDelete, OnClickGalleryBtnShare, OnClickMenuToggle)
public:
    static PolaroidPanel& GeneratePanel(const std::string& p_path = "UI/Polaroid/PolaroidPanel");

    Ref<SceneObject> gallery;  // the button that new prints fly to
    Ref<Slider> scrollBar;     // the zoom; 1 is the closest view
    Ref<SceneObject> galleryPanelTransform, cameraPanelPanelTransform;
    Ref<PolaroidGalleryPanel> galleryPanel;
    Ref<Sprite> flashSprite;

    Ref<Polaroid> polaroid;  // none in a realm whose camera takes no photos
    Ref<PolaroidFilm> polaroidFilm;
    bool polaroidFilmDoneAnim = true;  // false from a shot until its print has reached the gallery
    bool flashIsOn = false;

    void Init() override;
    void Show() override;
    void Hide() override;                 // also restores the camera and the controls
    void Close(bool p_destroy) override;  // refused while a print is on its way

    void OnClickBtnTakePicture();
    void OnClickBtnFlash();
    void OnClickBtnSelfie();
    void OnClickMapScrollPlus() { scrollBar->Set(scrollBar->value + ZOOM_STEP); }
    void OnClickMapScrollMinus() { scrollBar->Set(scrollBar->value - ZOOM_STEP); }

    void OnClickBtnGallery();
    void OnClickGalleryBtnExit();
    void OnClickGalleryBtnDelete();
    void OnClickGalleryBtnShare();
    void OnClickMenuToggle();

    void OnFrame() override;

private:
    static constexpr float ZOOM_STEP = 0.1f;

    void LockPlayerControl(bool p_lock) const;
    void OnCameraZoomUpdate(float p_value);
    void UpdateScrollValByZoomValue();
    void OnPolaroidDeveloped(const Shared<Texture>& p_texture);
    void OnPolaroidFilmDoneAnim() { polaroidFilmDoneAnim = true; }
    void ShowGallery(bool p_show);
};

}  // namespace game
