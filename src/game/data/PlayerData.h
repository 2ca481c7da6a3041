#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/data/PlayerTrackData.h"
#include "game/data/UserData.h"
#include "game/data/WorldDAO.h"

namespace game {

// The local player's possessions and progress, as the server reports them. Each change raises one of PlayerManager's events.
class PlayerData : public UserData {
public:
    PlayerData() {
        isMe = true;
        level = 1;
    }

    bool isParentLinked = false;
    std::string linkCode;    // what the parent needs to ask the host for help
    std::string inviteCode;  // entered at the registration
    double exp = 0;
    int coins = 0;
    std::int64_t blockCounter = 0;  // makes the ids of placed objects unique
    std::int64_t loginCount = 1;
    float oxygen = 0, maxOxygen = 12;
    float health = 100, maxHealth = 100;
    double nextDailyReward = 0;  // when the next daily reward can be requested
    std::vector<Shared<WorldDAO>> listWorlds;
    PlayerTrackData trackData;

    bool isModerator() const override { return sfsUser && (sfsUser->isModerator || sfsUser->isAdministrator); }
    double levelProgress() const;  // from 0 to 1

    void LoadPlayerData(const Table& p_reply);  // the answer to "player.getData"
    void ReloadCoin(int p_coins);               // raises the event if the amount has changed
    void ForceReloadCoin(int p_coins);
    void ReloadExp(double p_exp);
    void ReloadLevel(int p_level);
    void ReloadHealth(float p_health);
    void UpdateAvatarName(const std::string& p_name);
    void SetAvatarData(const Shared<AvatarData>& p_avatar) override;
    void SetShipData(const Shared<ShipData>& p_ship) override;

    // ---- The player's realms
    Shared<WorldDAO> GetFirstWorld() const { return listWorlds.empty() ? nullptr : listWorlds.front(); }
    bool RemoveWorld(const std::string& p_id);
    bool ResetWorld(const std::string& p_id);  // deletes the local files of the player's own realm; the realm stays
    void OnCreateWorld(const Table& p_reply, const std::string& p_error);

    // ---- Things that happen only once
    bool CheckCompletedEvent(const std::string& p_id) const { return trackData.HasEvent(p_id, 1); }
    void AddCompletedEvent(const std::string& p_id) { trackData.AddEvent(p_id, 1); }

    // ---- What others see of the player
    Table::Entry NameToUserVariable() const;
    Table::Entry LevelToUserVariable() const;
    Table::Entry UserTypeToUserVariable() const;
    Table BasicInfoToUserVariables(Table p_variables = {}) const;  // p_variables with the level and the name
    Table DefaultInfoToUserVariables() const;                      // level, name, avatar and ship

private:
    void AddWorld(const Table& p_world);
};

}  // namespace game
