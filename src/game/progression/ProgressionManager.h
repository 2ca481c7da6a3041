#pragma once

#include <string>
#include <vector>

#include "engine/data/Table.h"
#include "engine/object/Shared.h"
#include "game/Engine.h"

namespace game {

// For some time the server grants more experience. From there it comes as "e" the factor, "st" and "et" its time, "ds" the header.
class BoostExpData : public Record {
public:
    std::string id;  // of the timed event that brings it; the player's own boosts have none
    double expMultiplier = 0;
    float timeStart = 0, timeEnd = 0;  // on the clock of the game
    std::string header;

    void Load(const Table& p_boost);
    bool IsStarted() const;
    bool IsEnd() const;
};

// Which level some experience makes, and what makes experience grow faster just now. The server counts both; here they are shown.
class ProgressionManager {
public:
    static constexpr const char* EVENT_UPDATE_BOOST_EXP = "Progression.EVENT_UPDATE_BOOST_EXP";

    static void Initialise();
    static void Clear();  // another player is here

    // ---- Levels, the first of which is 1
    static void LoadData(const Table& p_levels);  // "e", where each level ends, from level 0 on
    static int GetLevelFromExp(double p_exp);
    static double GetExpLevelStart(int p_level) { return EndOf(p_level - 1); }
    static double GetExpLevelEnd(int p_level) { return EndOf(p_level); }
    static double GetLevelProgress(int p_level, double p_exp);  // from 0 to 1
    static std::string GetLevelBackground(int p_level);         // the sprite behind the number

    // ---- Boosts. The highest one that runs is the one that counts.
    static const Shared<BoostExpData>& boostExpData() { return current; }  // none when nothing is boosted
    static void ReloadBoostExp(bool p_throwEvent);                         // time has passed
    static void AddBoostExp(const Table& p_boost);
    static void AddBoostExp(const std::string& p_id, double p_multiplier, float p_timeStart, float p_timeEnd, const std::string& p_header);
    static void AddBoostExp(const Shared<BoostExpData>& p_boost);
    static void RemoveBoostExp(const std::string& p_id, float p_errorTime);  // unless it ends within that time anyway
    static void OnPlayerReceiveBoostXP(const Table& p_reply, const std::string& p_error);

private:
    static double EndOf(int p_level);

    static std::vector<double> levelExps;
    static inline std::vector<Shared<BoostExpData>> listBoostData;  // the highest first; the older one of equals
    static inline Shared<BoostExpData> current;
    static inline bool isInited = false;
};

}  // namespace game
