/*
 * Runs a customization panel with one tab for each category. The first Show connects the category
 * panels and builds the tabs; later ones only raise the selection event again. Each selection ends
 * in OnSelectCategory, which activates the panel of the matching type and loads it with
 * avatarData, while the Done button moves to the next enabled tab or closes. SetCharacterData
 * should come before Show, since the data is read as soon as a tab is selected. The body panel
 * adds buttons for body types and marks the one that the avatar data names.
 */
#include "game/avatar/editor/AvatarCustomizationBasePanel.h"

#include "engine/audio/Audio.h"
#include "engine/data/Names.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/data/ItemManager.h"

namespace game {

REGISTER(AvatarCustomizationCategoryUI)
REGISTER(AvatarCustomizationBasePanel)
REGISTER(AvatarCustomizationBodyPanel)

void AvatarCustomizationCategoryUI::Setup(const CustomizationType& p_type) {
    customizationType = p_type;
    id = NameOf(p_type.type);
    // displayIcon can hold the id of an item or the name of an icon; the item is tried first.
    if (const Shared<ItemVO> item = ItemManager::GetItem(p_type.displayIcon)) ShowCatalogueItem(*this, item);
    else SetIcon(p_type.displayIcon);
}

// ---- AvatarCustomizationBasePanel

// Opens the panel with the tab that was selected last.
void AvatarCustomizationBasePanel::Show() {
    BasePanel::Show();
    // Counts the steps taken through SelectCategory only; a tab that the player touches does not
    // change it.
    categoryIndex = 0;
    // The flag is set even if GenerateCategories finds no customizationVO, and the tabs are not
    // built later, so customizationVO must be there before the first Show.
    if (std::exchange(isGenerated, true)) return categoryTabButtonUI->ThrowSelectTabEvent();
    // The handlers come first because GenerateCategories already selects a tab, which loads a
    // panel.
    GeneratePanels();
    GenerateCategories();
}

void AvatarCustomizationBasePanel::GeneratePanels() {
    for (auto& panel : LiveList(categoryPanels)) {
        panel.EventSelectInventory = Call<&AvatarCustomizationBasePanel::OnSelectInventory>(this);
        panel.EventUnSelectInventory = Call<&AvatarCustomizationBasePanel::OnUnSelectInventory>(this);
        panel.EventSelectColor = Call<&AvatarCustomizationBasePanel::OnSelectColor>(this);
        panel.EventSelectBlendshape = Call<&AvatarCustomizationBasePanel::OnSelectBlendshape>(this);
    }
}

void AvatarCustomizationBasePanel::GenerateCategories() {
    if (!customizationVO) return;
    for (const CustomizationType& category : customizationVO->typeList) {
        auto& button = *categoryTemplate->object().Instantiate(categoryTabButtonUI->object()).Get<AvatarCustomizationCategoryUI>();
        button.object().name = "btn - " + category.displayName;
        button.Setup(category);
        button.Show(true);
        // Disabled categories get a button too, so that the index of a button equals that of its
        // entry in typeList, which SelectCategory relies on.
        button.SetEnable(!category.isDisabled, true);
        categoryTabButtonUI->buttons.push_back(&button);
    }
    // Must be set before the first selection below, or OnSelectCategory would miss it.
    categoryTabButtonUI->EventSelectTab = Call<&AvatarCustomizationBasePanel::OnSelectCategory>(this);
    categoryTabButtonUI->Init();
    SelectCategory(FindCategory(0));
}

void AvatarCustomizationBasePanel::SelectCategory(int p_index) {
    // Set before SelectTab, because the selection leads to DescribeNext, which reads it.
    categoryIndex = p_index;
    categoryTabButtonUI->SelectTab(p_index, true);
}

// Returns the first enabled index from p_from on, or -1. With three categories of which the second
// is disabled, 1 gives 2 and 3 gives -1.
int AvatarCustomizationBasePanel::FindCategory(int p_from) const {
    if (!customizationVO) return -1;
    const auto& types = customizationVO->typeList;
    for (int i = p_from; i < std::ssize(types); ++i)
        if (!types[static_cast<std::size_t>(i)].isDisabled) return i;
    return -1;
}

// Wraps around: after index 2 of three, FindCategory(3) gives -1 and the search starts again at 0.
int AvatarCustomizationBasePanel::FindNextCategory() const {
    const int next = FindCategory(categoryIndex + 1);
    return next >= 0 ? next : FindCategory(0);
}

void AvatarCustomizationBasePanel::OnSelectCategory(const Ref<BaseButtonUI>& p_category) {
    const Ref<AvatarCustomizationCategoryUI> category = p_category.As<AvatarCustomizationCategoryUI>();
    if (categoryName) categoryName->text = category ? category->customizationType.displayName : "";
    if (lblDone) lblDone->text = DescribeNext();
    // Cleared first, so that a category without a panel does not leave the former one current.
    currentCategory = nullptr;
    for (auto& panel : LiveList(categoryPanels)) {
        const bool isChosen = category && panel.type == category->customizationType.type;
        panel.object().SetActive(isChosen);
        if (isChosen) currentCategory = &panel;
    }
    // While the panel is closed, the tab is switched but nothing is loaded; the event that Show
    // raises makes up for it.
    if (!currentCategory || !isShow()) return;
    currentCategory->ReloadInventory(avatarData);
    EventTurnAvatar(currentCategory->avatarTurn);
}

// Names the tab, which is not the next one in the row after the player has touched another.
std::string AvatarCustomizationBasePanel::DescribeNext() const {
    if (IsLastCategory()) return "<sprite=check> DONE";
    // If the player touches the third tab while categoryIndex is 0, this still names the second,
    // provided it is enabled, and Done goes there.
    const CustomizationType& next = customizationVO->typeList.at(static_cast<std::size_t>(FindNextCategory()));
    return Text("NEXT: ", ToUpper(next.displayName), " <sprite=arrow-right>");
}

// Only stores the two; a tab that is already open shows the new data after the next selection.
void AvatarCustomizationBasePanel::SetCharacterData(const Shared<AvatarData>& p_avatar, const Ref<ModelCharacterController>& p_model) {
    avatarData = p_avatar;
    characterModel = p_model;
}

void AvatarCustomizationBasePanel::OnSelectInventory(AvatarCustomizationInventoryUI& p_item) { EventSelectInventory(p_item, true); }

void AvatarCustomizationBasePanel::OnUIClickDone() {
    Audio::Play("dari_avatarmanage_changetoptab");
    if (IsLastCategory()) OnUIClickClose();
    // Runs after closing as well: when no enabled tab follows, the search wraps, so the panel
    // opens with the first enabled tab next time.
    SelectCategory(FindNextCategory());
}

void AvatarCustomizationBasePanel::OnUIClickClose() {
    Audio::Play("dari_avatarmanage_exit");
    Close(false);
    EventClose();
    if (characterModel) characterModel->SetCustomizationExpression(expression);
}

// ---- AvatarCustomizationBodyPanel

void AvatarCustomizationBodyPanel::Show() {
    // ShowChoice reads avatarData without a check, so SetCharacterData must have been called with
    // an avatar before.
    AvatarCustomizationBasePanel::Show();
    for (auto& button : LiveList(buttons)) button.EventSelectThis = Call<&AvatarCustomizationBodyPanel::OnSelectInventory>(this);
    ShowChoice();
}

void AvatarCustomizationBodyPanel::ShowChoice() {
    for (auto& button : LiveList(buttons)) button.SetSelected(button.bodyType == avatarData->customization.bodyType, true);
}

void AvatarCustomizationBodyPanel::OnSelectInventory(AvatarCustomizationInventoryUI& p_item) {
    // The cast is not checked at run time, so the item must be an AvatarCustomizationBodyUI. The
    // event comes before ShowChoice, which marks what the avatar data says and not what was
    // clicked: if no listener changes the data, the former button stays marked.
    EventSelectBodyType(static_cast<AvatarCustomizationBodyUI&>(p_item).bodyType);
    ShowChoice();
    AvatarCustomizationBasePanel::OnSelectInventory(p_item);
}

}  // namespace game
