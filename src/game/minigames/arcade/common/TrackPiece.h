#pragma once

#include <vector>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game::arcade {

// A piece of an endless track, with all objects on and beside it. They are copies from pools.
struct TrackPiece {
    Vector3 place;
    Ref<SceneObject> ground;
    std::vector<Ref<SceneObject>> things;

    void TakeUp() const {  // returns the objects to their pools
        ground->SetActive(false);
        for (const Ref<SceneObject>& thing : things) thing->SetActive(false);
    }
};

}  // namespace game::arcade
