/*
 * Takes the local player through a restaurant, from entering to leaving, and connects the
 * controllers for kitchen, roles, orders and pay. Init prepares view, collisions and touches with
 * the input locked, GameReadyToInit places the player and opens the channels, and GameReadyToStart
 * loads the state of the room and starts the pay clock. From then on, actions arrive at the
 * handlers that SetActionSync has mapped. A player's playTime holds the unpaid part of a shift
 * until RewardPlayerCoin takes it.
 */
#include "game/minigames/restaurant/RestaurantGameController.h"

#include "engine/audio/Audio.h"
#include "engine/maths/Random.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "game/character/CharacterBaseInput.h"
#include "game/character/CharacterLocomotion.h"
#include "game/core/DbLog.h"
#include "game/core/LayerHelper.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/framework/MinigamePlayerHandler.h"
#include "game/minigames/restaurant/RestaurantCamera.h"
#include "game/minigames/restaurant/RestaurantItemSpawner.h"
#include "game/minigames/restaurant/RestaurantViewControl.h"
#include "game/minigames/restaurant/kitchen/FireExtinguisher.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"
#include "game/minigames/restaurant/orders/FoodMenuController.h"
#include "game/minigames/restaurant/orders/OrderSystemController.h"
#include "game/minigames/restaurant/screens/LocalMainbHUD.h"
#include "game/minigames/restaurant/staff/AwardController.h"
#include "game/minigames/restaurant/staff/ChairManager.h"
#include "game/minigames/restaurant/staff/ChooseRole.h"
#include "game/minigames/restaurant/staff/EarnedPanel.h"
#include "game/minigames/restaurant/staff/PaymentController.h"
#include "game/minigames/restaurant/staff/ProfessionController.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerExtension.h"

namespace game::restaurant {

REGISTER(RestaurantGameController)

// ---- Players

RestaurantGameController::Player RestaurantGameController::mainPlayer() const {
    // Null without a player handler. Code that can run early, such as SetAllowInput when Init
    // calls it, has to test the result.
    return playerHandler ? playerHandler->mainPlayer.As<RestaurantPlayerController>() : Player();
}

RestaurantGameController::Player RestaurantGameController::GetPlayer(const std::string& p_userName) const {
    return playerHandler ? playerHandler->GetPlayer(p_userName).As<RestaurantPlayerController>() : Player();
}

// Remote players come first and the local one last. Empty entries are left out, and without a
// player handler the list is empty.
std::vector<RestaurantGameController::Player> RestaurantGameController::allPlayers() const {
    std::vector<Player> players;
    if (!playerHandler) return players;
    for (const Ref<PlayerBaseController>& player : playerHandler->remotePlayers)
        if (player) players.push_back(player.As<RestaurantPlayerController>());
    if (mainPlayer()) players.push_back(mainPlayer());
    return players;
}

std::string RestaurantGameController::GetDisplayName(const std::string& p_userName) const {
    const Player player = GetPlayer(p_userName);
    // Somebody who can't be found among the players is shown by their user name instead.
    return WithoutMarks(player ? player->userData->name : p_userName);
}

const std::string& RestaurantGameController::userName() const { return PlayerManager::userName(); }

// ---- Entering

void RestaurantGameController::Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) {
    Parent::Init(p_handler, p_game);
    viewControl->Init();
    viewControl->GetCoins();
    // The role is chosen in front of a fixed view of the room. This switches the following camera
    // off until ShowFrom is called with null.
    cameraController->ShowFrom(viewControl->chooseRolePanel->Get<ChooseRole>()->roomView);
    Physics::IgnoreLayersInScene(LayerHelper::LAYER_MAIN_PLAYER, LayerHelper::LAYER_PLAYER);    // so that nobody blocks a doorway
    Physics::IgnoreLayersInScene(LayerHelper::LAYER_PLAYER, LayerHelper::LAYER_PLAYER);         // so that no remote player gets stuck behind another
    Physics::IgnoreLayersInScene(LayerHelper::LAYER_PLAYER, LayerHelper::LAYER_GLOBAL_7);       // the gates only stop the local player
    Physics::IgnoreLayersInScene(LayerHelper::LAYER_MAIN_PLAYER, LayerHelper::LAYER_GLOBAL_5);  // so that cooks don't shove food along the counter
    // Also hides the HUD, which SetAllowInput shows only while input is allowed.
    SetAllowInput(false);
    inputController->SetCamera(mainCam);
    inputController->isLatestTouchMain = true;
    inputController->SetRaycastDistance(100);
    inputController->SetRaycastLayerMask(LayerHelper::layerMaskWorldDefault | LayerMask{LayerHelper::LAYER_OBJECT});
    inputController->SetRaycastOnTrigger(true);  // so that raised hands and the exit can be touched
    Audio::PlayMusic(kind().music);
}

void RestaurantGameController::ScreenReady() {
    viewControl->ScreenReady();
    viewControl->earnedPanel->EventBanked = Call<&PaymentController::ShowShiftComplete>(paymentController.Get());
    viewControl->mainHUD->OnClickExit = Call<&RestaurantGameController::LeaveSeat>(this);
    viewControl->mainHUD->OnClickDrop = Call<&RestaurantGameController::DropFireExtinguisher>(this);
}

// The room of a restaurant is ready, and plays, as soon as its player has joined.
void RestaurantGameController::GameReadyToInit() {
    Parent::GameReadyToInit();
    SetMainPlayer();
    DbLog::LogWarning(Text(gameVO->id, "Controller GameReadyToInit"));
    // Comes last, because GameReadyToStart loads its data through the controllers that
    // SetMainPlayer has just given their handler and channels.
    gatewayHandler->RequestStartGame();
}

void RestaurantGameController::SetMainPlayer() {
    const Player player = mainPlayer();
    SetPosPlayer();
    cameraController->SetInitLookCam(player->object());
    // Has to come before the lines below: it opens syncGameItem and syncGameAction, which they
    // pass on to the controllers, and on which SetActionSync maps this class's own actions.
    SetSyncs();
    receipeController->SetController(gatewayHandler, this);
    receipeController->SetSync(syncGameItem);
    receipeController->SetActionSync(syncGameAction);
    professionController->SetController(gatewayHandler, *this);
    professionController->SetActionSync(syncGameAction);
    orderSystemController->SetController(gatewayHandler, *this);
    orderSystemController->SetActionSync(syncGameAction);
    SetActionSync();
    professionController->SetCustomerPosition(userName());
    player->userData->isReady = true;
    // The audio object becomes a child of the player without an offset, and so moves along with
    // them.
    audioController->SetParent(&player->object());
    audioController->SetLocalPosition({});
}

// Puts the player into the arrival area, facing in the direction that one of the guest positions sets.
void RestaurantGameController::SetPosPlayer() {
    SceneObject& spot = *Random::Of(professionController->GetCustomerPositions());
    // The chosen guest position is itself moved to the arrival area and then serves as the
    // player's starting place. It keeps its own direction but for a quarter turn about the
    // vertical: one that faced 0 degrees now faces 90.
    spot.SetPlace(professionController->GetDefaultPosition().position, Quaternion::FromEuler({0, 90, 0}) * spot.rotation());
    mainPlayer()->playerInitialPosition = &spot;
    // The starting place has to be assigned before this call.
    mainPlayer()->SetInitialPosition();
}

// Whoever has just filled a pot or an oven saves it for later arrivals when the server answers, so the kitchen is loaded once more.
void RestaurantGameController::GameReadyToStart() {
    constexpr float ANSWER_TIME = 2;  // seconds
    Parent::GameReadyToStart();
    receipeController->LoadMultiplayerData();
    CallLater(ANSWER_TIME, Call<&ReceipeController::LoadMultiplayerData>(receipeController.Get()));
    orderSystemController->LoadMultiplayerFoodOrderData();
    DbLog::LogWarning(Text(gameVO->id, "Controller GameReadyToStart"));
    paymentController->SetGatewayHandler(gatewayHandler);
    paymentController->StartTimer = true;
    // Stores the moment from which this player's time is unpaid. RewardPlayerCoin does so again
    // whenever it takes the local player's time.
    StartPayClock();
    viewControl->ShowRolePanel();
}

void RestaurantGameController::SetActionSync() {
    using Channel = RestaurantSyncGameAction;
    // Without an order, an action is mapped as AT_ONCE. Sitting down and holding the extinguisher,
    // which concern things that two players may reach for at the same time, ask for the server's
    // order instead.
    const auto map = [this](const char* p_action, Callback<void(GameActionDAO&)> p_process, ActionSender p_sender,
                            ActionOrder p_order = ActionOrder::AT_ONCE) {
        syncGameAction->MapActionProcess(p_action, std::move(p_process), p_sender, p_order);
    };
    map(Channel::ACTION_SIT, Call<&RestaurantGameController::SyncActionSit>(this), ActionSender::NAMED_PLAYER, ActionOrder::SERVER);
    map(Channel::ACTION_HOLDFIREEXTINGUISHER, Call<&RestaurantGameController::SyncActionFireExtinguisherAction>(this), ActionSender::NAMED_PLAYER,
        ActionOrder::SERVER);
    map(Channel::ACTION_AIMFIREEXTINGUISHER, Call<&RestaurantGameController::SyncActionAimFireExtinguisherAction>(this), ActionSender::NAMED_PLAYER);
    // Mapped with the host as the sender, in keeping with RewardPlayerCoin, where only the host
    // reports a shift.
    map(Channel::ACTION_COINREWARD, Call<&RestaurantGameController::SyncActionSendReward>(this), ActionSender::HOST);
    map(Channel::ACTION_LEAVESTAFF, Call<&RestaurantGameController::SyncActionLeaveStaff>(this), ActionSender::PLAYER);
}

// ---- Leaving

// The host reports the last shift of a player who leaves. A host also reports their own, since nobody else may be left to do so.
void RestaurantGameController::RequestQuitGame() {
    // Has to come before the base class quits, while the player is still there to be looked up. No
    // panel is asked for, since the player is on the way out.
    RewardPlayerCoin(userName(), mainPlayer(), false);
    Parent::RequestQuitGame();
}

void RestaurantGameController::CompleteGame() {
    gatewayHandler->SendGameComplete();
    isGameOver = true;
    SetAllowInput(false);
    // The player isn't taken out at once: the panel's event leads to RequestQuitGame, which first
    // deals with the unpaid time.
    viewControl->EventCompleteGame = Call<&RestaurantGameController::RequestQuitGame>(this);
    viewControl->ShowCompletePanel();
    // Only the server host goes on to close the room, after 2 seconds; other clients just show the
    // panel.
    if (gatewayHandler->isServerHost()) CallLater(2, Call<&RestaurantGameController::ServerCloseGame>(this));
}

void RestaurantGameController::ServerCloseGame() {
    gatewayHandler->RequestCloseRoom();
    gatewayHandler->RequestQuitGame();
}

// Resets the player's variables, which outlive the room and would show in the next restaurant.
void RestaurantGameController::CallDestroy() {
    DbLog::LogWarning("Destroy");
    PlayerManager::playerData()->isReady = false;
    // The variables are sent before the base class is taken down. The handler is tested, as is the
    // payment controller below, so that a game without them can still be destroyed.
    if (gatewayHandler)
        gatewayHandler->UpdateUserVariables({{IS_SIT, {}}, {IS_HOLD, {}}, {IS_AIM, {}}, {IS_ORDER_HAND, {}}, {IS_STAFF, ""}, {UNPAID_SINCE, {}}});
    viewControl->CallDestroy();
    if (paymentController) paymentController->CallDestroy();
    Parent::CallDestroy();
}

// ---- Roles and input

void RestaurantGameController::SetAllowInput(bool p_allow) {
    // Switches touches, automatic raycasts, the character's controls and the HUD together, so that
    // none of them stays active while the others are locked. Without a local player, the step for
    // the character is skipped.
    inputController->SetAllowInput(p_allow);
    inputController->SetAutoRaycast(p_allow);
    if (mainPlayer()) mainPlayer()->input()->LockControl(*mainPlayer(), !p_allow);
    viewControl->mainHUD->object().SetActive(p_allow);
}

void RestaurantGameController::PlaceMainPlayer(const std::string& p_area) {
    SceneObject& player = mainPlayer()->object();
    const SpawnPoint spot = professionController->GetSpawnPosition(p_area);
    player.SetPlace(spot.position, spot.rotation);
    // The camera jumps along with the player, since its damped following would otherwise draw it
    // across the room.
    cameraController->LookCam->JumpBehind(player);
}

void RestaurantGameController::OnPlayerSetRole(const std::string& p_userName, const std::string& p_role) {
    const Player player = GetPlayer(p_userName);
    if (!player) return;
    // The cook's role has a name of its own in each kind of restaurant, the waiter's is shared.
    // With other roles, players keep the outfit that they have.
    if (p_role == kind().cook) player->EquipCookOutfit();
    else if (p_role == ProfessionController::WAITER) player->EquipWaiterOutfit();
}

// ---- What later arrivals see. Stored states are restored by the handlers of the same actions.

void RestaurantGameController::PlayerUpdateUserVariable(const std::string& p_name, const Value& p_value) {
    gatewayHandler->UpdateUserVariable(p_name, p_value);
}

// Builds an action on this client for the loaders below. They put the player's name into target
// and pass the action straight to a Sync handler, so a stored state takes the same path as a live
// one and needs no code of its own.
static Shared<GameActionDAO> MakeAction(const std::string& p_target, const char* p_name, const std::string& p_otherTarget = "") {
    const Shared<GameActionDAO> action = GameActionDAO::GetNewDAO();
    action->target = p_target;
    action->name = p_name;
    action->otherTarget = p_otherTarget;
    return action;
}

void RestaurantGameController::LoadPlayerSit(const std::string& p_userName) {
    if (const Player player = GetPlayer(p_userName)) SitDown(*player);
}
void RestaurantGameController::LoadPlayerHoldFireExt(const std::string& p_userName, const std::string& p_extinguisher) {
    // No extinguisher's name means that the player holds none, so this replays a drop instead of a
    // hold.
    SyncActionFireExtinguisherAction(*MakeAction(p_userName, p_extinguisher.empty() ? DROP : HOLD, p_extinguisher));
}
void RestaurantGameController::LoadPlayerAimFireExt(const std::string& p_userName) {
    SyncActionAimFireExtinguisherAction(*MakeAction(p_userName, TURN_ON));
}
void RestaurantGameController::LoadPlayerOrderHand(const std::string& p_userName) { orderSystemController->LoadPlayerOrderHand(p_userName); }

// ---- Coins and the order menu

int RestaurantGameController::HowMuchOrder() const {
    int total = 0;
    for (const OrderSystemController::custOrder& order : orderSystemController->orderList)
        if (const Shared<KitchenVO> food = foodMenu->Find(order.orderName)) total += food->price();
    return total;
}

// Exactly enough is enough: with 18 coins, a player can pay for an order of 18.
bool RestaurantGameController::CheckCoins(int p_totalCost) const { return PlayerManager::playerData()->coins >= p_totalCost; }
void RestaurantGameController::SendUseCoin(int p_coins) { SFSManager::handlerExtension().SendUseCoin(p_coins); }
// Also false while there is no local player.
bool RestaurantGameController::CheckIfSitting() const { return mainPlayer() && mainPlayer()->locomotion()->isSit; }
void RestaurantGameController::OnOrderHand() { orderSystemController->SendActionStartOrderAction(userName()); }

void RestaurantGameController::ShowGreetingDialogue(const std::string& p_customer) { viewControl->mainHUD->OpenPreGreetingsPanel(p_customer); }
void RestaurantGameController::ShowMenu(const std::string& p_staff, const std::string& p_customer) {
    // Only the client of the guest who is being served opens the menu; for others the call does
    // nothing.
    if (IsMe(p_customer)) viewControl->mainHUD->OpenOrderMenu(p_staff);
}
std::string RestaurantGameController::HideMenu(const std::string& p_customer) {
    // Gives back what the menu returns on closing, or an empty text if the guest is another
    // client's player.
    return IsMe(p_customer) ? viewControl->mainHUD->CloseOrderMenu() : "";
}
std::string RestaurantGameController::GetStaffName() const { return viewControl->mainHUD->GetStaffName(); }

// ---- Shift pay

void RestaurantGameController::CountWork(const std::string& p_userName, const char* p_counter) {
    // Work done by somebody without a staff role isn't counted towards the awards.
    if (professionController->isPlayerStaff(p_userName)) awardController->Count(p_userName, p_counter);
}

// Tells later arrivals, one of whom may soon be the host.
void RestaurantGameController::StartPayClock() { PlayerUpdateUserVariable(UNPAID_SINCE, SFSManager::ToServerTime(Clock::realTime())); }

// The pay cheque is shown once the server has said what it has paid.
void RestaurantGameController::RewardPlayerCoin(const std::string& p_userName, const Player& p_player, bool p_withPanel) {
    if (!p_player) return;
    // Takes the time and resets it in one step, before the tests below. So the same seconds can't
    // be reported twice, and a client that isn't the host clears its own count too, which matters
    // if it becomes the host later.
    const float seconds = std::exchange(p_player->playTime, 0.f);
    // The clock that later arrivals read has to restart together with playTime, even if no pay
    // follows.
    if (p_player->isMe()) StartPayClock();
    // One report for each shift is enough, so only the host goes on. Time below PAY_MIN_TIME is
    // dropped, not carried over into the next shift, since it has already been reset.
    if (!isHost() || seconds < PAY_MIN_TIME || !professionController->isPlayerStaff(p_userName)) return;
    paymentController->ReportShift(p_userName, seconds, p_withPanel);
}

void RestaurantGameController::SyncActionSendReward(GameActionDAO& p_action) {
    // The cast cuts off a fraction, so the limit is a whole number of coins.
    constexpr int MAX_COINS = static_cast<int>(2 * PAY_CHECK_TIME * COINS_PER_SECONDS);  // more than any shift earns
    constexpr float PAUSE = 30;                                                          // seconds; the server pays no coin for less
    // chequeTime is 0 until the first cheque, which therefore never counts as early. After a
    // cheque at 100 s, one at 129 s is ignored and one at 130 s is shown.
    const bool isEarly = chequeTime > 0 && Clock::realTime() < chequeTime + PAUSE;
    // Each client may get this action, but only the player named in it goes on. An ignored cheque
    // leaves chequeTime alone, and so doesn't make the pause longer.
    if (!IsMe(p_action.target) || p_action.type < 1 || p_action.type > MAX_COINS || isEarly) return;
    chequeTime = Clock::realTime();
    // Only shows the amount; no coins are added to the player's data here.
    viewControl->ShowEarnedPanel(p_action.type);
    viewControl->ShowBalanceInfoObj(true);
}

// Called when the waiter who serves the local guest has gone to another guest, or when the guest whom the local waiter has greeted has another
// waiter.
void RestaurantGameController::SyncActionLeaveStaff(GameActionDAO& p_action) {
    OrderSystemController& orders = *orderSystemController;
    DbLog::LogWarning(Text("SyncActionLeaveStaff ", p_action.target, " ", userName()));
    if (!IsMe(p_action.target)) return;
    // The two tests cover the two sides of a table. Here the local player is the guest, and user
    // names the waiter who has gone.
    if (p_action.user == GetStaffName()) orders.LoseWaiter();
    // Here the local player is the waiter, and user names the guest. A waiter who already carries
    // something doesn't leave the guest, so that the food still has somebody to go to.
    if (p_action.user == orders.customerName && orders.carriedList.empty()) orders.LeaveGuest();
}

}  // namespace game::restaurant
