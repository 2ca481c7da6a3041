/*
 * Gives the handlers of both controller types their shared life cycle: Init stores the controller,
 * and that pointer then marks the handler as alive until CallDestroy clears it.
 */
#include "game/world/realm/WorldHandlerBase.h"

#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/world/realm/WorldController.h"
#include "game/world/space/SpaceWorldController.h"

namespace game {

REGISTER(WorldHandlerBase)
REGISTER(SpaceHandlerBase)

template <class Controller> bool RealmHandler<Controller>::isReady() const { return worldController && worldController->isReady; }

template <class Controller> void RealmHandler<Controller>::Init(Controller& p_controller) {
    DbLog::Log(Text("Init ", classInfo().name));
    worldController = &p_controller;
}

template <class Controller> void RealmHandler<Controller>::CallDestroy() {
    DbLog::Log(Text(classInfo().name, " call Destroy!"));
    RemoveEvents();
    worldController = nullptr;
    Destroy();
}

template <class Controller> void RealmHandler<Controller>::OnDestroy() {
    // CallDestroy has cleared the controller if it ran earlier, so the teardown is not run a
    // second time from here.
    if (worldController) CallDestroy();
}

template class RealmHandler<WorldController>;
template class RealmHandler<SpaceWorldController>;

}  // namespace game
