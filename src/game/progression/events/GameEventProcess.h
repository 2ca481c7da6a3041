/*
 * A component base that keeps a progress value for one event and offers empty hooks for derived
 * behaviour. CallDestroy and OnDestroy both lead to RemoveEvents, so an override of it has to
 * tolerate being called more than once.
 */
#pragma once

#include "engine/object/SceneObject.h"
#include "game/progression/events/GameEventVO.h"

namespace game {

// The base of components that implement the behaviour of one timed event in a realm.
class GameEventProcess : public Component {
    EXPOSE(GameEventProcess, Component, eventProgress)
public:
    float eventProgress = 0;

    virtual void Init() {}
    virtual void CallDestroy() { RemoveEvents(); }
    void OnDestroy() override { RemoveEvents(); }
    virtual void AddEvents() {}
    virtual void RemoveEvents() {}
    virtual void SetEvents(const Shared<GameEventDAO>&) {}
    // The value is not clamped here or in the two methods below.
    virtual void SetProgress(float p_progress) { eventProgress = p_progress; }
    virtual void IncreaseProgress(float p_progress) { eventProgress += p_progress; }
    virtual void DecreaseProgress(float p_progress) { eventProgress -= p_progress; }
};

class GameEventEggHunt : public GameEventProcess {
    EXPOSE(GameEventEggHunt, GameEventProcess)
};

}  // namespace game
