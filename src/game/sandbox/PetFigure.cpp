/*
 * Builds a pet record in memory from the fields, makes a live pet of it, and then lets keys
 * command it. The record is filled before PetManager::Instantiate takes it, and the first action
 * and expression go to the finished controller. Later commands reach the same controller through
 * Do and Feed.
 */
#include "game/sandbox/PetFigure.h"

#include <array>

#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "game/data/ItemManager.h"
#include "game/pets/PetManager.h"
#include "game/pets/actor/PetController.h"

namespace game {

REGISTER(PetFigure)

void PetFigure::OnStart() {
    PetManager::Initialse();
    const auto record = std::make_shared<PetData>();
    record->id = pet;
    record->Pet = PetManager::GetPetVO(pet);
    record->name = object().name;
    record->xp = PetManager::LevelToExp(level);
    record->SkinIndex = skin;
    record->items = items;
    record->isMe = true;
    record->Energy = record->Affection = record->Satisfaction = 50;
    PetManager::LoadActionsToPet(*record);
    // Covers what LoadActionsToPet has put into the record, so it has to follow that call.
    for (const auto& action : record->petActions) action->UpdateProgress(static_cast<float>(stage));
    controller = PetManager::Instantiate(Shared<PetData>(record), object().position(), object().rotation());
    controller->SetOwnerTransform(owner);
    controller->locomotion->isControlable = bool(owner);
    controller->EquipItems();
    if (!does.empty()) Do(does);
    if (feels != PetEmote::Neutral) controller->OnChangeExpression(feels);
}

void PetFigure::Do(const std::string& p_action) const {
    // A name for which GetAction finds nothing is dropped silently.
    if (const Shared<PetActionData> action = controller->GetAction(p_action)) controller->OnCommand(action, nullptr);
}

void PetFigure::Feed() const {
    const Shared<PetFoodVO> food = ItemManager::GetItem("PetFood_Bone").As<PetFoodVO>();
    controller->OnEat(std::make_shared<PetFoodData>(food, 1), nullptr);
}

void PetFigure::OnFrame() {
    // The index picks the key: RollOver has index 3, so DIGIT_1 + 3 is the key 4. A seventh entry
    // would share its key with Feed.
    static constexpr std::array ACTIONS{"Fetch", "Come", "Sleep", "RollOver", "MakeNoise", "Guard"};
    if (!owner) return;
    for (std::size_t i = 0; i < ACTIONS.size(); ++i)
        if (Input::IsDown(static_cast<KeyCode>(static_cast<int>(KeyCode::DIGIT_1) + static_cast<int>(i)))) Do(ACTIONS[i]);
    if (Input::IsDown(KeyCode::DIGIT_7)) Feed();
}

}  // namespace game
