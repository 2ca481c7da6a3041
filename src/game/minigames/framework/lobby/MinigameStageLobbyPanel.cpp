/*
 * Adds a stage to the lobby, which the host picks in a panel and the other players take from a
 * room variable. Both ways lead to OnSelectStage, which updates icon and name and reports the
 * stage through OnStageSelect. SetDetails prepares the stage but hides it until a player is
 * reported ready. The overrides call MinigameLobbyPanel first and build on the state it leaves.
 */
#include "game/minigames/framework/lobby/MinigameStageLobbyPanel.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/ui/Controls.h"
#include "game/net/SFSManager.h"

namespace game {

REGISTER(MinigameStageLobbyPanel)

void MinigameStageLobbyPanel::Init(MinigameController& p_controller, GameGatewayHandler& p_handler) {
    MinigameLobbyPanel::Init(p_controller, p_handler);
    stageSelectPanel->gatewayHandler = &p_handler;
    stageSelectPanel->EventSelectStage = Call<&MinigameStageLobbyPanel::OnSelectStage>(this);
    stageSelectPanel->Hide();
}

void MinigameStageLobbyPanel::SetDetails(const Shared<MinigameModeVO>& p_mode) {
    MinigameLobbyPanel::SetDetails(p_mode);
    stageSelectPanel->currentModeVO = p_mode;
    stageSelectPanel->SetStageSelection();
    // A single stage is enough to show the button, but maySelectStage asks for more than one
    // before it can be pressed.
    btnSelectStage->SetActive(!stageSelectPanel->stageList.empty());
    if (stageDetailsPanel) stageDetailsPanel->SetActive(p_mode && p_mode->type == MODE_TYPE::VS_AI);
    if (const Shared<MinigameStageVO> stage = stageSelectPanel->GetSelectedStage()) OnSelectStage(stage);
    // Comes last, so icon and name are already filled in when EventUserIsReady reveals them.
    ShowStage(false);
}

void MinigameStageLobbyPanel::ShowStage(bool p_show) {
    if (iconStage) iconStage->object().SetActive(p_show);
    lblStage->object().SetActive(p_show);
}

bool MinigameStageLobbyPanel::maySelectStage() const {
    return gatewayHandler && gatewayHandler->isJoinedRoom && gatewayHandler->isHostOrFirstPlayer() && gatewayHandler->isGathering() &&
           stageSelectPanel->stageList.size() > 1;
}

void MinigameStageLobbyPanel::OnFrame() {
    MinigameLobbyPanel::OnFrame();
    btnSelectStage->Get<Button>()->enabled = maySelectStage();
    // Closes a panel left open when the right to choose ends, for example because the match starts
    // while the host is still choosing.
    if (!maySelectStage() && stageSelectPanel->isShow()) stageSelectPanel->Hide();
}

void MinigameStageLobbyPanel::OnUIClickSelectStage() {
    // The button was enabled by the last frame's state, so the right to choose is tested again.
    if (!maySelectStage()) return;
    Audio::Play(sounds.toggle);
    stageSelectPanel->Show();
}

// The server may have moved a host, who has chosen a stage for another room.
void MinigameStageLobbyPanel::EventRoomJoin() {
    MinigameLobbyPanel::EventRoomJoin();
    stageSelectPanel->selectedStage = nullptr;
}

// Only now is the room's stage known to a player who has joined it.
void MinigameStageLobbyPanel::EventUserIsReady(const Shared<UserData>& p_user) {
    MinigameLobbyPanel::EventUserIsReady(p_user);
    ShowStage(true);
    if (gatewayHandler && gatewayHandler->currentRoom) TakeStageOf(*gatewayHandler->currentRoom);
}

void MinigameStageLobbyPanel::EventRoomVariablesUpdate(const Shared<ServerRoom>& p_room, const std::vector<std::string>& p_changed) {
    MinigameLobbyPanel::EventRoomVariablesUpdate(p_room, p_changed);
    TakeStageOf(*p_room);
}

void MinigameStageLobbyPanel::TakeStageOf(const ServerRoom& p_room) {
    const Value& stage = p_room.variables.Find(stageSelectPanel->roomVariable);
    // Without the variable the stage shown so far stays, instead of being cleared.
    if (stage.isAbsent()) return;
    stageSelectPanel->SetStage(stage);
    if (const Shared<MinigameStageVO> selected = stageSelectPanel->GetSelectedStage()) OnSelectStage(selected);
}

void MinigameStageLobbyPanel::OnSelectStage(const Shared<MinigameStageVO>& p_stage) {
    if (iconStage) iconStage->spriteName = p_stage->GetStageIcon();
    lblStage->text = p_stage->GetStageName();
    // Readiness reports and variable updates read the room's stage anew, so the receiver may get
    // the same stage several times and has to cope with that.
    OnStageSelect(p_stage);
}

}  // namespace game
