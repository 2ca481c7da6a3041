/*
 * Checks one item against what an avatar wears and collects the worn items that clash with it.
 */
#include "game/avatar/Dressing.h"

namespace game {

AvatarData::Items FindMisfits(const AvatarData& p_avatar, const AccessoriesVO& p_item) {
    using enum AccessoriesType;
    constexpr const char* SHIN_GUARDS = "Shin_Guards_0";
    AvatarData::Items misfits;
    // Looks at a single slot, so each rule adds at most one item, and an empty slot adds none.
    const auto find = [&](ModelPartType p_part, const auto& p_isOne) {
        const Shared<AccessoriesVO> worn = p_avatar.GetAddedPart(p_part);
        if (worn && p_isOne(*worn)) misfits.push_back(worn);
    };
    const auto isOf = [](AccessoriesType p_type) { return [p_type](const AccessoriesVO& p_worn) { return p_worn.accessoriesType == p_type; }; };
    if (p_item.accessoriesType == BOTTOM_LEGGINGS) find(ModelPartType::PANTS, isOf(BOTTOM_PANTS));
    if (p_item.accessoriesType == FOOTWEAR_BOOTS)
        find(ModelPartType::ARMOR_LEGS, [](const AccessoriesVO& p_worn) { return p_worn.id == SHIN_GUARDS; });
    // The boots rule in reverse, so whichever of the two is put on second finds the other.
    if (p_item.id == SHIN_GUARDS) find(ModelPartType::SHOES, isOf(FOOTWEAR_BOOTS));
    return misfits;
}

}  // namespace game
