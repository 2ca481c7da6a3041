/*
 * Shows a player's realms and sends the visitor to the chosen one. ShowUser lists the local
 * player's realms at once, but has to ask the server for anybody else's; the answer comes back as
 * an event and fills the list through ShowWorldList. A choice hides the panel and dispatches
 * TRIGGER_PLAYER_REALM, which SpaceHandlerRoom turns into a change of realm.
 */
#include "game/world/ui/PlayerWorldPanel.h"

#include "engine/object/Register.h"
#include "engine/resources/Templates.h"
#include "game/core/WorldEventId.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSManager.h"

namespace game {

REGISTER(PlayerWorldItemUI)
REGISTER(PlayerWorldConfigListUI)
REGISTER(PlayerWorldListUI)
REGISTER(PlayerWorldPanel)

void PlayerWorldItemUI::SetItemData(const Shared<WorldDAO>& p_world) {
    BaseItemUI::SetItemData(p_world);
    SetName(WithoutMarks(p_world->name));
}

PlayerWorldPanel& PlayerWorldPanel::GeneratePanel() {
    PlayerWorldPanel& panel = *Templates::Instantiate<PlayerWorldPanel>("UI/PlayerWorld/PlayerWorldPanel");
    panel.Init();
    return panel;
}

void PlayerWorldPanel::Init() {
    BasePanel::Init();
    worldListUI->Init();
    worldListUI->EventSelectItem = Call<&PlayerWorldPanel::EventSelectWorld>(this);
}

void PlayerWorldPanel::AddEvents() { Listen(PlayerManager::EVENT_GET_PLAYER_WORLD, Call<&PlayerWorldPanel::EventGetPlayerWorld>(this)); }

void PlayerWorldPanel::ShowUser(const Shared<UserData>& p_user) {
    targetUser = p_user;
    const bool isMe = p_user->isMe;
    lblHeader->text = isMe ? "MY REALMS" : ToUpper(WithoutMarks(p_user->name)) + " REALMS";
    // Emptied at once, so the last player's realms aren't on view while the answer is awaited.
    worldListUI->ClearList();
    loadingContainer->SetActive(!isMe);
    if (isMe) ShowWorldList(PlayerManager::playerData()->listWorlds);
    else SFSManager::handlerUser().SendExtGetPlayerWorld(p_user->username);
}

void PlayerWorldPanel::ShowWorldList(const std::vector<Shared<WorldDAO>>& p_worlds) {
    loadingContainer->SetActive(false);
    // Forgets the earlier choice, which belonged to the list being replaced.
    worldListUI->currentItemData = nullptr;
    worldListUI->RebuildList(p_worlds);
}

// The panel may show somebody else by now.
void PlayerWorldPanel::EventGetPlayerWorld(const EventObject& p_event) {
    // The event carries the username in data, an error text in data2 and the realms in data3.
    if (!targetUser || targetUser->isMe || p_event.data.As<std::string>() != targetUser->username) return;
    const bool isRefused = !p_event.data2.As<std::string>().empty();
    // A refusal shows an empty list, which also ends the loading sign. data3 is read only when the
    // error text is empty.
    ShowWorldList(isRefused ? std::vector<Shared<WorldDAO>>() : p_event.data3.As<std::vector<Shared<WorldDAO>>>());
}

void PlayerWorldPanel::EventSelectWorld(PlayerWorldItemUI& p_item, bool) {
    // Held here so the realm outlives anything that hiding does to the item.
    const Shared<WorldDAO> world = p_item.itemData;
    Hide();
    EventManager::DispatchEvent(WorldEventId::TRIGGER_PLAYER_REALM, world);
}

}  // namespace game
