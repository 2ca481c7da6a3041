/*
 * Registers the pet asset types, sorts emotes into happy and unhappy ones, and picks a random face
 * for a stat's value.
 */
#include "game/pets/PetItems.h"

#include <algorithm>

#include "engine/maths/Random.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(PetEmoteVO)
REGISTER(PetEmoteRange)
REGISTER(PetEmoteListVO)
REGISTER(PetActionVO)
REGISTER(PetActionListVO)
REGISTER(PetSkinVO)
REGISTER(PetVO)
REGISTER(PetSpawnData)
REGISTER(EggVO)
REGISTER(PetFoodVO)
REGISTER(PetItemVO)

std::optional<bool> IsHappy(PetEmote p_emote) {
    switch (p_emote) {
        case PetEmote::Sad:
        case PetEmote::Hungry:
        case PetEmote::Teary:
        case PetEmote::Crying:
        case PetEmote::Angry:
        case PetEmote::Annoyed:
        case PetEmote::DeadTired: return false;
        case PetEmote::Happy:
        case PetEmote::HeartEyes:
        case PetEmote::Laugh:
        case PetEmote::BigSmile:
        case PetEmote::StarStruck:
        case PetEmote::Blush: return true;
        // Neutral and Asleep, among others, end here, so callers must tell an empty result from
        // false.
        default: return std::nullopt;
    }
}

Shared<PetEmoteVO> PetEmoteListVO::GetEmote(const std::vector<PetEmoteRange>& p_ranges, float p_value) {
    // Both bounds are inclusive and the first match wins: of the ranges 0 to 20 and 20 to 50, a
    // value of 20 uses the first. If that one has no faces the result is null.
    const auto found =
        std::ranges::find_if(p_ranges, [&](const PetEmoteRange& p_range) { return p_range.rangeMin <= p_value && p_value <= p_range.rangeMax; });
    return found == p_ranges.end() || found->petEmotes.empty() ? nullptr : Random::Of(found->petEmotes);
}

}  // namespace game
