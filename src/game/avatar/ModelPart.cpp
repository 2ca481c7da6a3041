#include "game/avatar/ModelPart.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(ModelPart)
REGISTER(ModelPartInfo)
REGISTER(ModelInfo)

}  // namespace game
