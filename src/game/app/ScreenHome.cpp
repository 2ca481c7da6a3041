#include "game/app/ScreenHome.h"

#include <algorithm>

#include "engine/Application.h"
#include "engine/audio/Audio.h"
#include "engine/device/Credentials.h"
#include "engine/input/Input.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/ui/TextField.h"
#include "game/avatar/editor/AvatarCustomizationPanel.h"
#include "game/core/GameConfig.h"
#include "game/core/SoundConfig.h"
#include "game/core/StorageManager.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/minigames/framework/IntroState.h"
#include "game/net/FPS.h"
#include "game/net/GameSessionManager.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerBuddy.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/net/handlers/SFSHandlerWorld.h"
#include "game/ui/CloudCoverLoader.h"
#include "game/world/map/WorldInitRealmTeleportPanel.h"

namespace game {

REGISTER(ScreenHome)

void ScreenHome::OnCreate() {
    ScreenBase::OnCreate();
    connectionPanel->Hide();
    connectionPanel->EventLoginComplete = Call<&ScreenHome::EventLoginComplete>(this);
}

void ScreenHome::OnStart() {
    SoundConfig::CheckAudioSettings();
    Audio::PlayMusic("music_gamemodeselect");
    if (SFSManager::isLoggedIn()) ComeBack();
    else ShowLogin();
}

// Returns to the home screen after a realm was left or refused. The player chooses where to go next, since the town may be the realm that has just
// refused them.
void ScreenHome::ComeBack() {
    if (std::exchange(isLogoutWanted, false)) {
        SFSManager::Logout();
        Credentials::Forget(StorageManager::GetPlayerProfile());
        ShowLogin();
    } else {
        ShowTeleportPanel();
        if (!news.empty()) teleportPanel->ShowError(std::exchange(news, ""));
    }
    CloudCoverLoader& clouds = CloudCoverLoader::ShowClosed();
    clouds.DestroyWhenDoneAnimation();
    clouds.OpenCloudAnimation();
}

// Ctrl+Shift+Delete resets all settings, but only while the frame rate is displayed and no text is edited. Players press these keys, too.
static void CheckResetKeys() {
    const bool isTester = FPS::instance() && FPS::instance()->object().isActive();
    if (!isTester || TextField::focused()) return;
    if (!Input::IsHeld(KeyCode::LEFT_SHIFT) || !Input::IsHeld(KeyCode::LEFT_CONTROL) || !Input::IsUp(KeyCode::DELETE)) return;
    StorageManager::DeleteAllUpdatedData();
    StorageManager::ResetAll();
}

void ScreenHome::OnFrame() {
    ScreenBase::OnFrame();
    CheckResetKeys();
}

// ---- Login

void ScreenHome::AddEvents() {
    listeners.Add(SFSEventId::LOGOUT, Call<&ScreenHome::EventLogout>(this));
    listeners.Add(AnswerTo(SFSCommand::WORLD_CREATE_WORLD), Call<&ScreenHome::EventCreateWorld>(this));
}

void ScreenHome::ShowLogin() {
    ClosePanels();
    connectionPanel->Show();
    connectionPanel->ShowLogin();
}

void ScreenHome::ClosePanels() {
    if (avatarCustomizationPanel) avatarCustomizationPanel->Close(true);
    if (teleportPanel) teleportPanel->Close(true);
    title->SetActive(true);
}

// Registering logs a temporary user out, which must not close the forms.
void ScreenHome::EventLogout() {
    if (teleportPanel || avatarCustomizationPanel) ShowLogin();
}

void ScreenHome::EventLoginComplete() {
    constexpr int LOGINS_WITH_A_CHOICE = 2;
    for (SceneObject& button : LiveList(debugButtons)) button.SetActive(false);
    connectionPanel->Hide();
    const PlayerData& player = *PlayerManager::playerData();
    if (!player.hasAvatar()) ShowAvatarPanel();
    else if (IntroState::isUnfinished() && player.level == 1) RepeatIntro();
    else if (player.loginCount > LOGINS_WITH_A_CHOICE) TeleportToCentralRealm();
    else ShowTeleportPanel();
}

void ScreenHome::ShowAvatarPanel() {
    IntroState::SetUnfinished(true);  // it follows, even if the game is closed while it loads
    title->SetActive(false);
    avatarCustomizationPanel = AvatarCustomizationPanel::GeneratePanel();
    avatarCustomizationPanel->object().SetParent(&object(), false);
    avatarCustomizationPanel->EventClickPlay = Call<&ScreenHome::StartIntro>(this);
    avatarCustomizationPanel->SetLook(false);
    avatarCustomizationPanel->Show(false);
}

// The game was closed or failed during the intro, and the player has not gone on without it on another device. If it cannot be loaded this time, the
// town is next.
void ScreenHome::RepeatIntro() {
    IntroState::SetUnfinished(false);
    StartIntro();
}

void ScreenHome::StartIntro() {
    const Shared<MinigameVO> intro = GameGateway::GetGame("IntroBattleGame");
    if (!intro) return ShowTeleportPanel();
    GameSessionManager::TrackQuest(intro->id, false);
    GoToGame(intro);
}

// Offers the choice of a destination. The connection panel stays as the backdrop, without its forms.
void ScreenHome::ShowTeleportPanel() {
    ClosePanels();
    connectionPanel->Show();
    connectionPanel->HideAllPanels();
    teleportPanel = &WorldInitRealmTeleportPanel::GeneratePanel();
    teleportPanel->object().SetParent(connectionPanel->object().parent(), false);
    teleportPanel->SetQuestButtonInfo();
    teleportPanel->Show();
    teleportPanel->EventSelectPlayerRealm = Call<&ScreenHome::TeleportToPlayerRealm>(this);
    teleportPanel->EventSelectCentralRealm = Call<&ScreenHome::TeleportToCentralRealm>(this);
    teleportPanel->EventSelectQuest = Call<&ScreenHome::TeleportToQuest>(this);
}

// ---- Entering a realm

void ScreenHome::TeleportToCentralRealm() {
    SFSManager::SendAnalytics("REALM_INIT_CENTRAL");
    GoToRoom(WorldRoomManager::GetRoom(GameConfig::DEFAULT_ROOM));
}

void ScreenHome::TeleportToPlayerRealm() {
    const Shared<WorldDAO> realm = PlayerManager::playerData()->GetFirstWorld();
    if (!realm) return CreateFirstWorld();
    SFSManager::SendAnalytics("REALM_INIT_PLAYER");
    const Shared<WorldRoomVO> room = WorldRoomManager::GetPlayerRealmRoom();
    room->SetWorldDAO(realm);
    GoToRoom(room);
}

// Creating a realm uses up an item, which every new player has. If the server refuses, PlayerData gives it back.
void ScreenHome::CreateFirstWorld() {
    constexpr const char* ITEM = "ItemCreateWorld";
    if (std::exchange(isCreatingWorld, true)) return;
    PlayerManager::inventory().ReduceItemCreateWorld(ITEM, 1);
    SFSManager::handlerWorld().SendExtCreateWorld(ITEM, {.name = "Home", .view = static_cast<int>(WorldPermission::FRIENDS)});
}

void ScreenHome::EventCreateWorld(const Table&, const std::string& p_error) {
    if (!std::exchange(isCreatingWorld, false)) return;
    if (p_error.empty()) return TeleportToPlayerRealm();
    ShowTeleportPanel();
    teleportPanel->ShowError(p_error);
}

void ScreenHome::TeleportToQuest(const WorldTriggerGameData& p_gameData) {
    SFSManager::SendAnalytics("REALM_INIT_MINIGAME");
    GoToGame(p_gameData.GetGameVO());
}

void ScreenHome::GoToRoom(const Shared<WorldRoomVO>& p_room) {
    WorldRoomManager::SetNextRoom(p_room);
    GameSessionManager::UpdateTeleportData(p_room->sfsRoomName);
    GoNextScene(false);
}

// A minigame returns to the current room.
void ScreenHome::GoToGame(const Shared<MinigameVO>& p_game) {
    WorldRoomManager::currentRoom = WorldRoomManager::GetRoom(GameConfig::DEFAULT_ROOM);
    GameGateway::SetPlayGame(p_game);
    GoNextScene(true);
}

void ScreenHome::GoNextScene(bool p_isGame) {
    SFSManager::handlerUser().SendDefaultUserInfo();  // from now on other players see the real name
    SFSManager::handlerBuddy().SendMyBuddyInfo();
    if (p_isGame) GameGateway::LoadGame();
    else WorldRoomManager::LoadNextRoom();
}

void ScreenHome::OnUIClickQuit() { Application::Quit(); }

// ---- Developer tools

void ScreenHome::ClickTestUI(int p_index) {
    constexpr int TAPS = 5;
    isClickTestUI = true;
    const bool isFirstHalf = testCounter < TAPS;
    if (p_index != 0 && testCounter == 2 * TAPS - 1) FPS::ToogleFPSView();
    testCounter = isFirstHalf == (p_index == 0) ? testCounter + 1 : 0;
}

// A tap anywhere else resets the counter of taps, ten of which toggle the frame rate display.
void ScreenHome::OnLateFrame() {
    const auto& touches = Input::touches();
    const bool isTouchOver = std::ranges::any_of(touches, [](const TouchPoint& p_touch) { return p_touch.phase == TouchPhase::ENDED; });
    if (isTouchOver && !isClickTestUI) testCounter = 0;
    isClickTestUI = false;
}

}  // namespace game
