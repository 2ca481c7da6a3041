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

Shared<PetEmoteVO> PetEmoteListVO::GetEmote(const std::vector<PetEmoteRange>& p_ranges, float p_value) {
    const auto found =
        std::ranges::find_if(p_ranges, [&](const PetEmoteRange& p_range) { return p_range.rangeMin <= p_value && p_value <= p_range.rangeMax; });
    return found == p_ranges.end() || found->petEmotes.empty() ? nullptr : Random::Of(found->petEmotes);
}

}  // namespace game
