/*
 * Turns level and experience into a badge, a number and a bar. Loading and both events end in
 * SetExp, because the same experience means a different progress at another level.
 */
#include "game/world/ui/status/WorldPlayerLevelUI.h"

#include "engine/object/Register.h"
#include "game/data/PlayerManager.h"
#include "game/progression/ProgressionManager.h"

namespace game {

REGISTER(WorldPlayerLevelUI)

void WorldPlayerLevelUI::SetLevel(int p_level) {
    if (lblLevel) lblLevel->text = ToText(p_level);
    if (iconLevelBackground) iconLevelBackground->spriteName = ProgressionManager::GetLevelBackground(p_level);
}

void WorldPlayerLevelUI::SetLevelProgress(double p_progress) {
    if (levelProgress) levelProgress->value = static_cast<float>(p_progress);
}

void WorldPlayerLevelUI::SetExp(int p_level, double p_exp) {
    SetLevel(p_level);
    SetLevelProgress(ProgressionManager::GetLevelProgress(p_level, p_exp));
}

void WorldPlayerLevelUI::LoadMainPlayer() { SetExp(PlayerManager::playerData()->level, PlayerManager::playerData()->exp); }

void WorldPlayerLevelUI::AddLevelEvent() {
    // The flag makes a second call harmless: the exchange returns true and no listener is added
    // twice.
    if (!std::exchange(isAddedEvent, true)) listeners.Add(PlayerManager::EVENT_UPDATE_PLAYER_LEVEL, Call<&WorldPlayerLevelUI::SetExp>(this));
}

void WorldPlayerLevelUI::AddExpEvent() {
    // This event passes the experience before the level, so EventUpdateExp swaps them for SetExp.
    if (!std::exchange(isAddedExpEvent, true)) listeners.Add(PlayerManager::EVENT_UPDATE_PLAYER_EXP, Call<&WorldPlayerLevelUI::EventUpdateExp>(this));
}

void WorldPlayerLevelUI::RemoveEvents() {
    listeners.Clear();
    // Without this reset, adding the events again after a removal would do nothing.
    isAddedEvent = isAddedExpEvent = false;
}

}  // namespace game
