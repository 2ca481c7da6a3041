#pragma once

#include <string>
#include <vector>

#include "engine/physics/Collider.h"
#include "game/minigames/restaurant/RestaurantSyncGameAction.h"

namespace game::restaurant {

class RestaurantGameController;

struct PlayerRoles {
    int p_id = 0;
    std::string p_username;
    std::string role;      // "Staff" or "Customer"
    std::string position;  // of staff: "Waiter", or the restaurant's name for a cook
};

// Who works in the restaurant and who is a guest. Each client keeps the lists; the host also puts the staff into the room variable "plr".
class ProfessionController : public Component {
    EXPOSE(ProfessionController, Component, TotalMaxStaff, TotalMaxWaiter, TotalMaxKitchen, cameraStaffKitchenViewPos, cameraStaffDinningViewPos,
           customerPositions, spawnPositions, defaultPosition)
public:
    static constexpr const char *STAFF = "Staff", *CUSTOMER = "Customer", *WAITER = "Waiter";
    static constexpr const char* LIST_PLAYERROLE = "plr";
    static constexpr const char *WAITER_AREA = "spawningpointWaiter", *KITCHEN_AREA = "spawningpointKitchen";

    std::vector<PlayerRoles> Staff, Customer;  // in the order of joining
    int TotalMaxStaff = 4, TotalMaxWaiter = 2, TotalMaxKitchen = 2;

    Ref<SceneObject> cameraStaffKitchenViewPos, cameraStaffDinningViewPos;  // from where the positions are shown
    std::vector<Ref<SceneObject>> customerPositions;                        // which way guests look as they arrive
    std::vector<Ref<Collider>> spawnPositions;                              // areas by name
    Ref<Collider> defaultPosition;

    void SetController(const Ref<GameGatewayHandler>& p_gatewayHandler, RestaurantGameController& p_gameController);
    void SetActionSync(const Ref<RestaurantSyncGameAction>& p_syncGameAction);

    // ---- Requests
    void SetCustomerPosition(const std::string& p_target);
    void SetStaffRolePosition(const std::string& p_target, const std::string& p_position);
    void SetRemovedPlayerOnExit(const std::string& p_target);
    void AddPlayerStaff(const std::string& p_userName, const std::string& p_position);  // who was staff before we came

    int CountStaffRole(std::string_view p_position) const;
    bool HasPlaceFor(std::string_view p_position) const;
    std::string GetRoleName(const std::string& p_userName) const;  // the position; empty for guests
    bool isPlayerStaff(const std::string& p_userName) const;
    bool isFull() const { return int(Staff.size()) >= TotalMaxStaff; }

    const std::vector<Ref<SceneObject>>& GetCustomerPositions() const { return customerPositions; }
    Ref<Collider> GetSpawnArea(const std::string& p_name) const;     // the default one, if there is none of that name
    Vector3 GetSpawnPosition(const std::string& p_area = "") const;  // a random point in it, or in the default area

private:
    void SetChangeRolePosition(GameActionDAO& p_action);
    void SetToCustomer(GameActionDAO& p_action);
    void RemovePlayerOnExit(GameActionDAO& p_action);
    bool IsPosition(std::string_view p_position) const;
    PlayerRoles MakeRoles(const std::string& p_userName) const;
    void AddToStaff(PlayerRoles p_player, const std::string& p_position);
    void PublishStaff();

    Ref<GameGatewayHandler> gatewayHandler;
    Ref<RestaurantGameController> gameController;
    Ref<RestaurantSyncGameAction> syncGameAction;
};

}  // namespace game::restaurant
