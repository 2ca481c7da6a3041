/*
 * Keeps the state of single pets, their trainable actions and their eggs, and turns it into and
 * out of the tables exchanged with the server and other players. Stored and remote pets both go
 * through PetData::Load, which finds the catalogue entry first and then merges the keys that the
 * table has; LoadRemoteSFSObject filters the keys beforehand and checks the result afterwards.
 * Loading writes the fields silently, while the Update methods also raise events. Worn items form
 * a plain list, in which a newly put on item displaces those that share a part with it.
 */
#include "game/pets/PetData.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/data/Find.h"
#include "engine/object/Clock.h"
#include "game/core/BadWordFilter.h"
#include "game/core/GameConfig.h"
#include "game/data/ItemManager.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/pets/PetManager.h"
#include "game/pets/PetStats.h"

namespace game {

// ---- Actions

PetActionData::PetActionData(const std::string& p_id, const std::string& p_slot, bool p_isCompleted, float p_progress)
    : actionVO(ItemManager::GetPetAction(p_id)), id(p_id), action_id(p_slot), isCompletedTraining(p_isCompleted), trainingProgress(p_progress) {
    if (actionVO) spriteName = actionVO->spriteName;
}

void PetActionData::UpdateProgress(float p_progress) {
    SetProgress(p_progress);
    onUpdateProgress();
}

void PetActionData::SetProgress(float p_progress) {
    trainingProgress = p_progress;
    // The stage is at least 1, even for a progress of 0, so stage 0 is left to actions whose
    // progress was never set.
    currentStage = PetManager::GetActionStage(p_progress);
    // Training is complete once each threshold has been reached: with five thresholds, stage 4
    // returns here and stage 5 goes on. A later, lower progress does not take the completion back,
    // since this return leaves the flags as they are.
    if (currentStage < static_cast<int>(PetManager::stageProgresses.size())) return;
    isLock = false;
    isCompletedTraining = true;
}

void PetActionData::Load(const Table& p_table) {
    id = p_table.Get<std::string>(Key::ITEM_ID);
    actionVO = ItemManager::GetPetAction(id);
    if (actionVO) {
        spriteName = actionVO->spriteName;
        // Must come before SetProgress, which can only turn the flag on: a default action stays
        // completed whatever progress follows.
        isCompletedTraining = actionVO->isDefault;
    }
    if (p_table.Has(Key::TRAINING_PROGRESS)) SetProgress(p_table.Get<float>(Key::TRAINING_PROGRESS));
}

// ---- Customisation

Table PetCustomData::ToSFSObject() const {
    Table object{{Key::PET_SKIN, skin ? skin->id : ""}};
    Value::List colors;
    for (const AvatarCustomPartColor& color : partsColor)
        if (color.type != ModelPartSetColor::NONE) colors.push_back(color.ToSFSObject());
    // When no part has a color of its own the key is left out, and Load then keeps the colors that
    // the receiver already has.
    if (!colors.empty()) object[Key::AVATAR_CUSTOM_PARTS_COLOR] = std::move(colors);
    return object;
}

void PetCustomData::Load(const Table& p_table) {
    if (p_table.Has(Key::PET_SKIN)) skin = ItemManager::GetItem<PetSkinVO>(p_table.Get<std::string>(Key::PET_SKIN));
    if (!p_table.Has(Key::AVATAR_CUSTOM_PARTS_COLOR)) return;
    // The received list replaces the old one as a whole; otherwise each load would append the same
    // parts again.
    partsColor.clear();
    for (const Value& color : p_table.Get<Value::List>(Key::AVATAR_CUSTOM_PARTS_COLOR)) partsColor.emplace_back().Load(color.As<Table>());
}

// ---- Pets

PetData::PetData(const Shared<PetVO>& p_pet, const std::string& p_playerPetId, const std::string& p_owner, const std::string& p_name, int p_skinIndex,
                 bool p_isIncubating)
    : Pet(p_pet), player_pet_id(p_playerPetId), Owner(p_owner), name(p_name), isIncubating(p_isIncubating), SkinIndex(p_skinIndex) {
    if (!Pet) return;
    id = Pet->id;
    Energy = Pet->baseEnergy;
    Affection = Pet->baseAffection;
    Satisfaction = Pet->baseSatisfaction;
}

// The energy must exceed the threshold, not just equal it. Needs p_pet.Pet to be set.
static bool HasRecovered(const PetData& p_pet) { return p_pet.Energy > PetStats::RECOVERED * p_pet.Pet->maxEnergy; }

bool PetData::isExhausted() const { return IsEnergyDepleted && !HasRecovered(*this); }

// Listeners still see the depleted flag in the event of the value that clears it.
void PetData::UpdateEnergy(float p_value) {
    Energy = p_value;
    // Two thresholds keep the flag from flickering. If EMPTY were 1, RECOVERED 0.2 and the maximum
    // 100, a pet that fell to 0 would still be depleted at 10 and recover above 20, while a pet
    // coming down from 50 to 10 would not be depleted.
    if (Energy < PetStats::EMPTY) IsEnergyDepleted = true;
    if (!Pet) return;
    // Listeners get a fraction, so 30 of 120 arrives as 0.25. Without a Pet there is no maximum to
    // divide by, and the new value is stored silently.
    OnUpdateEnergy(Energy / Pet->maxEnergy);
    if (HasRecovered(*this)) IsEnergyDepleted = false;
}

void PetData::UpdateAffection(float p_value) {
    Affection = p_value;
    if (Pet) OnUpdateAffection(Affection / Pet->maxAffection);
}

bool PetData::HasPetAction(const std::string& p_actionId) const {
    return !p_actionId.empty() && std::ranges::any_of(petActions, [&](const auto& p_action) { return p_action->id == p_actionId; });
}

template <class Test> static Shared<PetActionData> FindAction(const PetData& p_pet, Test p_test) { return FindWhere(p_pet.petActions, p_test); }

Shared<PetActionData> PetData::GetPetAction(const std::string& p_name) const {
    // Actions that the catalogue does not know have no name and are passed over here, although
    // HasPetAction and GetPetActionBySlot still find them.
    return FindAction(*this, [&](const auto& p_action) { return p_action->actionVO && p_action->actionVO->actionName == p_name; });
}

Shared<PetActionData> PetData::GetPetActionBySlot(const std::string& p_slot) const {
    return FindAction(*this, [&](const auto& p_action) { return p_action->action_id == p_slot; });
}

// ---- Worn items

bool PetData::TryOnItem(const Shared<AccessoriesVO>& p_item, Removed& p_removed) {
    const Shared<PetItemVO> item = p_item.As<PetItemVO>();
    // An accessory that is not a pet item is refused in the same way as one that is worn already.
    if (!item || HasItem(item)) return false;
    // Displaced items are collected first and erased afterwards, because erasing from the list
    // within this loop would invalidate its iterators. One item can displace several: if it covers
    // two parts that two worn items occupy, both go.
    for (const Shared<PetItemVO>& worn : items)
        if (std::ranges::any_of(item->partTypes, [&](ModelPartType p_part) { return worn->IsHasPart(p_part); })) p_removed.push_back(worn);
    // Takes off whatever p_removed holds, including what was in it before the call, so callers
    // should pass an empty list.
    for (const Shared<PetItemVO>& displaced : p_removed) std::erase(items, displaced);
    items.push_back(item);
    return true;
}

bool PetData::AddItem(const Shared<PetItemVO>& p_item, Removed& p_removed) {
    const bool isAdded = TryOnItem(p_item, p_removed);
    // Adding with |= keeps an earlier unsent change marked when this call changes nothing.
    isModified |= isAdded;
    return isAdded;
}

bool PetData::RemoveItem(const Shared<PetItemVO>& p_item) {
    if (!HasItem(p_item)) return false;
    std::erase(items, p_item);
    return isModified = true;
}

bool PetData::HasItem(const Shared<AccessoriesVO>& p_item) const { return p_item && Contains(items, p_item); }

Shared<PetItemVO> PetData::GetItemHasPart(ModelPartType p_part) const {
    return FindWhere(items, [&](const auto& p_item) { return p_item->IsHasPart(p_part); });
}

Shared<PetItemVO> PetData::RemovePart(ModelPartType p_part) {
    const Shared<PetItemVO> item = GetItemHasPart(p_part);
    // The item leaves all its parts, not just p_part. Unlike RemoveItem, this does not set
    // isModified, so a caller that wants the change to count as unsent has to mark it.
    if (item) std::erase(items, item);
    return item;
}

// ---- Remote data

Table PetData::ToPetRemoteVariable() const {
    Table variables;
    variables[SFSVariable::PET] = ToRemoteSFSObject();
    return variables;
}

Table PetData::ToEmptyPetVariable() {
    Table variables;
    variables[SFSVariable::PET] = nullptr;
    return variables;
}

Table PetData::ItemsToSFSObject(Table p_object) const {
    p_object[Key::PET_SKIN] = SkinIndex;
    p_object[Key::EXP] = static_cast<double>(xp);
    // A pet that wears nothing sends no ITEM_ID key, which LoadData reads as an empty list.
    if (items.empty()) return p_object;
    Value::List worn;
    for (const Shared<PetItemVO>& item : items) worn.push_back(item->id);
    p_object[Key::ITEM_ID] = std::move(worn);
    return p_object;
}

Table PetData::ToRemoteSFSObject() const {
    Table data = ItemsToSFSObject({{Key::NAME, name}, {Key::OWNER, Owner}});
    if (customization) data[Key::CUSTOM_DATA] = customization->ToSFSObject();
    // ITEM_ID occurs on two levels with different meanings: here it is the pet's kind, inside DATA
    // it is the list of worn items.
    return {{Key::ITEM_ID, id}, {Key::UNIQUE_ID, player_pet_id}, {Key::DATA, data}};
}

void PetData::LoadRemoteSFSObject(const Table& p_object) {
    constexpr float MAX_XP = 1e7f;
    Table data;
    // Only these keys are taken over, so energy, affection or training progress sent by another
    // player has no effect. As PET_ACTIONS is never among them, LoadData fills the actions from
    // the catalogue.
    for (const char* key : {Key::NAME, Key::PET_SKIN, Key::EXP, Key::ITEM_ID, Key::CUSTOM_DATA})
        if (const Value& value = p_object.Get<Table>(Key::DATA).Find(key); !value.isAbsent()) data[key] = value;
    Load({{Key::ITEM_ID, p_object.Get<std::string>(Key::ITEM_ID)}, {Key::UNIQUE_ID, p_object.Get<std::string>(Key::UNIQUE_ID)}, {Key::DATA, data}});
    // The checks run on the loaded fields, so an exception leaves this object partly filled and it
    // should be discarded.
    if (!Pet) throw DataError("there is no such pet: " + id);
    if (FromText<int>(player_pet_id) < 0) throw DataError("a pet's id is a number");
    if (items.size() > PetStats::MAX_WORN) throw DataError("no pet wears so much");
    // Has to precede the clamp, because comparisons with NaN are false and std::clamp could not
    // bring it into range.
    if (!std::isfinite(xp)) throw DataError("the experience is no number");
    xp = std::clamp(xp, 0.f, MAX_XP);
    // With three skins, an index of 7 becomes 2. A kind without skins gives 0; the inner std::max
    // keeps the upper bound from being -1, below the lower one.
    SkinIndex = std::clamp(SkinIndex, 0, std::max(0, static_cast<int>(Pet->skin.size()) - 1));
    // A name that is unfit is replaced rather than rejected, so the pet itself still appears.
    if (isUnnamed() || LengthOf(name) > GameConfig::MAX_PET_NAME || BadWordFilter::HasBadWord(name)) name = Pet->displayName;
}

// ---- Stored data

void PetData::Load(const Table& p_object) {
    if (p_object.Has(Key::ITEM_ID)) id = p_object.Get<std::string>(Key::ITEM_ID);
    if (p_object.Has(Key::UNIQUE_ID)) player_pet_id = p_object.Get<std::string>(Key::UNIQUE_ID);
    // The order matters: the lookup needs the new id, and LoadData needs Pet to choose the actions
    // of the right type. Keys that are missing leave their fields unchanged, so a table may update
    // just a part of the record.
    if (!id.empty()) Pet = PetManager::GetPetVO(id);
    if (p_object.Has(Key::DATA)) LoadData(p_object.Get<Table>(Key::DATA));
}

void PetData::Load(const std::string& p_id, const std::string& p_playerPetId, const Table& p_data) {
    Load({{Key::ITEM_ID, p_id}, {Key::UNIQUE_ID, p_playerPetId}, {Key::DATA, p_data}});
}

void PetData::LoadStats(const Table& p_data) {
    // The present value serves as the default, so an answer that names only some stats leaves the
    // others alone. No energy or affection event is raised.
    xp = p_data.Get(Key::EXP, xp);
    Energy = p_data.Get(Key::ENERGY, Energy);
    Affection = p_data.Get(Key::AFFECTION, Affection);
    Satisfaction = p_data.Get(Key::SATISFACTION, Satisfaction);
}

void PetData::LoadData(const Table& p_data) {
    if (p_data.Has(Key::NAME)) name = p_data.Get<std::string>(Key::NAME);
    SkinIndex = p_data.Get(Key::PET_SKIN, SkinIndex);
    IsEnergyDepleted = p_data.Get(Key::ENERGY_DEPLETED, IsEnergyDepleted);
    LoadStats(p_data);
    // Ids without a pet item in the catalogue are skipped. The others are appended as they come,
    // without the test for shared parts that TryOnItem makes.
    for (const Value& worn : p_data.Get(Key::ITEM_ID, Value::List()))
        if (const Shared<PetItemVO> item = PetManager::GetPetItemVO(worn.As<std::string>())) items.push_back(item);
    if (p_data.Has(Key::CUSTOM_DATA)) {
        if (!customization) customization = std::make_shared<PetCustomData>();
        customization->Load(p_data.Get<Table>(Key::CUSTOM_DATA));
    }
    for (const Value& entry : p_data.Get(Key::PET_ACTIONS, Value::List())) {
        const auto action = std::make_shared<PetActionData>();
        action->Load(entry.As<Table>());
        // The slot is the index that the action is about to get, so it is read before push_back:
        // the first action gets 0, the next 1.
        action->action_id = ToText(petActions.size());
        petActions.push_back(action);
    }
    // What counts is the key, not its content: an empty list brings in no actions, while a missing
    // one brings in those of the catalogue.
    if (!p_data.Has(Key::PET_ACTIONS)) PetManager::LoadActionsToPet(*this);
    // Trainings are matched by id to the actions above, so this has to come last; one for an
    // action that the pet lacks is ignored.
    for (const Value& entry : p_data.Get(Key::TRAININGS, Value::List())) {
        const auto& training = entry.As<Table>();
        for (const Shared<PetActionData>& action : petActions)
            if (action->id == training.Get<std::string>(Key::NAME)) action->SetProgress(training.Get<float>(Key::TRAINING_PROGRESS));
    }
}

void PetData::LoadActionProgress(const Table& p_data, const std::string& p_actionId) {
    // Stats go first, so that listeners of onUpdateProgress already find the new experience and
    // energy in the pet.
    LoadStats(p_data);
    if (!p_data.Has(Key::TRAINING_PROGRESS)) return;
    for (const Shared<PetActionData>& action : petActions)
        if (action->id == p_actionId) action->UpdateProgress(p_data.Get<float>(Key::TRAINING_PROGRESS));
}

// ---- Eggs

EggData::EggData(const std::string& p_id, const std::string& p_playerEggId, float p_remainingHatchTime)
    : Egg(PetManager::GetEggVO(p_id)), id(p_id), player_egg_id(p_playerEggId), remainingHatchTime(p_remainingHatchTime), isIncubating(true) {}

// Follows from endTime, which LoadData fills in; the remaining time given to the constructor plays
// no part in it.
float EggData::GetRemainingTimeInSeconds() const { return endTime - Clock::realTime(); }

void EggData::Load(const Table& p_object) {
    id = p_object.Get<std::string>(Key::ITEM_ID);
    player_egg_id = p_object.Get<std::string>(Key::UNIQUE_ID);
    Egg = PetManager::GetEggVO(id);
    if (p_object.Has(Key::DATA)) LoadData(p_object.Get<Table>(Key::DATA));
}

void EggData::Load(const std::string& p_id, const std::string& p_playerEggId, const Table& p_data) {
    Load({{Key::ITEM_ID, p_id}, {Key::UNIQUE_ID, p_playerEggId}, {Key::DATA, p_data}});
}

// The egg is opened a little late, so that the server's clock agrees.
void EggData::LoadData(const Table& p_data) {
    constexpr int IS_INCUBATING = 1;
    constexpr float CLOCK_TOLERANCE = 2;
    if (p_data.Has(Key::STATE)) isIncubating = p_data.Get<int>(Key::STATE) == IS_INCUBATING;
    // Both timers are converted to this device's time, which GetRemainingTimeInSeconds compares
    // with Clock::realTime. An end at local second 100 is kept as 102.
    if (p_data.Has(Key::START_TIMER)) startTime = SFSManager::ToLocalTime(p_data.Get<std::int64_t>(Key::START_TIMER));
    if (p_data.Has(Key::END_TIMER)) endTime = SFSManager::ToLocalTime(p_data.Get<std::int64_t>(Key::END_TIMER)) + CLOCK_TOLERANCE;
}

// ---- PetActionDAO

void PetActionDAO::Set(const std::string& p_user, const std::string& p_petId, const std::string& p_action, const std::string& p_data) {
    user = p_user;
    petId = p_petId;
    action = p_action;
    data = p_data;
}

void PetActionDAO::Parse(std::string_view p_text) {
    // Three fields need two separators: "eat|7" is ignored, while "eat|7|3" is parsed.
    if (std::ranges::count(p_text, '|') >= 2) BaseDAO::Parse(p_text);
}

}  // namespace game
