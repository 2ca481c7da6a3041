/*
 * Offers the actions for the block that is selected in the builder, and turns each click into an
 * event that carries the action's name. The panel changes nothing in the world itself. It follows
 * the selection through CHANGE_SELECTED_OBJECT and keeps the last object for the clicks that come
 * later.
 */
#include "game/world/ui/builder/WorldBuilderObjectActionPanel.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/core/StorageManager.h"
#include "game/data/PlayerInventory.h"
#include "game/world/objects/builder/BuilderEventId.h"
#include "game/world/objects/builder/WorldHandlerBuilder.h"
#include "game/world/realm/WorldController.h"
#include "game/world/ui/dialogs/WorldHUDInfoPanel.h"

namespace game {

REGISTER(WorldBuilderObjectActionPanel)

void WorldBuilderObjectActionPanel::AddEvents() {
    Listen(BuilderEventId::CHANGE_SELECTED_OBJECT, Call<&WorldBuilderObjectActionPanel::EventChangeSelectedObject>(this));
}

void WorldBuilderObjectActionPanel::EventChangeSelectedObject(const Ref<WorldObject>& p_object, bool p_isSelected) {
    // Outside builder mode the event is ignored, and the object and flag of the last selection
    // stay as they were.
    if (!WorldController::instance || !WorldController::instance->handlerBuilder->isInBuilderMode()) return;
    obj = p_object;
    // An empty reference counts as no selection, whatever the event says. The next lines rely on
    // this when they read the object's item.
    selected = p_isSelected && obj;
    Show();
    btnDuplicate->SetActive(selected && PlayerInventory::instance().HasItem(obj->itemVO, 1));
}

static void Ask(const char* p_action) { EventManager::DispatchEvent(BuilderEventId::UI_SELECT_OBJECT_ACTION, p_action); }

void WorldBuilderObjectActionPanel::OnUIClickMove() { Ask("move"); }

void WorldBuilderObjectActionPanel::OnUIClickDuplicate() {
    // The stored flag defaults to true. The first click finds true, stores false and explains; the
    // second finds false and asks for the copy.
    if (!StorageManager::GetBool("Builder_DuplicateMessage", true)) return Ask("duplicate");
    StorageManager::SetBool("Builder_DuplicateMessage", false);
    WorldHUDInfoPanel::ShowInfoPanel("CLONE BLOCK", "Select a block to clone. Great for blocks you have textured and transformed!", "GOT IT!");
}

void WorldBuilderObjectActionPanel::OnUIClickDelete() {
    // The explanation also returns whenever nothing is selected. The object is tested apart from
    // the flag, since the reference may have become empty after the selection.
    if (StorageManager::GetBool("Builder_DeleteMessage", true) || !selected || !obj) {
        StorageManager::SetBool("Builder_DeleteMessage", false);
        WorldHUDInfoPanel::ShowInfoPanel("TRASHBOT", "Select block and then click trash bot to recycle", "GOT IT!");
        return;
    }
    Audio::Play("dari_block_recycle");
    Ask("delete");
}

}  // namespace game
