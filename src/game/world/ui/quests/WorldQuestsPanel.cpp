/*
 * Runs the count-down of one timed event. CheckEvents picks the event and shows or hides the
 * container, and StartCountDown copies its times. After that, each frame lets the event's status
 * choose a handler, which sets the background, the caption and the seconds left before the timer
 * text is written. WorldQuestsPanelSelect overrides the same handlers to add a state text and a
 * button that follow the status.
 */
#include "game/world/ui/quests/WorldQuestsPanel.h"

#include <algorithm>

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Scrolling.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Touches.h"
#include "game/progression/events/GameEventManager.h"
#include "game/ui/TimeLeft.h"

namespace game {

REGISTER(WorldQuestsPanel)
REGISTER(WorldQuestsPanelSelect)

void WorldQuestsPanel::AddEvents() { Listen(GameEventManager::LOAD_GAME_EVENT, Call<&WorldQuestsPanel::OnLoadGameEvent>(this)); }

// The status is looked up anew in each frame, so a change from upcoming to ongoing needs no
// message. Without a timer label nothing is followed here.
void WorldQuestsPanel::OnFrame() {
    if (!currentEvent || !eventTimer) return;
    CheckEventStatus();
    SetTimer(FormatTime(currentTime));
}

void WorldQuestsPanel::CheckEvents() {
    // Cleared first, so that OnFrame rests if no event is found. With handleSpecificEvent on,
    // eventVO must be set before this runs, as its id is read here.
    currentEvent = nullptr;
    const Shared<GameEventDAO> event = handleSpecificEvent ? GameEventManager::GetGameEvent(eventVO->id) : GameEventManager::GetPriorityEvent();
    container->SetActive(event != nullptr);
    if (event) LoadGameEvent(event);
}

void WorldQuestsPanel::LoadGameEvent(const Shared<GameEventDAO>& p_event) {
    StartCountDown(p_event);
    SetEventName(p_event->gameEventVO->displayName);
}

// Shared by both variants: the base class adds the event's name afterwards, while the one with a
// button leaves that label to its state text. The last two steps fill the timer at once instead of
// waiting for the next frame.
void WorldQuestsPanel::StartCountDown(const Shared<GameEventDAO>& p_event) {
    currentEvent = p_event;
    startTime = p_event->localStartTime;
    endTime = p_event->localEndTime;
    duration = endTime - startTime;
    if (eventIcon) eventIcon->spriteName = p_event->gameEventVO->displayIcon;
    if (eventDescription) eventDescription->text = p_event->gameEventVO->fullDescription;
    CheckEventStatus();
    SetTimer(FormatTime(currentTime));
}

void WorldQuestsPanel::CheckEventStatus() {
    switch (currentEvent->status) {
        case GameEventStatus::NONE: return OnGameEventNone();
        case GameEventStatus::UPCOMING: return OnGameEventUpcoming();
        case GameEventStatus::ONGOING: return OnGameEventOnGoing();
        case GameEventStatus::PLAYING: return OnGameEventPlaying();
        case GameEventStatus::END: return OnGameEventEnd();
    }
}

void WorldQuestsPanel::OnGameEventNone() {
    container->SetActive(false);
    bgPanel->spriteName = spriteUpcoming;
}

void WorldQuestsPanel::OnGameEventUpcoming() { ShowTimeUntil(startTime, spriteUpcoming, "Starts in"); }
void WorldQuestsPanel::OnGameEventOnGoing() { ShowTimeUntil(endTime, spriteOngoing, "Ends in"); }

// The result may drop below zero if the status changes a little after the time has passed;
// FormatTime cuts that to zero.
void WorldQuestsPanel::ShowTimeUntil(double p_time, const std::string& p_background, const char* p_caption) {
    currentTime = p_time - Clock::realTime();
    bgPanel->spriteName = p_background;
    if (timerCaption) timerCaption->text = p_caption;
}

void WorldQuestsPanel::OnGameEventEnd() {
    // The times are reset before CheckEvents, because that may load the next event and set them
    // again. The other way round, the new count-down would be wiped.
    currentTime = startTime = endTime = duration = 0;
    bgPanel->spriteName = spriteUpcoming;
    CheckEvents();
}

void WorldQuestsPanel::SetTimer(const std::string& p_text) {
    if (eventTimer) eventTimer->text = p_text;
}

void WorldQuestsPanel::SetEventName(const std::string& p_name) {
    if (eventName) eventName->text = p_name;
}

// Fractions are cut off, so 3725.9 seconds become 3725 and read "1:02:05".
std::string WorldQuestsPanel::FormatTime(float p_seconds) const { return FormatDuration(static_cast<int>(std::max(0.f, p_seconds)), "h:mm:ss"); }

// ---- The variant with a button

void WorldQuestsPanelSelect::OnEnable() {
    // If an event is found, its status handler has set the button by the time this returns. With
    // no event no handler runs, so the button is switched off separately.
    CheckEvents();
    if (!currentEvent) EnableButton(false);
}

void WorldQuestsPanelSelect::OnGameEventNone() {
    Parent::OnGameEventNone();
    ShowState("Closed", false);
}

void WorldQuestsPanelSelect::OnGameEventUpcoming() {
    Parent::OnGameEventUpcoming();
    ShowState("Starts In...", false);
}

void WorldQuestsPanelSelect::OnGameEventOnGoing() {
    Parent::OnGameEventOnGoing();
    ShowState("Join Now...", true);
    const Ref<SceneObject> list = object().parent();
    // This handler runs again in each frame of a running event, so a row that is already first
    // stops here. Otherwise the list would be arranged and its scroll position reset all the time.
    if (!list || object().index() == 0) return;
    object().SetIndex(0);  // above the events that start later, or the button might be scrolled out of sight
    Arrange(*list);
    if (const auto pane = list->GetInParents<ScrollView>()) pane->Reset();
}

void WorldQuestsPanelSelect::OnGameEventEnd() {
    Parent::OnGameEventEnd();
    ShowState("Closed", false);
}

void WorldQuestsPanelSelect::ShowState(const std::string& p_text, bool p_canJoin) {
    SetEventName(p_text);
    EnableButton(p_canJoin);
}

// The look and the touch area change together, so that a button shown as off takes no taps.
void WorldQuestsPanelSelect::EnableButton(bool p_enable) {
    if (!button) return;
    button->ShowState(p_enable, false);
    button->object().Get<TouchArea>()->enabled = p_enable;
}

}  // namespace game
