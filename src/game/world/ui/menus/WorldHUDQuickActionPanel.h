#pragma once

#include "game/world/ui/WorldBaseMenuPanel.h"

namespace game {

// Short cuts into the two builders and crafting.
class WorldHUDQuickActionPanel : public WorldBaseMenuPanel {
    EXPOSE(WorldHUDQuickActionPanel, WorldBaseMenuPanel, OnUIClickGlobalBuilder, OnUIClickMachineBuilder, OnUIClickCrafting, OnUIClickBlockCode,
           OnUIClickJournal)
public:
    void OnUIClickGlobalBuilder();
    void OnUIClickMachineBuilder();
    void OnUIClickCrafting();

    // These two only close the menu.
    void OnUIClickBlockCode();
    void OnUIClickJournal() { OnUIClickBlockCode(); }
};

}  // namespace game
