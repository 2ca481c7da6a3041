#pragma once

#include "game/avatar/AvatarData.h"

namespace game {

// Finds worn items that occupy other slots than the given one, but cannot be worn with it.
AvatarData::Items FindMisfits(const AvatarData& p_avatar, const AccessoriesVO& p_item);

// Puts on clothes, hair or face paint, and takes off whatever conflicts with it.
void Wear(AvatarData& p_avatar, const Shared<ItemVO>& p_item);

}  // namespace game
