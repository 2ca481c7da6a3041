/*
 * Fills the catalogues from the record folders and answers lookups by id, type or class.
 * Initialise runs the load once; each record passes through an Add method into a static catalogue
 * that the getters read. Lookups made before that find nothing unless records were added by hand.
 * Items of all classes share one catalogue, so a query for a class scans it and builds a new list.
 */
#include "game/data/ItemManager.h"

#include <algorithm>
#include <utility>

#include "engine/maths/Random.h"
#include "engine/object/Guard.h"
#include "engine/resources/Assets.h"
#include "game/core/DbLog.h"

namespace game {

Catalogue<ItemVO> ItemManager::items;
Catalogue<EmoticonVO> ItemManager::emoticons;
Catalogue<PetActionVO> ItemManager::petActions;
Catalogue<PetEmoteVO> ItemManager::petEmotes;

void ItemManager::Initialise() {
    // The flag is set before loading starts, so a repeated call returns at once, even during the
    // load.
    if (std::exchange(isInited, true)) return;
    DbLog::Log("===== INITIALISE ItemManager =====");
    LoadItems();
}

// Loads the records of a folder. An invalid file loses the records of this folder, but not those of others.
template <class T, class Add> static void LoadFolder(const std::string& p_folder, const std::string& p_label, Add p_add) {
    // The log line is inside the guard too, so it appears only after the whole folder has been
    // added.
    Guard(p_folder, [&] {
        const std::vector<Shared<T>> records = Assets::FindAll<T>("Data/" + p_folder);
        for (const Shared<T>& record : records) p_add(record);
        DbLog::Log(Text("=====> INIT ", p_label, " ", records.size(), " <======"));
    });
}

// The order of folders matters for duplicate ids: a later record replaces an earlier one but keeps
// its place in the list.
void ItemManager::LoadItems() {
    const auto loadItems = [](const char* p_folder, const char* p_label) {
        LoadFolder<ItemVO>(p_folder, Text("INVENTORY: ", p_label), &ItemManager::AddItem);
    };
    loadItems("CharacterVO", "CHARACTER");
    loadItems("AccessoriesVO", "ACCESSORIES");
    loadItems("AvatarSkinVO", "SKINS");
    loadItems("ShipVO", "SHIPS");
    loadItems("BuildObjectVO", "BUILD OBJECTS");
    loadItems("FoodVO", "FOODS");
    loadItems("MaterialVO", "MATERIALS");
    loadItems("PaintMaterialVO", "PAINT MATERIALS");
    loadItems("CraftingRecipeVO", "CRAFTING RECIPE");
    loadItems("ItemVO", "OTHER ITEMS");
    LoadFolder<EmoticonVO>("Emoticons", "EMOTICONS:", &ItemManager::AddEmoticon);
    loadItems("Pets/EggVO", "EGG");
    loadItems("Pets/PetVO", "PET");
    loadItems("Pets/PetSkinVO", "PET SKIN");
    loadItems("Pets/PetFoodVO", "PET FOOD");
    loadItems("Pets/PetItemVO", "PET ITEM");
    LoadFolder<PetActionVO>("Pets/PetActionVO", "INVENTORY: PET ACTION", &ItemManager::AddPetAction);
    LoadFolder<PetEmoteVO>("Pets/PetEmoteVO", "INVENTORY: PET EMOTE", &ItemManager::AddPetEmote);
}

void ItemManager::AddItem(const Shared<ItemVO>& p_item) {
    // An unavailable item is dropped before it reaches the catalogue, so it does not replace an
    // available one with the same id.
    if (p_item && !p_item->isNotAvailable) items.Add(p_item);
}

std::vector<Shared<AccessoriesVO>> ItemManager::GetAccessories(const std::vector<AccessoriesType>& p_types) {
    std::vector<Shared<AccessoriesVO>> found = GetItems<AccessoriesVO>();
    // Filters a list made for this call, so the catalogue stays intact. An empty p_types leaves
    // nothing.
    std::erase_if(found,
                  [&](const auto& p_item) { return p_item->itemType != ItemType::ACCESSORIES || !Contains(p_types, p_item->accessoriesType); });
    return found;
}

Shared<ShipVO> ItemManager::GetRandomShipVO() { return Random::Of(GetItems<ShipVO>()); }

void ItemManager::AddEmoticon(const Shared<EmoticonVO>& p_emoticon) { emoticons.Add(p_emoticon); }
void ItemManager::AddPetAction(const Shared<PetActionVO>& p_action) { petActions.Add(p_action); }
void ItemManager::AddPetEmote(const Shared<PetEmoteVO>& p_emote) { petEmotes.Add(p_emote); }
bool ItemManager::HasItem(const std::string& p_id) { return GetItem(p_id) != nullptr; }
Shared<ItemVO> ItemManager::GetItem(const std::string& p_id) { return items.Find(p_id); }
// Naming the vector selects the other overload; a bare {p_type} would match this one again and
// recurse endlessly.
std::vector<Shared<AccessoriesVO>> ItemManager::GetAccessories(AccessoriesType p_type) { return GetAccessories(std::vector{p_type}); }
Shared<EmoticonVO> ItemManager::GetEmoticon(const std::string& p_id) { return emoticons.Find(p_id); }
Shared<PetActionVO> ItemManager::GetPetAction(const std::string& p_id) { return petActions.Find(p_id); }
Shared<PetEmoteVO> ItemManager::GetPetEmote(const std::string& p_id) { return petEmotes.Find(p_id); }

}  // namespace game
