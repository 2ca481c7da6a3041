#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/world/realm/WorldHandlerBase.h"

namespace engine {
struct ServerUser;
}

namespace game {

class CharacterActionDAO;
class InputController;
class WorldBlockGroup;
class WorldComponentCockpit;
class WorldHandlerObject;
class WorldPlayerController;
class WorldVehicleController;

// The machines that stand in a realm, by owner. It rebuilds those of other players from their user variables, and puts players into cockpits and
// takes them out again. docs/machines.md has the variables.
class WorldHandlerMachine : public WorldHandlerBase {
    EXPOSE(WorldHandlerMachine, WorldHandlerBase)
public:
    Ref<InputController> inputControl;
    Ref<WorldVehicleController> currentVehicle;  // the machine that the local player sits in
    std::map<std::string, std::vector<Ref<WorldBlockGroup>>> allPlayerMachines;

    WorldHandlerObject& handlerObject() const;
    Ref<WorldPlayerController> mainPlayer() const;

    void Init(WorldController& p_controller) override;
    void AddEvents() override;
    void CallDestroy() override;
    void OnPhysicsStep() override;

    // ---- Registry
    virtual void TrackMachine(const std::string& p_owner, const Ref<WorldBlockGroup>& p_machine);        // replaces a machine with the same id
    virtual bool RemoveTrackMachine(const std::string& p_owner, const Ref<WorldBlockGroup>& p_machine);  // returns whether the machine was listed
    virtual Ref<WorldBlockGroup> GetTrackMachine(const std::string& p_owner, const std::string& p_machineId);
    virtual bool IsPlayerHasMachine(const std::string& p_owner, const std::string& p_machineId) {
        return bool(GetTrackMachine(p_owner, p_machineId));
    }
    virtual void AddMainPlayerMachine(WorldBlockGroup& p_machine);
    virtual void ResetMachineForBuilder(const Ref<WorldBlockGroup>& p_machine);  // takes the machine out of play, so that it can be changed
    virtual void RemoveMachine(Ref<WorldBlockGroup> p_machine, bool p_removeTracking);
    void RemoveAllMachines(const WorldPlayerController& p_player);

    // ---- Entering and leaving
    virtual void MoveMainPlayerIntoVehicle(const Ref<WorldVehicleController>& p_vehicle, const Ref<WorldComponentCockpit>& p_cockpit);
    virtual void MoveMainPlayerOutVehicle();
    virtual void MovePlayerIntoVehicle(const Ref<WorldPlayerController>& p_player, const Ref<WorldVehicleController>& p_vehicle,
                                       const Ref<WorldComponentCockpit>& p_cockpit);
    virtual void MovePlayerOutVehicle(const Ref<WorldPlayerController>& p_player);
    // p_machineData is "machine,block".
    virtual void MovePlayerIntoVehicle(const Ref<WorldPlayerController>& p_player, const std::string& p_machineData);
    virtual void MovePlayerIntoVehicle(const Ref<WorldPlayerController>& p_player, const CharacterActionDAO& p_action);
    virtual void MovePlayerOutVehicle(const Ref<WorldPlayerController>& p_player, const CharacterActionDAO&) { MovePlayerOutVehicle(p_player); }

    // ---- Remote machines
    void ReloadUsingMachine(const Ref<WorldPlayerController>& p_player, const std::string& p_machineData);
    void ReloadPlayerMachines(const WorldPlayerController& p_player, std::vector<std::string> p_machineIds);
    Ref<WorldBlockGroup> AddNewMachine(const std::string& p_owner, const std::string& p_machineId, const ServerUser& p_user);
    Ref<WorldBlockGroup> AddNewMachine(const std::string& p_owner, const std::string& p_machineId, const Value& p_variable);

private:
    bool IsSolidForMe(const WorldBlockGroup& p_machine) const;
    void ExplainSingleTap();
    void ShowTapHint();
    virtual void EventSelectVehicle(const Ref<WorldVehicleController>& p_vehicle, int p_selectAgain);
    virtual void EventTriggerPlayerLeaveVehicle() { MoveMainPlayerOutVehicle(); }
    void EventTerraform();
    static void StandUp(WorldPlayerController& p_player, WorldBlockGroup& p_machine);
};

}  // namespace game
