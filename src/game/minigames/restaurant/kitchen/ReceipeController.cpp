#include "game/minigames/restaurant/kitchen/ReceipeController.h"

#include <algorithm>
#include <cctype>

#include "engine/object/Clock.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "game/core/DbLog.h"
#include "game/core/LayerHelper.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/kitchen/AssemblyMatSlot.h"
#include "game/minigames/restaurant/kitchen/DoughSlot.h"
#include "game/minigames/restaurant/kitchen/OvenSlot.h"
#include "game/minigames/restaurant/kitchen/PotSlot.h"
#include "game/minigames/restaurant/orders/FoodMenuController.h"
#include "game/minigames/restaurant/orders/ServingStations.h"
#include "game/net/SFSManager.h"
#include "game/net/sync/SFSSyncObjectRVTransform.h"

namespace game::restaurant {

REGISTER(ReceipeController)

static constexpr int MAX_NUMBER = 1'000'000'000;     // in an id
static constexpr const char* FLOATING = "FLOATING";  // the effect on what is carried
static constexpr float CARRY_HEIGHT = 0.3f;          // above what the finger points at
static constexpr float DRAG_INTERVAL = 2;            // seconds between two reports of who carries something, for players who have joined meanwhile

// ---- Wiring

void ReceipeController::SetController(const Ref<GameGatewayHandler>& p_gatewayHandler, const Ref<RestaurantGameController>& p_gameController) {
    gatewayHandler = p_gatewayHandler;
    gameController = p_gameController;
    listeners.Clear();
    listeners.Add(GatewayEventId::ROOM_VARIABLES_UPDATE, Call<&ReceipeController::EventRoomVariablesUpdate>(this));
    listeners.Add(GatewayEventId::USER_EXIT_ROOM, Call<&ReceipeController::EventUserExitRoom>(this));
}

void ReceipeController::SetSync(const Ref<RestaurantSyncGameItem>& p_syncGameItem) {
    syncGameItem = p_syncGameItem;
    using Channel = RestaurantSyncGameItem;
    const auto map = [this](const char* p_action, RestaurantSyncGameItem::ActionProcess p_handler, ActionOrder p_order = ActionOrder::AT_ONCE) {
        syncGameItem->MapActionProcess(p_action, std::move(p_handler), ActionSender::PLAYER, p_order);
    };
    map(Channel::ACTION_SPAWN, Call<&ReceipeController::SpawnItem>(this));
    for (const char* action : {Channel::ACTION_SPAWNPIZZABOX, Channel::ACTION_SPAWNRAMENBOWL, Channel::ACTION_SPAWNSUSHIPLATE})
        map(action, Call<&ReceipeController::SpawnStackedItem>(this));
    // Applied in the server's order, since two cooks may fill or empty the same station, or report the same dough.
    map(Channel::ACTION_GETFROMTRAY, Call<&ReceipeController::SyncActionDragFoodInTray>(this), ActionOrder::SERVER);
    map(Channel::ACTION_GETRICEFROMPOT, Call<&ReceipeController::SyncActionGetRiceFromPot>(this), ActionOrder::SERVER);
    map(Channel::ACTION_GETNOODLEFROMPOT, Call<&ReceipeController::SyncActionGetNoodleFromPot>(this), ActionOrder::SERVER);
    map(Channel::ACTION_MIXERCOMPLETE, Call<&ReceipeController::SyncActionMixerComplete>(this), ActionOrder::SERVER);
    map(Channel::ACTION_OVEN, Call<&ReceipeController::SyncActionOven>(this), ActionOrder::SERVER);
    map(Channel::ACTION_GRILL, Call<&ReceipeController::SyncActionGrill>(this), ActionOrder::SERVER);
    map(Channel::ACTION_SPAWNRICE, Call<&ReceipeController::SyncActionRiceInPot>(this), ActionOrder::SERVER);
}

void ReceipeController::SetActionSync(const Ref<RestaurantSyncGameAction>& p_syncGameAction) {
    syncGameAction = p_syncGameAction;
    using Channel = RestaurantSyncGameAction;
    const auto map = [this](const char* p_action, RestaurantSyncGameAction::ActionProcess p_handler, ActionSender p_sender = ActionSender::PLAYER,
                            ActionOrder p_order = ActionOrder::AT_ONCE) {
        syncGameAction->MapActionProcess(p_action, std::move(p_handler), p_sender, p_order);
    };
    // For what two players may do at the same moment: every client applies these in the server's order, and gets the same result.
    const auto mapInOrder = [&map](const char* p_action, RestaurantSyncGameAction::ActionProcess p_handler) {
        map(p_action, std::move(p_handler), ActionSender::PLAYER, ActionOrder::SERVER);
    };
    mapInOrder(Channel::ACTION_DRAG, Call<&ReceipeController::SyncDragObject>(this));  // the local player has carried it out already
    map(Channel::ACTION_PLAYERHOLDPIZZA, Call<&ReceipeController::SyncActionHoldPizza>(this), ActionSender::NAMED_PLAYER, ActionOrder::SERVER);
    for (const char* action : {Channel::ACTION_ADDWATER, Channel::ACTION_ADDFLOUR, Channel::ACTION_ADDSALT, Channel::ACTION_ADDRICE})
        map(action, Call<&ReceipeController::SyncActionAddIngredients>(this));

    // Two cooks may use the same board, mat, pot or mixer.
    mapInOrder(Channel::ACTION_FOODONCHOPPINGBOARD, Call<&ReceipeController::SyncActionFoodOnChopBoard>(this));
    mapInOrder(Channel::ACTION_RICEONROLLINGMATT, Call<&ReceipeController::SyncActionRiceOnMat>(this));
    mapInOrder(Channel::ACTION_COOKNOODLES, Call<&ReceipeController::SyncActionCookNoodlesInPot>(this));
    mapInOrder(Channel::ACTION_MIXER, Call<&ReceipeController::SyncActionMixer>(this));
    for (const char* action : {Channel::ACTION_CHOP, Channel::ACTION_RICEROLLING, Channel::ACTION_DOUGHROLLING})
        map(action, Call<&ReceipeController::SyncActionWorking>(this));
    for (const char* action : {Channel::ACTION_CHOPPROGRESS, Channel::ACTION_RICEROLLPROGRESS, Channel::ACTION_DOUGHPROGRESS})
        map(action, Call<&ReceipeController::SyncActionWorkProgress>(this));
    map(Channel::ACTION_CHOPCOMPLETE, Call<&ReceipeController::SyncActionChopComplete>(this));
    map(Channel::ACTION_RICEROLLINGCOMPLETE, Call<&ReceipeController::SyncActionRollingComplete>(this));
    map(Channel::ACTION_DOUGHCOMPLETE, Call<&ReceipeController::SyncActionDoughComplete>(this));

    map(Channel::ACTION_MIXERREADY, Call<&ReceipeController::SyncActionMixerReady>(this));
    for (const char* action : {Channel::ACTION_GETFROMOVEN, Channel::ACTION_GETFROMGRILL})
        map(action, Call<&ReceipeController::SyncActionGetFromStation>(this));
    // Two cooks may add ingredients that spoil each other.
    for (const char* action : {Channel::ACTION_PIZZAFOOD, Channel::ACTION_MAKERAMEN, Channel::ACTION_MAKESUSHI})
        mapInOrder(action, Call<&ReceipeController::SyncActionMixIngredients>(this));
    // A cook may put out an oven just as its fire spreads.
    map(Channel::ACTION_OVENBURNING, Call<&ReceipeController::SyncActionOvenBurning>(this), ActionSender::HOST, ActionOrder::SERVER);
    mapInOrder(Channel::ACTION_OVENBURNINGOFF, Call<&ReceipeController::SyncActionOvenBurningOff>(this));
    map(Channel::ACTION_POTBURNINGOFF, Call<&ReceipeController::SyncActionPotBurningOff>(this));

    // Two waiters may bring the same order.
    mapInOrder(Channel::ACTION_EATORDER, Call<&ReceipeController::SyncActionEatOrder>(this));
    map(Channel::ACTION_MONITORPRESS, Call<&ReceipeController::SyncActionMonitorPress>(this), ActionSender::NAMED_PLAYER);
}

FoodMenuController& ReceipeController::foodMenuController() const { return *gameController->foodMenu; }
bool ReceipeController::IsMe(std::string_view p_userName) const { return gameController && p_userName == gameController->userName(); }
bool ReceipeController::IsTooFar(float p_reach, SceneObject& p_object) {
    if (!gameController->isRestrictDistanceAction(p_reach, p_object)) return false;
    ShowTooFar(p_object);
    return true;
}

// Guests can never come closer to what is in the kitchen.
void ReceipeController::ShowTooFar(const SceneObject& p_object) const {
    const Ref<Collider> collider = p_object.Get<Collider>();
    const Vector3& place = p_object.position();
    if (place.z > RestaurantGameController::KITCHEN && gameController->restrictionObj->isActive()) return;
    Templates::Find(tooFarNotice)->Instantiate({place.x, collider ? collider->bounds().max.y : place.y, place.z}, {}).Destroy(1.5f);
}
Ref<Sound> ReceipeController::Play(std::string_view p_sound, const Ref<SceneObject>& p_source) const {
    return Audio::Play(gameController->Sound(p_sound), p_source);
}

// ---- Ids

// After MAX_NUMBER the numbers start again at 1, since any client may send an item with the highest number.
std::string ReceipeController::GenId(std::string_view p_source) {
    std::string id;
    do {
        indexTracker = indexTracker % MAX_NUMBER + 1;
        id = Text(p_source, "_", gameController->userName(), "_", indexTracker);
    } while (GetTrackingObject(id));
    return id;
}
int ReceipeController::GetLastNumber(std::string_view p_id) { return FromText<int>(p_id.substr(p_id.rfind('_') + 1)); }
std::string_view ReceipeController::GetFirstData(std::string_view p_id) { return p_id.substr(0, p_id.find('_')); }

// Throws unless the maker may give this id. Ids are also parts of the names of room variables, and must not name other variables or items of other
// players.
static void CheckId(const std::string& p_id, const std::string& p_maker) {
    const std::string_view source = ReceipeController::GetFirstData(p_id);
    const bool isPlain = std::ranges::all_of(source, [](unsigned char p_character) { return std::isalnum(p_character); });
    const int number = ReceipeController::GetLastNumber(p_id);
    if (source.empty() || !isPlain || number < 1 || number > MAX_NUMBER || p_id != Text(source, "_", p_maker, "_", number))
        throw DataError(Text(p_id, " is no id that ", p_maker, " can give"));
}

// ---- Items

bool ReceipeController::HasRoomFor(const std::string& p_maker, int p_spare) const {
    const auto isLoose = [&p_maker](const Ref<KitchenItem>& p_item) { return p_item && !p_item->place && p_item->owner == p_maker; };
    return std::ssize(trackingObjects) < MaxItems + p_spare && std::ranges::count_if(trackingObjects, isLoose) < MaxLooseItems + p_spare;
}

// When the kitchen is three quarters full, the host removes the oldest loose item whose maker has left.
void ReceipeController::ClearUp() {
    if (std::ssize(trackingObjects) < MaxItems * 3 / 4 || !gatewayHandler->isHost()) return;
    const auto isLeft = [this](const Ref<KitchenItem>& p_item) {
        return p_item && !p_item->place && !p_item->isHeld() && !gatewayHandler->FindPlayer(p_item->owner);
    };
    const auto left = std::ranges::find_if(trackingObjects, isLeft);
    if (left != trackingObjects.end()) RemoveObject(**left, true);
}

bool ReceipeController::isFull() const { return !HasRoomFor(gameController->userName(), 0); }

Ref<KitchenItem> ReceipeController::GetTrackingObject(std::string_view p_id) const {
    for (KitchenItem& item : LiveList(trackingObjects))
        if (item.id() == p_id) return &item;
    return nullptr;
}

KitchenItem& ReceipeController::AddItem(const TemplatePath& p_template, const std::string& p_id, const Vector3& p_at, const std::string& p_maker) {
    constexpr int SPARE = 20;  // for items that are made from existing ones
    CheckId(p_id, p_maker);
    if (GetTrackingObject(p_id)) throw DataError(Text("there is a ", p_id, " already"));
    if (!HasRoomFor(p_maker, SPARE)) throw DataError("the kitchen is full");

    SceneObject& made = Templates::Find(p_template)->Instantiate(p_at, {}, object());
    made.name = p_id;
    KitchenItem& item = *made.Get<KitchenItem>();
    item.owner = p_maker;
    trackingObjects.push_back(&item);
    indexTracker = std::max(indexTracker, GetLastNumber(p_id));

    SFSSyncObjectRVTransform& sync = *SFSSyncObjectRVTransform::Sync(&made, p_id, false, true, SFSSyncMode::INTERPOLATION);
    sync.isServerOwner = true;
    sync.isSyncRot = sync.isSyncScale = sync.isSyncTarget = sync.isForceSyncTime = false;
    return item;
}

KitchenItem& ReceipeController::CreateItem(const TemplatePath& p_template, const std::string& p_id, const Vector3& p_at, const std::string& p_maker) {
    KitchenItem& item = AddItem(p_template, p_id, p_at, p_maker);
    SetPublisher(item, p_maker);
    return item;
}

// Creates an item that was there before the local player came. Its maker usually simulates it. If the maker is the local player, who has just come
// back, somebody else does.
KitchenItem& ReceipeController::RestoreItem(const TemplatePath& p_template, const ReceipeData& p_record) {
    KitchenItem& item = AddItem(p_template, p_record.id, p_record.position(), p_record.owner);
    item.CurrentUsername = IsMe(p_record.owner) ? "" : p_record.owner;
    return item;
}

KitchenItem& ReceipeController::MakeFor(const ItemActionDAO& p_action, const TemplatePath& p_template) {
    KitchenItem& item = CreateItem(p_template, p_action.id, p_action.position(), p_action.user);
    GiveTo(item, p_action.user);
    if (IsMe(p_action.user)) SaveItem(item);
    return item;
}

void ReceipeController::RemoveObject(KitchenItem& p_item, bool p_writesRoom) {
    if (p_writesRoom && gatewayHandler) gatewayHandler->UpdateRoomVariables({{VariableOf(p_item), {}}, {p_item.id(), {}}});
    if (getTarget.Get() == &p_item) SetTarget(nullptr);
    p_item.LeavePlace();
    std::erase_if(trackingObjects, [&p_item](const Ref<KitchenItem>& p_other) { return !p_other || p_other.Get() == &p_item; });
    if (p_writesRoom) p_item.OnRemove();
    p_item.object().Destroy();
}

// ---- The room's variables

std::string ReceipeController::VariableOf(const KitchenItem& p_item) { return Text(p_item.listKey(), ":", p_item.id()); }

void ReceipeController::SaveItem(const KitchenItem& p_item) { SaveState(VariableOf(p_item), p_item.ToRecord()); }

void ReceipeController::SaveState(const std::string& p_name, const Value& p_value) {
    if (gatewayHandler) gatewayHandler->UpdateRoomVariable(p_name, p_value);
}

ReceipeController::RecordTexts ReceipeController::FindRecords(std::string_view p_list) const {
    const std::string start = Text(p_list, ":");
    RecordTexts found;
    for (const auto& [name, value] : gatewayHandler->currentRoom->variables)
        if (name.starts_with(start) && value.Is<std::string>()) found.emplace_back(name.substr(start.size()), value.As<std::string>());
    return found;
}

void ReceipeController::LogFault(const std::string& p_text) { SFSManager::LogFault("Kitchen", "Faulty record: " + p_text); }

void ReceipeController::Sync_SendListPizzabox() {
    Value::List ids;
    for (const KitchenItem& item : LiveList(trackingObjects))
        if (dynamic_cast<const PizzaBoxItem*>(&item)) ids.emplace_back(item.id());
    SaveState(PizzaBox::LIST, ids);
}

void ReceipeController::TestRoomVar() const {
    const RecordTexts records = FindRecords(Ingredient::LIST);
    DbLog::Log(Text("LoadMultiplayerData : ", records.size()));
    for (const auto& [id, text] : records) DbLog::Log(text);
}

// Removes the items whose room variable another player has deleted. One that is over the trash has been thrown away.
void ReceipeController::EventRoomVariablesUpdate(const Shared<ServerRoom>& p_room, const std::vector<std::string>& p_changed) {
    for (const std::string& name : p_changed) {
        const Ref<KitchenItem> item = p_room->variables.Has(name) ? nullptr : GetTrackingObject(name.substr(name.find(':') + 1));
        if (!item || name != VariableOf(*item)) continue;
        const Ref<TrashItem> trash = object().GetInChildren<TrashItem>();
        if (trash && trash->IsBelow(*item)) trash->PlaySound();
        RemoveObject(*item, false);
    }
}

// The host takes over items whose last holder has left, and drops them, so that they do not hang in the air.
void ReceipeController::EventUserExitRoom() {
    for (KitchenItem& item : LiveList(trackingObjects)) {
        if (!gatewayHandler->FindPlayer(item.confirmedHolder)) item.confirmedHolder.clear();
        if (!gatewayHandler->isHost()) continue;
        const bool isLeft = !item.place && item.object().isActive() && !gatewayHandler->FindPlayer(item.CurrentUsername);
        if (isLeft) SendDrag(item, false);
    }
}

// ---- Carrying

void ReceipeController::SetTarget(const Ref<KitchenItem>& p_item) {
    getTarget = p_item;
    targetTime = Clock::time();
    gameController->inputController->SetHasActiveObject(bool(getTarget), true);  // the finger moves the item, and not the camera
}

void ReceipeController::StartDragObject(KitchenItem& p_item) {
    p_item.OnPickUp();
    SendDrag(p_item, true);
    const bool isNextCook = dynamic_cast<DoughItem*>(&p_item) || dynamic_cast<NoodleItem*>(&p_item) || dynamic_cast<RiceItem*>(&p_item);
    if (isNextCook) syncGameAction->HoldPizza(p_item.id(), gameController->userName());
}

void ReceipeController::OffDrag() {
    if (getTarget) SendDrag(*getTarget, false);
}

void ReceipeController::SendDrag(KitchenItem& p_item, bool p_isHeld) {
    syncGameAction->DragObject(p_item.id(), p_isHeld);
    CarryAtOnce(p_item, p_isHeld);
}

void ReceipeController::CarryAtOnce(KitchenItem& p_item, bool p_isHeld) {
    ++p_item.unconfirmedDrags;
    Carry(p_item, gameController->userName(), p_isHeld);
}

void ReceipeController::SyncDragObject(GameActionDAO& p_action) {
    if (const Ref<KitchenItem> item = GetTrackingObject(p_action.name)) CarryInOrder(*item, p_action.user, p_action.type != 0);
}

// The item goes to the first whom the server relays. Until it has answered the local player, they see the item where they have taken it themselves.
bool ReceipeController::CarryInOrder(KitchenItem& p_item, const std::string& p_userName, bool p_isHeld) {
    const std::string before = p_item.confirmedHolder;
    const bool isMe = IsMe(p_userName), isFirst = p_item.IsFreeFor(p_userName);
    if (isFirst) p_item.confirmedHolder = p_isHeld ? p_userName : "";
    if (isMe) --p_item.unconfirmedDrags;
    if (p_item.unconfirmedDrags > 0) return isFirst;
    if (isMe && !isFirst) GiveTo(p_item, before);
    if (!isMe && isFirst) Carry(p_item, p_userName, p_isHeld);
    return isFirst;
}

void ReceipeController::Carry(KitchenItem& p_item, const std::string& p_userName, bool p_isHeld) {
    if (p_isHeld) return GiveTo(p_item, p_userName);
    SetPublisher(p_item, p_userName);
    LetGo(p_item);
}

void ReceipeController::SyncActionHoldPizza(GameActionDAO& p_action) {
    const Ref<KitchenItem> item = GetTrackingObject(p_action.name);
    if (item && item->holder == p_action.target) item->CurrentUsername = p_action.target;
}

void ReceipeController::LetGo(KitchenItem& p_item) {
    if (getTarget.Get() == &p_item) SetTarget(nullptr);
    p_item.Drop();
    NanobotsAnim(p_item.object(), nanobotsFloatingAnimations, FLOATING, false);
}

void ReceipeController::SetPublisher(KitchenItem& p_item, const std::string& p_userName) {
    p_item.CurrentUsername = p_userName;
    SFSSyncObjectRVTransform& sync = *p_item.object().Get<SFSSyncObjectRVTransform>();
    sync.isSender = IsMe(p_userName);
    sync.ResetSyncTime();
    if (sync.isSender) sync.ForceSyncData();
}

void ReceipeController::GiveTo(KitchenItem& p_item, const std::string& p_userName) {
    if (IsMe(p_userName) && getTarget.Get() != &p_item) OffDrag();  // nobody carries two items
    for (KitchenItem& other : LiveList(trackingObjects))
        if (other.holder == p_userName && &other != &p_item) LetGo(other);
    p_item.Float();
    SetPublisher(p_item, p_userName);
    p_item.SetHolder(p_userName);
    NanobotsAnim(p_item.object(), nanobotsFloatingAnimations, FLOATING, true);
    if (IsMe(p_userName)) SetTarget(&p_item);
    else if (getTarget.Get() == &p_item) SetTarget(nullptr);
}

void ReceipeController::NanobotsAnim(SceneObject& p_parent, const TemplatePath& p_template, const std::string& p_name, bool p_isOn) {
    Ref<SceneObject> effect = p_parent.FindBelow(p_name);
    if (!effect && p_isOn) {
        effect = &Templates::Find(p_template)->Instantiate(p_parent);
        effect->name = p_name;
    }
    if (effect) effect->SetActive(p_isOn);
}

// ---- Gestures

void ReceipeController::StartGesture(const std::string& p_userName, Gesture p_gesture, const Ref<SceneObject>& p_place) {
    ++gestures[p_userName];
    const auto player = gameController->GetPlayer(p_userName);
    if (player) ((*gameController).*p_gesture)(player, p_place);
}

void ReceipeController::StopGesture(const std::string& p_userName) {
    if (const auto player = gameController->GetPlayer(p_userName)) gameController->StopAnimation(player);
}

void ReceipeController::ShowGesture(const std::string& p_userName, Gesture p_gesture, const Ref<SceneObject>& p_place) {
    StartGesture(p_userName, p_gesture, p_place);
    const int number = gestures[p_userName];
    CallLater(1.5f, {this, [this, p_userName, number] {
                         if (gestures[p_userName] == number) StopGesture(p_userName);  // unless another gesture has begun meanwhile
                     }});
}

// ---- What the local player touches

static constexpr float TOUCH_REACH = 4;  // metres; a drag that begins on food farther away turns the camera

// Keeps what is carried off the walls, which it would fall through, and off the gap behind the worktop, where nobody could reach it.
static Vector3 FindCarryingPlace(const Vector3& p_pointed) {
    constexpr float WALL = 7.7f, WORKTOP_BACK = 6.5f, WORKTOP_HEIGHT = 0.9f;
    const bool isBehind = p_pointed.z > WORKTOP_BACK;
    const float height = isBehind ? std::max(p_pointed.y, WORKTOP_HEIGHT) : p_pointed.y;
    return {std::clamp(p_pointed.x, -WALL, WALL), height + CARRY_HEIGHT, std::clamp(p_pointed.z, -WALL, WORKTOP_BACK)};
}

void ReceipeController::OnFrame() {
    if (!gameController || !gameController->mainPlayer()) return;
    ClearUp();
    const InputController& input = *gameController->inputController;
    if (getTarget && !input.isHasMainTouch()) OffDrag();
    if (input.isAllowInput && input.isMainTouchBegin && !input.isOverUI && !input.isDoubleTap) Touch();
    if (!getTarget || !input.raycastHitCollider) return;
    getTarget->object().SetPosition(FindCarryingPlace(gameController->GetInputControlRayHitPos()));
    if (Clock::time() > targetTime + DRAG_INTERVAL) SendDrag(*getTarget, true);
    Serve(*getTarget, input.raycastHitCollider->object());
    const Hit own = Physics::CastRay(input.currentRay, input.raycastDistance, LayerMask{LayerHelper::LAYER_MAIN_PLAYER}, Triggers::IGNORE);
    if (getTarget && own) Serve(*getTarget, own.collider->object());  // guests may help themselves
}

// Finds the object under the finger. Players are not in the way.
Ref<KitchenObject> ReceipeController::ReturnClickedObject(Hit& p_hit) const {
    static constexpr LayerMask LAYERS = ~LayerMask{LayerHelper::LAYER_IGNORE_RAYCAST, LayerHelper::LAYER_MAIN_PLAYER, LayerHelper::LAYER_PLAYER};
    const InputController& input = *gameController->inputController;
    p_hit = Physics::CastRay(input.currentRay, input.raycastDistance, LAYERS, Triggers::IGNORE);
    return p_hit ? p_hit.collider->object().GetInParents<KitchenObject>() : nullptr;
}

bool ReceipeController::isTouched() const {
    Hit hit;
    const Ref<KitchenObject> touched = ReturnClickedObject(hit);
    return getTarget || (touched && !gameController->isRestrictDistanceAction(TOUCH_REACH, touched->object()));
}

Ref<KitchenObject> ReceipeController::FindStationBelow(const KitchenItem& p_item) const {
    for (OvenSlot& oven : LiveList(ovenSlot))
        if (oven.IsBelow(p_item)) return &oven;
    return FindSlotBelow(p_item);
}

Ref<WorkSlot> ReceipeController::FindSlotBelow(const KitchenItem& p_item) const {
    for (WorkSlot& slot : LiveList(workSlots))
        if (slot.IsBelow(p_item)) return &slot;
    return nullptr;
}

// Whether a touch on an item means the board or mat below it: the item is about to fall there, or it lies on what is being worked, and is next.
static bool IsForSlot(const KitchenItem& p_item, const WorkSlot& p_slot) {
    constexpr float FALL = 1;  // seconds, with the time that the server takes to answer
    const bool isFalling = p_item.isLoose() && Clock::time() < p_item.dropTime + FALL;
    return (p_slot.isOccupied || isFalling) && p_slot.CanWork(p_item);
}

void ReceipeController::Touch() {
    constexpr float NEAR = 0.7f;
    Hit hit;
    const Ref<KitchenObject> touched = ReturnClickedObject(hit);
    if (!touched) return;
    if (gameController->CheckIfHoldingItem(gameController->userName()) && touched.As<HeatingSlot>()) return;  // sprayed, and the food stays there
    const Ref<KitchenItem> item = touched->itemToPickUp();
    if (const Ref<WorkSlot> slot = item ? FindSlotBelow(*item) : nullptr; slot && IsForSlot(*item, *slot)) return slot->Tap(hit.point);
    if (item && Distance(hit.point, item->object().position()) > NEAR) return;  // a drag that begins on the dome of an oven also turns the camera
    if (!item) touched->Tap(hit.point);
    else if (!IsTooFar(TOUCH_REACH, item->object())) StartDragObject(*item);
}

}  // namespace game::restaurant
