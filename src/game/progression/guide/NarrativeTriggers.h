#pragma once

#include "game/core/ColliderTriggers.h"

namespace game {

// The places that the guide introduces.
enum class LOCATION_TRIGGERS {
    NONE,
    PIZZA_PLACE,
    STADIUM,
    ARCADE,
    FUN_PARK,
    BUNKER,
    CRITTERZ,
    FRESH_JIVE,
    LOAD_OUT_STORE,
    REALMS_R_US,
    COMEDY_STORE,
    DISCO,
    MUSIC_STORE,
    SUSHI_RESTO,
    KILLER_SHAKES,
    PIXEL_ART_GALLARY,
    WATER_PARK_ENTRANCE,
    WATER_PARK_PATH_SIGN,
    SHIP_ENTRANCE,
    SHIP_INSIDE,
};

// A trigger volume that makes the guide introduce its place when the local player enters.
class NarrativeTriggers : public ColliderTriggers {
    EXPOSE(NarrativeTriggers, ColliderTriggers, location, parent)
public:
    LOCATION_TRIGGERS location = LOCATION_TRIGGERS::NONE;
    Ref<SceneObject> parent;  // the parent of the dialogue box, for dialogues that take one

    void OnTrigger(SceneObject& p_entered) override;
    void ShowNarrative() const;
};

}  // namespace game
