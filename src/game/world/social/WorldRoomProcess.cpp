/*
 * Plays the shared activities of a realm on this client, for the local avatar and the remote ones.
 * Action records enter through EventSocialGameAction, which hands them to one method per activity,
 * while changed user variables enter through EventUserVariablesUpdate and restore what remote
 * players hold. Both paths meet in the state kept on each avatar: socialGame, hasBall and
 * baseballController, which the methods must change together. Throws run as routines that wait for
 * the swing and then check this state again. Init has to store the controller before OnWorldReady
 * starts the listeners, as the handlers use it without a check.
 */
#include "game/world/social/WorldRoomProcess.h"

#include <utility>

#include "engine/audio/Audio.h"
#include "engine/object/Clock.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/CharacterBaseInput.h"
#include "game/character/CharacterLocomotion.h"
#include "game/core/DbLog.h"
#include "game/core/LayerHelper.h"
#include "game/core/WorldEventId.h"
#include "game/data/ActionRecords.h"
#include "game/data/BuddyManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/minigames/framework/invite/Invitations.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/pets/PetManager.h"
#include "game/pets/actor/PetAIBehaviour.h"
#include "game/pets/actor/PetController.h"
#include "game/terrain/VoxelTerrainEdit.h"
#include "game/ui/CursorManager.h"
#include "game/ui/StatusBanner.h"
#include "game/world/player/WorldHandlerPlayer.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/social/ParkRideController.h"
#include "game/world/social/ThrownBalls.h"

namespace game {

REGISTER(WorldRoomProcess)

static constexpr const char *PLAYS_CATCH = "gc", *BALL_TAG = "Ball";
static constexpr float SECONDS_TO_SWING = 0.8f, SECONDS_TO_RECOVER = 1;  // time to throw, and pause after a throw or a catch

void WorldRoomProcess::Init(WorldController& p_controller) {
    worldController = &p_controller;
    // This is the inherited overload without arguments, which the header's using declaration keeps
    // visible beside the override.
    Init();
    EventManager::DispatchEvent(WorldEventId::SOCIAL_ANGEL, true);
}

void WorldRoomProcess::OnWorldReady() {
    AddEvents();
    Invitations::RefuseQueued(true);  // they belong to the previous realm
    // The local avatar is dressed here because AddPlayer is called for remote ones.
    if (worldController->mainPlayer()) DressPlayer(*worldController->mainPlayer());
}

// Listeners and routines go first, since they use worldController unchecked.
// UnequipBaseballEquipment does check it, so an avatar may still be removed after this point.
void WorldRoomProcess::CallDestroy() {
    RemoveEvents();
    StopRoutines();
    CursorManager::ClearCursor();
    worldController = nullptr;
    WorldRoomInfo::CallDestroy();
}

void WorldRoomProcess::AddEvents() {
    Listen(SFSEventId::USER_VARIABLES_UPDATE, Call<&WorldRoomProcess::EventUserVariablesUpdate>(this));
    // Each newcomer makes this client repeat its part in a game of catch; other clients ignore
    // what they already know.
    Listen(WorldEventId::REMOTE_PLAYER_READY, Call<&WorldRoomProcess::RepeatCatch>(this));
    Listen(WorldEventId::SOCIAL_GAME_ACTION, Call<&WorldRoomProcess::EventSocialGameAction>(this));
    Listen(GameGateway::EVENT_RECEIVE_SOCIAL_GAME_INVITE_REPLY, Call<&WorldRoomProcess::EventRecieveSocialGameInviteReply>(this));
    Listen(GameGateway::EVENT_RECEIVE_SOCIAL_GAME_INVITE, Call<&WorldRoomProcess::RefuseInvitationsWhilePlaying>(this));
    Listen(WorldEventId::PREPARE_SWITCH_WORLD_ROOM, Call<&WorldRoomProcess::EndInvitations>(this));
    Listen(GatewayEventId::PREPARE_LOAD_GAME, Call<&WorldRoomProcess::EndInvitations>(this));
}

// The icon is not stored anywhere: it is found by its tag among the direct children of the
// player's UI. Its presence doubles as the sign that the player is looking for a partner, which
// RepeatCatch relies on.
static Ref<SceneObject> FindCatchIcon(const WorldPlayerController& p_player) {
    if (p_player.uiHandler)
        for (const auto& child : p_player.uiHandler->object().children())
            if (child->tag == BALL_TAG) return child.get();
    return nullptr;
}

// The ball in the right hand is the record of who holds a snowball, and no field points to it. The
// result is null without a loaded model, a hand or a ball.
static Ref<SnowballController> FindSnowball(const WorldPlayerController& p_player) {
    const Ref<SceneObject> hand = p_player.isModelLoaded() ? p_player.character->modelController->GetBone(HumanBone::RIGHT_HAND) : nullptr;
    return hand ? hand->GetInChildren<SnowballController>() : nullptr;
}

// ---- Players

void WorldRoomProcess::AddPlayer(const Player& p_player) {
    const Shared<ServerUser> user = p_player && p_player->userData ? p_player->userData->sfsUser : nullptr;
    if (!user) return;
    DressPlayer(*p_player);
    // All variables are passed as if they had just changed, so a player who arrived with a glove
    // or a snowball gets it now.
    EventUserVariablesUpdate(user, SFSExtensions::GetVariableNames(user->variables));
}

void WorldRoomProcess::RemovePlayer(const Player& p_player) {
    // If the player owned the ball, this also ends the game for those who shared it.
    if (p_player) UnequipBaseballEquipment(*p_player);
}

std::vector<WorldRoomProcess::Player> WorldRoomProcess::AllPlayers() const {
    // This is a copy, so adding the main player leaves the controller's own list unchanged. That
    // last entry may be null.
    std::vector<Player> players = worldController->remotePlayers();
    players.push_back(worldController->mainPlayer());
    return players;
}

void WorldRoomProcess::DressPlayer(const WorldPlayerController& p_player) {
    // PutOnOutfit does nothing while the model is not loaded, so the callback is set as well and
    // does the work once there is a model.
    p_player.character->EventModelUpdated = Call<&WorldRoomProcess::PutOnOutfit>(this);
    PutOnOutfit(*p_player.character);
}

void WorldRoomProcess::PutOnOutfit(CharacterBaseController& p_character) const {
    if (!p_character.isModelLoaded()) return;
    if (snowOutfit) p_character.modelController->AddPart(snowOutfit);
    // The glove depends on socialGame and not on the model, so a player who changes their look in
    // the middle of a game gets it back.
    const auto player = p_character.playerController.As<WorldPlayerController>();
    if (player && player->socialGame == SOCIAL_GAME::BASEBALL) p_character.modelController->AddPart(baseballEquipment);
}

void WorldRoomProcess::EventUserVariablesUpdate(const Shared<ServerUser>& p_user, const std::vector<std::string>& p_changed) {
    // The local player's own variables are skipped, because the methods that send them have
    // already changed the avatar. A remote avatar without a model is skipped too, and AddPlayer
    // reads all its variables later.
    const Player player = p_user->isItMe ? nullptr : worldController->handlerPlayer->GetRemotePlayer(p_user->name);
    if (!player || !player->isModelLoaded()) return;
    for (const std::string& name : p_changed) {
        const Value& value = p_user->variables.Find(name);
        if (name == SFSVariable::SOCIAL_GAME) {
            // The host flag is read from the current variables even if it is not among the changed
            // ones. A missing flag counts as false.
            const Value& isHost = p_user->variables.Find(SFSVariable::SOCIAL_GAME_HOST);
            // Anything but a string, such as the null sent by DoLeaveBaseball, means that the
            // player has left the game. A string other than PLAYS_CATCH changes nothing.
            if (!value.Is<std::string>()) UnequipBaseballEquipment(*player);
            else if (value.As<std::string>() == PLAYS_CATCH) EquipBaseballEquipment(*player, isHost.Is<bool>() && isHost.As<bool>());
        } else if (name == SFSVariable::SNOWBALL_COUNT && p_user->variables.Get<int>(name, 0) > 0) {
            // Repeats do no harm, as GenerateSnowBall gives nobody a second ball. A count of zero
            // is left to the throw, which takes the ball out of the hand after the swing.
            GenerateSnowBall(*player);
        }
    }
}

// ---- Actions

void WorldRoomProcess::EventSocialGameAction(const Shared<SocialGameActionDAO>& p_action) {
    const std::string& action = p_action->action;
    const Player player = worldController->handlerPlayer->GetPlayer(p_action->user);
    // An action of somebody who has no avatar here is dropped, even one that starts a ride.
    if (!player) return;
    // Picking up a snowball and leaving catch are handled for the local player alone. For the
    // others both follow from their variables: a SNOWBALL_COUNT above zero makes the ball, and a
    // cleared SOCIAL_GAME takes the equipment off.
    if (action == SocialGameActionDAO::PICKUP_SNOWBALL && player->isMe()) DoSnowBallPickUp(player);
    else if (action == SocialGameActionDAO::THROW_SNOWBALL) DoThrowSnowBall(player);
    else if (action == SocialGameActionDAO::PICKUP_BASEBALL) DoBaseballPickup(player, *p_action);
    else if (action == SocialGameActionDAO::THROW_BASEBALL) DoThrowBaseball(player, *p_action);
    else if (action == SocialGameActionDAO::HOST_BASEBALL) DoPlayBaseball(player, true);
    else if (action == SocialGameActionDAO::JOIN_BASEBALL) SetBaseBallController(player, *p_action);
    else if (action == SocialGameActionDAO::LEAVE_BASEBALL && player->isMe()) DoLeaveBaseball(player);
    else if (action == SocialGameActionDAO::SHOOTER_MODE_ENABLE) DoTakeWeapon(player);
    else if (action == SocialGameActionDAO::SHOOTER_MODE_DISABLE && player->isMe()) worldController->handlerPlayer->UnpackFood();
    else if (action == SocialGameActionDAO::FLASHDANCE && !player->isMe()) DoFlashDance(player);
    else if (action == SocialGameActionDAO::MAKE_SNOWANGEL) MakeSnowAngel(player);
    else if (action == SocialGameActionDAO::RIDE_FERRISWHEEL) StartParkRide(ferrisWheelRide, p_action->data);
    else if (action == SocialGameActionDAO::RIDE_PIRATESHIP) StartParkRide(pirateShipRide, p_action->data);
    else if (action == SocialGameActionDAO::RIDE_OCTOPUS) StartParkRide(octopusRide, p_action->data);
}

void WorldRoomProcess::AllowMovement(const Player& p_player, bool p_allow) const {
    // Delayed callers may pass a player who has gone meanwhile. Whoever passes false must pass
    // true later, or the local player stays locked.
    if (!p_player) return;
    if (p_player->input()) p_player->input()->LockControl(*this, !p_allow);
    p_player->locomotion()->StopMovement(!p_allow);
}

void WorldRoomProcess::SetGameCursor(const Shared<Texture>& p_texture) {
    if (p_texture) CursorManager::SetCursor(p_texture);
}

// ---- Both hands are needed

void WorldRoomProcess::DropSnowball(WorldPlayerController& p_player) {
    const Ref<SnowballController> ball = FindSnowball(p_player);
    // Without a snowball nothing is touched, so callers need not ask first, and the state of a
    // game of catch survives.
    if (!ball) return;
    ball->object().Destroy();
    p_player.socialGame = SOCIAL_GAME::NONE;
    p_player.hasBall = false;
    // The variable and the cursor belong to the local player; each client sends its own.
    if (!p_player.isMe()) return;
    SFSManager::handlerUser().UpdateUserVariable(SFSVariable::SNOWBALL_COUNT, 0);
    CursorManager::ClearCursor();
}

void WorldRoomProcess::DoTakeWeapon(const Player& p_player) {
    DropSnowball(*p_player);
    if (!p_player->isMe()) return;
    if (p_player->socialGame == SOCIAL_GAME::BASEBALL) SocialGameActionDAO::Perform(SocialGameActionDAO::LEAVE_BASEBALL);
    worldController->handlerPlayer->PutFoodAway();
}

// ---- Catch: beginning and ending

static void SendState(const Value& p_game, const Value& p_isHost) {
    // Both values go out in one update, because receivers look up the host flag while they handle
    // the game's name. Null for both ends the game.
    Table variables;
    variables[SFSVariable::SOCIAL_GAME] = p_game;
    variables[SFSVariable::SOCIAL_GAME_HOST] = p_isHost;
    SFSManager::handlerUser().UpdateUserVariables(variables);
}

// Equips the local player once, whether they host or join. A remote player gets only the icon
// here, since their equipment comes from their variables.
void WorldRoomProcess::DoPlayBaseball(const Player& p_player, bool p_isHost) {
    const bool isRepeated = p_player->socialGame == SOCIAL_GAME::BASEBALL;  // for somebody who has just arrived, or after a partner has left
    if (p_player->isMe() && !isRepeated) {
        EventManager::DispatchEvent(WorldEventId::CHECK_TERRAFORM_MODE_TRIGGER, VoxelTerrainEditMode::NONE);  // or a throw would dig
        if (worldController->isShooterMode) EventManager::DispatchEvent(WorldEventId::SHOOTER, false);
        worldController->handlerPlayer->PutFoodAway();
        SendState(PLAYS_CATCH, p_isHost);
        EquipBaseballEquipment(*p_player, p_isHost);
        // This has to follow the equipping, because it checks that socialGame is already BASEBALL.
        // It refuses the invitations that are waiting, and the listener refuses later ones.
        RefuseInvitationsWhilePlaying();
        EventManager::DispatchEvent(WorldEventId::SOCIAL_CATCH, true);
    }
    if (p_isHost) ShowPlayCatchIcon(p_player);
}

void WorldRoomProcess::EquipBaseballEquipment(WorldPlayerController& p_player, bool p_isHost) {
    const Ref<BaseballController> ball = p_player.baseballController;
    if (p_isHost && ball && ball->owner.Get() != &p_player)
        UnequipBaseballEquipment(p_player);  // a busy line has left out the end of their last game
    // Dropping a snowball resets socialGame to NONE, so it must happen before the next line sets
    // it.
    DropSnowball(p_player);
    p_player.socialGame = SOCIAL_GAME::BASEBALL;
    if (p_player.isModelLoaded()) p_player.character->modelController->AddPart(baseballEquipment);
    // A partner gets no ball of their own, as JoinBall shares the host's with them. A host who is
    // equipped again keeps the ball they have.
    if (p_isHost && !p_player.baseballController) GenerateBaseball(p_player);
}

void WorldRoomProcess::GenerateBaseball(WorldPlayerController& p_player) const {
    BaseballController& ball = *baseballTemplate->Instantiate().Get<BaseballController>();
    ball.GiveTo(p_player);
    // The name comes from the owner's username, so every client arrives at the same one: the user
    // kim gets kim_ball. Snowballs are named in the same way, which is why EquipBaseballEquipment
    // drops them first.
    ball.AddSyncTransform(p_player.userData->username + "_ball", p_player.isMe(), SFSSyncMode::EXTRAPOLATION);
    ball.SetOwner(&p_player);
    ball.isJoined = true;
}

void WorldRoomProcess::ShowPlayCatchIcon(const Player& p_player) const {
    constexpr float ABOVE_NAME = 0.3f;  // metres
    // Repeated announcements of the same host leave a single icon.
    if (!p_player->uiHandler || FindCatchIcon(*p_player)) return;
    SceneObject& icon = catchGameIcon->Instantiate(p_player->uiHandler->object());
    icon.SetLocalPosition(Vector3::UP * ABOVE_NAME);
    if (p_player->isMe()) icon.SetLayer(LayerHelper::LAYER_MAIN_PLAYER, SceneObject::Below::ALL);  // hidden with the avatar, as in photos
}

void WorldRoomProcess::DestroyPlayCatchIcon(const Player& p_player) {
    // The icon goes at once, because FindCatchIcon takes its presence as the answer to whether the
    // player still looks for a partner.
    if (const auto icon = FindCatchIcon(*p_player)) icon->DestroyNow();
}

// Everybody learns who has joined whom, or they would not know whose ball it is.
void WorldRoomProcess::SetBaseBallController(const Player& p_player, const SocialGameActionDAO& p_action) {
    const Player host = worldController->handlerPlayer->GetPlayer(p_action.data);
    // Nobody can join themselves, or a host whose ball does not exist here.
    if (!host || host == p_player || !host->baseballController) return;
    JoinBall(*p_player, *host);
    if (!p_player->isMe()) return;
    // JoinBall has already shared the host's ball, so false adds the glove and the state without
    // making a second ball.
    DoPlayBaseball(p_player, false);
    StatusBanner::Hide();  // another partner may have asked, too
}

// Somebody who has looked for a partner, too, gives up their own ball.
void WorldRoomProcess::JoinBall(WorldPlayerController& p_player, WorldPlayerController& p_host) const {
    // The host's icon goes even if their ball is missing, as they have found a partner either way.
    DestroyPlayCatchIcon(&p_host);
    if (!p_host.baseballController) return;
    const Ref<BaseballController> before = std::exchange(p_player.baseballController, p_host.baseballController);
    // Only a ball of their own is destroyed; one shared by somebody else stays with its owner.
    // When the same join is reported twice, both balls are equal and nothing is lost.
    if (before && before != p_host.baseballController && before->owner.Get() == &p_player) {
        DestroyPlayCatchIcon(&p_player);
        before->object().Destroy();
        p_player.hasBall = false;
        // They no longer count as host, or clients that arrive later would make a ball for them.
        if (p_player.isMe()) SendState(PLAYS_CATCH, false);
    }
    p_host.baseballController->isJoined = true;
}

void WorldRoomProcess::EventRecieveSocialGameInviteReply(const Shared<UserData>& p_user, InvitationReply p_reply, const Table&) {
    const Player me = worldController->mainPlayer();
    // Every answer except ACCEPT is treated as a refusal.
    if (p_reply != InvitationReply::ACCEPT) return void(Audio::Play("game_ui_inviterejected"));
    const Player partner = worldController->handlerPlayer->GetRemotePlayer(p_user->username);
    if (!partner || !me) return;
    // The partner joins at once on the host's client. Their own join action may follow and then
    // finds the ball already shared.
    JoinBall(*partner, *me);
    Audio::Play("dari_soccer_playeradded");
}

// Tells a player who has just arrived what our variables do not: that we look for a partner, whose ball we share, and that we hold it.
void WorldRoomProcess::RepeatCatch() const {
    const Player me = worldController->mainPlayer();
    if (!me || !me->baseballController) return;
    const Player host = me->baseballController->owner;
    // The order matters to the receiver: a pickup is ignored for somebody who is not yet known to
    // play, so hosting and joining are reported before it.
    if (FindCatchIcon(*me)) SocialGameActionDAO::Perform(SocialGameActionDAO::HOST_BASEBALL);
    if (host && host != me) SocialGameActionDAO::Perform(SocialGameActionDAO::JOIN_BASEBALL, host->userData->username);
    if (me->hasBall) SocialGameActionDAO::Perform(SocialGameActionDAO::PICKUP_BASEBALL, me->userData->username);
}

// During a game of catch, invitations to other social games are refused.
void WorldRoomProcess::RefuseInvitationsWhilePlaying() {
    const Player me = worldController->mainPlayer();
    if (me && me->socialGame == SOCIAL_GAME::BASEBALL) Invitations::RefuseQueued(true);
}

void WorldRoomProcess::EndInvitations() {
    Invitations::Clear();
    Invitations::RefuseQueued(true);
}

void WorldRoomProcess::DoLeaveBaseball(const Player& p_player) {
    Invitations::Clear();
    // The nulls tell the other clients to take this player's equipment off, which they do in
    // EventUserVariablesUpdate.
    SendState(nullptr, nullptr);
    CursorManager::ClearCursor();
    UnequipBaseballEquipment(*p_player);
    worldController->handlerPlayer->UnpackFood();
    EventManager::DispatchEvent(WorldEventId::SOCIAL_CATCH, false);
}

// On a busy line, the news that somebody has joined may come before their equipment, or without it.
static bool IsPlayingCatch(const WorldPlayerController& p_player) {
    return p_player.socialGame == SOCIAL_GAME::BASEBALL || p_player.baseballController;
}

// The ball goes with its owner, which ends the game for all.
void WorldRoomProcess::UnequipBaseballEquipment(WorldPlayerController& p_player) {
    // Without this check, a cleared game variable would also reset socialGame and hasBall of
    // somebody who holds a snowball.
    if (!IsPlayingCatch(p_player)) return;
    // The player's link to the ball is cut before anything else, so a call that comes back here
    // for the same game finds nothing left to end.
    const Ref<BaseballController> ball = std::exchange(p_player.baseballController, nullptr);
    p_player.socialGame = SOCIAL_GAME::NONE;
    p_player.hasBall = false;
    if (p_player.isModelLoaded()) p_player.character->modelController->RemovePart(baseballEquipment);
    DestroyPlayCatchIcon(&p_player);
    if (!ball) return;
    const Player owner = ball->owner;
    // When a partner leaves, the ball survives. It is destroyed below if the owner leaves or no
    // longer exists.
    if (owner && owner.Get() != &p_player) return OnPartnerLeft(p_player, *ball, *owner);
    const Player me = worldController ? worldController->mainPlayer() : nullptr;
    // This is worked out before the ball is destroyed, while the two references can still be
    // compared.
    const bool endsMyGame = me && me.Get() != &p_player && me->baseballController == ball;
    ball->object().Destroy();
    // Calls this method again for the local player. It goes no deeper, since the owner's link is
    // already cut and OnPartnerLeft then returns at once.
    if (endsMyGame) DoLeaveBaseball(me);
}

// ---- Catch: the ball

// The ball returns to its owner's hand when the partner has held or thrown it, and when nobody else is left.
void WorldRoomProcess::OnPartnerLeft(const WorldPlayerController& p_partner, BaseballController& p_ball, WorldPlayerController& p_owner) {
    if (p_owner.baseballController.Get() != &p_ball) return;  // the owner has left first
    // Suppose the owner A plays with B and C. If B leaves while C has the ball, it stays with C.
    // If B had it, it returns to A and the game goes on. If B was the only partner, it returns to
    // A in either case and A looks for another one.
    const bool wasTheirs = p_ball.lastPlayerTouch.Get() == &p_partner;
    if (wasTheirs) p_ball.lastPlayerTouch = &p_owner;
    if (wasTheirs || p_ball.settledTouch.Get() == &p_partner) p_ball.settledTouch = nullptr;
    const bool hasPartner = bool(p_ball.FindPartner({}));
    if (wasTheirs || !hasPartner) p_ball.GiveTo(p_owner);
    // The owner's client alone makes the announcement, or every client would repeat it.
    if (!p_owner.isMe() || hasPartner) return;
    SocialGameActionDAO::Perform(SocialGameActionDAO::HOST_BASEBALL);                                // looks for another partner
    SocialGameActionDAO::Perform(SocialGameActionDAO::PICKUP_BASEBALL, p_owner.userData->username);  // others may have seen it thrown since
}

// A client that has entered after the partners does not know whose ball they share, and takes the nearest one.
Ref<BaseballController> WorldRoomProcess::FindBall(const WorldPlayerController& p_player) const {
    if (p_player.baseballController) return p_player.baseballController;
    const std::vector<Player> players = AllPlayers();
    Ref<BaseballController> nearest;
    const auto distance = [&](const BaseballController& p_ball) { return Distance(p_ball.object().position(), p_player.object().position()); };
    // With balls at 5, 3 and 8 metres the one at 3 is taken; at equal distances the first in the
    // list stays. Without any ball the result is null.
    for (const WorldPlayerController& player : LiveList(players))
        if (const auto& ball = player.baseballController; ball && (!nearest || distance(*ball) < distance(*nearest))) nearest = ball;
    return nearest;
}

void WorldRoomProcess::DoBaseballPickup(const Player& p_player, const SocialGameActionDAO& p_action) {
    const Ref<BaseballController> ball = FindBall(*p_player);
    // A prediction is the local player's own action, carried out before it is confirmed, so it
    // skips Settle. Anything else must be accepted by Settle, which is asked only when there is a
    // ball and the player is in the game.
    if (!ball || !IsPlayingCatch(*p_player) || !(p_action.isPrediction || ball->Settle(*p_player, p_action.data))) return;
    const bool isConfirmation = p_player->isMe() && !p_action.isPrediction;  // they may have thrown it on already
    const bool isRepeated = p_player->hasBall;                               // for somebody who has just arrived
    // If the ball's last touch is already this player's, the catch has been shown, and doing it
    // again would repeat the sound and the pause. Otherwise even a confirmation carries out the
    // catch in full.
    if (ball->lastPlayerTouch == p_player && (isConfirmation || isRepeated)) return;
    if (p_player->isModelLoaded()) p_player->character->modelController->BallCatch();
    ball->GiveTo(*p_player);
    ball->SetToLeftHand(*p_player);
    Audio::Play("game_catchball", &p_player->object());
    // Remote avatars are just stopped; the lock, the cursor and the timer are for the local
    // player.
    if (!p_player->isMe()) return p_player->locomotion()->StopMovement(true);
    AllowMovement(p_player, false);
    SetGameCursor(baseballTargetTexture);
    CallLater(SECONDS_TO_RECOVER, {this, [this, p_player] { AllowMovement(p_player, true); }});
}

void WorldRoomProcess::DoThrowBaseball(const Player& p_player, const SocialGameActionDAO& p_action) {
    const Ref<BaseballController> ball = FindBall(*p_player);
    if (!ball || !IsPlayingCatch(*p_player)) return;
    // The local player's confirmation is passed to Settle, too, but ends here, because the
    // prediction has already started the throw. Settle therefore stands before the isMe test.
    if (!p_action.isPrediction && (!ball->Settle(*p_player, p_player->userData->username) || p_player->isMe())) return;
    // Puts the ball with the thrower first, in case this client has missed their catch.
    ball->GiveTo(*p_player);
    ball->receiver = worldController->handlerPlayer->GetPlayer(p_action.data);
    // Cleared now and not at the release, because ThrowBaseball takes a set hasBall after the
    // swing to mean that the ball has been caught again.
    p_player->hasBall = false;
    if (p_player->isModelLoaded()) p_player->character->modelController->BallThrow();
    if (p_player->isMe()) {
        CursorManager::ClearCursor();
        Audio::Play("game_throw");
    }
    StartRoutine(ThrowBaseball(p_player, ball));
}

Routine WorldRoomProcess::ThrowBaseball(Player p_player, Ref<BaseballController> p_ball) {
    co_await Seconds(SECONDS_TO_SWING);
    // During the swing the player or the ball may have gone, somebody else may have touched it, or
    // it may be back in the hand. In each case this throw is void.
    if (!p_player || !p_ball || p_ball->lastPlayerTouch != p_player || p_player->hasBall) co_return;
    p_ball->LeaveHand(*p_player);
    Audio::Play("game_throw", &p_player->object());
    // The thrower's client launches the ball; the others just release it from the hand.
    if (p_player->isMe()) p_ball->LaunchProjectile();
}

// ---- Snow

void WorldRoomProcess::DoSnowBallPickUp(const Player& p_player) const {
    // This holds for a baseball as well, so nobody picks up snow with a ball in hand.
    if (p_player->hasBall) return;
    worldController->handlerPlayer->PutFoodAway();
    // The variable makes the ball appear for the others. The local one is made directly on the
    // next line, since EventUserVariablesUpdate skips the local player.
    SFSManager::handlerUser().UpdateUserVariable(SFSVariable::SNOWBALL_COUNT, 1);
    GenerateSnowBall(*p_player);
    SetGameCursor(snowballTargetTexture);
    Audio::Play("game_pickupsnowball");
}

// Blocked players have none here, so nobody sees or hears what they throw.
void WorldRoomProcess::GenerateSnowBall(WorldPlayerController& p_player) const {
    if (!snowballTemplate || !p_player.isModelLoaded() || FindSnowball(p_player) || BuddyManager::IsBlocked(p_player.userData->username)) return;
    SnowballController& ball = *snowballTemplate->Instantiate().Get<SnowballController>();
    ball.PutIntoHand(p_player, HumanBone::RIGHT_HAND, BaseballController::rightHandPosition);
    ball.AddSyncTransform(p_player.userData->username + "_ball", p_player.isMe(), SFSSyncMode::EXTRAPOLATION);
    ball.SetOwner(&p_player);
    p_player.socialGame = SOCIAL_GAME::SNOWBALL;
    p_player.hasBall = true;
}

void WorldRoomProcess::DoThrowSnowBall(const Player& p_player) {
    if (p_player->isModelLoaded()) p_player->character->modelController->Throw();
    p_player->locomotion()->StopMovement(true);
    if (p_player->isMe()) {
        // The count drops before the swing ends, so somebody who arrives now does not see a ball
        // that is about to fly.
        SFSManager::handlerUser().UpdateUserVariable(SFSVariable::SNOWBALL_COUNT, 0);
        AllowMovement(p_player, false);
        CursorManager::ClearCursor();
    }
    StartRoutine(ThrowSnowBall(p_player));
}

Routine WorldRoomProcess::ThrowSnowBall(Player p_player) {
    co_await Seconds(SECONDS_TO_SWING);
    if (!p_player) co_return;
    // There may be no ball, for instance for a blocked player or one who has dropped it for a
    // weapon. The routine still goes on, because the local player must be unlocked.
    const Ref<SnowballController> ball = FindSnowball(*p_player);
    if (ball) {
        ball->LeaveHand(*p_player);
        p_player->socialGame = SOCIAL_GAME::NONE;
        p_player->hasBall = false;
        Audio::Play("game_throw", &p_player->object());
    }
    if (!p_player->isMe()) {  // they may hold the next one already
        // If the count rose again at 0.5 seconds, the old ball was still in the hand and no new
        // one was made. After its release at 0.8 seconds the variable is read again, and the next
        // ball appears.
        if (const auto user = p_player->userData->sfsUser) EventUserVariablesUpdate(user, {SFSVariable::SNOWBALL_COUNT});
        co_return;
    }
    if (ball) {
        worldController->handlerPlayer->UnpackFood();
        ball->LaunchProjectile();
        // With a ball the player is locked for 0.8 + 1 = 1.8 seconds, without one for 0.8.
        co_await Seconds(SECONDS_TO_RECOVER);
    }
    AllowMovement(p_player, true);
}

void WorldRoomProcess::MakeSnowAngel(const Player& p_player) {
    if (p_player->isModelLoaded()) p_player->character->modelController->SnowAngel();
    p_player->locomotion()->StopMovement(true);
    AllowMovement(p_player, true);
    // Each client moves only its own player's pet, as KeepPetAside uses the current player's.
    if (p_player->isMe()) StartRoutine(KeepPetAside(p_player));
}

// The player's pet stands behind them, where they are about to lie.
Routine WorldRoomProcess::KeepPetAside(Player p_player) {
    constexpr float AWAY = 1.4f, SECONDS_IN_SNOW = 4.4f;  // the distance in metres
    const Ref<PetController> pet = PetManager::currentPlayerPet;
    if (!pet) co_return;
    const Vector3 aside = p_player->object().right() * AWAY;
    // The right side is tried first, then the left. If neither will do, the pet stays where it is.
    if (!pet->petAI->WaitBeside(aside) && !pet->petAI->WaitBeside(-aside)) co_return;
    co_await Seconds(SECONDS_IN_SNOW);
    // The pet may have gone during the wait.
    if (pet) pet->petAI->ReturnToOwner();
}

// ---- Dances and rides

// Floors that overlap lie a little above each other, or they would flicker.
void WorldRoomProcess::DoFlashDance(const Player& p_player) {
    constexpr float STEP = 0.004f;  // metres
    constexpr int LEVELS = 8;
    DbLog::Log("Flash Dance DoFlashDance");
    const bool isDancing = !p_player->isInLockPosition() && !p_player->isInsideCockpit() && !p_player->locomotion()->isInWater;
    if (!danceFloorTemplate || !isDancing) return;
    const Vector3 place = p_player->object().position();
    // The line runs from one metre above the player to one metre below. A hit only tilts the floor
    // to the slope; its place stays the player's own, and without a hit it lies level.
    const Hit ground = Physics::CastLine(place + Vector3::UP, place - Vector3::UP, p_player->locomotion()->groundLayer, Triggers::IGNORE);
    // The heights repeat after eight floors: the first lies at 0, the second at 0.004, the eighth
    // at 0.028 metres, and the ninth at 0 again.
    const float level = STEP * float(danceFloors++ % LEVELS);
    danceFloorTemplate->Instantiate(place + Vector3::UP * level, ground ? Quaternion::Between(Vector3::UP, ground.normal) : Quaternion());
}

void WorldRoomProcess::StartParkRide(const Ref<ParkRideController>& p_ride, const std::string& p_since) {
    // A realm need not have every ride.
    if (!p_ride) return;
    if (p_ride->parkRideType == ParkRideController::Ride::PIRATESHIP) DbLog::Log("PIRATE");
    // An empty text starts the count at 0, while a text such as 12.5 starts it at that number.
    p_ride->Count(p_since.empty() ? 0 : FromText<float>(p_since));
}

}  // namespace game
