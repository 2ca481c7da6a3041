#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

#include "engine/maths/Quaternion.h"
#include "engine/object/Routine.h"
#include "game/pets/PetData.h"

namespace game {

class PetController;
class UserData;
class WorldHandlerPet;

// The registry of the local player's pets and eggs, and of the pets that other players have out. It updates the stats of the player's pets between
// two answers of the server, asks the server for every change, and connects the panels with the pets in the realm.
class PetManager {
public:
    using Pet = Shared<PetData>;
    using Egg = Shared<EggData>;
    using Entry = Shared<Record>;  // a PetData or an EggData

    static void Initialse();
    static void ClearData();  // called at a login

    // ---- Callbacks
    static inline Callback<void(const Egg&)> OnFinishIncubating, OnProcessingIncubation;  // the first is called once, the second in every frame
    static inline Callback<void()> OnAddItem;                                             // a pet or an egg has been added, or a pet renamed
    static inline Callback<void(const Shared<PetActionData>&)> OnDoPetAction;  // carries out the action that the player has chosen in a panel
    static inline Callback<void(const Shared<PetFoodData>&)> OnFeedPet;
    static inline Signal<> EventDoneAction;                          // a pet has finished an action
    static inline Signal<const Shared<PetFoodVO>&> EventRemoveFood;  // a pet has eaten the food

    static void DoPetAction(const Shared<PetActionData>& p_action) { OnDoPetAction(p_action); }
    static void DoFeedPet(const Shared<PetFoodData>& p_food) { OnFeedPet(p_food); }
    static void EndPetAction() { EventDoneAction(); }

    // ---- Stats over time
    static inline const std::array<float, 5> stageProgresses{1, 2, 3, 4, 5};  // the progress at which each stage of an action's training ends
    static int GetActionStage(float p_progress);
    static int ExpToLevel(float p_xp);
    static float LevelToExp(int p_level) { return static_cast<float>(p_level) * 100 - 100; }
    static void StartPetDataProcess();
    static void StopPetDataProcess();
    static bool isProcessingData() { return petDataProcess.isRunning(); }
    static void ComputeStats(PetData& p_pet);
    static void ConsumeEnergy(PetData& p_pet, float p_value);  // adds the value, so a cost is negative
    static void AddAffection(PetData& p_pet, float p_value);
    // These do the same for the player's pet with the given id, if there is one.
    static void AddEnergy(const std::string& p_petId, float p_value) { ConsumeEnergy(p_petId, p_value); }
    static void ConsumeEnergy(const std::string& p_petId, float p_value);
    static void AddAffection(const std::string& p_petId, float p_value);

    // ---- The player's pets and eggs
    static inline std::vector<Pet> pets;
    static inline std::vector<Egg> eggs;
    static inline std::vector<Entry> inventoryData;  // pets and eggs, in the order in which the player got them
    static inline Egg currentEggData;                // the egg whose time ProcessIncubation counts down
    static inline Entry selectedPet;
    static inline std::string newEggId;  // the last egg that the player was given, until the pet menu has led to it
    static void LoadEntry(const std::string& p_id, const std::string& p_instanceId, const Table& p_data);  // loads a pet or an egg of the inventory
    static void AddPetData(const Pet& p_pet);
    static void AddEggData(const Egg& p_egg);
    static void RemovePetData(const Pet& p_pet);
    static void RemoveEggData(const Egg& p_egg);
    static Pet GetPetById(const std::string& p_id);
    static Egg GetEggById(const std::string& p_id);
    static Pet GetPetByListId(int p_index) { return At(pets, p_index); }
    static Egg GetEggByListId(int p_index) { return At(eggs, p_index); }
    static Entry GetItemByListId(int p_index) { return At(inventoryData, p_index); }
    static std::vector<Entry> GetPetInventoryItemsByTYpe(PetType p_type);
    static Entry GetPetInventoryItemByType(int p_index, PetType p_type) { return At(GetPetInventoryItemsByTYpe(p_type), p_index); }
    static Pet GetFirstItemByType(PetType p_type);  // never returns an egg
    static Egg FindReadyEgg(PetType p_type);        // an egg that only has to be opened
    static void SelectPet(const Entry& p_entry) { selectedPet = p_entry; }
    static void SelectPet(int p_index) { selectedPet = GetPetByListId(p_index); }
    static void SelectPet(const std::string& p_id) { selectedPet = GetPetById(p_id); }
    static void SelectItem(int p_index) { selectedPet = GetItemByListId(p_index); }
    static void SelectItemByType(int p_index, PetType p_type) { selectedPet = GetPetInventoryItemByType(p_index, p_type); }
    static void ProcessIncubation(const Egg& p_egg);  // starts the countdown for this egg, and stops that for any other

    // ---- Food and items
    static inline std::vector<Shared<PetFoodData>> foods, treats, boosters;
    static inline std::vector<Shared<PetItemData>> petItemDataList;
    static void LoadPetfoodFromInventory();
    static void LoadPetItemsFromInventory();
    static void TakeFromOthers(const PetItemData& p_item, const PetData& p_wearer);
    static std::vector<Shared<PetFoodData>> GetFoods(PetType p_type) { return ForType(foods, p_type); }
    static std::vector<Shared<PetFoodData>> GetTreats(PetType p_type) { return ForType(treats, p_type); }
    static std::vector<Shared<PetFoodData>> GetBoosters(PetType p_type) { return ForType(boosters, p_type); }
    static std::vector<Shared<PetItemData>> GetItemData(PetType p_type, PetItemType p_itemType);
    static Shared<PetItemData> GetItem(const std::string& p_id);

    // ---- The catalogue
    static inline std::vector<Shared<PetActionVO>> petActionList;
    static inline std::vector<Shared<PetFoodVO>> petFoodList;
    static inline std::vector<Shared<PetItemVO>> petItemList;
    static Shared<PetVO> GetPetVO(const std::string& p_id);
    static Shared<EggVO> GetEggVO(const std::string& p_id);
    static Shared<PetItemVO> GetPetItemVO(const std::string& p_id);
    static Shared<PetFoodVO> GetPetFoodVO(const std::string& p_id);
    static void LoadActionsToPet(PetData& p_pet);  // adds the missing actions of the pet's type
    static Pet CreateNewPetFromEggData(const EggData& p_egg, const std::string& p_playerPetId, const std::string& p_owner);
    static Pet CreateNewPetFromEggData(const EggData& p_egg, const std::string& p_owner);  // also adds it to the player's pets

    // ---- Requests. The callbacks for eggs and names receive the server's answer, and false if it refuses. ValidateAction calls back at once, with
    // false if the pet has too little energy.
    using EggOpened = Callback<void(const Pet&, const Egg&, bool)>;
    using NameChanged = Callback<void(const std::string&, const std::string&, bool)>;  // the pet's id, its name or an error code, success
    static inline EggOpened OnOpenEgg;
    static inline NameChanged OnNameChange;
    static void FeedPet(const PetFoodData& p_food, const PetData& p_pet);
    static void ValidateAction(const PetActionData& p_action, PetData& p_pet, const Callback<void(bool)>& p_callback);
    static void ValidateAction(const std::string& p_slot, const std::string& p_petId, const Callback<void(bool)>& p_callback);
    static void ValidateOpenEgg(const std::string& p_eggId, const EggOpened& p_callback);
    static void ValidatePetNameChange(const std::string& p_petId, const std::string& p_name, const NameChanged& p_callback);
    static void UpdatePetItems(PetData& p_pet);  // sends the worn items to the server when they have changed

    // ---- Server responses
    static void OnFeedPetResponse(const Table& p_answer, const std::string& p_error);
    static void OnPetActionResponse(const Table& p_answer, const std::string& p_error);
    static void OnOpenEggResponse(const Table& p_answer, const std::string& p_error);
    static void OnPetNameChangeResponse(const Table& p_answer, const std::string& p_error);
    static void OnCollectEggResponse(const Table& p_answer, const std::string& p_error);
    static void RemoveFood(const std::string& p_foodId);

    // ---- Pets in the realm
    static inline Ref<PetController> currentPlayerPet;  // the local player's
    static inline bool hasLeftPet = false;              // the player has travelled while their pet was out
    static inline std::map<std::string, Pet> allPets;   // pets of other players, by the owner's login name
    static Ref<WorldHandlerPet> worldHandlerPet();
    static Ref<PetController> Instantiate(const Pet& p_pet, const Vector3& p_position, const Quaternion& p_rotation);
    static Ref<PetController> Instantiate(const Pet& p_pet, const Vector3& p_position, const Quaternion& p_rotation, const std::string& p_ownerTag);
    // Creates the player's pet with that id. The pet stays where it is until its locomotion is made controllable.
    static Ref<PetController> Instantiate(const std::string& p_petId, const Vector3& p_position, const Quaternion& p_rotation,
                                          const std::string& p_ownerTag);
    static Ref<PetController> RemoteInstantiate(const UserData& p_user, const Pet& p_pet, const Vector3& p_position, const Quaternion& p_rotation);
    static Ref<PetController> RemoteInstantiate(const UserData& p_user, const std::string& p_id, const std::string& p_playerPetId,
                                                const Vector3& p_position, const Quaternion& p_rotation);
    static void RemoteReloadPet(const Pet& p_pet);
    static void AddToAllPet(const Pet& p_pet);
    static void RemovePetByOwner(const std::string& p_owner);
    static Pet GetPetByPetOwner(const std::string& p_owner);
    static Pet GetPetByPetUserName(const std::string& p_petUserName);

private:
    template <class T> static Shared<T> At(const std::vector<Shared<T>>& p_list, int p_index) {  // null when the index is out of range
        return p_index >= 0 && p_index < static_cast<int>(p_list.size()) ? p_list[static_cast<std::size_t>(p_index)] : nullptr;
    }
    template <class T> static std::vector<Shared<T>> ForType(const std::vector<Shared<T>>& p_foods, PetType p_type) {
        std::vector<Shared<T>> fitting;
        for (const Shared<T>& food : p_foods)
            if (food->petFoodVO->pet == p_type) fitting.push_back(food);
        return fitting;
    }
    static void AddEntry(const Entry& p_entry);
    static Routine ProcessPetData();
    static Routine CountDown(Egg p_egg);

    static inline bool isInitialised = false;
    static inline Routine petDataProcess, incubation;
};

}  // namespace game
