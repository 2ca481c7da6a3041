#pragma once

#include "game/ui/BasePanel.h"

namespace game {

// The base of what belongs to the display of a realm: it takes no touches while it is locked.
class WorldBasePanel : public BasePanel {
    EXPOSE(WorldBasePanel, BasePanel)
public:
    virtual void LockControl(bool /*p_lock*/) {}
};

// A button that opens a menu, which closes with the next touch, wherever that is.
class WorldBaseMenuPanel : public WorldBasePanel {
    EXPOSE(WorldBaseMenuPanel, WorldBasePanel, btnAction, menuContainer, isAutoHideMenu, OnUIClickButtonAction)
public:
    Ref<SceneObject> btnAction, menuContainer;
    bool isAutoHideMenu = true;

    bool isShowMenu() const { return menuContainer->isActive(); }

    void Init() override;
    void LockControl(bool p_lock) override;
    virtual void ShowMenu(bool p_show) { menuContainer->SetActive(p_show); }
    virtual void OnUIClickButtonAction();

    void OnLateFrame() override;

private:
    bool isJustSelectButton = false;  // the touch that opens it does not close it
};

}  // namespace game
