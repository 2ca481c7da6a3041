#include "game/world/realm/WorldHandlerBase.h"

#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(WorldHandlerBase)

bool WorldHandlerBase::isReady() const { return worldController && worldController->isReady; }

void WorldHandlerBase::Init(WorldController& p_controller) {
    DbLog::Log(Text("Init ", classInfo().name));
    worldController = &p_controller;
}

void WorldHandlerBase::CallDestroy() {
    DbLog::Log(Text(classInfo().name, " call Destroy!"));
    RemoveEvents();
    worldController = nullptr;
    Destroy();
}

void WorldHandlerBase::OnDestroy() {
    if (worldController) CallDestroy();
}

}  // namespace game
