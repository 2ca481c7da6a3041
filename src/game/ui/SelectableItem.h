#pragma once

#include "engine/ui/Controls.h"
#include "game/Engine.h"

namespace game {

// A button of a bar of categories. The chosen one shows its background, or without one is brighter than the others.
class SelectableItem : public Component {
    EXPOSE(SelectableItem, Component, mainSprite, bgSprite, forceHighLight)
public:
    Ref<Sprite> mainSprite, bgSprite;
    bool forceHighLight = false;  // always looks chosen

    Ref<Toggle> toggleBtn;
    bool IsSelected = false;

    void Init() { toggleBtn = object().Get<Toggle>(); }
    void Select(bool p_isSelected);
};

}  // namespace game
