// The PetManager's requests to the server, and how it applies the answers.
#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/data/Json.h"
#include "game/core/DbLog.h"
#include "game/core/LocalizationManager.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSErrorCode.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/pets/PetManager.h"
#include "game/ui/StatusBanner.h"

namespace game {

// ---- Requests

void PetManager::FeedPet(const PetFoodData& p_food, const PetData& p_pet) {
    // Nothing changes locally yet. OnFeedPetResponse applies the new stats and removes the food
    // once the server has agreed.
    SFSManager::handlerUser().SendExtFeedPet(p_pet.player_pet_id, p_food.id);
}

void PetManager::ValidateAction(const PetActionData& p_action, PetData& p_pet, const Callback<void(bool)>& p_callback) {
    // The cost is compared by its size, whatever its sign: with an energyCost of -20, a pet with
    // 20 energy may act and one with 19 may not. An action without a catalogue entry is refused.
    const bool isAllowed = p_action.actionVO && p_pet.Energy >= std::abs(p_action.actionVO->energyCost);
    p_callback(isAllowed);
    if (!isAllowed) return;
    // The experience is credited without waiting for the server's answer, but after the callback,
    // which therefore still sees the old xp.
    p_pet.xp += p_action.actionVO->expGained;
    SFSManager::handlerUser().SendExtDoPetAction(p_pet.player_pet_id, p_action.id);
}

void PetManager::ValidateAction(const std::string& p_slot, const std::string& p_petId, const Callback<void(bool)>& p_callback) {
    const Pet pet = GetPetById(p_petId);
    if (const auto action = pet ? pet->GetPetActionBySlot(p_slot) : nullptr) ValidateAction(*action, *pet, p_callback);
}

void PetManager::ValidateOpenEgg(const std::string& p_eggId, const EggOpened& p_callback) {
    // There is one slot for the callback, so a second request before the answer replaces the first
    // receiver. It is filled before sending, so that the answer finds it.
    OnOpenEgg = p_callback;
    SFSManager::handlerUser().SendExtOpenEgg(p_eggId);
}

void PetManager::ValidatePetNameChange(const std::string& p_petId, const std::string& p_name, const NameChanged& p_callback) {
    OnNameChange = p_callback;
    SFSManager::handlerUser().SendExtPetChangeName(p_petId, p_name);
}

void PetManager::UpdatePetItems(PetData& p_pet) {
    // The flag is cleared as it is read, so a second call without a further change sends nothing.
    if (!std::exchange(p_pet.isModified, false)) return;
    std::vector<std::string> worn;
    for (const Shared<PetItemVO>& item : p_pet.items) worn.push_back(item->id);
    // The whole list is sent, not the difference, so an empty one stands for a pet that wears
    // nothing.
    SFSManager::handlerUser().SendExtPlayerUpdatePet(p_pet.player_pet_id, worn);
}

// ---- Answers

static bool HasError(const std::string& p_error) {
    if (!p_error.empty()) DbLog::LogWarning(LocalizationManager::GetError(p_error));
    return !p_error.empty();
}

static PetManager::Pet FindPet(const Table& p_answer, const char* p_whatItDoes) {
    const PetManager::Pet pet = PetManager::GetPetById(p_answer.Get<std::string>(Key::UNIQUE_ID));
    if (!pet) return nullptr;
    DbLog::Log("Pet Id:" + pet->player_pet_id);
    DbLog::Log(pet->name + p_whatItDoes);
    return pet;
}

// Returns the pet's state in an answer, or null when the answer has none.
static const Table* FindState(const Table& p_answer) {
    // Key::DATA takes precedence if both keys are present. The returned pointer refers into
    // p_answer and must not outlive it.
    for (const char* key : {Key::DATA, "data"})
        if (p_answer.Has(key)) return &p_answer.Get<Table>(key);
    return nullptr;
}

void PetManager::OnFeedPetResponse(const Table& p_answer, const std::string& p_error) {
    if (HasError(p_error)) return;
    if (p_answer.Has(Key::STATUS)) DbLog::Log(ToText(p_answer.Get<int>(Key::STATUS)));
    const Pet pet = FindPet(p_answer, " is eating");
    const Table* state = FindState(p_answer);
    // These checks come before the first change, so an incomplete answer leaves the pet and the
    // food as they were.
    if (!pet || !p_answer.Has(Key::ITEM_ID) || !state) return;
    const auto& foodId = p_answer.Get<std::string>(Key::ITEM_ID);
    DbLog::Log("Pet Food ID:" + foodId);
    // The current value is the default for each stat, so one that the answer omits stays as it is:
    // a satisfaction of 40 remains 40 if the state has only a new energy.
    pet->Satisfaction = state->Get(Key::SATISFACTION, pet->Satisfaction);
    pet->xp = state->Get(Key::EXP, pet->xp);
    pet->UpdateEnergy(state->Get(Key::ENERGY, pet->Energy));
    pet->UpdateAffection(state->Get(Key::AFFECTION, pet->Affection));
    RemoveFood(foodId);
}

// Takes one portion off the inventory, and the food off the lists. They show it again when they are next built, if the player still has some.
void PetManager::RemoveFood(const std::string& p_foodId) {
    const Shared<PetFoodVO> food = GetPetFoodVO(p_foodId);
    if (!food) return;
    PlayerManager::inventory().RemoveItem(p_foodId, 1, false);
    // The event is raised once for each list that held the food, however many entries were erased
    // from it, and after the inventory has been changed.
    for (auto* list : {&foods, &treats, &boosters})
        if (std::erase_if(*list, [&](const auto& p_entry) { return p_entry->id == p_foodId; }) > 0) EventRemoveFood(food);
}

void PetManager::OnPetActionResponse(const Table& p_answer, const std::string& p_error) {
    if (HasError(p_error)) return;
    const Pet pet = FindPet(p_answer, " is doing action");
    const Table* state = FindState(p_answer);
    if (!pet || !state) return;
    const auto& actionId = p_answer.Get<std::string>(Key::ITEM_ID);
    DbLog::Log("Pet Action ID:" + actionId);
    DbLog::Log("has data");
    pet->LoadActionProgress(*state, actionId);
}

void PetManager::OnOpenEggResponse(const Table& p_answer, const std::string& p_error) {
    // The exchange empties the slot before the receiver runs, so the receiver can send another
    // request at once without losing the new callback.
    if (HasError(p_error)) return std::exchange(OnOpenEgg, nullptr)(nullptr, nullptr, false);
    DbLog::Log(ToJson(p_answer));
    const Egg egg = GetEggById(p_answer.Get<std::string>(Key::UNIQUE_ID));
    if (!egg) return;
    // ITEM_ID holds a table here, with ids of its own: the outer UNIQUE_ID is that of the egg, the
    // inner one that of the new pet.
    const Table hatched = p_answer.Get(Key::ITEM_ID, Table());
    if (!hatched.Has(Key::UNIQUE_ID)) return DbLog::Log("Does not contain inventory data");
    const auto pet = std::make_shared<PetData>();
    pet->Load(hatched.Get<std::string>(Key::ITEM_ID), hatched.Get<std::string>(Key::UNIQUE_ID), hatched.Get<Table>(Key::DATA));
    // The receiver runs between the two changes to the player's lists, when the pet has been added
    // and the egg has not yet been removed.
    AddPetData(pet);
    std::exchange(OnOpenEgg, nullptr)(pet, egg, true);
    RemoveEggData(egg);
}

void PetManager::OnPetNameChangeResponse(const Table& p_answer, const std::string& p_error) {
    const auto &petId = p_answer.Get<std::string>(Key::UNIQUE_ID), &name = p_answer.Get<std::string>(Key::NAME);
    DbLog::Log(Text(name, " ", petId));
    // The receiver is taken out before the error check, so that a refusal empties the slot too.
    const NameChanged receiver = std::exchange(OnNameChange, nullptr);
    if (HasError(p_error)) return receiver(petId, p_error, false);
    if (const Pet pet = GetPetById(petId)) pet->name = name;
    OnAddItem();  // the list shows the new name
    receiver(petId, name, true);
}

// Every egg that is found in a hunt is reported, and most players have got theirs already, so other refusals are no news.
void PetManager::OnCollectEggResponse(const Table& p_answer, const std::string& p_error) {
    // The banner comes in addition to the log: HasError below still reports this refusal and ends
    // the function.
    if (p_error == SFSErrorCode::PET_LIMIT_REACHED) StatusBanner::ShowNews(LocalizationManager::GetError(p_error));
    if (HasError(p_error)) return;
    const auto& egg = p_answer.Get<Table>(Key::ITEM);
    const auto& eggId = p_answer.Get<std::string>(Key::UNIQUE_ID);
    DbLog::Log("OWNER:" + p_answer.Get<std::string>(Key::OWNER));
    DbLog::Log("Egg ID:" + eggId);
    DbLog::Log("has egg full data");
    const auto& data = egg.Get<Table>(Key::DATA);
    DbLog::Log("has egg data");
    DbLog::Log("has item id or egg vo:" + egg.Get<std::string>(Key::ITEM_ID));
    LoadEntry(egg.Get<std::string>(Key::ITEM_ID), eggId, data);
    // This is set after the egg has been passed to LoadEntry. A refusal returns earlier and leaves
    // the former id in place.
    newEggId = eggId;
}

}  // namespace game
