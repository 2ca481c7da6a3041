/*
 * Keeps worn items, their colors and the clothes under a costume in step, and saves and loads all
 * of it. The colors of a worn item are in customization.partsColor, and TakeOff moves them to dyes
 * under the item's id until PutOn fetches them back. AddItem and RemoveItem change the items
 * through these two and then call RestoreDisplaced, which brings back what fits again. Load starts
 * with Reset and reads the items before it corrects the colors that depend on them.
 */
#include "game/avatar/AvatarData.h"

#include <algorithm>

#include "engine/data/Json.h"
#include "game/data/ItemManager.h"
#include "game/net/SFSVariable.h"

namespace game {

void AvatarData::Reset() {
    // items becomes unset here, which differs from an empty list: ToSFSObject then leaves out the
    // key, and Save writes null.
    character = nullptr;
    items.reset();
    customization.Reset();
    dyes.clear();
    displaced.clear();
}

// ---- Worn items

bool AvatarData::HasItem(const Shared<AccessoriesVO>& p_item) const { return p_item && items && Contains(*items, p_item); }

// One shared part is enough: an item with parts A and B is in the way of one with B and C.
static bool IsInTheWay(const AccessoriesVO& p_worn, const AccessoriesVO& p_item) {
    return std::ranges::any_of(p_worn.partTypes, [&](ModelPartType p_part) { return p_item.IsHasPart(p_part); });
}

static bool IsCostume(const AccessoriesVO& p_item) { return p_item.IsHasPart(ModelPartType::COSTUME); }

// A null item or one already worn returns false and changes nothing but p_removed, which is empty
// then.
bool AvatarData::AddItem(const Shared<AccessoriesVO>& p_item, Items& p_removed) {
    p_removed.clear();
    if (!p_item || HasItem(p_item)) return false;
    if (!items) items.emplace();
    // Collects first and takes off afterwards, because TakeOff erases from items and would
    // invalidate a loop over it.
    std::ranges::copy_if(*items, std::back_inserter(p_removed), [&](const auto& p_worn) { return IsInTheWay(*p_worn, *p_item); });
    for (const auto& removed : p_removed) TakeOff(*removed);
    PutOn(p_item);
    // Only a costume makes clothes wait for their return. If costume A displaced a shirt and
    // costume B now replaces A, p_removed holds just A, which is filtered out, and the shirt stays
    // in displaced.
    if (IsCostume(*p_item)) std::ranges::copy_if(p_removed, std::back_inserter(displaced), [](const auto& p_worn) { return !IsCostume(*p_worn); });
    // Needed for ordinary items too, since one of them may have pushed out a costume and freed its
    // other slots. It comes after PutOn so that the new item has priority over the displaced ones.
    RestoreDisplaced();
    return true;
}

bool AvatarData::RemoveItem(const Shared<AccessoriesVO>& p_item) {
    if (!p_item || !items || items->empty()) return false;
    const bool isWorn = TakeOff(*p_item);
    RestoreDisplaced();
    return isWorn;
}

// items must be set: AddItem creates the list, and RemoveItem returns early without one.
void AvatarData::PutOn(const Shared<AccessoriesVO>& p_item) {
    items->push_back(p_item);
    std::ranges::copy(TakeColors(p_item->id), std::back_inserter(customization.partsColor));
}

// Compares addresses, so an equal item in another object does not count as worn. The colors of the
// item's parts are removed even if it is not worn, but only a worn item gets them kept in dyes.
bool AvatarData::TakeOff(const AccessoriesVO& p_item) {
    const auto worn = std::ranges::find(*items, &p_item, &Shared<AccessoriesVO>::get);
    const bool isWorn = worn != items->end();
    if (isWorn) {
        std::vector<AvatarCustomPartColor> colors;
        std::ranges::copy_if(customization.partsColor, std::back_inserter(colors),
                             [&](const auto& p_color) { return p_item.IsHasPart(p_color.part); });
        // Has to happen before RemovePartColor, which deletes these colors from the list.
        KeepColors(p_item.id, colors);
    }
    customization.RemovePartColor(p_item.partTypes);
    if (isWorn) items->erase(worn);
    return isWorn;
}

// Puts on again what costumes have displaced, as far as nothing has taken its place. What a costume still covers waits for its end.
void AvatarData::RestoreDisplaced() {
    const bool isInCostume = GetAddedPart(ModelPartType::COSTUME) != nullptr;
    // The exchange empties displaced before the loop, so items that must wait can be added to it
    // again. Each item put on counts in the test for the next, so of two that share a part the
    // earlier one wins. Without a costume, an item whose place is taken is dropped from the list.
    for (const auto& item : std::exchange(displaced, {}))
        if (std::ranges::none_of(*items, [&](const auto& p_worn) { return IsInTheWay(*p_worn, *item); })) PutOn(item);
        else if (isInCostume) displaced.push_back(item);
}

Shared<AccessoriesVO> AvatarData::GetAddedPart(ModelPartType p_part) const {
    if (!items) return nullptr;
    const auto found = std::ranges::find_if(*items, [&](const auto& p_item) { return p_item->IsHasPart(p_part); });
    return found == items->end() ? nullptr : *found;
}

// Bypasses TakeOff and RestoreDisplaced: the colors remain in partsColor, nothing goes to dyes and
// no displaced item returns.
Shared<AccessoriesVO> AvatarData::RemovePart(ModelPartType p_part) {
    const Shared<AccessoriesVO> item = GetAddedPart(p_part);
    if (item) std::erase(*items, item);
    return item;
}

void AvatarData::SetFacePaint(const Shared<AvatarSkinVO>& p_facePaint) {
    AvatarCustomPartColor& color = customization.facePaintColor;
    // Must come before the new paint is assigned, because the color is kept under the id of the
    // old one. Setting the same paint again keeps its color here and fetches it back below.
    if (customization.facePaint && color.type != ModelPartSetColor::NONE) KeepColors(customization.facePaint->id, {color});
    customization.facePaint = p_facePaint;
    const std::vector<AvatarCustomPartColor> kept = p_facePaint ? TakeColors(p_facePaint->id) : std::vector<AvatarCustomPartColor>();
    // Without a kept color the type returns to NONE, and GetColor gives the paint's own color.
    color = kept.empty() ? AvatarCustomPartColor{{.part = ModelPartType::FACE_PAINT}} : kept.front();
}

void AvatarData::KeepColors(const std::string& p_itemId, const std::vector<AvatarCustomPartColor>& p_colors) {
    // An empty list does not erase colors that were kept earlier for this item.
    if (!p_colors.empty()) dyes[p_itemId] = p_colors;
}

std::vector<AvatarCustomPartColor> AvatarData::TakeColors(const std::string& p_itemId) {
    // extract removes the entry, so the colors are no longer in dyes once they are back on the
    // avatar.
    const auto kept = dyes.extract(p_itemId);
    return kept ? kept.mapped() : std::vector<AvatarCustomPartColor>();
}

// ---- Serialisation

static Value::List IdsOf(const AvatarData::Items& p_items) {
    Value::List ids;
    for (const auto& item : p_items) ids.push_back(item->id);
    return ids;
}

Table AvatarData::ToSFSObject() const {
    Table table{{Key::AVATAR_CHARACTER, character ? character->id : ""}, {Key::AVATAR_CUSTOM_DATA, customization.ToSFSObject()}};
    if (items) table[Key::AVATAR_ITEM_ID_LIST] = IdsOf(*items);
    if (!displaced.empty()) table[Key::AVATAR_DISPLACED_ITEMS] = IdsOf(displaced);
    if (dyes.empty()) return table;
    Table kept;
    for (const auto& [item, colors] : dyes) {
        Value::List list;
        for (const AvatarCustomPartColor& color : colors) list.push_back(color.ToSFSObject());
        kept[item] = std::move(list);
    }
    table[Key::AVATAR_DYES] = std::move(kept);
    return table;
}

Table AvatarData::Save() const {
    Table table = ToSFSObject();
    // Load reads null like a missing value: no character here, and unset items below.
    if (!character) table[Key::AVATAR_CHARACTER] = nullptr;
    if (!items) table[Key::AVATAR_ITEM_ID_LIST] = nullptr;
    return table;
}

std::string AvatarData::SaveString() const { return ToJson(Save()); }

template <class T> static Shared<T> ItemNamed(const Value& p_id) {
    return p_id.Is<std::string>() ? ItemManager::GetItem<T>(p_id.As<std::string>()) : nullptr;
}

// Reads each item only once, since thousands would slow down every client that loads this avatar.
static AvatarData::Items ReadItems(const Value& p_ids) {
    AvatarData::Items items;
    if (!p_ids.Is<Value::List>()) return items;
    for (const Value& id : p_ids.As<Value::List>())
        if (const auto item = ItemNamed<AccessoriesVO>(id); item && !Contains(items, item)) items.push_back(item);
    return items;
}

// Leggings were once worn in place of trousers. Avatars stored at that time have the colors of leggings in that slot.
static void MoveLeggingsColor(const Shared<AccessoriesVO>& p_item, std::vector<AvatarCustomPartColor>& p_colors) {
    // Null is allowed, since both callers pass the result of a lookup.
    if (!p_item || p_item->accessoriesType != AccessoriesType::BOTTOM_LEGGINGS) return;
    for (AvatarCustomPartColor& color : p_colors)
        if (color.part == ModelPartType::PANTS) color.part = ModelPartType::UNDERPANTS;
}

void AvatarData::Load(const Table& p_table) {
    // Needed because customization.Load keeps each field whose key is missing, so the skin or face
    // of the previous avatar could remain.
    Reset();
    character = ItemNamed<CharacterVO>(p_table.Find(Key::AVATAR_CHARACTER));
    if (const Value& look = p_table.Find(Key::AVATAR_CUSTOM_DATA); look.Is<Table>()) customization.Load(look.As<Table>());
    // An empty list counts as no list, so items stays unset.
    if (const Value& ids = p_table.Find(Key::AVATAR_ITEM_ID_LIST); ids.Is<Value::List>() && !ids.As<Value::List>().empty()) items = ReadItems(ids);
    // With trousers on, a PANTS color belongs to them and must not move. The items and the
    // customization have to be loaded by now.
    if (!GetAddedPart(ModelPartType::PANTS)) MoveLeggingsColor(GetAddedPart(ModelPartType::UNDERPANTS), customization.partsColor);
    displaced = ReadItems(p_table.Find(Key::AVATAR_DISPLACED_ITEMS));
    const Value& kept = p_table.Find(Key::AVATAR_DYES);
    if (!kept.Is<Table>()) return;
    for (const auto& [item, colors] : kept.As<Table>())
        if (colors.Is<Value::List>())
            for (const Value& color : colors.As<Value::List>())
                if (color.Is<Table>()) dyes[item].emplace_back().Load(color.As<Table>());
    // Each entry holds the colors of a single item, so no check for trousers is needed.
    for (auto& [item, colors] : dyes) MoveLeggingsColor(ItemNamed<AccessoriesVO>(item), colors);
}

void AvatarData::Load(const std::string& p_text) {
    if (p_text.empty()) return;
    try {
        Load(ParseJson(p_text).As<Table>());
    } catch (const DataError&) {
        // An error in parsing occurs before the other Load reaches its Reset, so the old avatar
        // has to be cleared here.
        Reset();
    }
}

}  // namespace game
