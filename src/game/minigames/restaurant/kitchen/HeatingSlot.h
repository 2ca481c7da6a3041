#pragma once

#include <cstdint>
#include <string>

#include "engine/audio/Audio.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/minigames/restaurant/kitchen/HeatedItem.h"
#include "game/ui/ItemPictures.h"

namespace game::restaurant {

struct ItemActionDAO;

// A pot, grill or oven. Food cooks in it, is done, and burns when nobody takes it out; then the station is on fire until it is extinguished. Every
// client runs the timers for itself, based on the server time at which the food is done.
class HeatingSlot : public KitchenObject {
    EXPOSE(HeatingSlot, KitchenObject, pos, inPotObj, SmokeLight, SmokeBurning, SmokeFire, UIHandlerObj, foodPicture, fillBar, lblState, green,
           orange, red, MaxBurnTime, MaxNextBurnTime, startSound, cookingSound, steamSound, doneSound, burningSound, bell, isOccupied, isCooking,
           isFinished, isBurning)
public:
    Ref<SceneObject> pos;                         // where the food lies; null if the food is hidden
    Ref<SceneObject> inPotObj;                    // shown in place of hidden food
    Ref<ParticleSystem> SmokeLight;               // shown while it cooks
    Ref<ParticleSystem> SmokeBurning, SmokeFire;  // shown while it burns
    Ref<SceneObject> UIHandlerObj;                // the display over it
    Ref<ItemPicture> foodPicture;                 // what is in it, or a flame
    Ref<Sprite> fillBar;
    Ref<Label> lblState;  // hidden with its parent while there is no text
    Color green = Color::FromRGB(0x1E9E62), orange = Color::FromRGB(0xFFC233), red = Color::FromRGB(0xDE4A58);  // cooking, done, burning
    std::string startSound, cookingSound, steamSound, doneSound, burningSound;
    Ref<SceneObject> bell;  // where the doneSound comes from; null if it is equally loud everywhere

    int number = 0;        // counted from 1 among the ovens or grills; 0 for a pot
    Ref<HeatedItem> food;  // the food in it
    bool isOccupied = false, isCooking = false, isFinished = false, isBurning = false;
    bool isBurnNext = false;                          // whether its fire has already spread
    float MaxTime = 5, ActiveTime = 0;                // seconds of cooking
    float MaxBurnTime = 6, BurnInitTime = 0;          // seconds from done to burning
    float MaxNextBurnTime = 3, NextBurnInitTime = 0;  // seconds from burning until the fire spreads

    bool isFree() const { return !isOccupied && !isBurning; }
    virtual bool isOnFire() const { return isBurning; }  // whether somebody has to put it out
    bool canTakeOut() const { return isOccupied && !isCooking; }
    std::int64_t FindEndTime(float p_seconds) const;  // the server time that many seconds from now

    void BeginCooking(HeatedItem& p_food, std::int64_t p_endTime);                                   // called when a player has just put the food in
    void StartCooking(HeatedItem& p_food, std::int64_t p_endTime);                                   // the end time may lie in the past
    void MakeDish(ItemActionDAO& p_action, KitchenItem& p_source, const MenuIngredientsVO& p_dish);  // replaces the source by the dish
    void AgreeWithTaker(bool p_isBurned);  // adopts whether the food had burnt on the client of the player who takes it out
    void TakeOut();                        // empties the station, but does not put out a fire
    void StartBurning();
    void SyncBurningOff();  // the fire is out. A pot keeps its burnt food; an oven is free again, though the burnt pizza still lies in it.

    // The room variable for later arrivals: which food is in the station, and when it is done.
    void SaveState() const;
    void LoadState(const Table& p_variables);

    Ref<KitchenItem> itemToPickUp() override { return food && food->CanPickUp() ? food : nullptr; }
    void Release(KitchenItem& p_item) override;
    Vector3 hintPosition() const override { return SmokeLight->object().position(); }  // the place where the steam comes out
    bool hasSign() const override { return UIHandlerObj->isActive(); }
    void OnFrame() override;
    void OnParticleHit(SceneObject& p_source) override;

protected:
    virtual StateNames stateNames() const = 0;
    virtual void SendBurningOff() = 0;  // called when the local player has put out the fire
    virtual void OnSpread() {}          // called when it has burnt for MaxNextBurnTime

private:
    float secondsSinceDone() const;
    void Burn();
    void WaitForCook();
    void Cook();
    void EndCookingSound();
    void StopLightSmoke();
    void ResetBurning();
    void ShowBurnt();
    void SetFoodState(bool p_isCooked, bool p_isBurned);
    void ShowState(const Color& p_color, float p_fill, const char* p_text = "");

    std::int64_t endTime = 0;  // when the food was or would have been done; 0 once a fire has been put out
    Ref<Sound> cookingAudio, steamAudio, burningAudio;
    double lastReport = -1;  // when this client last reported the fire to be out
};

void Switch(const Ref<ParticleSystem>& p_effect, bool p_isOn);

}  // namespace game::restaurant
