#pragma once

#include "game/world/ui/WorldHUDCharacterActionPanel.h"
#include "game/world/ui/WorldHUDChatPanel.h"
#include "game/world/ui/WorldHUDEmoticonPanel.h"
#include "game/world/ui/WorldHUDTerraformActionPanel.h"
#include "game/world/ui/WorldPanelManager.h"

namespace game {

// All that is to be seen and touched over a realm.
class WorldMainHUD : public WorldBasePanel {
    EXPOSE(WorldMainHUD, WorldBasePanel, panelManager, chatPanel, emoticonPanel, characterActionPanel, terraformActionPanel, btnHome, btnBuddies,
           lblBuddyRequests, OnUIClickBtnBuddies)
public:
    Ref<WorldPanelManager> panelManager;
    Ref<WorldHUDChatPanel> chatPanel;
    Ref<WorldHUDEmoticonPanel> emoticonPanel;
    Ref<WorldHUDCharacterActionPanel> characterActionPanel;
    Ref<WorldHUDTerraformActionPanel> terraformActionPanel;
    Ref<SceneObject> btnHome, btnBuddies;
    Ref<Label> lblBuddyRequests;  // how many would like to be friends; its badge is seen while there are any

    void Init() override;
    void AddEvents() override;
    void LockControl(bool p_lock) override;

    void OnUIClickBtnBuddies();

    void OnCreate() override { Init(); }

private:
    void ReloadBuddyRequests();
    void EventPanelOverlay(const EventObject& p_event) { LockControl(p_event.data.As<bool>()); }
    void EventAllowTerraform(const EventObject& p_event) { terraformActionPanel->SetAllowTerraform(p_event.data.As<bool>()); }
};

}  // namespace game
