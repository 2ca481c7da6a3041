#pragma once

#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "game/pets/PetData.h"
#include "game/pets/ui/PetListPanel.h"

namespace game {

// ---- Food

class PetFoodItem : public BasePageItem {
    EXPOSE(PetFoodItem, BasePageItem, foodName, lblItemCount)
public:
    Ref<Label> foodName, lblItemCount;

    void SetName(const std::string& p_name) override;
    void SetItemCounter(int p_amount);
    void OnSelect() override;  // also closes the tray that contains the card
    void OnSelectItem() override;

private:
    void HideParentObject() const;
    void PlaySelectSFX() const;
};

class PetFeedingPage : public PageContainer<PetFoodData> {
    EXPOSE(PetFeedingPage, PageContainer)
public:
    void AddItem(const Shared<PetFoodData>& p_food) override;
};

// ---- What pets wear, play with and sleep in, and the parts of drones

class PetAccessoryItem : public BasePageItem {
    EXPOSE(PetAccessoryItem, BasePageItem, itemLabel, lblItemCount, wornMark)
public:
    Ref<Label> itemLabel, lblItemCount;
    Ref<SceneObject> wornMark;

    void SetData(const Shared<Record>& p_data) override;
    void SetItemCounter(int p_amount);  // with 0 the card cannot be chosen
    void OnSelectItem() override;       // furniture then follows the finger, until the player puts it down in the realm

private:
    void PlaySelectSFX() const;
};

class CustomizationPage : public PageContainer<PetItemData> {
    EXPOSE(CustomizationPage, PageContainer)
public:
    void AddItem(const Shared<PetItemData>& p_item) override;
    void MarkWorn(const PetData& p_pet);
};

// ---- Pets and eggs

class PetItem : public BasePageItem {
    EXPOSE(PetItem, BasePageItem, petName, shownMark)
public:
    Ref<Label> petName;
    Ref<SceneObject> shownMark;  // shown on the card of the pet or egg that the hub shows

    void ShowPet(const Shared<PetData>& p_pet);  // with its own colors and what it wears
    void OnSelect() override;
    void OnFrame() override;

private:
    void SetPicture(const Shared<Texture>& p_picture) const;
};

class PetSelectionPage : public PageContainer<Record> {
    EXPOSE(PetSelectionPage, PageContainer)
public:
    void AddItem(const Shared<Record>& p_entry) override;
};

// ---- The panels

class PetSelectionPanel : public PetListPanel {
    EXPOSE(PetSelectionPanel, PetListPanel)
public:
    std::vector<Shared<Record>> pets;  // the listed pets and eggs

    void SetPet(const std::vector<Shared<Record>>& p_entries) { Fill(pets = p_entries); }
};

class PetFeedingPanel : public PetListPanel {
    EXPOSE(PetFeedingPanel, PetListPanel)
public:
    std::vector<Shared<PetFoodData>> foods;  // the listed food

    void SetPetFood(const std::vector<Shared<PetFoodData>>& p_foods) { Fill(foods = p_foods); }
};

class CustomizationPanel : public PetListPanel {
    EXPOSE(CustomizationPanel, PetListPanel, petItemType)
public:
    PetItemType petItemType = PetItemType::Outfit;  // the type that this tab lists
    std::vector<Shared<PetItemData>> petItemData;   // the listed items

    void SetPetItemData(const std::vector<Shared<PetItemData>>& p_items) { Fill(petItemData = p_items); }
    void MarkWorn(const PetData& p_pet);
};

class PetFeedTabsPanel : public PetTabsPanel {
    EXPOSE(PetFeedTabsPanel, PetTabsPanel)
};

class PetCustomizationTabPanel : public PetTabsPanel {
    EXPOSE(PetCustomizationTabPanel, PetTabsPanel)
};

}  // namespace game
