#pragma once

#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/avatar/AvatarItems.h"
#include "game/ui/BasePanel.h"

namespace game {

// How a sprite looks while its button is selected, and otherwise.
struct DisplayProperties {
    EXPOSE(DisplayProperties, void, display, selectSprite, unSelectSprite, setPosition, selectPosition, unSelectPosition, setScale, selectScale,
           unSelectScale)
public:
    Ref<Sprite> display;                       // optional
    std::string selectSprite, unSelectSprite;  // empty: the sprite stays
    bool setPosition = false, setScale = false;
    Vector3 selectPosition, unSelectPosition, selectScale = Vector3::ONE, unSelectScale = Vector3::ONE;

    void SetSelected(bool p_select, bool p_makePixelPerfect) const;
};

// A menu button that opens the panel of an area of the body.
class AvatarCustomizationButtonUI : public Component {
    EXPOSE(AvatarCustomizationButtonUI, Component, type, onClickSFX, displayIcon, displayBackground, OnUIClickThis)
public:
    Callback<void(AvatarCustomizationButtonUI&)> EventSelectButton;
    AccessoriesType type = AccessoriesType::NONE;
    std::string onClickSFX = "dari_avatarmanage_mainselect";
    DisplayProperties displayIcon, displayBackground;

    void OnUIClickThis();

    void OnStart() override;
};

// The menu of the avatar editor: a button for each area of the body.
class AvatarCustomizationMainPanel : public BasePanel {
    EXPOSE(AvatarCustomizationMainPanel, BasePanel, headerLbl, buttonList)
public:
    Callback<void(AccessoriesType)> EventSelectCategory;
    Ref<Label> headerLbl;
    std::vector<Ref<AvatarCustomizationButtonUI>> buttonList;

    void SetHeaderText(const std::string& p_text) { headerLbl->text = p_text; }
    void DisableAccesoryType(AccessoriesType p_type);

    void OnStart() override;

private:
    void OnSelectButton(AvatarCustomizationButtonUI& p_button) { EventSelectCategory(p_button.type); }
};

}  // namespace game
