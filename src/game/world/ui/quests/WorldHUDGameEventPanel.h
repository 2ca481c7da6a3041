#pragma once

#include <vector>

#include "game/progression/events/GameEventVO.h"
#include "game/world/ui/WorldBasePanel.h"

namespace engine {
class Label;
}

namespace game {

// The notice that a timed event has started.
class WorldHUDGameEventNotificationItem : public WorldBasePanel {
    EXPOSE(WorldHUDGameEventNotificationItem, WorldBasePanel, description, OnUIClickThis)
public:
    Callback<void(const Shared<GameEventVO>&)> OnEventClickNotification;
    Ref<Label> description;
    Shared<GameEventVO> gameEventVO;
    bool gameEventStarted = false;

    void Setup(const Shared<GameEventVO>& p_event);
    void CheckEvent();
    void OnUIClickThis();
    void CallDestroy() override;
};

// The HUD's corner for timed events: a notification for each one that runs, which opens its description and goes after a while, and a
// panel for having completed one. Experience events are left to WorldHUDXPGainPanel.
class WorldHUDGameEventPanel : public WorldBasePanel {
    EXPOSE(WorldHUDGameEventPanel, WorldBasePanel, eventNotificationPanel, eventNotificationPanelTemplate, eventEntryPanel, eventSuccessPanel,
           lblEventEntryDescription, lblEventSuccessDescription, OnUIClickEventStart, OnUIClickCloseEntryPanel, OnUIClickCloseSuccessPanel)
public:
    Ref<SceneObject> eventNotificationPanel, eventNotificationPanelTemplate;
    Ref<SceneObject> eventEntryPanel, eventSuccessPanel;
    Ref<Label> lblEventEntryDescription, lblEventSuccessDescription;
    Shared<GameEventVO> gameEventVO;    // the one that the player has chosen
    Shared<GameEventDAO> gameEventDAO;  // one that is running
    bool isLockedControl = false;

    void Init() override;
    void AddEvents() override;
    void OnEnable() override { StartNoticeTime(); }
    void LockControl(bool p_lock) override { isLockedControl = p_lock; }
    void SetCovered(bool p_isCovered);  // by a window or news, which hide the notices

    virtual void AddEventNotificationItem(const Shared<GameEventVO>& p_event);
    virtual void InstantiateEventNotificationItem(const Shared<GameEventVO>& p_event);
    virtual void ShowEventNotificationPanel() { eventNotificationPanel->SetActive(true); }
    virtual void HideEventNotificationPanel() { eventNotificationPanel->SetActive(false); }
    virtual void ShowEventEntryPanel() { eventEntryPanel->SetActive(true); }
    virtual void HideEventEntryPanel() { eventEntryPanel->SetActive(false); }
    virtual void ShowEventSuccessPanel() { eventSuccessPanel->SetActive(true); }
    virtual void HideEventSuccessPanel() { eventSuccessPanel->SetActive(false); }
    virtual void HideEventPanels();

    virtual void OnUIClickEventNotification(const Shared<GameEventVO>& p_event);
    virtual void OnUIClickEventStart() { ForgetChoice(); }
    virtual void OnUIClickCloseEntryPanel();
    virtual void OnUIClickCloseSuccessPanel();
    void OnUIClickClose() override;

private:
    void StartNoticeTime();
    void ListRunningEvents();
    void ShowCompletion(const Shared<GameEventDAO>& p_event);  // shows it only once for each event
    void EndNotices();
    bool ForgetChoice();  // false while locked

    std::vector<Shared<GameEventVO>> announced;  // events whose notices are still shown
};

}  // namespace game
