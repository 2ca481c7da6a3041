/*
 * Shows and hides one pop-up and tells NotificationDialogManager when it has ended. A dialog can
 * end through Close, through the countdown of AutoClose, which calls Close, or by being destroyed
 * while it is open.
 */
#include "game/progression/notifications/NotificationDialogBase.h"

#include <utility>

#include "engine/object/Register.h"
#include "engine/ui/Label.h"
#include "game/core/LocalizationManager.h"
#include "game/progression/guide/videos/VideoPlayerManager.h"
#include "game/progression/notifications/NotificationDialogManager.h"
#include "game/ui/tweens/LTweenBase.h"

namespace game {

REGISTER(NotificationDialogBase)

void NotificationDialogBase::Show() {
    object().SetActive(true);
    container->SetActive(true);
    if (const Ref<LTweenBase> tween = container->Get<LTweenBase>()) {
        tween->ResetTween();
        tween->Play();
    }
}

void NotificationDialogBase::Hide() {
    StopRoutines();
    CancelCalls();
    container->SetActive(false);
}

void NotificationDialogBase::OnDestroy() {
    // Reports a dialog that is destroyed while open. After Close the type is NONE, and nothing is
    // sent again.
    if (type != NotificationDialogType::NONE) NotificationDialogManager::DialogClosed(std::exchange(type, NotificationDialogType::NONE));
}

void NotificationDialogBase::Close() {
    Hide();
    object().SetActive(false);
    // The type is reset before the call, because the manager may destroy its scene object in it,
    // and OnDestroy must then find NONE.
    NotificationDialogManager::DialogClosed(std::exchange(type, NotificationDialogType::NONE));
}

void NotificationDialogBase::AutoClose(float p_delay) {
    // Drops a countdown that is still running, so the latest delay counts.
    StopRoutines();
    StartRoutine(CloseAfter(p_delay));
}

// A dialog that a help video has covered is shown once more in full.
Routine NotificationDialogBase::CloseAfter(float p_delay) {
    co_await Seconds(p_delay);
    // A loop, since another video may be open when the repeated delay ends. A video that opens and
    // closes within the delay does not extend it.
    while (VideoPlayerManager::isPlaying) {
        co_await Until([] { return !VideoPlayerManager::isPlaying; });
        co_await Seconds(p_delay);
    }
    Close();
}

void NotificationDialogBase::SetHeader(const std::string& p_key) {
    if (header) LocalizationManager::SetMessageText(*header, p_key);
}

void NotificationDialogBase::SetContent(const std::string& p_key) {
    if (content) LocalizationManager::SetText(*content, p_key);
}

void NotificationDialogBase::CallDestroy() {
    Close();
    object().Destroy();
}

}  // namespace game
