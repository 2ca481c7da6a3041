#pragma once

#include <string>

#include "engine/object/Expose.h"
#include "game/Engine.h"

namespace game {

// The sounds of a game's menus. A panel's template names those that differ: "sounds": { "select": "stakka_ui_select" }.
struct MinigameSounds {
    EXPOSE(MinigameSounds, void, select, toggle, rules, equip, back, restart, appear, positive, negative, invite, playerAdded, playersComplete,
           completeDelay, results, won, lost)
public:
    std::string select = "laserui_mode_select", toggle = "laserui_mode_toggle";
    std::string rules = "laserui_mode_toggle", equip = "laserui_mode_select";
    std::string back = "laserui_mode_select", restart = "laserui_mode_select";
    std::string appear = "laserui_dialogueappear", positive = "laserui_dialogue_selectpositive", negative = "laserui_dialogue_selectnegative";
    std::string invite = "laserui_searchplayers_inviteplayers";
    std::string playerAdded = "laserui_searchplayers_playeradded", playersComplete = "laserui_searchplayers_playerscomplete";
    float completeDelay = 0.5f;  // seconds from playerAdded to playersComplete
    std::string results = "laserui_resultscreen_resultsslidein", won = "minigame_win", lost = "minigame_lose";
};

}  // namespace game
