#pragma once

#include <string>

#include "server/Profile.h"

namespace server {

// A record of the game's own about pets, by its class ("PetFoodVO") and id. An unknown one is refused.
const Table& GetPetRecord(const char* p_class, const std::string& p_id);

// A player's pet. Its "d" holds {"n" name, "sk" skin, "e" experience, "g" energy, "ed" exhausted, "a" affection, "s" satisfaction, "i" worn items,
// "tns" training, "t" time of the last step}. No timer runs: whoever reads a pet first lets it live through the time that has passed.
class Pet {
public:
    Pet(Profile& p_profile, const std::string& p_instanceId);

    const Table& kind() const { return record; }  // the PetVO
    std::string type() const { return kind().Get("petType", std::string("ANIMAL")); }
    double energy() const { return data().Get<double>("g"); }
    void Add(double p_energy, double p_affection, double p_satisfaction, double p_exp);  // up to the maxima of its kind
    double Train(const std::string& p_action, double p_progress);                        // returns how far it has got
    Table ToState() const;                                                               // "g", "a", "s" and "e"

    Table& data() { return item.data; }
    const Table& data() const { return item.data; }

private:
    void Live();
    void SetEnergy(double p_energy);

    UniqueItem& item;
    const Table& record;
};

void LetPetsLive(Profile& p_profile);  // and ends incubations that a wrong clock has made too long

bool IsHatched(const UniqueItem& p_egg, std::int64_t p_tolerance = 0);  // milliseconds by which the client's clock may be ahead

// Both are saved with the profile.
UniqueItem& AddEgg(Profile& p_profile, const std::string& p_item);  // incubates from now on
UniqueItem& AddNewPet(Profile& p_profile, const std::string& p_item, const std::string& p_name = "");

}  // namespace server
