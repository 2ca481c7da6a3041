/*
 * Sets up the HUD's panels, passes locks on to them and keeps the badge of friend requests up to
 * date. Creation runs Init, which initializes the child panels and fills the badge; after that,
 * events drive the changes.
 */
#include "game/world/ui/WorldMainHUD.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/ui/Touches.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/BuddyManager.h"

namespace game {

REGISTER(WorldMainHUD)

void WorldMainHUD::Init() {
    WorldBasePanel::Init();
    panelManager->Init();
    chatPanel->Init();
    emoticonPanel->Init();
    characterActionPanel->Init();
    terraformActionPanel->Init();
    // The events only report later changes, so requests that are already waiting are counted here.
    ReloadBuddyRequests();
}

void WorldMainHUD::AddEvents() {
    Listen(WorldUIEventId::PANEL_OVERLAY, Call<&WorldMainHUD::EventPanelOverlay>(this));
    Listen(WorldEventId::ALLOW_TERRAFORM_MODE, Call<&WorldMainHUD::EventAllowTerraform>(this));
    // Each of these may change the waiting list. The handler counts the list anew instead of
    // adding or subtracting, so repeated events do no harm.
    for (const std::string_view event : {BuddyManager::UPDATE_BUDDY_LIST, BuddyManager::REQUEST_AS_BUDDY, BuddyManager::ACCEPT_BUDDY_REQUEST,
                                         BuddyManager::REFUSE_BUDDY_REQUEST, BuddyManager::BLOCK_USER})
        Listen(event, Call<&WorldMainHUD::ReloadBuddyRequests>(this));
}

void WorldMainHUD::ReloadBuddyRequests() {
    const std::size_t count = BuddyManager::listWaitingBuddies.size();
    lblBuddyRequests->text = ToText(count);
    // The parent is switched, so the badge goes away together with its number when nobody is
    // waiting.
    lblBuddyRequests->object().parent()->SetActive(count > 0);
}

void WorldMainHUD::OnUIClickBtnBuddies() {
    EventManager::DispatchEvent(WorldUIEventId::SHOW_BUDDY_PANEL, 2);
    Audio::Play("dari_menu_select");
}

void WorldMainHUD::LockControl(bool p_lock) {
    chatPanel->LockControl(p_lock);
    emoticonPanel->LockControl(p_lock);
    characterActionPanel->LockControl(p_lock);
    terraformActionPanel->LockControl(p_lock);
    // These two are plain objects without a panel of their own, so their touch areas are switched
    // directly; both must have one.
    for (const Ref<SceneObject>& button : {btnHome, btnBuddies}) button->Get<TouchArea>()->enabled = !p_lock;
}

}  // namespace game
