/*
 * Keeps the chosen permission and the label in step. OnCreate starts from the default, and a
 * choice in the menu also closes the menu.
 */
#include "game/world/ui/realms/PermissionDroplist.h"

#include "engine/data/Names.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(PermissionDroplist)

void PermissionDroplist::OnCreate() {
    Init();
    SetPermission(defaultPermision);
}

void PermissionDroplist::SetPermission(WorldPermission p_permission) {
    permission = p_permission;
    lblValue->text = NameOf(p_permission);
}

void PermissionDroplist::ClickPermission(WorldPermission p_permission) {
    SetPermission(p_permission);
    ShowMenu(false);
}

}  // namespace game
