/*
 * Keeps the stats of pets and the incubation of eggs in the data of a profile's unique items.
 * Constructing a Pet finds its item and its PetVO record and brings the stats forward to the
 * current time, so the methods called afterwards start from up-to-date values. They change the
 * item through a reference into the profile, so a Pet must not be used after a unique item has
 * been added or removed. Nothing here stores the profile; the caller has to call Write.
 */
#include "server/Pets.h"

#include <algorithm>
#include <map>
#include <utility>

#include "engine/maths/Random.h"
#include "game/pets/PetStats.h"
#include "server/Command.h"
#include "server/Goods.h"
#include "server/JsonFiles.h"
#include "server/Keys.h"

namespace server {

static std::map<std::string, Table, std::less<>> ReadPetRecords() {
    std::map<std::string, Table, std::less<>> records;
    // If two records share an id, the one that is read last replaces the other.
    ForEachRecordBelow("assets/Records/Data/Pets", [&records](const std::string& p_id, const Table& p_record) { records[p_id] = p_record; });
    return records;
}

const Table& GetPetRecord(const char* p_class, const std::string& p_id) {
    // Read at the first call and then left unchanged, because callers such as Pet keep references
    // to the returned records.
    static const auto records = ReadPetRecords();
    const auto found = records.find(p_id);
    // The class is checked as well as the id, so the id of a food is refused when a "PetVO" is
    // asked for.
    if (found == records.end() || !found->second.Has(p_class)) throw Refusal(SFSErrorCode::ITEM_INVALID);
    return found->second.Get<Table>(p_class);
}

// Members are initialised in the order of their declaration, so item has to stay declared before
// record, whose initialiser reads item.itemId. An unknown instance or an item without a PetVO
// record refuses the command.
Pet::Pet(Profile& p_profile, const std::string& p_instanceId)
    : item(p_profile.GetUniqueItem(p_instanceId)), record(GetPetRecord("PetVO", item.itemId)) {
    Live();
}

// Applies the time that has passed to the pet's stats.
void Pet::Live() {
    const std::int64_t now = Now();
    // Times are in milliseconds, so a difference of 90000 becomes 90 seconds. No time passes for a
    // pet without a saved time, or if the clock has been set back.
    const double seconds = static_cast<double>(std::max<std::int64_t>(0, now - data().Get(Key::UPDATE_TIME, now))) / 1000;
    const game::PetStats before{energy(), data().Get<double>(Key::AFFECTION), data().Get<double>(Key::SATISFACTION)};
    const game::PetStats stats = before.After(seconds, kind().Get<double>("maxEnergy"), kind().Get<double>("hungerValue"));
    SetEnergy(stats.energy);
    data()[Key::AFFECTION] = stats.affection;
    data()[Key::SATISFACTION] = stats.satisfaction;
    // Without this, the next access would apply the same time again.
    data()[Key::UPDATE_TIME] = now;
}

void Pet::SetEnergy(double p_energy) {
    data()[Key::ENERGY] = p_energy;
    // Between the two thresholds the flag keeps its value, so a depleted pet stays depleted until
    // its energy has risen above the RECOVERED share of its maximum.
    if (p_energy < game::PetStats::EMPTY) data()[Key::ENERGY_DEPLETED] = true;
    else if (p_energy > game::PetStats::RECOVERED * kind().Get<double>("maxEnergy")) data()[Key::ENERGY_DEPLETED] = false;
}

void Pet::Add(double p_energy, double p_affection, double p_satisfaction, double p_exp) {
    const auto raised = [&](const char* p_key, double p_amount, const char* p_maximum) {
        // With 95 held and a maximum of 100, adding 10 gives 100; a negative amount stops at 0.
        return std::clamp(data().Get<double>(p_key) + p_amount, 0.0, kind().Get<double>(p_maximum));
    };
    SetEnergy(raised(Key::ENERGY, p_energy, "maxEnergy"));
    data()[Key::AFFECTION] = raised(Key::AFFECTION, p_affection, "maxAffection");
    data()[Key::SATISFACTION] = raised(Key::SATISFACTION, p_satisfaction, "maxSatisfaction");
    // Experience is the one value here without a maximum.
    data()[Key::EXP] = data().Get<double>(Key::EXP) + p_exp;
}

double Pet::Train(const std::string& p_action, double p_progress) {
    constexpr double TRAINED = 5;
    // This is a copy, so the changed list has to be stored again below.
    Value::List trainings = data().Get(Key::TRAININGS, Value::List());
    const auto found =
        std::ranges::find_if(trainings, [&](const Value& p_training) { return p_training.As<Table>().Get<std::string>(Key::NAME) == p_action; });
    // Has to be read before the erasure, which invalidates the iterator. A progress of 4.5 raised
    // by 1 ends at 5, not 5.5.
    const double before = found == trainings.end() ? 0 : found->As<Table>().Get<double>(Key::TRAINING_PROGRESS),
                 after = std::min(TRAINED, before + p_progress);
    if (found != trainings.end()) trainings.erase(found);
    // The entry moves to the end, so the list is ordered from the least to the most recently
    // trained action.
    trainings.push_back(Table{{Key::NAME, p_action}, {Key::TRAINING_PROGRESS, after}});
    data()[Key::TRAININGS] = std::move(trainings);
    return after;
}

Table Pet::ToState() const {
    Table state;
    for (const char* key : {Key::ENERGY, Key::AFFECTION, Key::SATISFACTION, Key::EXP}) state[key] = data().Find(key);
    return state;
}

// Updates all pets, and the incubation of eggs. Clients count down to the saved end of an incubation, which is too late if the clock was ahead at its
// start, so it is corrected for hatched eggs.
void LetPetsLive(Profile& p_profile) {
    // The loop may change the data of items, but must not add or remove any, which would
    // invalidate its iterator.
    for (const UniqueItem& item : p_profile.uniqueItems()) {
        const Goods& goods = Goods::Of(item.itemId);  // neither a pet nor an egg once its kind has been withdrawn
        // The constructor of the temporary Pet does the whole update. For an egg, the minimum can
        // only move the end earlier.
        if (goods.isPet) Pet(p_profile, item.instanceId);
        else if (goods.isEgg && IsHatched(item))
            p_profile.GetUniqueItem(item.instanceId).data[Key::END_TIMER] = std::min(item.data.Get<std::int64_t>(Key::END_TIMER), Now());
    }
}

// Returns the incubation time of an egg in milliseconds.
static std::int64_t IncubationOf(const std::string& p_egg) { return static_cast<std::int64_t>(Goods::Of(p_egg).hatchTime * 1000); }

bool IsHatched(const UniqueItem& p_egg, std::int64_t p_tolerance) {
    // The tolerance is taken off the end: with 3000, an egg that ends at 10000 is treated as if it
    // ended at 7000.
    return IsWaitOver(p_egg.data.Get<std::int64_t>(Key::END_TIMER) - p_tolerance, IncubationOf(p_egg.itemId));
}

UniqueItem& AddEgg(Profile& p_profile, const std::string& p_item) {
    constexpr int IS_INCUBATING = 1;
    // Both times come from one reading of the clock, so they differ by exactly the incubation
    // time: a hatchTime of 60 puts the end 60000 after the start.
    const std::int64_t start = Now(), end = start + IncubationOf(p_item);
    return p_profile.AddUniqueItem(p_item, {{Key::STATE, IS_INCUBATING}, {Key::START_TIMER, start}, {Key::END_TIMER, end}});
}

UniqueItem& AddNewPet(Profile& p_profile, const std::string& p_item, const std::string& p_name) {
    // Looked up first, so that an item without a PetVO record is refused before anything is added
    // to the profile.
    const Table& kind = GetPetRecord("PetVO", p_item);
    return p_profile.AddUniqueItem(p_item, {{Key::NAME, p_name},
                                            {Key::PET_SKIN, Random::Int(0, static_cast<int>(kind.Get<Value::List>("skin").size()))},
                                            {Key::EXP, 0.0},
                                            {Key::ENERGY, kind.Get<double>("baseEnergy")},
                                            {Key::ENERGY_DEPLETED, false},
                                            {Key::AFFECTION, kind.Get<double>("baseAffection")},
                                            {Key::SATISFACTION, kind.Get<double>("baseSatisfaction")},
                                            {Key::UPDATE_TIME, Now()}});
}

}  // namespace server
