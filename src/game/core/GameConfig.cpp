#include "game/core/GameConfig.h"

#include <utility>

#include "engine/Application.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/object/Guard.h"
#include "engine/render/Screen.h"
#include "game/core/BadWordFilter.h"
#include "game/core/ConnectionMessagePanel.h"
#include "game/core/DbLog.h"
#include "game/core/GameSessionManager.h"
#include "game/core/LocalizationManager.h"
#include "game/core/ServerConfig.h"
#include "game/core/StorageManager.h"
#include "game/data/ActionRecords.h"
#include "game/data/BuddyManager.h"
#include "game/data/CraftingManager.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerManager.h"
#include "game/data/ShopManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/net/SFSManager.h"
#include "game/progression/ChatManager.h"
#include "game/progression/NotificationDialogManager.h"
#include "game/progression/ProgressionManager.h"

namespace game {

void GameConfig::Initialise() {
    if (std::exchange(isInit, true)) return;
    for (void (*initialise)() : {
             &GameConfig::LoadConfigFile,
             &DbLog::Initialise,
             &StorageManager::Initialise,
             &LocalizationManager::Initialise,
             &ItemManager::Initialise,
             &CraftingManager::Initialise,
             &WorldRoomManager::Initialise,
             &ProgressionManager::Initialise,
             &PlayerManager::Initialise,
             &BuddyManager::Initialise,
             &ShopManager::Initialise,
             &BadWordFilter::Initialise,
             +[] { SFSManager::Initialise(); },
             &InitActionRecords,
             &ChatManager::Initialise,
             &NotificationDialogManager::Initialise,
             &GameSessionManager::Initialise,
             &GameConfig::CheckAndResetQuality,
             &ConnectionMessagePanel::Initialise,
         })
        Guard("GameConfig", initialise);
    Application::targetFrameRate = 30;
}

void GameConfig::LoadConfigFile() {
    if (Files::Exists(configFile)) LoadConfigData(Files::Read(configFile));
}

void GameConfig::LoadConfigData(const std::string& p_text) {
    try {
        const Value document = ParseJson(p_text);
        const Table& config = document.As<Table>();
        LoadConfig(config);
        DbLog::LoadConfig(config);
        SFSManager::LoadConfig(config);
        ServerConfig::LoadConfig(config);
        BadWordFilter::LoadConfig(config);
    } catch (const DataError& error) {  // what has been read until then counts
        DbLog::LogWarning(Text("The configuration has a mistake: ", error.what()));
    }
}

void GameConfig::LoadConfig(const Table& p_config) {
    CODE_SELECT_SERVER = p_config.Get("code_select_server", CODE_SELECT_SERVER);
    CODE_HIDE_FPS = p_config.Get("code_hide_fps", CODE_HIDE_FPS);
}

const Table& GameConfig::FindGroup(const Table& p_config, const char* p_name) {
    const Table* group = &p_config;
    while (group->Has(p_name)) group = &group->Get<Table>(p_name);
    return *group;
}

// Files of realms that an older client has written are of no use, and are loaded again.
void GameConfig::CheckAndResetQuality() {
    if (StorageManager::GetString("dversion") == DATA_VERSION) return;
    Screen::quality = Screen::standardQuality();
    StorageManager::DeleteAllUpdatedData();
    StorageManager::SetString("dversion", DATA_VERSION);
    StorageManager::Save();
}

}  // namespace game
