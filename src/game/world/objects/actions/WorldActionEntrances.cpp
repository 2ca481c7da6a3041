/*
 * Turns taps and arrivals of the local player into events for a room switch, a minigame or the
 * selection panel, and asks for help videos at buildings. An accepted arrival only sets
 * isLateTrigger; OnLateFrame then calls TriggerAction, which checks the reach and leaves the event
 * to Publish of the derived class. A tap gets to TriggerAction straight from EventOnRelease.
 */
#include "game/world/objects/actions/WorldActionEntrances.h"

#include <utility>

#include "engine/object/Register.h"
#include "game/character/PlayerDataController.h"
#include "game/core/EventManager.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/progression/guide/videos/VideoConfig.h"

namespace game {

REGISTER(WorldActionEntrance)
REGISTER(WorldActionSwitchRoom)
REGISTER(WorldActionTriggerGame)
REGISTER(WolrdActionSwitchRoomMultiple)
REGISTER(WorldActionBuilding)

void WorldActionEntrance::TriggerAction() {
    if (isInReach()) Publish();
}

void WorldActionEntrance::EventOnRelease(bool p_isPressed, bool p_inside) {
    // With an area, a release on the entrance is enough; without one, p_isPressed must be set as
    // well.
    if (isSelectTriggerAction && p_inside && (areaCollider || p_isPressed)) TriggerAction();
}

void WorldActionEntrance::OnPlayerEnter() {
    if (isEnterTriggerAction && entries.Accept()) isLateTrigger = true;
}

void WorldActionEntrance::OnLateFrame() {
    // The flag is cleared before the call, so one arrival publishes at most once. It is dropped if
    // the player has left the area by then.
    if (std::exchange(isLateTrigger, false)) TriggerAction();
}

void WorldActionSwitchRoom::Publish() const { EventManager::DispatchEvent(WorldEventId::TRIGGER_SWITCH_ROOM, data); }
void WorldActionTriggerGame::Publish() const { EventManager::DispatchEvent(WorldEventId::TRIGGER_MINIGAME, data); }

void WolrdActionSwitchRoomMultiple::Publish() const { EventManager::DispatchEvent(WorldUIEventId::SHOW_GAME_SELECTION_PANEL, PanelState::TOGGLE); }
void WolrdActionSwitchRoomMultiple::OnPlayerExit() { EventManager::DispatchEvent(WorldUIEventId::SHOW_GAME_SELECTION_PANEL, PanelState::HIDE); }

void WorldActionBuilding::OnStart() {
    if (currentBuilding == Building::TrainingCenter) NarrativeManager::Instance().CheckAndShowInstructionVideo(VideoConfig::HELP_BATTLESKILLS);
}

void WorldActionBuilding::OnTriggerBegin(Collider& p_other) {
    const Ref<PlayerDataController> player = p_other.object().Get<PlayerDataController>();
    // The guard is asked last, so other players do not reach it.
    if (!player || !player->isMe() || !entries.Accept()) return;
    if (currentBuilding == Building::ESportsStadium) NarrativeManager::Instance().CheckAndShowInstructionVideo(VideoConfig::HELP_KICKIT);
    if (currentBuilding == Building::DroneLeaguesStadium) NarrativeManager::Instance().CheckAndShowInstructionVideo(VideoConfig::HELP_DRONETANKS);
}

}  // namespace game
