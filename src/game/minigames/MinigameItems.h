#pragma once

#include "game/avatar/AvatarItems.h"

namespace game {

// Items that characters only wear or hold in minigames.

enum class EQUIPMENT_TYPE { NONE, PARACHUTE, JETPACK, HELMET, ELBOW_PAD, KNEE_PAD, SHIN_GUARD, SHOES };

class SkyDiveEquipmentVO : public AccessoriesVO {
    EXPOSE(SkyDiveEquipmentVO, AccessoriesVO, equipment_type)
public:
    EQUIPMENT_TYPE equipment_type = EQUIPMENT_TYPE::NONE;
};

// An instrument on the stage of the band, where each player has one of the four.
class BandGameInstrumentVO : public AccessoriesVO {
    EXPOSE(BandGameInstrumentVO, AccessoriesVO, instrument_type)
public:
    INSTRUMENT_TYPE instrument_type = INSTRUMENT_TYPE::NONE;
};

}  // namespace game
