/*
 * Registers the item types and answers questions about an item: which model fits a body, which
 * factions may use it and which parts it covers. GetTemplate asks the body data only for items
 * with body variants and otherwise uses the common model.
 */
#include "game/avatar/AvatarItems.h"

#include <algorithm>

#include "engine/object/Register.h"

namespace game {

REGISTER(AccessoryVariantItem)
REGISTER(AccessoryBodyData)
REGISTER(AccessoriesVO)
REGISTER(HairVO)
REGISTER(InstrumentVO)
REGISTER(PartSetColors)
REGISTER(SkinVO)
REGISTER(AvatarSkinVO)
REGISTER(CharacterVO)

const AccessoryVariantItem* AccessoryBodyData::GetVariantItem(BodyType p_body) const {
    // The first variant for the body wins. The pointer leads into variantItems, so it must not
    // outlive a change of that list.
    const auto found = std::ranges::find_if(variantItems, [&](const auto& p_variant) { return p_variant.bodyType == p_body; });
    return found == variantItems.end() ? nullptr : &*found;
}

Ref<SceneObject> AccessoryBodyData::GetItemTemplate(BodyType p_body) const {
    const AccessoryVariantItem* variant = GetVariantItem(p_body);
    // Null if no variant exists for this body; no other body's model is used instead.
    return variant ? variant->modelTemplate : nullptr;
}

std::string AccessoriesVO::itemSubType() const { return std::string(NameOf(accessoriesType)); }

bool AccessoriesVO::IsAvailableFaction(CharacterFaction p_faction) const {
    return isAvailableAllFactions() || Contains(availableFactions, p_faction);
}

Ref<SceneObject> AccessoriesVO::GetTemplate(BodyType p_body) const { return isHasBodyVariant() ? bodyData.GetItemTemplate(p_body) : modelTemplate(); }

bool AccessoriesVO::IsHasPart(ModelPartType p_part) const { return Contains(partTypes, p_part); }

const char* FactionIcon(CharacterFaction p_faction) {
    switch (p_faction) {
        case CharacterFaction::HUMAN: return "Icon-Faction_Human";
        case CharacterFaction::ALIEN: return "Icon-Faction_Alien";
        case CharacterFaction::CYBORG: return "Icon-Faction_Bot";
        case CharacterFaction::HYBRID: return "Icon-Faction_Hybrid";
        // A faction without an icon gives an empty string, never null.
        default: return "";
    }
}

}  // namespace game
