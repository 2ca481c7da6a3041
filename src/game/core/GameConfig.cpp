#include "game/core/GameConfig.h"

#include <algorithm>

#include "engine/data/Table.h"
#include "engine/gameserver/KnownServers.h"
#include "engine/render/Screen.h"
#include "game/core/StorageManager.h"

namespace game {

void GameConfig::LoadConfig(const Table& p_config) {
    CODE_SELECT_SERVER = p_config.Get("code_select_server", CODE_SELECT_SERVER);
    CODE_HIDE_FPS = p_config.Get("code_hide_fps", CODE_HIDE_FPS);
}

const Table& GameConfig::FindGroup(const Table& p_config, const char* p_name) {
    const Table* group = &p_config;
    while (group->Has(p_name)) group = &group->Get<Table>(p_name);
    return *group;
}

void GameConfig::SetQuality(int p_quality) {
    Screen::quality = p_quality;
    StorageManager::SetInt("quality", p_quality);
}

// Resets the quality and deletes the stored realms if they come from an older client with another data version. Realms that were stored before
// profiles belonged to a server are deleted too if this device has met other servers, since any of them may have sent the data.
void GameConfig::CheckAndResetQuality() {
    static constexpr const char* IS_OF_ONE_SERVER = "isOfOneServer";
    Screen::quality = std::clamp(StorageManager::GetInt("quality", Screen::standardQuality()), 0, 2);
    const bool isCurrent = StorageManager::GetString("dversion") == DATA_VERSION;
    if (isCurrent && StorageManager::GetBool(IS_OF_ONE_SERVER)) return;
    if (!isCurrent) SetQuality(Screen::standardQuality());
    if (!isCurrent || KnownServers::HasMetAny()) StorageManager::DeleteAllUpdatedData();
    StorageManager::SetString("dversion", DATA_VERSION);
    StorageManager::SetBool(IS_OF_ONE_SERVER, true);
    StorageManager::Save();
}

}  // namespace game
