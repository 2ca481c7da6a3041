/*
 * Declares the drop-down list for a realm permission: each menu entry has its own click handler,
 * and all four go through ClickPermission.
 */
#pragma once

#include "game/data/WorldDAO.h"
#include "game/world/ui/WorldBaseMenuPanel.h"

namespace game {

// A drop-down list that chooses who may do something in a realm.
class PermissionDroplist : public WorldBaseMenuPanel {
    EXPOSE(PermissionDroplist, WorldBaseMenuPanel, lblValue, defaultPermision, OnUIClickPermissionPrivate, OnUIClickPermissionFriends,
           OnUIClickPermissionCustom, OnUIClickPermissionPublic)
public:
    Ref<Label> lblValue;
    WorldPermission defaultPermision = WorldPermission::NONE;
    // The realm forms read this field directly when they send their settings. Change it through
    // SetPermission, or the label keeps showing the former choice.
    WorldPermission permission = WorldPermission::NONE;

    // For setting a value from code; it leaves the menu as it is.
    void SetPermission(WorldPermission p_permission);
    void ClickPermission(WorldPermission p_permission);

    void OnUIClickPermissionPrivate() { ClickPermission(WorldPermission::PRIVATE); }
    void OnUIClickPermissionFriends() { ClickPermission(WorldPermission::FRIENDS); }
    void OnUIClickPermissionCustom() { ClickPermission(WorldPermission::CUSTOM); }
    void OnUIClickPermissionPublic() { ClickPermission(WorldPermission::PUBLIC); }

    void OnCreate() override;
};

}  // namespace game
