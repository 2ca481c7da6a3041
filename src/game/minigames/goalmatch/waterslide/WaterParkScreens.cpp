/*
 * Registers the race's room and screen classes, adds the track to the variables of a new room, and
 * plays a sound when the rules are closed.
 */
#include "game/minigames/goalmatch/waterslide/WaterParkScreens.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"

namespace game::waterslide {

REGISTER(WaterParkMultiplayerHandler)
REGISTER(WaterParkViewControl)
REGISTER(WaterParkStageUI)
REGISTER(WaterParkStageSelectPanel)
REGISTER(WaterParkLobbyPanel)
REGISTER(WaterParkRoomPanel)
REGISTER(WaterParkPlayerPreviewPanel)
REGISTER(WaterParkRulesPanel)
REGISTER(WaterParkStartGamePanel)
REGISTER(WaterParkQuitPanel)

Table& WaterParkMultiplayerHandler::InitCreateRoomVariables() {
    Table& variables = MatchMultiplayerHandler::InitCreateRoomVariables();
    // The base class returns its table by reference, so the track joins the variables already in
    // it.
    variables[TRACK_ID] = 0;
    return variables;
}

void WaterParkRulesPanel::OnUIClickClose() {
    Audio::Play(sounds.select);
    MinigameRulesPanel::OnUIClickClose();
}

}  // namespace game::waterslide
