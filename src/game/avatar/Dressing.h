#pragma once

#include "game/avatar/AvatarData.h"

namespace game {

// Finds worn items that occupy other slots than the given one, but cannot be worn with it.
AvatarData::Items FindMisfits(const AvatarData& p_avatar, const AccessoriesVO& p_item);

}  // namespace game
