#pragma once

#include "game/ui/BaseButtonUI.h"

namespace game {

// A tab that points at its page with an arrow while it is selected.
class WorldBuilderTabUI : public BaseButtonUI {
    EXPOSE(WorldBuilderTabUI, BaseButtonUI, arrowUI)
public:
    Ref<SceneObject> arrowUI;

    void SetSelected(bool p_select, bool p_force) override;
};

}  // namespace game
