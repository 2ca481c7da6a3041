#pragma once

#include <string>
#include <vector>

#include "engine/data/Table.h"
#include "engine/object/Shared.h"
#include "game/Engine.h"
#include "game/core/EventId.h"

namespace game {

// A period in which the server grants more experience. In wire format: "e" the factor, "st" and "et" the start and end, "ds" the header.
class BoostExpData : public Record {
public:
    std::string id;  // the id of the timed event; empty for the player's own boosts
    double expMultiplier = 0;
    double timeStart = 0, timeEnd = 0;  // in game time
    std::string header;

    void Load(const Table& p_boost);
    bool IsStarted() const;
    bool IsEnd() const;
};

// Converts experience to levels, and knows the current boost of experience. The server computes both; the client only displays them.
class ProgressionManager {
public:
    static constexpr EventId<Shared<BoostExpData>> EVENT_UPDATE_BOOST_EXP{"Progression.EVENT_UPDATE_BOOST_EXP"};

    static void Initialise();
    static void Clear();  // called when another player logs in

    // ---- Levels, starting at 1
    static void LoadData(const Table& p_levels);  // "e": the experience at the end of each level, from level 0 on
    static int GetLevelFromExp(double p_exp);
    static double GetExpLevelStart(int p_level) { return EndOf(p_level - 1); }
    static double GetExpLevelEnd(int p_level) { return EndOf(p_level); }
    static double GetLevelProgress(int p_level, double p_exp);  // from 0 to 1
    static std::string GetLevelBackground(int p_level);         // the sprite behind the number

    // ---- Boosts. Only the highest running boost counts.
    static const Shared<BoostExpData>& boostExpData() { return current; }  // null without a boost
    static void ReloadBoostExp(bool p_throwEvent);                         // called as time passes
    static void AddBoostExp(const Table& p_boost);
    static void AddBoostExp(const std::string& p_id, double p_multiplier, double p_timeStart, double p_timeEnd, const std::string& p_header);
    static void AddBoostExp(const Shared<BoostExpData>& p_boost);
    static void RemoveBoostExp(const std::string& p_id, float p_errorTime);  // unless it ends within p_errorTime anyway
    static void OnPlayerReceiveBoostXP(const Table& p_reply, const std::string& p_error);

private:
    static double EndOf(int p_level);

    static std::vector<double> levelExps;
    static inline std::vector<Shared<BoostExpData>> listBoostData;  // highest first; of equal ones, the older first
    static inline Shared<BoostExpData> current;
    static inline bool isInited = false;
};

}  // namespace game
