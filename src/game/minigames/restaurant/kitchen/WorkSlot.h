#pragma once

#include <string>
#include <vector>

#include "engine/audio/Audio.h"
#include "engine/ui/Sprite.h"
#include "game/minigames/restaurant/kitchen/KitchenObject.h"

namespace game::restaurant {

// Shows the stage that fits the progress. The last stage is that of the raw thing, and the first that of the finished one.
void ShowStage(const std::vector<Ref<SceneObject>>& p_stages, float p_part);

// A place where an item is worked by hand, for as long as a finger stays on it: a chopping board, a rolling mat, a dough slot. The work may be
// interrupted, and any player may go on with it. Every client runs the clock for itself; the worker's client reports the progress and the end.
class WorkSlot : public KitchenObject {
    EXPOSE(WorkSlot, KitchenObject, UIHandlerObj, fillbar, posObj, workSound, reach, isOccupied, isWorking)
public:
    Ref<SceneObject> UIHandlerObj;  // the display over it
    Ref<Sprite> fillbar;
    Ref<SceneObject> posObj;  // where the cook stands
    std::string workSound;    // played in a loop during the work, once for all places of a kind
    float reach = 0;          // metres from which a cook can work on it

    int number = 1;         // among the places of its kind
    Ref<KitchenItem> item;  // the item that lies on it
    bool isOccupied = false, isWorking = false;
    float MaxTime = 5, ActiveTime = 0;  // seconds of work: needed, done

    void Place(KitchenItem& p_item, float p_seconds, float p_secondsDone);
    void SetProgress(float p_secondsDone);
    void SetWorking(const std::string& p_worker, bool p_isWorking);  // until it ends, its worker cannot turn the camera
    void SaveProgress() const;                                       // for later arrivals
    virtual void LogState(const Table& p_variables) const;           // what the room has stored of it, if that item is here
    void Clear();

    void OnCreate() override;
    void Tap(const Vector3& p_at) override;  // also called for a tap on the item that lies on it
    bool CanTake(const KitchenItem& p_item) const override { return !isOccupied && CanWork(p_item); }
    virtual bool CanWork(const KitchenItem& /*p_item*/) const { return false; }  // whether such food is put here to be worked
    void Release(KitchenItem& p_item) override;
    bool hasSign() const override { return UIHandlerObj->isActive(); }
    void OnFrame() override;

protected:
    virtual void SendWorking(bool p_isWorking) = 0;
    virtual void SendProgress() = 0;
    virtual void SendComplete() = 0;
    virtual StateNames stateNames() const = 0;
    void ForgetProgress() const;                                 // what SaveProgress has stored
    virtual bool isEndForAll() const { return true; }            // whether everybody hears that the work is done, and not only the worker
    virtual void ShowProgress(float p_part) = 0;                 // of the item
    virtual void StartGesture(const std::string& p_worker) = 0;  // called when that player works

private:
    void BeginWork();  // called when the local player begins to work
    void Work();

    float maxLimit = 0.3f;     // seconds between two reports of the progress
    float initLimit = 0;       // seconds since the last report, or since the end of the work
    bool isFingerOn = false;   // whether the local player's finger is on it
    bool isAsked = false;      // whether that finger has already begun the work, or was too far away
    bool isCompleted = false;  // whether the work is done; the worker reports that
    Ref<Sound> workAudio;
};

}  // namespace game::restaurant
