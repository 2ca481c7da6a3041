#pragma once

#include <vector>

#include "game/world/objects/actions/WorldActionArea.h"
#include "game/world/objects/actions/WorldTriggerData.h"

namespace game {

// The base of the entrances to other places. It raises an event when the local player walks in or taps the entrance, and the realm does the rest. An
// entrance without an area also raises it in its first frame.
class WorldActionEntrance : public WorldActionArea {
    EXPOSE(WorldActionEntrance, WorldActionArea, isEnterTriggerAction, isSelectTriggerAction)
public:
    bool isEnterTriggerAction = false, isSelectTriggerAction = false;

    using WorldActionArea::TriggerAction;
    void TriggerAction() override;
    void EventOnRelease(bool p_isPressed, bool p_inside) override;
    void OnLateFrame() override;

protected:
    virtual void Publish() const {}
    void OnPlayerEnter() override;

private:
    EntryGuard entries;
    bool isLateTrigger = true;  // the event is raised after the physics step, during which players must not be moved
};

// A door to a sub room, an interior or another realm.
class WorldActionSwitchRoom : public WorldActionEntrance {
    EXPOSE(WorldActionSwitchRoom, WorldActionEntrance, data)
public:
    WorldSwitchRoomData data;

protected:
    void Publish() const override;
};

// Starts a minigame.
class WorldActionTriggerGame : public WorldActionEntrance {
    EXPOSE(WorldActionTriggerGame, WorldActionEntrance, data)
public:
    WorldTriggerGameData data;

protected:
    void Publish() const override;
};

// Opens the game selection panel, and closes it when the player walks away.
class WolrdActionSwitchRoomMultiple : public WorldActionEntrance {
    EXPOSE(WolrdActionSwitchRoomMultiple, WorldActionEntrance, data)
public:
    std::vector<WorldSwitchRoomData> data;

protected:
    void Publish() const override;
    void OnPlayerExit() override;
};

// The entrance of a building that has a help video: the training centre asks for it at once, a stadium when the local player comes near.
class WorldActionBuilding : public Component {
    EXPOSE(WorldActionBuilding, Component, currentBuilding)
public:
    enum class Building { TrainingCenter, DroneLeaguesStadium, ESportsStadium };

    Building currentBuilding = Building::TrainingCenter;

    void OnStart() override;
    void OnTriggerBegin(Collider& p_other) override;

private:
    EntryGuard entries;
};

}  // namespace game
