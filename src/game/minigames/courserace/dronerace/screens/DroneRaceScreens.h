/*
 * Gives the drone race its own types for the shared minigame screens. Many of them take all their
 * behaviour from the base class and add just the EXPOSE entry that REGISTER in the .cpp goes with.
 * Code of the race's own sits in the preview, which shows drone parts instead of a character, in
 * the results, which are built from the racers, and in the view controller, which ties equipment
 * and preview together.
 */
#pragma once

#include <vector>

#include "game/minigames/courserace/common/RaceResultsPanel.h"
#include "game/minigames/framework/ModelPartHolder.h"
#include "game/minigames/framework/lobby/MinigameStageLobbyPanel.h"
#include "game/minigames/framework/match/MatchViewControl.h"
#include "game/minigames/framework/panels/MinigameEquipmentPanel.h"
#include "game/minigames/framework/panels/MinigamePlayerPreviewPanel.h"
#include "game/minigames/framework/panels/MinigameRoomPanel.h"
#include "game/minigames/framework/panels/MinigameRulesPanel.h"
#include "game/minigames/framework/panels/MinigameStartGamePanel.h"

// The race's subclasses of the classes that all minigames have.

namespace game::dronerace {

// Forward declarations are enough here, since the header just names these types in references and
// Refs; the .cpp includes their definitions.
class DroneRacePlayPanel;
class DroneRacePlayerController;

class DroneRaceGameModeVO : public MinigameModeVO {
    EXPOSE(DroneRaceGameModeVO, MinigameModeVO)
};

// Shows the player's drone with its parts.
class DroneRacePlayerPreviewPanel : public MinigamePlayerPreviewPanel {
    EXPOSE(DroneRacePlayerPreviewPanel, MinigamePlayerPreviewPanel, parts)
public:
    // Both methods below pass on the whole list, and ModelPartHolder works out which entries an
    // item concerns.
    std::vector<ModelPartHolder> parts;

    void EquipItem(const Shared<AccessoriesVO>& p_item) override { ModelPartHolder::Show(parts, p_item); }
    // Unlike EquipItem, which hands the pointer on, this dereferences it, so p_item must not be
    // null.
    void RemoveItem(const Shared<AccessoriesVO>& p_item) override { ModelPartHolder::Remove(parts, *p_item); }

protected:
    // Left empty on purpose: the preview consists of the drone's parts, and without this override
    // the base class would handle the avatar in its own way.
    void LoadCharacter(const Shared<AvatarData>&) override {}
};

class DroneRaceEquipmentItem : public MinigameEquipmentItem {
    EXPOSE(DroneRaceEquipmentItem, MinigameEquipmentItem)
};
class DroneRaceEquipmentPanel : public MinigameEquipmentPanel {
    EXPOSE(DroneRaceEquipmentPanel, MinigameEquipmentPanel)
};

class DroneRaceRoomPanel : public MinigameRoomPanel {
    EXPOSE(DroneRaceRoomPanel, MinigameRoomPanel)
};
class DroneRaceRulesPanel : public MinigameRulesPanel {
    EXPOSE(DroneRaceRulesPanel, MinigameRulesPanel)
};
class DroneRaceStartGamePanel : public MinigameStartGamePanel {
    EXPOSE(DroneRaceStartGamePanel, MinigameStartGamePanel)
};
class DroneRaceStageUI : public MinigameStageUI {
    EXPOSE(DroneRaceStageUI, MinigameStageUI)
};
class DroneRaceStageSelectPanel : public MinigameStageSelectPanel {
    EXPOSE(DroneRaceStageSelectPanel, MinigameStageSelectPanel)
};
class DroneRaceLobbyPanel : public MinigameStageLobbyPanel {
    EXPOSE(DroneRaceLobbyPanel, MinigameStageLobbyPanel)
};

class DroneRacePlayerResultItem : public MinigamePlayerResultItem {
    EXPOSE(DroneRacePlayerResultItem, MinigamePlayerResultItem)
};

// The standings at the end, with a trophy for the first three.
class DroneRaceResultsPanel : public courserace::RaceResultsPanel {
    EXPOSE(DroneRaceResultsPanel, RaceResultsPanel)
public:
    void SetResults(const std::vector<Ref<DroneRacePlayerController>>& p_racers, float p_seconds);  // the time is that of the local player
};

class DroneRaceGameViewController : public MatchViewControl {
    EXPOSE(DroneRaceGameViewController, MatchViewControl, equipmentPanel)
public:
    // Init uses it without a check, so it has to be set before then.
    Ref<DroneRaceEquipmentPanel> equipmentPanel;

    void Init(MinigameController& p_controller) override;
    // The base class's play panel as the race's own type, so that callers reach the HUD methods
    // without a cast.
    DroneRacePlayPanel& play() const;
};

}  // namespace game::dronerace
