#pragma once

#include <string>

#include "server/Keys.h"
#include "server/Profile.h"

namespace server {

// Returns a record about pets from the game's data, by class ("PetFoodVO") and id. Refuses the command if it does not exist.
const Table& GetPetRecord(const char* p_class, const std::string& p_id);

// A player's pet. There is no timer: the stats are updated when the pet is accessed.
class Pet {
public:
    Pet(Profile& p_profile, const std::string& p_instanceId);

    const Table& kind() const { return record; }  // the record of the PetVO
    std::string type() const { return kind().Get("petType", std::string("ANIMAL")); }
    double energy() const { return data().Get<double>(Key::ENERGY); }
    void Add(double p_energy, double p_affection, double p_satisfaction, double p_exp);  // limited by the maximum values of its kind
    double Train(const std::string& p_action, double p_progress);                        // returns the new progress
    Table ToState() const;                                                               // ENERGY, AFFECTION, SATISFACTION and EXP

    Table& data() { return item.data; }
    const Table& data() const { return item.data; }

private:
    void Live();
    void SetEnergy(double p_energy);

    UniqueItem& item;
    const Table& record;
};

void LetPetsLive(Profile& p_profile);  // also corrects incubations that a wrong clock has made too long

bool IsHatched(const UniqueItem& p_egg, std::int64_t p_tolerance = 0);  // p_tolerance: milliseconds by which the client's clock may be ahead

// Both write their changes with the profile.
UniqueItem& AddEgg(Profile& p_profile, const std::string& p_item);  // starts the incubation
UniqueItem& AddNewPet(Profile& p_profile, const std::string& p_item, const std::string& p_name = "");

}  // namespace server
