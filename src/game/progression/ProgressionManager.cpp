/*
 * Turns experience into levels by searching a sorted table of level ends, and picks the boost in
 * force from a sorted list. Each change to the boosts ends in ReloadBoostExp, which drops expired
 * ones, selects the current one and dispatches an event if it differs. Since boosts also start and
 * end by themselves, that method has to be called as time passes too.
 */
#include "game/progression/ProgressionManager.h"

#include <algorithm>
#include <utility>

#include "engine/object/Clock.h"
#include "game/core/DbLog.h"
#include "game/core/EventManager.h"
#include "game/core/GameConfig.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"

namespace game {

void ProgressionManager::Initialise() {
    if (std::exchange(isInited, true)) return;
    DbLog::Log("===== INITIALISE ProgressionManager =====");
}

// Clears the player's boosts. Those of timed events, which have an id, are kept.
void ProgressionManager::Clear() {
    std::erase_if(listBoostData, [](const auto& p_boost) { return p_boost->id.empty(); });
    ReloadBoostExp(true);
}

// ---- Levels

std::vector<double> ProgressionManager::levelExps(GameConfig::LEVEL_ENDS.begin(), GameConfig::LEVEL_ENDS.end());

void ProgressionManager::LoadData(const Table& p_levels) {
    // An empty or absent list keeps the present table, because EndOf needs at least one entry. The
    // values must ascend for the search in GetLevelFromExp.
    if (auto ends = p_levels.Get(Key::EXP, std::vector<double>()); !ends.empty()) levelExps = std::move(ends);
}

double ProgressionManager::EndOf(int p_level) {
    // Levels outside the table get its first or last entry.
    return levelExps[static_cast<std::size_t>(std::clamp(p_level, 0, static_cast<int>(levelExps.size()) - 1))];
}

// Counts the ends that are not above p_exp. With ends 0, 100 and 250, 99 gives level 1 and exactly
// 100 gives level 2.
int ProgressionManager::GetLevelFromExp(double p_exp) { return static_cast<int>(std::ranges::upper_bound(levelExps, p_exp) - levelExps.begin()); }

double ProgressionManager::GetLevelProgress(int p_level, double p_exp) {
    const double start = GetExpLevelStart(p_level), end = GetExpLevelEnd(p_level);
    // With the same ends, 175 at level 2 gives 75 / 150 = 0.5. Beyond the table start and end are
    // equal, which counts as complete and avoids dividing by zero.
    return end > start ? (p_exp - start) / (end - start) : 1;
}

std::string ProgressionManager::GetLevelBackground(int p_level) {
    // Integer division finds the first level of each group of ten: 10 gives 1-10, 11 gives 11-20,
    // and all from 300 on give 291-300.
    const int first = (std::clamp(p_level, 1, 300) - 1) / 10 * 10 + 1;
    return Text("Badge ", first, "-", first + 9);
}

// ---- Boosts

void BoostExpData::Load(const Table& p_boost) {
    expMultiplier = p_boost.Get<double>(Key::EXP);
    timeStart = SFSManager::ToLocalTime(p_boost.Get<std::int64_t>(Key::START_TIMER));
    timeEnd = SFSManager::ToLocalTime(p_boost.Get<std::int64_t>(Key::END_TIMER));
    header = p_boost.Get<std::string>(Key::DESCRIPTION);
}
bool BoostExpData::IsStarted() const { return timeStart <= Clock::realTime(); }
bool BoostExpData::IsEnd() const { return timeEnd <= Clock::realTime(); }

void ProgressionManager::ReloadBoostExp(bool p_throwEvent) {
    std::erase_if(listBoostData, [](const auto& p_boost) { return p_boost->IsEnd(); });
    // The list is sorted by multiplier, so the first boost that has started is the highest one
    // running. A higher one that starts later takes over at a later reload.
    const auto running = std::ranges::find_if(listBoostData, [](const auto& p_boost) { return p_boost->IsStarted(); });
    const Shared<BoostExpData> previous = std::exchange(current, running == listBoostData.end() ? nullptr : *running);
    // The event carries null when the last boost has ended.
    if (p_throwEvent && current != previous) EventManager::DispatchEvent(EVENT_UPDATE_BOOST_EXP, current);
}

void ProgressionManager::AddBoostExp(const Table& p_boost) {
    const auto boost = std::make_shared<BoostExpData>();
    boost->Load(p_boost);
    AddBoostExp(Shared<BoostExpData>(boost));
}

void ProgressionManager::AddBoostExp(const std::string& p_id, double p_multiplier, double p_timeStart, double p_timeEnd,
                                     const std::string& p_header) {
    const auto boost = std::make_shared<BoostExpData>();
    boost->id = p_id;
    boost->expMultiplier = p_multiplier;
    boost->timeStart = p_timeStart;
    boost->timeEnd = p_timeEnd;
    boost->header = p_header;
    AddBoostExp(Shared<BoostExpData>(boost));
}

void ProgressionManager::AddBoostExp(const Shared<BoostExpData>& p_boost) {
    if (!p_boost || p_boost->IsEnd()) return;
    // Inserting before the first lower multiplier keeps the order: 2 added to 3, 2, 1 goes behind
    // the older 2.
    const auto lower = std::ranges::find_if(listBoostData, [&](const auto& p_listed) { return p_listed->expMultiplier < p_boost->expMultiplier; });
    listBoostData.insert(lower, p_boost);
    ReloadBoostExp(true);
}

void ProgressionManager::RemoveBoostExp(const std::string& p_id, float p_errorTime) {
    const auto found = std::ranges::find_if(listBoostData, [&](const auto& p_boost) { return p_boost->id == p_id; });
    // An empty id would match one of the player's own boosts, so it removes nothing.
    if (p_id.empty() || found == listBoostData.end()) return;
    // With p_errorTime 5 and an end at 100, a boost is left to expire by itself once the time is
    // past 95.
    if (p_errorTime > 0 && (*found)->timeEnd - p_errorTime < Clock::realTime()) return;
    listBoostData.erase(found);
    ReloadBoostExp(true);
}

void ProgressionManager::OnPlayerReceiveBoostXP(const Table& p_reply, const std::string& p_error) {
    if (p_error.empty() && p_reply.Has(Key::BOOST)) AddBoostExp(p_reply.Get<Table>(Key::BOOST));
}

}  // namespace game
