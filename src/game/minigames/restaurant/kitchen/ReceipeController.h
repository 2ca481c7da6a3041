#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/audio/Audio.h"
#include "engine/data/Table.h"
#include "engine/resources/Templates.h"
#include "game/core/EventManager.h"
#include "game/minigames/restaurant/kitchen/KitchenObject.h"

namespace engine {
struct Hit;
struct ServerRoom;
}  // namespace engine

namespace game {
class GameGatewayHandler;
}

namespace game::restaurant {

class AssemblyMatSlot;
class ChoppingBoardSlot;
class DishItem;
class DoughSlot;
class FoodMenuController;
class GrillSlot;
class IngredientsItem2;
class IngredientsSlot;
class MenuIngredientsVO;
class MixerControl;
class MonitorSlot;
class NoodlePotSlot;
class OvenSlot;
class RestaurantGameController;
class RestaurantPlayerController;
class RestaurantSyncGameAction;
class RestaurantSyncGameItem;
class RicePotSlot;
class StackSlot;
class TraySlot;
class WorkSlot;
struct GameActionDAO;
struct ItemActionDAO;

// The kitchen that all players of a restaurant share. It holds the stations and all food, and turns touches and drags of the local player into
// actions of the two channels. Its handlers carry out each action on every client; those of a station are in the station's source file. The client of
// the player who acted also updates the room variables (docs/restaurants.md).
class ReceipeController : public Component {
    EXPOSE(ReceipeController, Component, nanobotsFloatingAnimations, tooFarNotice, knifePrefab, rollingPinPrefab, MaxFoodTray, MaxItems,
           MaxLooseItems)
public:
    TemplatePath nanobotsFloatingAnimations;     // the effect on what is being carried
    TemplatePath tooFarNotice;                   // shown over an object that the local player cannot reach
    TemplatePath knifePrefab, rollingPinPrefab;  // shown in the hand of a cook who works
    int MaxFoodTray = 20;                        // the largest number of pieces on a tray
    int MaxItems = 400;                          // the largest number of items in the kitchen
    int MaxLooseItems = 40;                      // the largest number of one player's items that are not on trays or at stations

    // ---- The stations. Each adds itself when it is created; station n of a list is its element n - 1.
    std::vector<Ref<IngredientsSlot>> allIngredientsSlots;
    std::vector<Ref<StackSlot>> stacks;
    std::vector<Ref<IngredientsItem2>> boxes;
    std::vector<Ref<TraySlot>> trays;
    std::vector<Ref<ChoppingBoardSlot>> choppingBoardSlot;
    std::vector<Ref<AssemblyMatSlot>> assemblyMatSlot;
    std::vector<Ref<DoughSlot>> doughSlot;
    std::vector<Ref<WorkSlot>> workSlots;  // all of the last three kinds
    std::vector<Ref<OvenSlot>> ovenSlot;
    std::vector<Ref<GrillSlot>> grillSlot;
    std::vector<Ref<MonitorSlot>> monitorSlot;
    Ref<RicePotSlot> ricePotSlot;
    Ref<NoodlePotSlot> noodlePotSlot;
    Ref<MixerControl> mixer;  // mixes noodles or dough

    template <class T> static int AddStation(std::vector<Ref<T>>& p_stations, T& p_station) {  // returns its number
        p_stations.push_back(&p_station);
        return static_cast<int>(p_stations.size());
    }
    template <class T> static Ref<T> FindStation(const std::vector<Ref<T>>& p_stations, int p_number) {  // null if there is no such number
        return p_number >= 1 && p_number <= static_cast<int>(p_stations.size()) ? p_stations[p_number - 1] : nullptr;
    }

    // ---- Connections, which exist once the room is ready
    Ref<GameGatewayHandler> gatewayHandler;
    Ref<RestaurantGameController> gameController;
    Ref<RestaurantSyncGameItem> syncGameItem;
    Ref<RestaurantSyncGameAction> syncGameAction;

    void SetController(const Ref<GameGatewayHandler>& p_gatewayHandler, const Ref<RestaurantGameController>& p_gameController);
    void SetSync(const Ref<RestaurantSyncGameItem>& p_syncGameItem);            // maps the handlers of the item channel
    void SetActionSync(const Ref<RestaurantSyncGameAction>& p_syncGameAction);  // maps the handlers of the action channel
    FoodMenuController& foodMenuController() const;

    bool IsMe(std::string_view p_userName) const;
    bool IsTooFar(float p_reach, SceneObject& p_object);  // whether it is more than p_reach metres from the local player, who is told so
    Ref<Sound> Play(std::string_view p_sound, const Ref<SceneObject>& p_source = nullptr) const;  // "cooking_trash" is "sus_cooking_trash" or "piz_…"

    // ---- Kitchen items. An id is what the item comes from, its maker's login name and a counter: "Plates_mira_12".
    std::string GenId(std::string_view p_source);
    static int GetLastNumber(std::string_view p_id);
    static std::string_view GetFirstData(std::string_view p_id);

    std::vector<Ref<KitchenItem>> trackingObjects;  // all items, including those that are hidden in a pot or on a tray
    bool isFull() const;                            // then the local player can create no more until an item has been used up or thrown away
    Ref<KitchenItem> GetTrackingObject(std::string_view p_id) const;
    template <class T> Ref<T> GetTrackingObject(std::string_view p_id) const { return GetTrackingObject(p_id).template As<T>(); }

    // Creates the item of a new id, made by that player, in the same way on every client. Throws if the player may not give this id.
    KitchenItem& CreateItem(const TemplatePath& p_template, const std::string& p_id, const Vector3& p_at, const std::string& p_maker);
    KitchenItem& MakeFor(const ItemActionDAO& p_action, const TemplatePath& p_template);  // at the action's place, and in the hand of its player
    // Removes an item from the kitchen and destroys it. With p_writesRoom, its room variable is deleted, which removes it on the other clients. If an
    // action tells all clients, only one of them sets p_writesRoom.
    void RemoveObject(KitchenItem& p_item, bool p_writesRoom);

    // ---- The room variables for later arrivals: the record of each item, and the states of stations that are in use.
    void SaveItem(const KitchenItem& p_item);                         // stores its present state
    void SaveState(const std::string& p_name, const Value& p_value);  // {} removes it
    template <class T> std::vector<T> LoadRecords() const;            // of all items of a kind; unreadable records are left out
    void LoadMultiplayerData();                                       // restores the kitchen when the local player arrives
    void TestRoomVar() const;                                         // logs the records of the ingredients
    void Sync_SendListPizzabox();                                     // stores the ids of all pizza boxes

    // ---- Carrying. Only one player holds an item: of two who take it at once, the first whom the server relays.
    Ref<KitchenItem> getTarget;  // what the local player holds
    bool isTouched() const;      // whether the finger is on food or a station within reach, or carries something
    void StartDragObject(KitchenItem& p_item);
    void OffDrag();
    void SyncDragObject(GameActionDAO& p_action);
    void SyncActionHoldPizza(GameActionDAO& p_action);                                     // somebody has taken up a dough, noodles or rice
    void CarryAtOnce(KitchenItem& p_item, bool p_isHeld);                                  // called when the local player's action has been sent
    bool CarryInOrder(KitchenItem& p_item, const std::string& p_userName, bool p_isHeld);  // by its handler; false if somebody else has the item

    // Shows or hides an effect on an object.
    static void NanobotsAnim(SceneObject& p_parent, const TemplatePath& p_template, const std::string& p_name, bool p_isOn);
    static bool CheckIfHasFloatingAnimation(SceneObject& p_parent, const std::string& p_name) { return bool(p_parent.FindBelow(p_name)); }

    // ---- Gestures of any player
    using Gesture = void (RestaurantGameController::*)(const Ref<RestaurantPlayerController>&, const Ref<SceneObject>&);
    void StartGesture(const std::string& p_userName, Gesture p_gesture, const Ref<SceneObject>& p_place = nullptr);  // the player stands still
    void StopGesture(const std::string& p_userName);
    void ShowGesture(const std::string& p_userName, Gesture p_gesture, const Ref<SceneObject>& p_place = nullptr);  // for 1.5 s

    // ---- Dispensers, stacks, boxes and trays (Dispensers.cpp, TraySlot.cpp)
    Ref<IngredientsSlot> FindIngredientSlot(std::string_view p_name) const;
    void SpawnItem(ItemActionDAO& p_action);
    void SpawnStackedItem(ItemActionDAO& p_action);          // a pizza box, bowl or plate
    void SyncActionAddIngredients(GameActionDAO& p_action);  // called when a box pours
    Ref<TraySlot> FindTray(std::string_view p_ingredient) const;
    void SyncActionDragFoodInTray(ItemActionDAO& p_action);
    void Restore(const Ingredient& p_record);

    // ---- Chopping (ChoppingBoardSlot.cpp)
    void SyncActionFoodOnChopBoard(GameActionDAO& p_action);
    void SyncActionChopComplete(GameActionDAO& p_action);

    // ---- Work by hand: chopping, rolling rice and dough (WorkSlot.cpp)
    Ref<KitchenObject> FindStationBelow(const KitchenItem& p_item) const;  // a board, mat or oven
    Ref<WorkSlot> FindSlotBelow(const KitchenItem& p_item) const;          // the board or mat over which an item is
    void SyncActionWorking(GameActionDAO& p_action);                       // work begins or stops
    void SyncActionWorkProgress(GameActionDAO& p_action);

    // ---- Serving
    void Serve(const KitchenItem& p_item, const SceneObject& p_touched);  // serves the item if that is a guest who has ordered it
    void SyncActionMonitorPress(GameActionDAO& p_action);
    void SyncActionEatOrder(GameActionDAO& p_action);

    // ---- Heating food, and putting it together (HeatedItem.cpp, MixedItem.cpp)
    void SyncActionGetFromStation(GameActionDAO& p_action);  // a pizza or a skewer
    void SyncActionMixIngredients(GameActionDAO& p_action);  // on a plate, in a bowl or on a dough

    // ---- Mixers, of dough and of noodles (MixerControl.cpp)
    void SyncActionMixer(GameActionDAO& p_action);
    void SyncActionMixerReady(GameActionDAO& p_action);
    void SyncActionMixerComplete(ItemActionDAO& p_action);

    // ---- Pizza (DoughSlot.cpp, OvenSlot.cpp)
    void SyncActionDoughComplete(GameActionDAO& p_action);
    void SyncActionOven(ItemActionDAO& p_action);
    void SyncActionOvenBurning(GameActionDAO& p_action);
    void SyncActionOvenBurningOff(GameActionDAO& p_action);
    void Restore(const Dough& p_record);
    void Restore(const Food& p_record);
    void Restore(const PizzaBox& p_record);

    // ---- Rice, noodles and their pots (PotSlot.cpp, AssemblyMatSlot.cpp)
    void SyncActionRiceInPot(ItemActionDAO& p_action);
    void SyncActionGetRiceFromPot(ItemActionDAO& p_action);
    void SyncActionCookNoodlesInPot(GameActionDAO& p_action);
    void SyncActionGetNoodleFromPot(ItemActionDAO& p_action);
    void SyncActionPotBurningOff(GameActionDAO& p_action);
    void SyncActionRiceOnMat(GameActionDAO& p_action);
    void SyncActionRollingComplete(GameActionDAO& p_action);
    void Restore(const Rice& p_record);
    void Restore(const Noodles& p_record);

    // ---- Skewers, plates and bowls (GrillSlot.cpp, MixedItem.cpp)
    void SyncActionGrill(ItemActionDAO& p_action);
    void Restore(const GrilledFood& p_record);
    void Restore(const FoodPlate& p_record);
    void Restore(const FoodBowl& p_record);

    void OnFrame() override;

private:
    using RecordTexts = std::vector<std::pair<std::string, std::string>>;  // by id

    Ref<KitchenObject> ReturnClickedObject(Hit& p_hit) const;
    void ShowTooFar(const SceneObject& p_object) const;
    void Touch();
    bool HasRoomFor(const std::string& p_maker, int p_spare) const;
    void ClearUp();
    KitchenItem& AddItem(const TemplatePath& p_template, const std::string& p_id, const Vector3& p_at, const std::string& p_maker);
    KitchenItem& RestoreItem(const TemplatePath& p_template, const ReceipeData& p_record);
    template <class T> T& RestoreItem(const TemplatePath& p_template, const ReceipeData& p_record) {
        return dynamic_cast<T&>(RestoreItem(p_template, p_record));
    }
    void SetPublisher(KitchenItem& p_item, const std::string& p_userName);
    void SetTarget(const Ref<KitchenItem>& p_item);
    void SendDrag(KitchenItem& p_item, bool p_isHeld);  // the local player takes or holds the item, or lets it go
    void Carry(KitchenItem& p_item, const std::string& p_userName, bool p_isHeld);
    void GiveTo(KitchenItem& p_item, const std::string& p_userName);  // on that player's client the item follows the finger
    void LetGo(KitchenItem& p_item);

    static std::string VariableOf(const KitchenItem& p_item);
    RecordTexts FindRecords(std::string_view p_list) const;
    static void LogFault(const std::string& p_text);
    void EventRoomVariablesUpdate(const Shared<ServerRoom>& p_room, const std::vector<std::string>& p_changed);
    void EventUserExitRoom();

    DishItem& RestoreDish(const MenuIngredientsVO& p_dish, const ReceipeData& p_record, bool p_isCooked, bool p_isBurned);
    void RestoreMixed(const char* p_template, const ReceipeData& p_record, const std::vector<std::string>& p_ingredients);
    template <class Record> void RestoreAll();

    EventListeners listeners;
    double targetTime = 0;                // when the others were last told what the local player holds
    int indexTracker = 0;                 // the highest counter in any id so far
    std::map<std::string, int> gestures;  // the number of gestures that each player has begun
};

template <class T> std::vector<T> ReceipeController::LoadRecords() const {
    std::vector<T> records;
    for (const auto& [id, text] : FindRecords(T::LIST)) {
        try {
            T record;
            record.LoadData(text);
            if (record.id != id) throw DataError("it is about " + record.id);
            RequirePlace(record.position());
            records.push_back(std::move(record));
        } catch (const DataError& error) {
            LogFault(Text(id, ": ", error.what()));
        }
    }
    return records;
}

}  // namespace game::restaurant
