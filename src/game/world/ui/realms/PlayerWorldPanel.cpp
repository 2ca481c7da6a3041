/*
 * Shows the realms of one user and carries out what the player picks there. targetUser decides the
 * mode: the local player's list is at hand in the player data and appears at once, while another
 * user's is requested from the server and arrives in EventGetPlayerWorld. Clicks on the rows come
 * up through callbacks from the list, and either start a journey or open one of three dialogs. The
 * panel's own close button is hidden while a dialog is open.
 */
#include "game/world/ui/realms/PlayerWorldPanel.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/core/WorldEventId.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/net/handlers/SFSHandlerWorld.h"
#include "game/ui/FormControls.h"
#include "game/ui/InstantiatePanel.h"

namespace game {

REGISTER(PlayerWorldPanel)

PlayerWorldPanel& PlayerWorldPanel::GeneratePanel(const std::string& p_path) { return InstantiatePanel<PlayerWorldPanel>(p_path); }

void PlayerWorldPanel::Init() {
    Parent::Init();
    worldListUI->Init();
    worldListUI->EventSelectItem = Call<&PlayerWorldPanel::EventSelectWorld>(this);
    worldListUI->EventSelectConfig = Call<&PlayerWorldPanel::EventSelectConfigWorld>(this);
    worldListUI->EventSelectRemove = Call<&PlayerWorldPanel::EventSelectRemoveWorld>(this);
    for (const auto& panel : SubPanels()) {
        panel->Init();
        panel->Hide();
    }
    worldSettingPanel->EventUpdateSetting = Call<&PlayerWorldPanel::EventUpdateWorldSetting>(this);
    worldRemovePanel->EventRemoveWorld = Call<&PlayerWorldPanel::EventConfirmRemoveWorld>(this);
}

void PlayerWorldPanel::AddEvents() {
    Listen(PlayerManager::EVENT_GET_PLAYER_WORLD, Call<&PlayerWorldPanel::EventGetPlayerWorld>(this));
    // Both answers change the player's own list, so they share one handler, which shows it afresh.
    Listen(AnswerTo(SFSCommand::WORLD_CREATE_WORLD), Call<&PlayerWorldPanel::EventOwnWorldsChanged>(this));
    Listen(AnswerTo(SFSCommand::WORLD_REMOVE_WORLD), Call<&PlayerWorldPanel::EventOwnWorldsChanged>(this));
}

void PlayerWorldPanel::Show(const Shared<UserData>& p_user) {
    Show();
    if (p_user && !p_user->isMe) LoadPlayerWorld(p_user);
    else ShowMainPlayerWorld();
}

void PlayerWorldPanel::Show(const std::string& p_username) {
    if (p_username.empty() || p_username == PlayerManager::userName()) return Show(PlayerManager::playerData());
    Shared<UserData> user = PlayerManager::GetUser(p_username);
    if (!user) {
        user = std::make_shared<UserData>();
        user->username = user->name = p_username;
    }
    Show(user);
}

void PlayerWorldPanel::Hide() {
    // The dialogs are closed rather than just hidden, because closing calls EventClose, which
    // brings back the panel's close button for the next time.
    for (const auto& panel : SubPanels()) panel->Close(false);
    Parent::Hide();
}

void PlayerWorldPanel::OnUIClickClose() {
    Parent::OnUIClickClose();
    Audio::Play("ui_exit");
}

// ---- The list

void PlayerWorldPanel::ShowMainPlayerWorld() {
    targetUser = PlayerManager::playerData();
    lblHeader->text = "MY REALMS";
    lblNothing->text = "Create your own island, to shape and to build on.";
    ShowWorldList(PlayerManager::playerData()->listWorlds);
    ReloadWorldCounter();
}

void PlayerWorldPanel::LoadPlayerWorld(const Shared<UserData>& p_user) {
    // Set before anything else, since ReloadWorldCounter reads it to hide the counter and the add
    // button, and the answer is compared with it later.
    targetUser = p_user;
    lblHeader->text = WithoutMarks(ToUpper(p_user->name)) + " REALMS";
    lblNothing->text = "A realm shows up here once it is created and open to you.";
    ShowLoading(true);
    ReloadWorldCounter();
    // Empties the list now, or the former user's realms would stand under the new header until the
    // answer comes.
    worldListUI->ClearList();
    SFSManager::handlerUser().SendExtGetPlayerWorld(p_user->username);
}

void PlayerWorldPanel::ShowWorldList(const std::vector<Shared<WorldDAO>>& p_worlds) {
    ShowLoading(false);
    worldListUI->DeselectCurrentItem(false);
    worldListUI->RebuildList(p_worlds);
}

void PlayerWorldPanel::ShowLoading(bool p_show) {
    loadingContainer->SetActive(p_show);
    // The error is cleared whether loading starts or ends, so an error text must be set after this
    // call, as EventGetPlayerWorld does.
    lblError->text.clear();
}

void PlayerWorldPanel::ReloadWorldCounter() {
    const int realmItems = PlayerInventory::instance().GetItemCreateWorldAmount();
    lblAllowWorldCounter->text = ToText(realmItems);
    lblAllowWorldCounter->object().SetActive(!isShowingOther());
    // A player without realm items still sees the counter at 0, but no button to add a realm.
    btnAddWorld->SetActive(!isShowingOther() && realmItems > 0);
}

// The panel may show somebody else by now. An error need not name the owner.
void PlayerWorldPanel::EventGetPlayerWorld(const std::string& p_owner, const std::string& p_error, const std::vector<Shared<WorldDAO>>& p_worlds) {
    // If the player opens one user's realms and then another's, the first answer names an owner
    // who is no longer the target, and is dropped. An answer that arrives while the player's own
    // list is shown is dropped too.
    if (!isShowingOther() || (!p_owner.empty() && p_owner != targetUser->username)) return;
    if (p_error.empty()) return ShowWorldList(p_worlds);
    ShowLoading(false);
    ShowError(*lblError, p_error);
}

// PlayerData has handled the answer before, and has added the new realm, or returned the item.
void PlayerWorldPanel::EventOwnWorldsChanged() {
    // While somebody else's list is shown nothing needs doing: the own list is read from the
    // player data whenever it is shown again.
    if (!isShowingOther()) ShowMainPlayerWorld();
}

// ---- Actions on a realm

void PlayerWorldPanel::EventSelectWorld(PlayerWorldItemUI& p_item, bool) { TravelTo(p_item.itemData); }

void PlayerWorldPanel::TravelTo(const Shared<WorldDAO>& p_world) {
    Hide();
    EventManager::DispatchEvent(WorldEventId::TRIGGER_PLAYER_REALM, p_world);
}

void PlayerWorldPanel::OnOpenSubPanel(PlayerWorldSubPanel& p_panel) {
    // Set at each opening, because the dialog gives the callback up when it closes.
    p_panel.EventClose = Call<&PlayerWorldPanel::OnCloseSubPanel>(this);
    ShowButtonClose(false);
}

void PlayerWorldPanel::OnUIClickAddWorld() {
    // Checked again, as the button is only updated when the counter is reloaded, and the items may
    // have been spent since.
    if (PlayerInventory::instance().GetItemCreateWorldAmount() <= 0) return;
    worldCreatePanel->Show();
    OnOpenSubPanel(*worldCreatePanel);
}

void PlayerWorldPanel::EventSelectConfigWorld(PlayerWorldItemUI& p_item) {
    if (!p_item.isOwn()) return;
    worldSettingPanel->Show(p_item.itemData);
    OnOpenSubPanel(*worldSettingPanel);
}

void PlayerWorldPanel::EventSelectRemoveWorld(PlayerWorldItemUI& p_item) {
    if (!p_item.isOwn()) return;
    worldRemovePanel->Show(p_item.itemData);
    OnOpenSubPanel(*worldRemovePanel);
}

void PlayerWorldPanel::EventUpdateWorldSetting(const Shared<WorldDAO>& p_world) {
    // A refused change can come back after the list has moved on to another user, and then there
    // is no row to update.
    if (const auto item = worldListUI->GetItem(p_world)) item->Reload();
}

// The realm is reset, not deleted. A player who stands in it enters it anew, and sets off first: leaving uploads the ground, which must not
// arrive after the reset.
void PlayerWorldPanel::EventConfirmRemoveWorld(const Shared<WorldDAO>& p_world) {
    if (WorldRoomManager::currentRoom && WorldRoomManager::currentRoom->worldId() == p_world->id) TravelTo(p_world);
    // If the player data turns the reset down, no request is sent and the list stays as it is.
    if (!PlayerManager::playerData()->ResetWorld(p_world->id)) return;
    SFSManager::handlerWorld().SendExtResetWorld(p_world->id);
    // Rebuilds the list without waiting for the server's answer, which will rebuild it once more.
    ShowMainPlayerWorld();
}

}  // namespace game
