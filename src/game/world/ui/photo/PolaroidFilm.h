#pragma once

#include <string>

#include "engine/ui/Scrolling.h"
#include "engine/ui/Tweener.h"
#include "game/ui/BasePageItem.h"

namespace game {

// An instant photo. After a picture has been taken it pops up and flies into the gallery; in the gallery it is a card.
class PolaroidFilm : public BasePageItem {
    EXPOSE(PolaroidFilm, BasePageItem, tweenPosition, tweenRotation, tweenScale, dragScrollView, polaroidFrameSprite, polaroidFilmTexture)
public:
    static PolaroidFilm& GeneratePanel(SceneObject& p_target);  // nothing is seen before one of the Show functions

    Signal<> OnPolaroidFilmFinishedAnim;  // the photo has arrived in the gallery

    std::string id, pfID;   // given by the owning panel
    bool isActive = false;  // the photo is a card in the gallery
    Ref<PositionTween> tweenPosition;
    Ref<RotationTween> tweenRotation;
    Ref<ScaleTween> tweenScale;
    Ref<DragScroll> dragScrollView;
    Ref<Sprite> polaroidFrameSprite;
    Ref<Picture> polaroidFilmTexture;
    Ref<CenterOnChild> UICenterOnChild() const { return object().GetInParents<CenterOnChild>(); }  // the list that contains the card

    void Show(const Shared<Texture>& p_texture);
    void ShowAndCollect(const Shared<Texture>& p_texture);
    void StopCollecting();  // without raising OnPolaroidFilmFinishedAnim
    void ShowAndDisplay(const Shared<Texture>& p_texture);
    void AnimateScale(float p_from, float p_to, float p_duration);
    void AnimateRotation(float p_from, float p_to, float p_duration);  // in degrees, clockwise below 0

    void OnSelectItem() override;
    void DisableItem() override;  // turns the card away and removes it

private:
    Routine Collect();
    Routine Dismiss();
    void Rest();

    Ref<SceneObject> tweenTargetPos;
};

}  // namespace game
