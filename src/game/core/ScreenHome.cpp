/*
 * Leads the player from login to the greeting and back. EventLoginComplete greets players who have
 * an avatar, and sends others through the avatar panel first, whose play button then leads to
 * Greet. Greet puts the avatar in place of the walker, and EventLogout reverses this. Apart from
 * that, testers have a key combination that resets the storage, and a sequence of taps that
 * toggles the FPS view.
 */
#include "game/core/ScreenHome.h"

#include <algorithm>

#include "engine/Application.h"
#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/object/Living.h"
#include "engine/object/Register.h"
#include "game/core/FPS.h"
#include "game/core/SoundConfig.h"
#include "game/core/StorageManager.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSManager.h"

namespace game {

REGISTER(ScreenHome)

void ScreenHome::OnCreate() {
    // Comes first, because it initialises the client and registers the listeners through
    // AddEvents.
    ScreenBase::OnCreate();
    connectionPanel->Hide();
    connectionPanel->EventLoginComplete = Call<&ScreenHome::EventLoginComplete>(this);
    welcome->SetActive(false);
}

void ScreenHome::OnStart() {
    connectionPanel->Show();
    connectionPanel->ShowLogin();
    SoundConfig::CheckAudioSettings();
    Audio::PlayMusic("music_gamemodeselect");
}

void ScreenHome::OnFrame() {
    ScreenBase::OnFrame();
    if (!Input::IsHeld(KeyCode::LEFT_SHIFT) || !Input::IsHeld(KeyCode::LEFT_CONTROL) || !Input::IsUp(KeyCode::DELETE)) return;
    StorageManager::DeleteAllUpdatedData();
    StorageManager::ResetAll();
}

// ---- Coming in, and leaving again

void ScreenHome::AddEvents() { listeners.Add(SFSEventId::LOGOUT, Call<&ScreenHome::EventLogout>(this)); }

void ScreenHome::EventLoginComplete() {
    for (SceneObject& button : Living(debugButtons)) button.SetActive(false);
    connectionPanel->Hide();
    if (PlayerManager::playerData()->hasAvatar()) return Greet();
    avatarCustomizationPanel = AvatarCustomizationPanel::GeneratePanel();
    avatarCustomizationPanel->object().SetParent(&object(), false);
    avatarCustomizationPanel->EventClickPlay = Call<&ScreenHome::EventAvatarPanelClickPlay>(this);
    avatarCustomizationPanel->Show(false);
    avatarCustomizationPanel->SetLook(false);
    title->SetActive(false);
}

void ScreenHome::EventAvatarPanelClickPlay() {
    avatarCustomizationPanel->Close(true);
    title->SetActive(true);
    Greet();
}

void ScreenHome::Greet() {
    lblWelcome->text = Text("Welcome, ", WithoutMarks(PlayerManager::name()), "!");
    welcome->SetActive(true);
    avatar = ModelBaseController::LoadAvatar<ModelCharacterController>(PlayerManager::playerData()->avatarData);
    // The avatar takes over the walker's parent, position and rotation. The walker is only hidden,
    // since EventLogout shows it again.
    avatar->object().SetParent(walker->parent(), false);
    avatar->object().SetLocalPosition(walker->localPosition());
    avatar->object().SetLocalRotation(walker->localRotation());
    avatar->animator->SetFloat("inputPower", 0.5f);
    walker->SetActive(false);
}

void ScreenHome::OnUIClickLogout() {
    Audio::Play("ui_exit");
    // The screen changes only when the LOGOUT event arrives in EventLogout.
    SFSManager::Logout();
}

void ScreenHome::EventLogout() {
    // The welcome is active only after Greet, so this also ensures that there is an avatar to
    // destroy.
    if (!welcome->isActiveSelf()) return;
    welcome->SetActive(false);
    avatar->CallDestroy();
    walker->SetActive(true);
    connectionPanel->Show();
    connectionPanel->ShowLogin();
}

void ScreenHome::OnUIClickQuit() { Application::Quit(); }

// ---- For testers

void ScreenHome::ClickTestUI(int p_index) {
    constexpr int TAPS = 5;
    isClickTestUI = true;
    const bool isFirstHalf = testCounter < TAPS;
    // The sequence is five taps with index 0, then five with another index. The tenth finds the
    // counter at 9 and toggles the view.
    if (p_index != 0 && testCounter == 2 * TAPS - 1) FPS::ToogleFPSView();
    // A wrong tap sets the counter to 0 and does not count as a first tap itself: a sixth tap with
    // index 0 leaves it at 0, not 1.
    testCounter = isFirstHalf == (p_index == 0) ? testCounter + 1 : 0;
}

// A tap anywhere else begins anew.
void ScreenHome::OnLateFrame() {
    const auto& touches = Input::touches();
    const bool isTouchOver =
        std::any_of(touches.begin(), touches.end(), [](const TouchPoint& p_touch) { return p_touch.phase == TouchPhase::ENDED; });
    // ClickTestUI sets the flag when a test button was hit, which keeps the tap that raised the
    // counter from resetting it. The flag is cleared afterwards, so it holds for one frame only.
    if (isTouchOver && !isClickTestUI) testCounter = 0;
    isClickTestUI = false;
}

}  // namespace game
