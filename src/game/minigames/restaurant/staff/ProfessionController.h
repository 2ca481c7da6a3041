#pragma once

#include <string>
#include <vector>

#include "game/minigames/restaurant/RestaurantSyncGameAction.h"
#include "game/world/realm/SpawnPoint.h"

namespace game::restaurant {

class RestaurantGameController;

struct PlayerRoles {
    int p_id = 0;
    std::string p_username;
    std::string role;      // "Staff" or "Customer"
    std::string position;  // of staff: "Waiter", or the restaurant's name for a cook
};

// Keeps who works in the restaurant, and who is a guest. Each client has the lists; the host also stores the staff in the room variable "plr".
class ProfessionController : public Component, public SpawnAreas {
    EXPOSE(ProfessionController, Component, TotalMaxStaff, TotalMaxWaiter, TotalMaxKitchen, cameraStaffKitchenViewPos, cameraStaffDinningViewPos,
           staffPositions, customerPositions, spawnPositions, defaultPosition, room)
public:
    static constexpr const char *STAFF = "Staff", *CUSTOMER = "Customer", *WAITER = "Waiter";
    static constexpr const char* LIST_PLAYERROLE = "plr";
    static constexpr const char *WAITER_AREA = "spawningpointWaiter", *KITCHEN_AREA = "spawningpointKitchen";

    std::vector<PlayerRoles> Staff, Customer;  // in the order of joining
    int TotalMaxStaff = 4, TotalMaxWaiter = 2, TotalMaxKitchen = 2;

    Ref<SceneObject> cameraStaffKitchenViewPos, cameraStaffDinningViewPos;  // the views that show the positions
    std::vector<Ref<SceneObject>> staffPositions;
    std::vector<Ref<SceneObject>> customerPositions;  // the directions in which guests look when they arrive

    void SetController(const Ref<GameGatewayHandler>& p_gatewayHandler, RestaurantGameController& p_gameController);
    void SetActionSync(const Ref<RestaurantSyncGameAction>& p_syncGameAction);

    // ---- Requests
    void SetCustomerPosition(const std::string& p_target);
    void SetStaffRolePosition(const std::string& p_target, const std::string& p_position);
    void SetRemovedPlayerOnExit(const std::string& p_target);
    void AddPlayerStaff(const std::string& p_userName, const std::string& p_position);  // adds a player who was staff before the local player came

    int CountStaffRole(std::string_view p_position) const;
    bool HasPlaceFor(std::string_view p_position) const;
    std::string GetRoleName(const std::string& p_userName) const;  // the position of staff; empty for guests
    bool isPlayerStaff(const std::string& p_userName) const;
    bool isFull() const { return int(Staff.size()) >= TotalMaxStaff; }

    const std::vector<Ref<SceneObject>>& GetStaffPositions() const { return staffPositions; }
    const std::vector<Ref<SceneObject>>& GetCustomerPositions() const { return customerPositions; }

private:
    void SetChangeRolePosition(GameActionDAO& p_action);
    void SetToCustomer(GameActionDAO& p_action);
    void RemovePlayerOnExit(GameActionDAO& p_action);
    bool IsPosition(std::string_view p_position) const;
    PlayerRoles MakeRoles(const std::string& p_userName) const;
    void AddToStaff(PlayerRoles p_player, const std::string& p_position);
    void Sync_SendListPlayerRoles();

    Ref<GameGatewayHandler> gatewayHandler;
    Ref<RestaurantGameController> gameController;
    Ref<RestaurantSyncGameAction> syncGameAction;
};

}  // namespace game::restaurant
