#pragma once

#include "engine/audio/Audio.h"
#include "game/ui/BaseButtonUI.h"
#include "game/world/ui/WorldBasePanel.h"

namespace engine {
struct TouchPoint;
}

namespace game {

// A button with a pop-up menu. It closes on Escape and on the release of the next touch, unless that was on an on-screen control or on one of the
// menu's own switches (clicksOnce).
class WorldBaseMenuPanel : public WorldBasePanel {
    EXPOSE(WorldBaseMenuPanel, WorldBasePanel, btnAction, btnActionCollider, menuContainer, isAutoHideMenu, OnUIClickButtonAction, HideMenu)
public:
    Ref<SceneObject> btnAction;
    Ref<TouchArea> btnActionCollider;  // for a btnAction without a BaseButtonUI
    Ref<SceneObject> menuContainer;
    bool isAutoHideMenu = true;

    bool isShowMenu() const { return menuContainer && menuContainer->isActive(); }
    Ref<BaseButtonUI> actionButton() const { return btnAction ? btnAction->Get<BaseButtonUI>() : nullptr; }

    void Init() override;
    void LockControl(bool p_lock) override;  // locking also closes the menu
    virtual void SetButtonActionEnable(bool p_enable);
    virtual void ShowMenu(bool p_show);  // the button is selected while the menu is open
    void HideMenu() { ShowMenu(false); }
    virtual void OnUIClickButtonAction();
    virtual void SoundButtonAction() {}  // plays the menu's own sound, in addition to the usual one

    void OnLateFrame() override;
    void OnDisable() override { ShowMenu(false); }

protected:
    void KeepMenuOpen() { isJustSelectButton = true; }  // ignores the touch release of this frame

    // The action of most menu entries.
    template <class Value> void CloseAndPublish(EventId<Value> p_eventId, std::type_identity_t<Value> p_value) {
        ShowMenu(false);
        EventManager::DispatchEvent(p_eventId, p_value);
        Audio::Play("dari_menu_select");
    }

private:
    bool ClosesMenu(const TouchPoint& p_touch) const;

    bool isJustSelectButton = false;
    double shownAt = 0;  // real time
};

}  // namespace game
