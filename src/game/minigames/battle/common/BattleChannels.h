#pragma once

#include "game/combat/Fighter.h"
#include "game/combat/agents/AISyncChannels.h"
#include "game/minigames/framework/MinigameSyncAction.h"
#include "game/net/sync/BaseDAO.h"

// The messages between the players of a battle. The host decides on hits, deaths and pickups; each client sends the actions of its own player.
//
// There are four channels: BattleSyncGameAction ("act"), BattleSyncGameItem ("itm") and, one for each player, BattleSyncPlayerHealth ("hl") and
// BattleSyncPlayerScore ("sc"). The tanks have the first two of their own, in BattleTankChannels.h.

namespace game::battle {

// The part of an action record that all six games share. Players are identified by their login name, and enemies by their id.
struct BattleAction {
    std::string hitUser;  // the victim of a hit or a death
    std::string target;   // who caused the hit or death; for other actions a value: "True", or the id of a weapon
    float playTime = 0;   // seconds, at a death
    float damage = 0;

    bool isOn() const { return target == "True"; }
    void Validate() const;
};

// "hit|0|bob|ann|7.5"
struct GameActionDAO : BaseDAO<GameActionDAO>, BattleAction {
    auto Fields() { return std::tie(action, playTime, hitUser, target, damage); }
};

// The room-wide action channel of a match.
template <class Action> class BattleSyncAction : public MinigameSyncAction<Action> {
    EXPOSE(BattleSyncAction, MinigameSyncAction<Action>)
public:
    static constexpr const char *ACTION_AIM = "aim", *ACTION_CROUCH = "crouch", *ACTION_HIT = "hit", *ACTION_DIE = "die",
                                *ACTION_CHANGE_WEAPON = "changeWeapon", *ACTION_RELOAD = "reload";

    void SendHit(const std::string& p_victim, const std::string& p_shooter, float p_damage) { Send(ACTION_HIT, p_shooter, p_victim, p_damage); }
    void SendDie(const std::string& p_victim, const std::string& p_killer, float p_playTime) { Send(ACTION_DIE, p_killer, p_victim, 0, p_playTime); }

protected:
    void Send(std::string_view p_action, const std::string& p_target, const std::string& p_hitUser = "", float p_damage = 0, float p_playTime = 0) {
        const Shared<Action> record = this->NewAction(p_action);
        record->target = p_target;
        record->hitUser = p_hitUser;
        record->damage = p_damage;
        record->playTime = p_playTime;
        this->SendAction(*record);
    }

    // Accepts hits from players other than the host only if they are the shooter or the victim.
    void CheckReceived(const ServerUser& p_sender, const Action& p_action) const override {
        MinigameSyncAction<Action>::CheckReceived(p_sender, p_action);
        const bool isTheirs = p_action.target == p_sender.name || p_action.hitUser == p_sender.name;
        if (p_action.action == ACTION_HIT && !isTheirs && !this->controller->gatewayHandler->IsHost(p_sender))
            throw DataError(Text(p_sender.name, " may not report the hits of ", p_action.target));
    }
};

// The action channel of the arena and the four hunts.
class BattleSyncGameAction : public BattleSyncAction<GameActionDAO> {
    EXPOSE(BattleSyncGameAction, BattleSyncAction)
public:
    static constexpr const char* ACTION_COLLECTED_EGG = "eggCollected";

    void SendAim(bool p_isAiming) { Send(ACTION_AIM, p_isAiming ? "True" : "False"); }
    void SendCrouch(bool p_isCrouching) { Send(ACTION_CROUCH, p_isCrouching ? "True" : "False"); }
    void SendWeaponChange(const std::string& p_weaponId) { Send(ACTION_CHANGE_WEAPON, p_weaponId); }
    void SendReload() { Send(ACTION_RELOAD, ""); }
    void SendEggCollect(bool p_hasAll) { Send(ACTION_COLLECTED_EGG, p_hasAll ? "True" : "False"); }  // also for an egg from an earlier visit
};

// ---- Pickups

struct ItemAction {
    int position = 0;  // of the pickup, in the level's list of locations
    int item = 0;      // its template, in the level's list
};

// "spawn|3|1"
struct ItemActionDAO : BaseDAO<ItemActionDAO>, ItemAction {
    auto Fields() { return std::tie(action, position, item); }
};

// The part of an item channel that a level's pickups use, in all games.
class ItemChannel {
public:
    static constexpr const char *ACTION_SPAWN = "spawn", *ACTION_COLLECT = "defend";

    virtual ~ItemChannel() = default;
    virtual void SpawnItem(int p_position, int p_item) = 0;
    virtual void CollectItem(int p_position) = 0;
    virtual void MapItems(Callback<void(const ItemAction&)> p_onSpawn, Callback<void(const std::string& p_user, const ItemAction&)> p_onCollect) = 0;
};

template <class Action> class BattleSyncItem : public MinigameSyncAction<Action>, public ItemChannel {
    EXPOSE(BattleSyncItem, MinigameSyncAction<Action>)
public:
    BattleSyncItem() { this->dataHead = "itm"; }

    void SpawnItem(int p_position, int p_item) override { Send(ACTION_SPAWN, p_position, p_item); }
    void CollectItem(int p_position) override { Send(ACTION_COLLECT, p_position, p_position); }

    void MapItems(Callback<void(const ItemAction&)> p_onSpawn, Callback<void(const std::string&, const ItemAction&)> p_onCollect) override {
        this->MapActionProcess(ACTION_SPAWN, {this, [p_onSpawn](Action& p_action) { p_onSpawn(p_action); }}, ActionSender::HOST);
        this->MapActionProcess(ACTION_COLLECT, {this, [p_onCollect](Action& p_action) { p_onCollect(p_action.user, p_action); }},
                               ActionSender::PLAYER, ActionOrder::SERVER);
    }

private:
    void Send(std::string_view p_action, int p_position, int p_item) {
        const Shared<Action> record = this->NewAction(p_action);
        record->position = p_position;
        record->item = p_item;
        this->SendAction(*record);
    }
};

class BattleSyncGameItem : public BattleSyncItem<ItemActionDAO> {
    EXPOSE(BattleSyncGameItem, BattleSyncItem)
};

// ---- What the host says about a player

template <class Channel> class BattleSyncPlayer : public HostOnly<SFSSyncData> {
    EXPOSE(BattleSyncPlayer, HostOnly)
public:
    static Ref<Channel> Sync(Fighter& p_player, GameGatewayHandler& p_gateway) {
        const PlayerDataController& player = p_player.player();
        const auto channel = SFSSyncData::Sync<Channel>(&player.object(), player.userData->username, true, true, SFSSyncMode::NONE);
        channel->playerController = &p_player;
        channel->gatewayHandler = &p_gateway;
        channel->LoadCurrentData();
        return channel;
    }

    Ref<Fighter> playerController;
    Ref<GameGatewayHandler> gatewayHandler;
};

// One player's health, as decimal text. The host sends it whenever it has changed, and a new host goes on with the last value.
class BattleSyncPlayerHealth : public BattleSyncPlayer<BattleSyncPlayerHealth> {
    EXPOSE(BattleSyncPlayerHealth, BattleSyncPlayer)
public:
    BattleSyncPlayerHealth() { dataHead = "hl"; }

    float lastHealth = 0;

    void LoadCurrentData() override;
    void ReceivedSyncText(const Shared<ServerUser>& p_sender, std::string_view p_text) override;
    void OnLateFrame() override;

protected:
    void UpdateDataToSync() override { data = ToText(lastHealth); }
};

// One player's score, kills and deaths: "350|1|0". All clients count along as the host reports hits and deaths. But each hears at another moment that
// somebody has left, or who is the host now, and then they count different hits. So the host's count holds: it sends each change, and a new host
// sends all scores once.
class BattleSyncPlayerScore : public BattleSyncPlayer<BattleSyncPlayerScore> {
    EXPOSE(BattleSyncPlayerScore, BattleSyncPlayer)
public:
    BattleSyncPlayerScore() { dataHead = "sc"; }

    void ReceivedSyncText(const Shared<ServerUser>& p_sender, std::string_view p_text) override;
    void OnLateFrame() override;

protected:
    void UpdateDataToSync() override { data = CurrentScore(); }

private:
    std::string CurrentScore() const;
};

}  // namespace game::battle
