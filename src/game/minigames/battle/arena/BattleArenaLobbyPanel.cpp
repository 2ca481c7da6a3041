#include "game/minigames/battle/arena/BattleArenaLobbyPanel.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/ui/Controls.h"
#include "game/minigames/battle/common/BattleGameHandlers.h"
#include "game/net/SFSManager.h"

namespace game::battle {

REGISTER(BattleArenaLobbyPanel)

void BattleArenaLobbyPanel::Init(MinigameController& p_controller, GameGatewayHandler& p_handler) {
    MinigameLobbyPanel::Init(p_controller, p_handler);
    stageSelectPanel->gatewayHandler = &p_handler;
    stageSelectPanel->EventSelectStage = Call<&BattleArenaLobbyPanel::OnSelectStage>(this);
    stageSelectPanel->Hide();
}

void BattleArenaLobbyPanel::SetDetails(const Shared<MinigameModeVO>& p_mode) {
    MinigameLobbyPanel::SetDetails(p_mode);
    stageSelectPanel->currentModeVO = p_mode;
    stageSelectPanel->SetStageSelection();
    btnSelectStage->SetActive(!stageSelectPanel->stageList.empty());
    if (const Shared<BattleArenaStageVO> stage = stageSelectPanel->GetSelectedStage()) OnSelectStage(stage);
}

bool BattleArenaLobbyPanel::maySelectStage() const {
    return gatewayHandler && gatewayHandler->isJoinedRoom && gatewayHandler->isHostOrFirstPlayer() && !gatewayHandler->isRoomStateReady &&
           stageSelectPanel->stageList.size() > 1;
}

void BattleArenaLobbyPanel::OnFrame() {
    MinigameLobbyPanel::OnFrame();
    btnSelectStage->Get<Button>()->enabled = maySelectStage();
    if (!maySelectStage() && stageSelectPanel->isShow()) stageSelectPanel->Hide();
}

void BattleArenaLobbyPanel::OnUIClickSelectStage() {
    if (!maySelectStage()) return;
    Audio::Play(sounds.toggle);
    stageSelectPanel->Show();
}

// Whoever comes late learns of the stage with the first player who gets ready, which is themselves.
void BattleArenaLobbyPanel::EventUserIsReady(const EventObject& p_event) {
    MinigameLobbyPanel::EventUserIsReady(p_event);
    if (gatewayHandler && gatewayHandler->currentRoom) TakeStageOf(*gatewayHandler->currentRoom);
}

void BattleArenaLobbyPanel::EventRoomVariablesUpdate(const EventObject& p_event) {
    MinigameLobbyPanel::EventRoomVariablesUpdate(p_event);
    TakeStageOf(p_event.data.As<ServerRoom>());
}

void BattleArenaLobbyPanel::TakeStageOf(const ServerRoom& p_room) {
    const Value& stage = p_room.variables.Find(BattleArenaGameHandler::STAGE_ID);
    if (!stage.Is<int>()) return;
    stageSelectPanel->SetStage(stage.As<int>());
    if (const Shared<BattleArenaStageVO> selected = stageSelectPanel->GetSelectedStage()) OnSelectStage(selected);
}

void BattleArenaLobbyPanel::OnSelectStage(const Shared<BattleArenaStageVO>& p_stage) {
    if (iconStage) iconStage->spriteName = p_stage->stageIcon;
    lblStage->text = p_stage->stageName;
    OnStageSelect(p_stage);
}

}  // namespace game::battle
