#include "game/core/GameConfig.h"

#include <algorithm>

#include "engine/data/Table.h"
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

// Files of realms that an older client has written are of no use, and are loaded again.
void GameConfig::CheckAndResetQuality() {
    Screen::quality = std::clamp(StorageManager::GetInt("quality", Screen::standardQuality()), 0, 2);
    if (StorageManager::GetString("dversion") == DATA_VERSION) return;
    SetQuality(Screen::standardQuality());
    StorageManager::DeleteAllUpdatedData();
    StorageManager::SetString("dversion", DATA_VERSION);
    StorageManager::Save();
}

}  // namespace game
