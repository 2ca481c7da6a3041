#pragma once

#include "game/ui/BasePanel.h"
#include "game/world/objects/WorldObject.h"

namespace game {

// The actions for the selected block: move, duplicate and delete. A player's first tap on each of the last two only explains it.
class WorldBuilderObjectActionPanel : public BasePanel {
    EXPOSE(WorldBuilderObjectActionPanel, BasePanel, btnDuplicate, OnUIClickMove, OnUIClickDuplicate, OnUIClickDelete)
public:
    Ref<SceneObject> btnDuplicate;  // seen while the player has one more of the item
    Ref<WorldObject> obj;
    bool selected = false;

    void AddEvents() override;
    void OnUIClickMove();
    void OnUIClickDuplicate();
    void OnUIClickDelete();

private:
    void EventChangeSelectedObject(const Ref<WorldObject>& p_object, bool p_isSelected);
};

}  // namespace game
