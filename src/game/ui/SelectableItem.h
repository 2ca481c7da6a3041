#pragma once

#include "engine/ui/Controls.h"
#include "game/Engine.h"

namespace game {

// A button in a bar of categories. The selected one shows its background, or if it has none, is brighter than the others.
class SelectableItem : public Component {
    EXPOSE(SelectableItem, Component, mainSprite, bgSprite, forceHighLight)
public:
    Ref<Sprite> mainSprite, bgSprite;
    bool forceHighLight = false;  // always looks selected

    Ref<Toggle> toggleBtn;
    bool IsSelected = false;

    void Init() { toggleBtn = object().Get<Toggle>(); }
    void Select(bool p_isSelected);
};

}  // namespace game
