// Clears the data of the previous player at each login.
#include "game/data/BuddyManager.h"
#include "game/data/CraftingManager.h"
#include "game/data/NotificationMessageManager.h"
#include "game/data/PendingRewards.h"
#include "game/data/PlayerManager.h"
#include "game/data/ShopManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/pets/PetManager.h"
#include "game/progression/ProgressionManager.h"
#include "game/progression/chat/ChatManager.h"
#include "game/progression/events/GameEventManager.h"
#include "game/progression/notifications/NotificationDialogManager.h"
#include "game/progression/quests/QuestManager.h"
#include "game/ui/StatusBanner.h"

namespace game {

// These managers are reached through static functions, not through objects made anew for each
// login, so their data has to be emptied explicitly. A manager that starts to keep data of a
// player needs a line here, or the next player would inherit it.
void PlayerManager::ResetManagers() {
    BuddyManager::Clear();
    NotificationMessageManager::Clear();
    ShopManager::Clear();
    CraftingManager::Clear();
    PetManager::ClearData();
    ProgressionManager::Clear();
    // Waiting rewards are cancelled, not credited as before a new total, since they belong to the
    // previous player.
    PendingRewards::Cancel();
    QuestManager::Clear();
    GameEventManager::Clear();
    ChatManager::ClearAllChat();
    NotificationDialogManager::Clear();
    WorldRoomManager::Clear();
    GameGateway::ClearInvitedData();
    StatusBanner::Hide();
}

}  // namespace game
