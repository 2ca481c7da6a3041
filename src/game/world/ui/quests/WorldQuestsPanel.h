#pragma once

#include <string>

#include "engine/ui/Controls.h"
#include "game/progression/events/GameEventVO.h"
#include "game/ui/BasePanel.h"

namespace game {

// Shows one timed event, with a count-down to its start and then to its end: the most important one, or the one that it is set to. Its
// container is hidden while there is none.
class WorldQuestsPanel : public BasePanel {
    EXPOSE(WorldQuestsPanel, BasePanel, bgPanel, eventTimer, eventName, eventIcon, eventDescription, timerCaption, spriteUpcoming, spriteOngoing,
           handleSpecificEvent, eventVO)
public:
    Ref<Sprite> bgPanel;
    Ref<Label> eventTimer, eventName;
    Ref<Sprite> eventIcon;                      // optional
    Ref<Label> eventDescription, timerCaption;  // optional
    std::string spriteUpcoming = "Panel_Time", spriteOngoing = "Panel_Time_Green";
    bool handleSpecificEvent = false;
    Shared<GameEventVO> eventVO;

    Shared<GameEventDAO> currentEvent;
    float currentTime = 0;              // seconds left
    double startTime = 0, endTime = 0;  // Clock::realTime
    float duration = 0;

    Shared<GameEventVO> currentGameEventVO() const { return currentEvent ? currentEvent->gameEventVO : nullptr; }

    void OnStart() override { Init(); }
    void AddEvents() override;
    void OnEnable() override { CheckEvents(); }
    void OnFrame() override;

    virtual void CheckEvents();
    virtual void CheckEventStatus();
    virtual void OnLoadGameEvent() { CheckEvents(); }
    virtual void LoadGameEvent(const Shared<GameEventDAO>& p_event);
    virtual void OnGameEventNone();
    virtual void OnGameEventUpcoming();
    virtual void OnGameEventOnGoing();
    virtual void OnGameEventPlaying() { OnGameEventOnGoing(); }
    virtual void OnGameEventEnd();
    virtual void SetTimer(float p_seconds) { SetTimer(ToText(p_seconds)); }
    virtual void SetTimer(const std::string& p_text);
    virtual void SetEventName(const std::string& p_name);
    virtual std::string FormatTime(float p_seconds) const;  // "1:02:05"

protected:
    void StartCountDown(const Shared<GameEventDAO>& p_event);

private:
    void ShowTimeUntil(double p_time, const std::string& p_background, const char* p_caption);
};

// An event that can be joined. Its label shows the state in place of the name, and its button works only while the event runs.
class WorldQuestsPanelSelect : public WorldQuestsPanel {
    EXPOSE(WorldQuestsPanelSelect, WorldQuestsPanel, button)
public:
    Ref<Button> button;

    void OnEnable() override;
    void LoadGameEvent(const Shared<GameEventDAO>& p_event) override { StartCountDown(p_event); }
    void OnGameEventNone() override;
    void OnGameEventUpcoming() override;
    void OnGameEventOnGoing() override;
    void OnGameEventEnd() override;
    void EnableButton(bool p_enable);

private:
    void ShowState(const std::string& p_text, bool p_canJoin);
};

}  // namespace game
