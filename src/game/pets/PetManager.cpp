/*
 * Holds the local player's pets, eggs, food and pet items, and moves them on with time. LoadEntry
 * decides by the catalogue whether an id is a pet or an egg; each is then kept in its own list and
 * in inventoryData, and the two must change together. One routine updates the pets' stats every
 * second, another counts down a single egg. Initialse has to run before food and items are loaded
 * from the inventory, because it fetches the catalogue lists that they are built from.
 */
#include "game/pets/PetManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/data/Find.h"
#include "engine/maths/Random.h"
#include "engine/object/Clock.h"
#include "game/core/DbLog.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/pets/CoroutineSurrogate.h"
#include "game/pets/PetStats.h"
#include "game/pets/actor/PetController.h"
#include "game/world/player/WorldHandlerPet.h"

namespace game {

void PetManager::Initialse() {
    // The exchange sets the flag and yields its old value, so later calls end here.
    if (std::exchange(isInitialised, true)) return;
    DbLog::Log("===== INITIALISE PetManager =====");
    petActionList = ItemManager::petActions.all();
    petFoodList = ItemManager::GetItems<PetFoodVO>();
    petItemList = ItemManager::GetItems<PetItemVO>();
    StartPetDataProcess();
}

void PetManager::ClearData() {
    // The stats routine keeps running and isInitialised stays set; with no pets, the routine has
    // nothing to do until new ones are added.
    pets.clear();
    eggs.clear();
    inventoryData.clear();
    selectedPet = nullptr;
    newEggId.clear();
    currentEggData = nullptr;
    foods.clear();
    treats.clear();
    boosters.clear();
    petItemDataList.clear();
    allPets.clear();
    hasLeftPet = false;
    OnOpenEgg = nullptr;
    OnNameChange = nullptr;
    // The countdown holds its own reference to the egg, so clearing the lists alone would not end
    // it or its events.
    incubation.Stop();
}

// ---- Stats over time

int PetManager::GetActionStage(float p_progress) {
    // Counts the thresholds reached, so their order does not matter. If they were 0, 25, 50, 75
    // and 100, a progress of 60 would give stage 3.
    const auto reached = std::ranges::count_if(stageProgresses, [&](float p_stage) { return p_progress >= p_stage; });
    return std::max(1, static_cast<int>(reached));
}

// Each level takes 100 experience, starting from level 1: 99 is still level 1, 100 is level 2 and
// 250 is level 3.
int PetManager::ExpToLevel(float p_xp) { return static_cast<int>(p_xp / 100) + 1; }

void PetManager::StartPetDataProcess() {
    if (isProcessingData()) return DbLog::LogWarning("You can only run this once");
    petDataProcess = CoroutineSurrogate::Instance().StartRoutine(ProcessPetData());
}

void PetManager::StopPetDataProcess() {
    if (!isProcessingData()) return DbLog::LogWarning("no processing of data is running");
    petDataProcess.Stop();
}

Routine PetManager::ProcessPetData() {
    while (true) {
        co_await Seconds(1);
        // Iterates over a copy, because listeners to the stat events may add or remove pets, which
        // would invalidate iterators into the list itself.
        for (const Pet& pet : std::vector(pets))
            if (!pet->isIncubating) ComputeStats(*pet);
    }
}

void PetManager::ComputeStats(PetData& p_pet) {
    // Stores the new time while reading the old one, so each stretch of time counts once, even if
    // the routine wakes up late.
    const double now = Clock::realTime(), passed = now - std::exchange(p_pet.lastchecked, now);
    if (!p_pet.Pet) return;
    const PetStats stats = PetStats{p_pet.Energy, p_pet.Affection, p_pet.Satisfaction}.After(passed, p_pet.Pet->maxEnergy, p_pet.Pet->hungerValue);
    // Energy is written only when it has risen, which spares listeners an event every second while
    // it stands still.
    if (stats.energy > p_pet.Energy) p_pet.UpdateEnergy(static_cast<float>(stats.energy));
    p_pet.Satisfaction = static_cast<float>(stats.satisfaction);
    // Satisfaction is stored before this test, which reads it, so a pet that turns hungry in this
    // step has its affection updated at once.
    if (p_pet.isHungry()) p_pet.UpdateAffection(static_cast<float>(stats.affection));
}

void PetManager::ConsumeEnergy(PetData& p_pet, float p_value) {
    // The value is signed, and a cost is negative: 5 energy with -8 ends at 0, and 95 with +10
    // stops at a maximum of 100.
    if (p_pet.Pet) p_pet.UpdateEnergy(std::clamp(p_pet.Energy + p_value, 0.f, p_pet.Pet->maxEnergy));
}

void PetManager::AddAffection(PetData& p_pet, float p_value) {
    if (p_pet.Pet) p_pet.UpdateAffection(std::clamp(p_pet.Affection + p_value, 0.f, p_pet.Pet->maxAffection));
}

void PetManager::ConsumeEnergy(const std::string& p_petId, float p_value) {
    if (const Pet pet = GetPetById(p_petId)) ConsumeEnergy(*pet, p_value);
}

void PetManager::AddAffection(const std::string& p_petId, float p_value) {
    if (const Pet pet = GetPetById(p_petId)) AddAffection(*pet, p_value);
}

// ---- The player's pets and eggs

void PetManager::LoadEntry(const std::string& p_id, const std::string& p_instanceId, const Table& p_data) {
    // An id that is neither a pet nor an egg is dropped silently. Records are loaded before they
    // are added, as adding compares their instance id with those present and then raises
    // OnAddItem.
    if (GetPetVO(p_id)) {
        const auto pet = std::make_shared<PetData>();
        pet->Load(p_id, p_instanceId, p_data);
        AddPetData(pet);
    } else if (GetEggVO(p_id)) {
        const auto egg = std::make_shared<EggData>();
        egg->Load(p_id, p_instanceId, p_data);
        AddEggData(egg);
    }
}

void PetManager::AddEntry(const Entry& p_entry) {
    inventoryData.push_back(p_entry);
    OnAddItem();
}

// The pet's stats change with time, counted from now on.
void PetManager::AddPetData(const Pet& p_pet) {
    // The first record with an id stays; a repeated one is ignored along with its data.
    if (GetPetById(p_pet->player_pet_id)) return;
    p_pet->isMe = true;
    p_pet->Owner = PlayerManager::userName();
    p_pet->petUserName = Text(p_pet->Owner, "_", p_pet->player_pet_id);
    // The field starts at 0, so without this the first step would count all the time since the
    // clock's zero.
    p_pet->lastchecked = Clock::realTime();
    pets.push_back(p_pet);
    // Selects a pet by itself only when it is the very first entry; if an egg came before it,
    // nothing is selected. Hence the test precedes AddEntry.
    if (!selectedPet && inventoryData.empty()) selectedPet = p_pet;
    AddEntry(p_pet);
}

void PetManager::AddEggData(const Egg& p_egg) {
    if (GetEggById(p_egg->player_egg_id)) return;
    eggs.push_back(p_egg);
    AddEntry(p_egg);
}

void PetManager::RemovePetData(const Pet& p_pet) {
    std::erase(pets, p_pet);
    std::erase(inventoryData, Entry(p_pet));
}

void PetManager::RemoveEggData(const Egg& p_egg) {
    std::erase(eggs, p_egg);
    std::erase(inventoryData, Entry(p_egg));
}

template <class T> static Shared<T> FindById(const std::vector<Shared<T>>& p_records, std::string T::*p_field, const std::string& p_id) {
    return FindWhere(p_records, [&](const Shared<T>& p_record) { return (*p_record).*p_field == p_id; });
}

PetManager::Pet PetManager::GetPetById(const std::string& p_id) { return FindById(pets, &PetData::player_pet_id, p_id); }
PetManager::Egg PetManager::GetEggById(const std::string& p_id) { return FindById(eggs, &EggData::player_egg_id, p_id); }

static bool IsOfType(const Shared<Record>& p_entry, PetType p_type) {
    if (const Shared<PetData> pet = p_entry.As<PetData>()) return pet->Pet && pet->Pet->petType == p_type;
    // What is not a pet is taken to be an egg, so inventoryData may hold nothing else. An egg's
    // type is that of its first spawn, the one that CreateNewPetFromEggData hatches.
    const Shared<EggVO> egg = p_entry.As<EggData>()->Egg;
    return egg && !egg->spawns.empty() && egg->spawns.front().petType == p_type;
}

std::vector<PetManager::Entry> PetManager::GetPetInventoryItemsByTYpe(PetType p_type) {
    std::vector<Entry> fitting;
    for (const Entry& entry : inventoryData)
        if (IsOfType(entry, p_type)) fitting.push_back(entry);
    return fitting;
}

PetManager::Pet PetManager::GetFirstItemByType(PetType p_type) {
    return FindWhere(pets, [&](const Pet& p_pet) { return IsOfType(p_pet, p_type); });
}

PetManager::Egg PetManager::FindReadyEgg(PetType p_type) {
    // Goes by the end time and not by the countdown, so eggs that ProcessIncubation never handled
    // are found as well.
    return FindWhere(eggs, [&](const Egg& p_egg) { return IsOfType(p_egg, p_type) && p_egg->GetRemainingTimeInSeconds() <= 0; });
}

void PetManager::ProcessIncubation(const Egg& p_egg) {
    // Only one egg is counted down at a time, so the previous routine ends before its handle is
    // replaced.
    incubation.Stop();
    currentEggData = p_egg;
    incubation = CoroutineSurrogate::Instance().StartRoutine(CountDown(p_egg));
}

// Raises no event for an egg that is due already; the caller checks that first.
Routine PetManager::CountDown(Egg p_egg) {
    // The end time is read once, and from then on the frame times are subtracted. The egg is
    // passed by value, so that the routine keeps it alive while suspended.
    float left = p_egg->GetRemainingTimeInSeconds();
    while (left > 0) {
        co_await EndOfFrame();
        left = std::max(0.f, left - Clock::realDelta());
        p_egg->remainingHatchTime = left;
        // In its last frame the egg raises both events in this order, with the remaining time
        // already at exactly 0.
        OnProcessingIncubation(p_egg);
        if (left <= 0) OnFinishIncubating(p_egg);
    }
}

// ---- Food and items

void PetManager::LoadPetfoodFromInventory() {
    // The records are made anew on each call, so those obtained earlier no longer follow the
    // amounts.
    for (auto* list : {&foods, &treats, &boosters}) list->clear();
    for (const Shared<PetFoodVO>& food : petFoodList) {
        const int amount = PlayerManager::inventory().GetItemAmount(food->id);
        auto& list = food->foodType == PetFoodType::TREATS ? treats : food->foodType == PetFoodType::BOOSTER ? boosters : foods;
        if (amount > 0) list.push_back(std::make_shared<PetFoodData>(food, amount));
    }
}

// Furniture that is for sale is listed even while the player has none.
void PetManager::LoadPetItemsFromInventory() {
    for (std::size_t place = 0; place < petItemList.size(); ++place) {
        const Shared<PetItemVO>& item = petItemList[place];
        const int count = PlayerManager::inventory().GetItemAmount(item->id);
        const bool isOffered = item->petItemType == PetItemType::Furniture && item->shopInfo.isAvailable;
        // An existing record is updated in place, so its holders see the new count, and it stays
        // listed even when that falls to 0.
        if (const Shared<PetItemData> entry = GetItem(item->id)) entry->itemCount = count;
        else if (count > 0 || isOffered) petItemDataList.push_back(std::make_shared<PetItemData>(item, ToText(place), count));
    }
}

// Takes an item off other pets when more wear it than the player owns.
void PetManager::TakeFromOthers(const PetItemData& p_item, const PetData& p_wearer) {
    const Shared<PetItemVO>& item = p_item.petItemVO;
    int left = p_item.itemCount;
    for (const Pet& pet : pets) {
        // The wearer's copy is counted by letting --left reach 0 one pet early, and only pets that
        // wear the item lower it. With 3 owned, two others keep theirs and the third loses it;
        // with 1 owned, the first other pet loses it.
        if (pet.get() == &p_wearer || !pet->HasItem(item) || --left > 0) continue;
        pet->RemoveItem(item);
        UpdatePetItems(*pet);
        // A pet that is currently out also has to lose the item on its controller, and the world
        // handler is told about it.
        if (!currentPlayerPet || currentPlayerPet->petData != pet) continue;
        currentPlayerPet->RemovePart(item);
        worldHandlerPet()->UpdatePetData(pet, true);
    }
}

std::vector<Shared<PetItemData>> PetManager::GetItemData(PetType p_type, PetItemType p_itemType) {
    std::vector<Shared<PetItemData>> fitting;
    for (const Shared<PetItemData>& entry : petItemDataList)
        if (entry->petItemVO->pet == p_type && entry->petItemVO->petItemType == p_itemType) fitting.push_back(entry);
    return fitting;
}

Shared<PetItemData> PetManager::GetItem(const std::string& p_id) { return FindById(petItemDataList, &PetItemData::id, p_id); }

// ---- The catalogue

Shared<PetVO> PetManager::GetPetVO(const std::string& p_id) { return ItemManager::GetItem<PetVO>(p_id); }
Shared<EggVO> PetManager::GetEggVO(const std::string& p_id) { return ItemManager::GetItem<EggVO>(p_id); }
Shared<PetItemVO> PetManager::GetPetItemVO(const std::string& p_id) { return ItemManager::GetItem<PetItemVO>(p_id); }
Shared<PetFoodVO> PetManager::GetPetFoodVO(const std::string& p_id) { return ItemManager::GetItem<PetFoodVO>(p_id); }

void PetManager::LoadActionsToPet(PetData& p_pet) {
    if (!p_pet.Pet) return;
    for (const Shared<PetActionVO>& vo : ItemManager::petActions.all()) {
        // Actions that the pet has already are skipped, so a repeated call adds nothing and keeps
        // their progress.
        if (vo->petType != p_pet.Pet->petType || p_pet.HasPetAction(vo->id)) continue;
        const auto action = std::make_shared<PetActionData>(vo->id, ToText(p_pet.petActions.size()), vo->isDefault, 0);
        // Replaces the sprite name that the constructor took from the catalogue with one that
        // starts with the pet type.
        action->spriteName = Text(NameOf(vo->petType), "_", vo->spriteName);
        p_pet.petActions.push_back(action);
    }
}

PetManager::Pet PetManager::CreateNewPetFromEggData(const EggData& p_egg, const std::string& p_playerPetId, const std::string& p_owner) {
    // The first spawn is used whatever its chance. Egg must be set, and at() throws if the egg has
    // no spawns.
    const PetSpawnData& spawn = p_egg.Egg->spawns.at(0);
    // The id is put together from rarity and type, so the catalogue needs a pet for each such
    // pair; the next line already relies on finding it.
    const Shared<PetVO> kind = GetPetVO(Text("Pet_", NameOf(spawn.rarity), "_", NameOf(spawn.petType)));
    const int skin = kind->skin.empty() ? 0 : Random::Int(0, static_cast<int>(kind->skin.size()));
    const auto pet = std::make_shared<PetData>(kind, p_playerPetId, p_owner, "", skin, false);
    pet->isMe = true;
    pet->petUserName = Text(p_owner, "_", p_playerPetId);
    LoadActionsToPet(*pet);
    return pet;
}

PetManager::Pet PetManager::CreateNewPetFromEggData(const EggData& p_egg, const std::string& p_owner) {
    // The present number of pets becomes the new id, so a player with three pets gets "3".
    // AddPetData then sets Owner and petUserName again, from the local player's name.
    const Pet pet = CreateNewPetFromEggData(p_egg, ToText(pets.size()), p_owner);
    AddPetData(pet);
    return pet;
}

}  // namespace game
