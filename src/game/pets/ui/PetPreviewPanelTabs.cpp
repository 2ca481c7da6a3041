// The tabs of the pet hub, and how it applies what the player chooses there or in the HUD.
#include <algorithm>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/object/Clock.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSManager.h"
#include "game/pets/PetManager.h"
#include "game/pets/actor/ModelPetController.h"
#include "game/pets/actor/PetAnimatorController.h"
#include "game/pets/actor/PetController.h"
#include "game/pets/ui/PetActionLists.h"
#include "game/pets/ui/PetItemLists.h"
#include "game/pets/ui/PetPreviewPanel.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/world/player/WorldHandlerPet.h"

namespace game {

static constexpr float LONGEST_TRICK = 4.5f;  // seconds, with the owner's gesture; what takes longer keeps the pet busy

// ---- Opening and closing

// Opens or closes a tab, and closes the one that was open. Returns true when the caller has to fill the tab.
bool PetPreviewPanel::OpenTab(bool p_on, const Ref<SceneObject>& p_panel, const Ref<SceneObject>& p_button) {
    // The old toggle goes off first: its handler comes back here with p_on false and sets both
    // fields to null, so the assignments below must follow it or the new tab would be forgotten.
    if (p_on) ToggleOffSubPanels();
    if (p_panel) p_panel->SetActive(p_on);
    overview->SetActive(!p_on);
    activeSelectionPanel = p_on ? p_panel : nullptr;
    btnSelected = p_on ? p_button : nullptr;
    return p_on;
}

void PetPreviewPanel::ToggleOffSubPanels() {
    // The reference is copied because closing the tab sets btnSelected to null while the toggle is
    // still being switched.
    if (const Ref<SceneObject> button = btnSelected) button->Get<Toggle>()->Set(false);
}

void PetPreviewPanel::CloseTab(const Ref<SceneObject>& p_panel) {
    // A tab that is not the open one is left alone, so callers may name the tab they mean without
    // checking what the player has opened since.
    if (activeSelectionPanel == p_panel) ToggleOffSubPanels();
}

// A toy is used up when it is put down, and food at the end of the meal, while the tab may be open.
void PetPreviewPanel::EventInventoryItemUpdate() {
    // Only panels with tabs of their own are refreshed. Running OnChangeTab again on the active
    // one goes through FillFoodTab or FillCustomizationTab, which reload the inventory before they
    // list it.
    const Ref<PetTabsPanel> tabs = activeSelectionPanel ? activeSelectionPanel->Get<PetTabsPanel>() : nullptr;
    if (const Ref<PaginatedPanel> tab = tabs ? tabs->GetActiveTab() : nullptr) tabs->OnChangeTab(*tab);
}

// ---- Pets and eggs

void PetPreviewPanel::OnPetSelection(bool p_on) {
    // The callback is set only while this tab is open, so that something newly added refills the
    // list, and is cleared on closing because FillSelection is of no use to a hidden list.
    PetManager::OnAddItem = p_on ? Callback<void()>(Call<&PetPreviewPanel::FillSelection>(this)) : nullptr;
    if (OpenTab(p_on, petSelectionPanel, btnPet)) FillSelection();
}

void PetPreviewPanel::FillSelection() {
    const Ref<PetSelectionPanel> list = petSelectionPanel->Get<PetSelectionPanel>();
    list->onSelectItem = Call<&PetPreviewPanel::SelectEntry>(this);
    list->SetPet(PetManager::GetPetInventoryItemsByTYpe(petType));
}

// The entry is either a pet or an egg; the cast to the other kind gives null, and that decides
// between SetPet and SetEgg.
void PetPreviewPanel::SelectEntry(const Shared<Record>& p_entry) {
    const Shared<PetData> pet = p_entry.As<PetData>();
    const Shared<EggData> egg = p_entry.As<EggData>();
    // Choosing what is already shown must do nothing, since going on would put away the pet that
    // is out. During the cracking of an egg the selection is fixed.
    if (isEggCrackAnimating || (pet && pet == petData) || (egg && egg == eggData)) return;
    OnDespawnPet();
    if (pet) SetPet(pet);
    else SetEgg(egg);
    CheckIncubation();
    CheckIfNewDrone();
    // The list is filled again to reflect the new selection, but only if it is the open tab.
    if (activeSelectionPanel == petSelectionPanel) FillSelection();
}

// ---- Actions and training

void PetPreviewPanel::OnActionSelection(bool p_on) {
    if (!OpenTab(p_on, actionSelectionPanel, btnAction)) return;
    PetActionPanel& list = *actionSelectionPanel->Get<PetActionPanel>();
    list.onSelectItem = {this, [this](const Shared<Record>& p_action) {
                             // A choice made during a meal is dropped. The list for training has
                             // no such check.
                             if (!spawnedPet || !spawnedPet->isEating) PetManager::DoPetAction(p_action.As<PetActionData>());
                         }};
    if (petData) list.SetPetActions(petData->petActions);
    // This comes after SetPetActions so that it applies to the buttons of the actions just listed.
    ToggleOtherActions(list, false);
}

void PetPreviewPanel::OnPetTrainingSelection(bool p_on) {
    if (!OpenTab(p_on, trainingPanel, btnTraining)) return;
    PetActionPanel& list = *trainingPanel->Get<PetActionPanel>();
    list.onSelectItem = [](const Shared<Record>& p_action) { PetManager::DoPetAction(p_action.As<PetActionData>()); };
    if (petData) list.SetPetActions(petData->petActions);
    if (petData && petType == PetType::ANIMAL) NarrativeManager::Instance().CheckAndShowPetsTraining();
    ToggleOtherActions(list, true);
}

// Disables the other actions while the pet carries out a command that must not be interrupted.
void PetPreviewPanel::ToggleOtherActions(PetActionPanel& p_list, bool p_forceEnable) const {
    if (spawnedPet && spawnedPet->isDoingAction) {
        const Shared<PetActionData>& action = spawnedPet->selectedActionData;
        // Without the details of the running action there is nothing to decide by, so the buttons
        // stay as they are.
        if (!action || !action->actionVO) return;
        if (!p_forceEnable) return p_list.DisableButtons(*action->actionVO);
    }
    if (p_forceEnable) p_list.EnableAll();
    else p_list.EnableButtons();
}

void PetPreviewPanel::OnDoneAction() {
    // Only the action list can have buttons that were disabled for a command, so the training list
    // needs no update here.
    if (activeSelectionPanel == actionSelectionPanel && actionSelectionPanel->isActive())
        ToggleOtherActions(*actionSelectionPanel->Get<PetActionPanel>(), false);
}

// Selects the pet that a choice in the HUD is meant for: the one that is out, even if the hub has shown another one since. If none is out and the hub
// shows an egg, it is the first pet.
void PetPreviewPanel::MakeSureOfPet() {
    if (isEggCrackAnimating) return;
    // While the hub is closed, a pet of this type that is out takes precedence over the one
    // selected last.
    if (!isShow() && spawnedPet && spawnedPet->petData->Pet->petType == petType && !isSpawned()) return SetPet(spawnedPet->petData);
    if (petData) return;
    const Shared<PetData> first = PetManager::GetFirstItemByType(petType);
    // A player without a pet of this type leaves petData null, which is why callers test it after
    // this call.
    if (!first) return;
    SetPet(first);
    if (isShow()) CheckIncubation();  // the nest gives way to the pet
}

void PetPreviewPanel::SelectPetAction(const Shared<PetActionData>& p_action) {
    MakeSureOfPet();
    if (isEggCrackAnimating || isBusy() || !petData || !p_action) return;
    // The action may come from another pet's list, so its action_id is looked up among the actions
    // of the pet selected above. A pet without it ignores the choice.
    const Shared<PetActionData> action = petData->GetPetActionBySlot(p_action->action_id);
    if (!action) return;
    // An exhausted pet is not brought out for a trick. One that is already out goes on to
    // ValidateAction, which decides.
    if (!isSpawned() && petData->isExhausted()) {
        TellOfExhaustion();
        return CloseTab(actionSelectionPanel);
    }
    // The action is captured by value to outlive this call. A permitted trick brings the pet out
    // first, then charges energy and adds affection, then gives the command. A refusal shows as an
    // angry face, on the pet in the world if it is out and otherwise in the preview.
    PetManager::ValidateAction(*action, *petData, [this, action](bool p_isAllowed) {
        if (p_isAllowed) {
            if (!isSpawned()) ForceSpawnPet();
            awakeUntil = Clock::timeIn(LONGEST_TRICK);
            PetManager::ConsumeEnergy(*petData, action->actionVO->energyCost);
            PetManager::AddAffection(*petData, action->actionVO->affectionGained);
            // The pet is tested again because ForceSpawnPet may not have produced one yet.
            if (spawnedPet) spawnedPet->OnCommand(PlayerManager::playerData(), action, nullptr);
        } else if (isSpawned()) {
            spawnedPet->OnChangeExpression(PlayerManager::playerData(), PetEmote::Angry);
        } else {
            petData->petEmote = PetEmote::Angry;
            ChangeExpression();
        }
    });
    SetAffection(petData->Affection / petData->Pet->maxAffection);  // the trick may have been enough for the next level
    CloseTab(actionSelectionPanel);                                 // that for training stays open
}

// ---- Things to wear, and drone parts

void PetPreviewPanel::OnPetCustomization(bool p_on) {
    // Clothes are sent when the tab closes rather than at each choice, so trying on several items
    // leads to one update.
    if (!OpenTab(p_on, customizationPanel, btnCustomization)) return SendClothes();
    PetCustomizationTabPanel& tabs = *customizationPanel->Get<PetCustomizationTabPanel>();
    tabs.OnChangeTab = Call<&PetPreviewPanel::FillCustomizationTab>(this);
    if (const Ref<PaginatedPanel> tab = tabs.GetActiveTab()) FillCustomizationTab(*tab);
}

void PetPreviewPanel::FillCustomizationTab(PaginatedPanel& p_tab) {
    // The inventory is read before GetItemData so that the tab lists current items.
    PetManager::LoadPetItemsFromInventory();
    // A cast to a reference throws if the tab is of another class, so each tab of this panel must
    // be a CustomizationPanel.
    auto& tab = dynamic_cast<CustomizationPanel&>(p_tab);
    tab.onSelectItem = Call<&PetPreviewPanel::SelectItem>(this);
    tab.SetPetItemData(PetManager::GetItemData(petType, tab.petItemType));
    if (petData) tab.MarkWorn(*petData);
}

void PetPreviewPanel::SelectItem(const Shared<Record>& p_item) {
    const Shared<PetItemData> item = p_item.As<PetItemData>();
    // Furniture has its own path, a toy does nothing here, and everything else is worn.
    if (item->petItemVO->petItemType == PetItemType::Furniture) return SelectFurniture(item);
    if (item->petItemVO->petItemType != PetItemType::Toy) SelectPetCustomization(item);
}

void PetPreviewPanel::SelectPetCustomization(const Shared<PetItemData>& p_item) {
    if (!petData || !petModel) return;
    const Shared<PetItemVO>& item = p_item->petItemVO;
    // The preview model is always changed; the pet in the world follows only if it is the one
    // shown here.
    const Ref<PetController> pet = isSpawned() ? spawnedPet : nullptr;
    PetData::Removed removed;
    // Choosing an item that is already worn takes it off.
    if (petData->HasItem(item)) {
        petData->RemoveItem(item);
        petModel->RemovePart(item);
        if (pet) pet->RemovePart(item);
    } else if (petData->AddItem(item, removed)) {
        // An item can be worn by one pet at a time, so the others give it up once this one has
        // accepted it.
        PetManager::TakeFromOthers(*p_item, *petData);
        // Parts that AddItem displaced are taken off before the new one is attached.
        for (const Shared<PetItemVO>& displaced : removed) {
            petModel->RemovePart(displaced);
            if (pet) pet->RemovePart(displaced);
        }
        petModel->AddPart(item);
        if (pet) pet->AddPart(item);
        // Attaching a part can make the model displace further ones, so this must follow AddPart.
        // The exchange empties the model's list, otherwise the next choice would handle the same
        // parts again.
        for (const Shared<AccessoriesVO>& displaced : std::exchange(petModel->toBeRemovedParts, {})) petData->RemoveItem(displaced.As<PetItemVO>());
    }
    if (const Ref<PaginatedPanel> tab = customizationPanel->Get<PetCustomizationTabPanel>()->GetActiveTab())
        tab.As<CustomizationPanel>()->MarkWorn(*petData);
}

// Tells the server and the other players what the pet wears, once it is dressed.
void PetPreviewPanel::SendClothes() const {
    // isModified keeps an unchanged outfit from being sent each time the tab closes.
    if (!petData || !petData->isModified || !SFSManager::isLoggedIn()) return;
    PetManager::UpdatePetItems(*petData);
    if (const Ref<WorldHandlerPet> handler = PetManager::worldHandlerPet(); handler && isSpawned()) handler->UpdatePetData(petData, true);
}

// ---- Food

void PetPreviewPanel::OnPetFeeding(bool p_on) {
    if (!OpenTab(p_on, feedingPanel, btnFeeding)) return;
    PetFeedTabsPanel& tabs = *feedingPanel->Get<PetFeedTabsPanel>();
    tabs.OnChangeTab = Call<&PetPreviewPanel::FillFoodTab>(this);
    if (const Ref<PaginatedPanel> tab = tabs.GetActiveTab()) FillFoodTab(*tab);
    if (petData && petType == PetType::ANIMAL) NarrativeManager::Instance().CheckAndShowPetsFeeding();
}

void PetPreviewPanel::FillFoodTab(PaginatedPanel& p_tab) {
    PetManager::LoadPetfoodFromInventory();
    auto& tab = dynamic_cast<PetFeedingPanel&>(p_tab);
    // The name of the tab's scene object selects the list, so renaming that object would leave the
    // tab unfilled.
    const std::string& name = tab.object().name;
    tab.onSelectItem = [](const Shared<Record>& p_food) { PetManager::DoFeedPet(p_food.As<PetFoodData>()); };
    if (name == "feedingPanel") tab.SetPetFood(PetManager::GetFoods(petType));
    if (name == "treatsPanel") tab.SetPetFood(PetManager::GetTreats(petType));
    if (name == "starsPanel") tab.SetPetFood(PetManager::GetBoosters(petType));
}

void PetPreviewPanel::SelectPetFood(const Shared<PetFoodData>& p_food) {
    MakeSureOfPet();
    if (isEggCrackAnimating || !petData || !p_food) return;
    if (!isSpawned()) ForceSpawnPet();
    const Ref<PetController> pet = spawnedPet;
    // If the pet is not there or not visible yet, nothing is eaten and the tab just closes.
    if (pet && pet->isShowing()) {
        // A second helping during a meal is ignored, and the tab stays open.
        if (pet->isEating) return;
        awakeUntil = Clock::timeIn(LONGEST_TRICK);
        // A running trick is broken off before the pet turns to the food.
        pet->CancelCommand();
        // Full means maximum energy and no hunger: a pet with 100 of 100 energy that is hungry
        // still eats. A full drone gets a message, a full animal drops the food. For a meal, the
        // record is captured so that FeedPet credits the pet that ate, even if another is selected
        // by then.
        const bool isFull = petData->Energy >= petData->Pet->maxEnergy && !petData->isHungry();
        if (isFull && petType == PetType::DRONE) TellThatIt("is fully charged.");
        else if (isFull) pet->OnDropFood(p_food);
        else pet->OnEat(p_food, [p_food, record = petData] { PetManager::FeedPet(*p_food, *record); });
    }
    CloseTab(feedingPanel);
}

// This tab has nothing to fill, so the result of OpenTab is not needed.
void PetPreviewPanel::OnPetGrooming(bool p_on) { OpenTab(p_on, groomingPanel, btnGrooming); }

}  // namespace game
