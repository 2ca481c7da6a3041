/*
 * Initialises actions that no world object has set up, and limits how often a trigger area fires.
 */
#include "game/world/objects/actions/WorldObjectAction.h"

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/world/objects/WorldObject.h"

namespace game {

REGISTER(WorldObjectAction)
REGISTER(WorldActionLayerTrigger)

void WorldObjectAction::OnStart() {
    if (isAutoInit && !mainObject) Init(nullptr);
}

void WorldActionLayerTrigger::Init(Ref<WorldObject> p_mainObject) {
    WorldObjectAction::Init(p_mainObject);
    layerMask = initLayerMask;
}

bool EntryGuard::Accept() {
    constexpr float PAUSE = 0.2f;  // seconds
    // A refused entry does not extend the pause: after one at 10.0 s, 10.1 is refused and 10.25
    // accepted.
    if (Clock::realTime() <= lastChecker + PAUSE) return false;
    lastChecker = Clock::realTime();
    return true;
}

}  // namespace game
