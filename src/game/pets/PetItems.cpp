#include "game/pets/PetItems.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(PetEmoteVO)
REGISTER(PetEmoteRange)
REGISTER(PetEmoteListVO)
REGISTER(PetActionVO)
REGISTER(PetSkinVO)
REGISTER(PetVO)
REGISTER(PetSpawnData)
REGISTER(EggVO)
REGISTER(PetFoodVO)
REGISTER(PetItemVO)

}  // namespace game
