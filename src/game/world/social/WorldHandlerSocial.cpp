/*
 * Takes the local player through an obstacle race: the question at the start, the server's answer,
 * a countdown on the pad, the run, and the finish or a fall. socialGameTrigger is set from the
 * question onwards, currentSocialGame only once the server has accepted. While isSocialGamePause
 * is set, neither terrain nor the finish counts. Each way out of a race tells the server first and
 * then calls Forget, which makes room for the next one.
 */
#include "game/world/social/WorldHandlerSocial.h"

#include "engine/audio/Audio.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "game/character/CharacterLocomotion.h"
#include "game/core/LayerHelper.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "game/progression/notifications/NotificationDialogManager.h"
#include "game/ui/StatusBanner.h"
#include "game/world/WorldHelper.h"
#include "game/world/player/WorldHandlerPlayer.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/social/SocialGameActions.h"

namespace game {

REGISTER(WorldHandlerSocial)

Ref<WorldPlayerController> WorldHandlerSocial::mainPlayer() const { return worldController->mainPlayer(); }

void WorldHandlerSocial::AddEvents() {
    Listen(SOCIAL_GAME_TRIGGER_JOIN, Call<&WorldHandlerSocial::EventSocialGameTriggerJoin>(this));
    Listen(SOCIAL_GAME_TRIGGER_COMPLETE, Call<&WorldHandlerSocial::EventSocialGameTriggerComplete>(this));
    Listen(AnswerTo(SFSCommand::GAME_SOCIAL_JOIN_GAME), Call<&WorldHandlerSocial::EventSocialGameResponseJoin>(this));
}

void WorldHandlerSocial::OnFrame() {
    if (!currentSocialGame || isSocialGamePause || !mainPlayer()) return;
    const CharacterLocomotion& locomotion = *mainPlayer()->locomotion();
    // Standing on terrain means that the player has dropped off the blocks. Jumping over it does
    // not count, since they must be grounded.
    if (locomotion.isGrounded && locomotion.isGroundTerrain) SocialGameMainPlayerTouchTerrain();
}

// ---- Joining

void WorldHandlerSocial::EventSocialGameTriggerJoin(const Ref<SocialGameActionTriggerJoin>& p_trigger) {
    // Walking into the start again during the race leads back to the pad instead of asking a
    // second time.
    if (currentSocialGame && p_trigger == socialGameTrigger) return SocialGameTeleportToSpawnArea();
    // One course at a time: other starts are ignored while a question is open, a request is under
    // way or a race is on.
    if (socialGameTrigger) return;
    socialGameTrigger = p_trigger;
    NotificationDialogManager::ShowMessage("PLAY GAME", "Do you want to join this game?", "YES", "NO", true)
        ->SetYesCallBack(Call<&WorldHandlerSocial::EventSocialGameJoinClickYes>(this))
        .SetNoCallBack({this, [this](Message&) {
                            Forget();
                            return true;
                        }});
}

bool WorldHandlerSocial::EventSocialGameJoinClickYes(Message& p_message) {
    // The start may have been removed while the question was open.
    if (!socialGameTrigger) {
        Forget();
        return true;
    }
    SendExtSocialGameJoin(*socialGameTrigger);
    const Ref<NotificationDialogMessage> dialog = NotificationDialogManager::GetCurrentDialogMessage();
    // Kept so that the answer can tell whether the dialog on the screen is still this one.
    joinMessage = dialog->currentMessage;
    p_message.SetContent("PLAY GAME", "Joining...", "");
    dialog->SetContent(joinMessage);
    // The dialog stays up with its new text until the answer arrives, and
    // EventSocialGameResponseJoin closes it or shows the error there.
    return false;
}

void WorldHandlerSocial::SendExtSocialGameJoin(const SocialGameActionTriggerJoin& p_trigger) const {
    SFSManager::handlerExtension().SendExtension(
        SFSCommand::GAME_SOCIAL_JOIN_GAME,
        {{Key::SOCIAL_PLACE, p_trigger.mainObject ? p_trigger.mainObject->nId : ""}, {Key::ID, p_trigger.socialGame->id}});
}

void WorldHandlerSocial::EventSocialGameResponseJoin(const Table& p_answer, const std::string& p_error) {
    // Taking the message out makes it serve for one answer only. If the player has closed the
    // dialog, or another message has replaced it, isOpen is false and the screen is left alone.
    const Shared<Message> message = std::exchange(joinMessage, nullptr);
    const Ref<NotificationDialogMessage> dialog = NotificationDialogManager::GetCurrentDialogMessage();
    const bool isOpen = message && dialog && dialog->currentMessage == message;
    if (!p_error.empty()) {
        Forget();
        if (!isOpen) return;
        // The message still carries the callbacks of the question. Without clearing them, OK would
        // run the join callback again.
        message->SetContent("PLAY GAME", p_error, "OK").SetYesCallBack(nullptr).SetNoCallBack(nullptr);
        return dialog->SetContent(message);
    }
    if (isOpen) dialog->Close();
    // The start time is converted because the finish subtracts it from this client's own clock.
    if (socialGameTrigger)
        SocialGameDoJoin(p_answer.Get<std::string>(Key::UNIQUE_ID), SFSManager::ToLocalTime(p_answer.Get<std::int64_t>(Key::START_TIMER)));
}

static Ref<SocialGameActionSpawnArea> FindSpawnAreaNear(const SceneObject& p_trigger) {
    constexpr float REACH = 5;  // metres to each side
    for (const Ref<Collider>& found :
         Physics::FindInBox(p_trigger.position(), Vector3::ONE * REACH, {}, {LayerHelper::LAYER_DYNAMIC_BUILDING}, Triggers::IGNORE))
        if (const auto area = WorldHelper::GetObjectAction<SocialGameActionSpawnArea>(found, true)) return area;
    return nullptr;
}

void WorldHandlerSocial::SocialGameDoJoin(const std::string& p_id, double p_startTime) {
    // The game gets its id before the pad is looked for, because SocialGameLeaveWithoutPad has to
    // tell the server which game is being left.
    currentSocialGame = socialGameTrigger->socialGame;
    currentSocialGame->SetNetWorkGameId(p_id);
    currentSocialGame->SetTimeStart(p_startTime);
    socialGameStartArea = FindSpawnAreaNear(socialGameTrigger->object());
    if (!socialGameStartArea) return SocialGameLeaveWithoutPad();
    // Paused until the countdown is over, so that stepping off the pad onto the terrain is not
    // taken for a fall.
    isSocialGamePause = true;
    socialGameStartArea->Lock(true);
    SocialGameTeleportToSpawnArea();
    const auto countDown = Message::GetNewDAO();
    countDown->SetContent("PLAY GAME", "Game will start in", "GO!")
        .SetCountDown(p_startTime, true)
        .SetContentComplete("Ready to play!")
        .SetYesCallBack(Call<&WorldHandlerSocial::EventSocialGameStartPlay>(this));
    NotificationDialogManager::ShowMessage(countDown);
}

bool WorldHandlerSocial::EventSocialGameStartPlay(Message&) {
    if (socialGameStartArea) socialGameStartArea->Lock(false);
    // Whoever has strayed from the pad is put back and starts a second later, while their time
    // already runs. If the pad is gone, the race goes on until the player touches terrain.
    if (socialGameStartArea && !socialGameStartArea->IsOnPad(mainPlayer()->object().position())) SocialGameStartAgain();
    else SocialGameUnPause();
    Audio::Play("game_ride_start");
    return true;
}

// ---- Falling

void WorldHandlerSocial::SocialGameMainPlayerTouchTerrain() {
    // Another dialog only delays the question: OnFrame comes back here in each frame while the
    // player stands on terrain.
    if (NotificationDialogManager::isShowing()) return;
    if (!socialGameStartArea) return SocialGameLeaveWithoutPad();  // somebody has removed it during the race
    // Keeps OnFrame from asking again while the question is open. The clock runs on meanwhile.
    isSocialGamePause = true;
    Audio::Play("wrong");
    NotificationDialogManager::ShowMessage("GAME", "Continue to finish the game?", "YES", "NO")
        ->SetYesCallBack({this,
                          [this](Message&) {
                              SocialGameStartAgain();
                              return true;
                          }})
        .SetNoCallBack({this, [this](Message&) {
                            SocialGameLeave();
                            return true;
                        }});
}

void WorldHandlerSocial::SocialGameStartAgain() {
    constexpr float TIME_TO_LAND = 1;
    SocialGameTeleportToSpawnArea();
    // The pause outlasts the teleport, as a player who still counted as standing on terrain would
    // be asked again at once.
    CallLater(TIME_TO_LAND, Call<&WorldHandlerSocial::SocialGameUnPause>(this));
}

void WorldHandlerSocial::SocialGameTeleportToSpawnArea() const {
    if (socialGameStartArea) worldController->handlerPlayer->SetPlayerPosition(socialGameStartArea->GetRandomSpawnPosition());
}

// ---- Ending

void WorldHandlerSocial::EventSocialGameTriggerComplete() {
    if (!currentSocialGame || isSocialGamePause) return;  // nobody wins by a walk over the lawn before the start or after a fall
    // Falls cost time, since timeStart stays the same for the whole race: a start at 100 and a
    // finish at 142.5 give 42.5 seconds, however often the player went back to the pad.
    const float seconds = Clock::realTime() - currentSocialGame->timeStart;
    Audio::Play("dari_aqua_finishline");
    NotificationDialogManager::ShowMessage("COMPLETE GAME", Text("You finished game in ", FormatNumber(seconds, "#,##0.#"), " seconds"), "YAY!", "",
                                           true);
    SocialGameComplete(seconds);
}

void WorldHandlerSocial::SocialGameComplete(float p_seconds) {
    SFSManager::handlerExtension().SendExtension(SFSCommand::GAME_SOCIAL_COMPLETE_GAME,
                                                 {{Key::UNIQUE_ID, currentSocialGame->networkGameId}, {Key::COMPLETE, true}, {Key::TIME, p_seconds}});
    // Must follow the sending, which reads the id from currentSocialGame.
    Forget();
}

void WorldHandlerSocial::SocialGameLeave() {
    // Reports the race as not completed, and without a time.
    if (currentSocialGame)
        SFSManager::handlerExtension().SendExtension(SFSCommand::GAME_SOCIAL_COMPLETE_GAME,
                                                     {{Key::UNIQUE_ID, currentSocialGame->networkGameId}, {Key::COMPLETE, false}});
    Forget();
}

void WorldHandlerSocial::SocialGameLeaveWithoutPad() {
    StatusBanner::ShowNews("This race needs a racers' pad near its start.");
    SocialGameLeave();
}

void WorldHandlerSocial::Forget() {
    currentSocialGame = nullptr;
    // With this empty, the next start that the player walks into may ask again.
    socialGameTrigger = nullptr;
    socialGameStartArea = nullptr;
    isSocialGamePause = false;
}

}  // namespace game
