// Defines the start-up order of the managers, the readers of the configuration, and the cached files that an update deletes. These functions of core
// are defined here because they need every module.
#include <utility>
#include "engine/Application.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/object/Guard.h"
#include "game/app/login/ConnectionMessagePanel.h"
#include "game/combat/weapons/BulletManager.h"
#include "game/core/BadWordFilter.h"
#include "game/core/DbLog.h"
#include "game/core/GameConfig.h"
#include "game/core/GameSteamManager.h"
#include "game/core/LayerHelper.h"
#include "game/core/LocalizationManager.h"
#include "game/core/ServerConfig.h"
#include "game/core/StorageManager.h"
#include "game/data/ActionRecords.h"
#include "game/data/BlockBuilderConfig.h"
#include "game/data/BuddyManager.h"
#include "game/data/CraftingManager.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerManager.h"
#include "game/data/ShopManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/net/GameSessionManager.h"
#include "game/net/SFSManager.h"
#include "game/pets/PetManager.h"
#include "game/progression/ProgressionManager.h"
#include "game/progression/chat/ChatManager.h"
#include "game/progression/events/GameEventManager.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/progression/guide/videos/VideoConfig.h"
#include "game/progression/guide/videos/VideoPlayerManager.h"
#include "game/progression/notifications/NotificationDialogManager.h"
#include "game/progression/quests/QuestManager.h"
#include "game/terrain/VoxelTerrainConfig.h"
#include "game/ui/StatusBanner.h"

namespace game {

// Runs the start-up functions one after the other in the listed order. LoadConfigFile is first, so
// DbLog, SFSManager and BadWordFilter have read their part of the configuration before their own
// Initialise runs. Keep that in mind when moving or adding an entry.
void GameConfig::Initialise() {
    // The flag is set before the first function runs, so a second call returns at once, even one
    // made by a function in the list.
    if (std::exchange(isInit, true)) return;
    // The type of the list is deduced from its entries, so all must be plain pointers to functions
    // without parameters or result. The + turns the lambda into such a pointer.
    for (void (*initialise)() : {
             &GameConfig::LoadConfigFile,
             &DbLog::Initialise,
             &StorageManager::Initialise,
             &LocalizationManager::Initialise,
             &ItemManager::Initialise,
             &CraftingManager::Initialise,
             &WorldRoomManager::Initialise,
             &GameGateway::Initialise,
             &ProgressionManager::Initialise,
             &PlayerManager::Initialise,
             &PetManager::Initialse,
             &BuddyManager::Initialise,
             &ShopManager::Initialise,
             &ChatManager::Initialise,
             &BadWordFilter::Initialise,
             &BulletManager::Initialise,
             &GameEventManager::Initialise,
             &QuestManager::Initialise,
             &NarrativeManager::Initialise,
             &VideoPlayerManager::Initialise,
             &GameSteamManager::Initialise,
             +[] { SFSManager::Initialise(); },
             &LayerHelper::Initialise,
             &InitActionRecords,
             &GameGateway::ReceiveInvitations,
             &NotificationDialogManager::Initialise,
             &GameSessionManager::Initialise,
             &GameConfig::CheckAndResetQuality,
             &ConnectionMessagePanel::Initialise,
             &StatusBanner::Initialise,
         })
        Guard("GameConfig", initialise);
    // Set after the whole list, so it replaces a rate that one of those functions may have set.
    Application::targetFrameRate = 30;
}

// A missing file is no error: nothing is read, and the settings keep the values they had.
void GameConfig::LoadConfigFile() {
    if (Files::Exists(configFile)) LoadConfigData(Files::Read(configFile));
}

// Parses the text once and hands the same table to each reader in turn. The order decides what
// survives a mistake: if SFSManager::LoadConfig throws a DataError, GameConfig and DbLog have
// already been read, while ServerConfig, BadWordFilter and VideoConfig are not reached.
void GameConfig::LoadConfigData(const std::string& p_text) {
    try {
        // Kept in a named variable while config is in use, since a reference into a temporary
        // would dangle.
        const Value document = ParseJson(p_text);
        const Table& config = document.As<Table>();
        LoadConfig(config);
        DbLog::LoadConfig(config);
        SFSManager::LoadConfig(config);
        ServerConfig::LoadConfig(config);
        BadWordFilter::LoadConfig(config);
        VideoConfig::LoadConfig(config);
    } catch (const DataError& error) {  // the records that were read before the error are kept
        // Start-up goes on after a mistake. On the first load this runs before DbLog::Initialise,
        // which comes second in the list. Exceptions other than DataError go on to the caller.
        DbLog::LogWarning(Text("The configuration has a mistake: ", error.what()));
    }
}

// Each module deletes its own files. A new kind of cached data needs its call here, or an update
// would leave the old files in place.
void StorageManager::DeleteAllUpdatedData() {
    BlockBuilderConfig::DeleteAllUpdatedData();
    VoxelTerrainConfig::DeleteAllUpdatedData();
}

}  // namespace game
