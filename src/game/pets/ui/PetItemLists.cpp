/*
 * Fills the lists of food, wearable items, pets and eggs, and handles the choice of a card. Each
 * page's AddItem makes a card for a record, then sets its picture, name and count, and enables it
 * before any rule that may disable it. Pets get a portrait taken of their own model instead of a
 * stock icon. These portraits are kept in a store shared by all cards and are taken one per frame,
 * from OnFrame, when the store has none for that look.
 */
#include "game/pets/ui/PetItemLists.h"

#include <map>

#include "engine/audio/Audio.h"
#include "engine/object/Clock.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/text/Markup.h"
#include "game/data/WorldRoomManager.h"
#include "game/pets/PetManager.h"
#include "game/pets/actor/ModelPetController.h"
#include "game/ui/ItemPictures.h"
#include "game/world/objects/ui/DragItemUIControl.h"

namespace game {

REGISTER(PetFoodItem)
REGISTER(PetFeedingPage)
REGISTER(PetAccessoryItem)
REGISTER(CustomizationPage)
REGISTER(PetItem)
REGISTER(PetSelectionPage)
REGISTER(PetSelectionPanel)
REGISTER(PetFeedingPanel)
REGISTER(CustomizationPanel)
REGISTER(PetFeedTabsPanel)
REGISTER(PetCustomizationTabPanel)

static void ShowCount(const Ref<Label>& p_label, const std::string& p_text) {
    if (!p_label) return;
    p_label->object().SetActive(true);
    p_label->text = p_text;
}

// ---- Food

void PetFoodItem::SetName(const std::string& p_name) {
    itemName = p_name;
    if (foodName) foodName->text = p_name;
}

// No food shows an empty text instead of "0", and 1234 shows as "1,234".
void PetFoodItem::SetItemCounter(int p_amount) { ShowCount(lblItemCount, p_amount == 0 ? "" : FormatNumber(p_amount, "#,##0")); }

void PetFoodItem::OnSelect() {
    if (disabled) return;
    BasePageItem::OnSelect();
    HideParentObject();
    PlaySelectSFX();
}

void PetFoodItem::OnSelectItem() {
    if (!disabled) BasePageItem::OnSelectItem();
}

void PetFoodItem::HideParentObject() const {
    const Ref<SceneObject> grid = object().parent();
    const Ref<SceneObject> tray = grid ? grid->parent() : nullptr;
    // Goes by the names of the two objects above the card, so a card placed anywhere else hides
    // nothing. Renaming either object in the scene would leave the tray open.
    if (tray && grid->name == "Grid" && tray->name == "foodContainer") tray->SetActive(false);
}

void PetFoodItem::PlaySelectSFX() const {
    const bool isForDrones = dataObject.As<PetFoodData>()->petFoodVO->pet == PetType::DRONE;
    Audio::Play(isForDrones ? "drone_feeddrone" : "petsystem_feed_feedpet");
}

void PetFeedingPage::AddItem(const Shared<PetFoodData>& p_food) {
    const auto card = AddCard<PetFoodItem>(p_food);
    if (!card) return;
    card->ShowItem(p_food->petFoodVO);
    card->SetName(p_food->petFoodVO->displayName);
    card->SetItemCounter(p_food->amount);
    card->EnableItem();
}

// ---- What pets wear

void PetAccessoryItem::SetData(const Shared<Record>& p_data) {
    BasePageItem::SetData(p_data);
    const Ref<DragItemUIControl> drag = object().Get<DragItemUIControl>();
    // Only cards with a drag control that has item data are set up for dragging; the others need
    // no more than the base class does.
    if (!drag || !drag->itemData) return;
    const Shared<PetItemVO>& item = p_data.As<PetItemData>()->petItemVO;
    drag->isAllowToDrag = item->isUseDrag;
    drag->itemData->itemVO = item;
    drag->itemData->isAllowReDrag = drag->itemData->isBuilderSync = drag->itemData->isReduceInventory = true;
}

void PetAccessoryItem::SetItemCounter(int p_amount) {
    // A card without a count label stays enabled even at 0, since it does not show an amount. The
    // label itself never shows less than 0.
    if (lblItemCount && p_amount < 1) DisableItem();
    ShowCount(lblItemCount, FormatNumber(std::max(0, p_amount), "#,##0"));
}

void PetAccessoryItem::OnSelectItem() {
    if (disabled) return;
    BasePageItem::OnSelectItem();
    PlaySelectSFX();
    if (const Ref<DragItemUIControl> drag = object().Get<DragItemUIControl>()) drag->CheckActionWhenSelect();
}

static const char* FindDroneSound(PetItemType p_type) {
    switch (p_type) {
        case PetItemType::Body: return "drone_place_body";
        case PetItemType::Motion: return "drone_placespecial_normalwheels";
        case PetItemType::TopParts: return "drone_placespecial_siderocket";
        case PetItemType::FrontParts: return "drone_place_bumper_1";
        default: return nullptr;
    }
}

static const char* FindAnimalSound(PetItemType p_type) {
    switch (p_type) {
        case PetItemType::Accessory: return "petsystem_customize_3";
        case PetItemType::Outfit: return "petsystem_customize_1";
        default: return "petsystem_customize_2";
    }
}

void PetAccessoryItem::PlaySelectSFX() const {
    const PetItemVO& item = *dataObject.As<PetItemData>()->petItemVO;
    if (item.pet == PetType::DRONE) {
        // Drone parts of any type without a sound of their own are silent, while animals fall back
        // to a default sound.
        if (const char* sound = FindDroneSound(item.petItemType)) Audio::Play(sound);
        return;
    }
    Audio::Play("petsystem_customize_1");
    Audio::Play(FindAnimalSound(item.petItemType));
}

// Furniture can be placed only in players' realms, so elsewhere its card is disabled.
void CustomizationPage::AddItem(const Shared<PetItemData>& p_item) {
    const auto card = AddCard<PetAccessoryItem>(p_item);
    if (!card) return;
    card->ShowItem(p_item->petItemVO);
    if (card->itemLabel) card->itemLabel->text = p_item->petItemVO->displayName;
    card->EnableItem();
    // Has to follow EnableItem, because it disables the card when the count is below 1. The check
    // for furniture comes last for the same reason.
    card->SetItemCounter(p_item->itemCount);
    const Shared<WorldRoomVO>& room = WorldRoomManager::currentRoom;
    if (p_item->petItemVO->isUseDrag && !(room && room->isPlayerWorld)) card->DisableItem();
}

void CustomizationPage::MarkWorn(const PetData& p_pet) {
    // Sets each mark on or off, so it can be called again whenever the pet's items change. Cards
    // without a mark are skipped.
    for (BasePageItem& card : LiveList(pageItems))
        if (const Ref<SceneObject> mark = Ref<BasePageItem>(&card).As<PetAccessoryItem>()->wornMark)
            mark->SetActive(p_pet.HasItem(card.dataObject.As<PetItemData>()->petItemVO));
}

// ---- Pets and eggs

void PetItem::OnSelect() {
    if (!disabled) BasePageItem::OnSelect();
}

static Shared<Texture> Portray(const Shared<PetData>& p_pet) {
    return ItemPictures::Take([&p_pet](SceneObject& p_stand) {
        SceneObject& place = SceneObject::Make("Pet", p_stand);
        if (const Ref<ModelPetController> model = ModelPetController::LoadPet(place, p_pet))
            model->ToggleModelPartsBasedOnLevel(PetManager::ExpToLevel(p_pet->xp));
        return ItemPictures::CornersOf(ItemPictures::BoundsOf(place));
    });
}

// The pictures of the player's pets, by all that changes how one looks.
static Shared<Texture>& PortraitOf(const PetData& p_pet) {
    static std::map<std::string, Shared<Texture>> portraits;
    constexpr std::size_t MAX_KEPT = 100;  // besides those in use
    // A use count of 1 means that only this store still holds the picture. The limit is therefore
    // not strict: with 101 entries the unused ones go, but those on cards stay.
    if (portraits.size() > MAX_KEPT) std::erase_if(portraits, [](const auto& p_taken) { return p_taken.second.use_count() == 1; });
    // The level is used, not the experience, so gaining experience within a level keeps the
    // portrait. The items go in as listed, so the same items in another order count as another
    // look.
    std::string look = Text(p_pet.id, " ", p_pet.SkinIndex, " ", PetManager::ExpToLevel(p_pet.xp));
    for (const Shared<PetItemVO>& worn : p_pet.items) look += " " + worn->id;
    // Makes an empty entry for a new look, which OnFrame then fills through the reference. Adding
    // to a std::map does not move its other entries, so the reference stays valid.
    return portraits[look];
}

void PetItem::SetPicture(const Shared<Texture>& p_picture) const {
    ItemPicture::CancelIn(picture);
    picture->texture = p_picture;
    // A disabled picture is also the sign by which OnFrame knows that a portrait is still to be
    // taken.
    picture->enabled = p_picture != nullptr;
}

void PetItem::ShowPet(const Shared<PetData>& p_pet) {
    if (icon) icon->enabled = false;
    if (picture) SetPicture(PortraitOf(*p_pet));
}

// Takes the picture if there is none yet, but only one in each frame, so that the list opens at once.
void PetItem::OnFrame() {
    static int lastFrame = 0;
    const Shared<PetData> pet = picture && !picture->enabled ? dataObject.As<PetData>() : nullptr;
    // All cards share lastFrame. In frame 120 the first card that needs a portrait finds an older
    // number and goes on, and the second finds 120 and waits. Cards that need none return before
    // the exchange and do not use up the turn.
    if (!pet || std::exchange(lastFrame, Clock::frame()) == Clock::frame()) return;
    Shared<Texture>& portrait = PortraitOf(*pet);
    if (!portrait) portrait = Portray(pet);
    SetPicture(portrait);
}

void PetSelectionPage::AddItem(const Shared<Record>& p_entry) {
    const auto card = AddCard<PetItem>(p_entry);
    if (!card) return;
    const Shared<PetData> pet = p_entry.As<PetData>();
    // An entry that is not a pet is taken to be an egg. The pet's kind is converted so that both
    // branches have the same type.
    const Shared<ItemVO> kind = pet ? Shared<ItemVO>(pet->Pet) : p_entry.As<EggData>()->Egg;
    if (kind && pet) card->ShowPet(pet);
    else if (kind) card->ShowItem(kind);
    // A pet's own name is shown without its markup; unnamed pets and eggs show the name of their
    // kind, or nothing if there is no kind.
    if (card->petName) card->petName->text = pet && !pet->isUnnamed() ? WithoutMarks(pet->name) : kind ? kind->displayName : "";
    if (card->shownMark) card->shownMark->SetActive(p_entry == PetManager::selectedPet);
}

void CustomizationPanel::MarkWorn(const PetData& p_pet) {
    for (BasePageContainer& page : LiveList(pageContainers)) Ref<BasePageContainer>(&page).As<CustomizationPage>()->MarkWorn(p_pet);
}

}  // namespace game
