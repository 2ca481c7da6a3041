/*
 * Shows the players of a room in fixed slots. The list finds a slot by the user's playId and
 * passes entering, leaving and readiness on to it. The slot keeps the user and reads name, level
 * and readiness from it at every reload, so changed data appears with the next one. Init of the
 * list has to run first, since it numbers the slots and empties them.
 */
#include "game/minigames/framework/lobby/MinigameLobbyListPlayerUI.h"

#include <iterator>
#include <utility>

#include "engine/object/Register.h"
#include "game/core/EventManager.h"
#include "game/core/WorldUIEventId.h"

namespace game {

REGISTER(MinigameLobbyPlayerSlotUI)
REGISTER(MinigameLobbyListPlayerUI)

// ---- A slot

void MinigameLobbyPlayerSlotUI::Init(int p_index) {
    slotIndex = p_index;
    RemoveUser();
}

void MinigameLobbyPlayerSlotUI::SetUser(const Shared<UserData>& p_user) {
    userData = p_user;
    if (emptyLook) emptyLook->SetActive(!p_user);
    Reload();
}

void MinigameLobbyPlayerSlotUI::Reload() {
    ReloadName();
    ReloadLevel();
    ReloadReady();
}

void MinigameLobbyPlayerSlotUI::ReloadName() {
    if (!userData) SetName("");
    else SetName(isUserReady() ? WithoutMarks(userData->name) : "Joining...");
}

void MinigameLobbyPlayerSlotUI::SetName(const std::string& p_name) {
    if (lblName) lblName->text = p_name;
}

void MinigameLobbyPlayerSlotUI::SetLevel(int p_level) {
    // Levels below 1 stand for unknown: ReloadLevel passes 0 for a free slot or a player who is
    // not ready, and both show dots.
    if (lblLevel) lblLevel->text = p_level < 1 ? "..." : ToText(p_level);
}

void MinigameLobbyPlayerSlotUI::SetReadyStatus(bool p_isReady) {
    if (iconStatus) iconStatus->SetActive(p_isReady);
}

void MinigameLobbyPlayerSlotUI::OnUIClickPlayer() {
    if (isUserReady()) EventManager::DispatchEvent(WorldUIEventId::SHOW_PLAYER_PREVIEW, PanelState::SHOW, userData);
}

void MinigameLobbyPlayerSlotUI::CallDestroy() {
    userData = nullptr;
    object().Destroy();
}

// ---- The list

void MinigameLobbyListPlayerUI::Init() {
    for (int index = 0; const auto& slot : slots) slot->Init(index++);
}

Ref<MinigameLobbyPlayerSlotUI> MinigameLobbyListPlayerUI::FindSlot(const Shared<UserData>& p_user) const {
    // Ids start at 1. With four slots, ids 1 to 4 lead to the indices 0 to 3, while 0 and 5 find
    // no slot and the callers do nothing.
    const bool hasSlot = p_user && p_user->playId >= 1 && p_user->playId <= std::ssize(slots);
    return hasSlot ? slots[static_cast<std::size_t>(p_user->playId - 1)] : nullptr;
}

void MinigameLobbyListPlayerUI::UserEnterRoom(const Shared<UserData>& p_user) {
    if (const auto slot = FindSlot(p_user)) slot->SetUser(p_user);
}

void MinigameLobbyListPlayerUI::UserExitRoom(const Shared<UserData>& p_user) {
    if (const auto slot = FindSlot(p_user)) slot->RemoveUser();
}

void MinigameLobbyListPlayerUI::UserIsReady(const Shared<UserData>& p_user) {
    // The base slot ignores this flag and reads the user it got in SetUser, so that object has to
    // be up to date.
    if (const auto slot = FindSlot(p_user)) slot->SetReady(p_user->isReady);
}

void MinigameLobbyListPlayerUI::CallDestroy() {
    for (const auto& slot : std::exchange(slots, {}))
        if (slot) slot->CallDestroy();
    object().Destroy();
}

}  // namespace game
