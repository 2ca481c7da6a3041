#include "game/app/ScreenHome.h"

#include <algorithm>

#include "engine/Application.h"
#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/avatar/editor/AvatarCustomizationPanel.h"
#include "game/core/GameConfig.h"
#include "game/core/LocalizationManager.h"
#include "game/core/SoundConfig.h"
#include "game/core/StorageManager.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/net/FPS.h"
#include "game/net/GameSessionManager.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSManager.h"
#include "game/ui/CloudCoverLoader.h"

namespace game {

REGISTER(ScreenHome)

void ScreenHome::OnCreate() {
    ScreenBase::OnCreate();
    connectionPanel->Hide();
    connectionPanel->EventLoginComplete = Call<&ScreenHome::EventLoginComplete>(this);
    welcome->SetActive(false);
}

void ScreenHome::OnStart() {
    SoundConfig::CheckAudioSettings();
    Audio::PlayMusic("music_gamemodeselect");
    if (SFSManager::isLoggedIn()) return ComeBack();
    connectionPanel->Show();
    connectionPanel->ShowLogin();
}

void ScreenHome::ComeBack() {
    EventLoginComplete();
    CloudCoverLoader& clouds = CloudCoverLoader::ShowClosed();
    clouds.DestroyWhenDoneAnimation();
    clouds.OpenCloudAnimation();
}

void ScreenHome::OnFrame() {
    ScreenBase::OnFrame();
    if (!Input::IsHeld(KeyCode::LEFT_SHIFT) || !Input::IsHeld(KeyCode::LEFT_CONTROL) || !Input::IsUp(KeyCode::DELETE)) return;
    StorageManager::DeleteAllUpdatedData();
    StorageManager::ResetAll();
}

// ---- Coming in, and leaving again

void ScreenHome::AddEvents() {
    listeners.Add(SFSEventId::LOGOUT, Call<&ScreenHome::EventLogout>(this));
    listeners.Add(SFSCommand::WORLD_CREATE_WORLD, Call<&ScreenHome::EventCreateWorld>(this));
}

void ScreenHome::EventLoginComplete() {
    for (SceneObject& button : LiveList(debugButtons)) button.SetActive(false);
    connectionPanel->Hide();
    if (PlayerManager::playerData()->hasAvatar()) ShowWelcome();
    else ShowAvatarPanel(false);
}

void ScreenHome::ShowWelcome() {
    CloseAvatarPanel();
    SFSManager::handlerUser().SendDefaultUserInfo();  // from now on others see who it is
    SFSManager::handlerBuddy().SendMyBuddyInfo();
    lblWelcome->text = Text("Welcome, ", WithoutMarks(PlayerManager::name()), "!");
    welcome->SetActive(true);
    ShowNews(std::exchange(news, ""));
    avatarPlace->DestroyChildren();
    const auto avatar = ModelBaseController::LoadAvatar<ModelCharacterController>(PlayerManager::playerData()->avatarData);
    if (!avatar) return;
    avatar->object().SetParent(avatarPlace, false);
    avatar->SetMovement(0, 1);
    avatar->SetMovePower(0.5f);
}

void ScreenHome::ShowNews(const std::string& p_error) { lblNews->text = p_error.empty() ? "" : LocalizationManager::GetError(p_error); }

// ---- Into the world

void ScreenHome::TeleportToPlayerRealm() {
    const Shared<WorldDAO> realm = PlayerManager::playerData()->GetFirstWorld();
    if (!realm) return CreateFirstWorld();
    SFSManager::SendAnalytics("REALM_INIT_PLAYER");
    const Shared<WorldRoomVO> room = WorldRoomManager::GetPlayerRealmRoom();
    room->SetWorldDAO(realm);
    Teleport(room);
}

// It is made of an item that every new player has; should that fail, he gets it back.
void ScreenHome::CreateFirstWorld() {
    constexpr const char* ITEM = "ItemCreateWorld";
    if (std::exchange(isCreatingWorld, true)) return;
    PlayerManager::inventory().ReduceItemCreateWorld(ITEM, 1);
    SFSManager::handlerWorld().SendExtCreateWorld(ITEM, {.name = "Home", .view = static_cast<int>(WorldPermission::FRIENDS)});
}

void ScreenHome::EventCreateWorld(const EventObject& p_event) {
    if (!std::exchange(isCreatingWorld, false)) return;
    if (p_event.data2) return ShowNews(p_event.data2.As<std::string>());
    TeleportToPlayerRealm();
}

void ScreenHome::TeleportToCentralRealm() {
    SFSManager::SendAnalytics("REALM_INIT_CENTRAL");
    Teleport(WorldRoomManager::GetRoom(GameConfig::DEFAULT_ROOM));
}

void ScreenHome::Teleport(const Shared<WorldRoomVO>& p_room) {
    Audio::Play("ui_positive");
    GameSessionManager::UpdateTeleportData(p_room->sfsRoomName);
    WorldRoomManager::SetNextRoom(p_room);
    WorldRoomManager::LoadNextRoom();
}

// ---- Looks, and the way out

void ScreenHome::OnUIClickAvatar() {
    Audio::Play("ui_positive");
    ShowAvatarPanel(true);
}

void ScreenHome::ShowAvatarPanel(bool p_isAvatarAlreadyCreated) {
    welcome->SetActive(false);
    title->SetActive(false);
    avatarCustomizationPanel = AvatarCustomizationPanel::GeneratePanel();
    avatarCustomizationPanel->object().SetParent(&object(), false);
    avatarCustomizationPanel->EventClickPlay = Call<&ScreenHome::EventAvatarPanelClickPlay>(this);
    avatarCustomizationPanel->EventClickBack = Call<&ScreenHome::ShowWelcome>(this);
    avatarCustomizationPanel->SetLook(p_isAvatarAlreadyCreated);
    avatarCustomizationPanel->Show(p_isAvatarAlreadyCreated);
}

void ScreenHome::CloseAvatarPanel() {
    if (avatarCustomizationPanel) avatarCustomizationPanel->Close(true);
    title->SetActive(true);
}

void ScreenHome::OnUIClickLogout() {
    Audio::Play("ui_exit");
    SFSManager::Logout();
}

void ScreenHome::EventLogout() {
    if (!welcome->isActiveSelf() && !avatarCustomizationPanel) return;
    CloseAvatarPanel();
    avatarPlace->DestroyChildren();
    welcome->SetActive(false);
    connectionPanel->Show();
    connectionPanel->ShowLogin();
}

void ScreenHome::OnUIClickQuit() { Application::Quit(); }

// ---- For testers

void ScreenHome::ClickTestUI(int p_index) {
    constexpr int TAPS = 5;
    isClickTestUI = true;
    const bool isFirstHalf = testCounter < TAPS;
    if (p_index != 0 && testCounter == 2 * TAPS - 1) FPS::ToogleFPSView();
    testCounter = isFirstHalf == (p_index == 0) ? testCounter + 1 : 0;
}

// A tap anywhere else begins anew.
void ScreenHome::OnLateFrame() {
    const auto& touches = Input::touches();
    const bool isTouchOver =
        std::any_of(touches.begin(), touches.end(), [](const TouchPoint& p_touch) { return p_touch.phase == TouchPhase::ENDED; });
    if (isTouchOver && !isClickTestUI) testCounter = 0;
    isClickTestUI = false;
}

}  // namespace game
