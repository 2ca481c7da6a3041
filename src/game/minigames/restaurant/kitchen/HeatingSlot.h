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
// client runs the timers for itself, by the server time at which the food is done.
class HeatingSlot : public KitchenObject {
    EXPOSE(HeatingSlot, KitchenObject, pos, inPotObj, SmokeLight, SmokeBurning, SmokeFire, UIHandlerObj, foodPicture, fillBar, lblState, green,
           orange, red, MaxBurnTime, MaxNextBurnTime, startSound, cookingSound, steamSound, doneSound, burningSound, isOccupied, isCooking,
           isFinished, isBurning)
public:
    Ref<SceneObject> pos;                         // where the food lies; none where it is hidden
    Ref<SceneObject> inPotObj;                    // shown in its place while it is
    Ref<ParticleSystem> SmokeLight;               // shown while it cooks
    Ref<ParticleSystem> SmokeBurning, SmokeFire;  // shown while it burns
    Ref<SceneObject> UIHandlerObj;                // the display over it
    Ref<ItemPicture> foodPicture;                 // what is in it, or a flame
    Ref<Sprite> fillBar;
    Ref<Label> lblState;                                                                                        // seen with its parent
    Color green = Color::FromRGB(0x1E9E62), orange = Color::FromRGB(0xFFC233), red = Color::FromRGB(0xDE4A58);  // cooking, done, burning
    std::string startSound, cookingSound, steamSound, doneSound, burningSound;

    int number = 1;        // among the stations of its kind
    Ref<HeatedItem> food;  // in it
    bool isOccupied = false, isCooking = false, isFinished = false, isBurning = false;
    bool isBurnNext = false;                          // its fire has spread already
    float MaxTime = 5, ActiveTime = 0;                // seconds of cooking
    float MaxBurnTime = 6, BurnInitTime = 0;          // from done to burning
    float MaxNextBurnTime = 3, NextBurnInitTime = 0;  // from burning until the fire spreads

    bool isFree() const { return !isOccupied && !isBurning; }
    virtual bool isOnFire() const { return isBurning; }  // stays true until somebody puts it out
    bool canTakeOut() const { return isOccupied && !isCooking; }
    // Whether that player may put something in. Of two who do so at once it is the first in the alphabet, and what the other one brought is lost.
    bool GiveWay(const std::string& p_userName);
    std::int64_t FindEndTime(float p_seconds) const;  // the server time that many seconds from now

    void BeginCooking(HeatedItem& p_food, std::int64_t p_endTime);  // a player has just put it in, and says when it will be done
    void StartCooking(HeatedItem& p_food, std::int64_t p_endTime);  // its end may lie in the past
    void MakeDish(ItemActionDAO& p_action, KitchenItem& p_source, const MenuIngredientsVO& p_dish);  // in place of what it is made of
    void AgreeWithTaker(bool p_isBurned);  // takes over whether it had burnt on their client
    void TakeOut();                        // empties it; a fire goes on
    void StartBurning();
    void SyncBurningOff();  // the fire is out, and what has burnt still lies there

    // What the room keeps for later arrivals: what is in it, and since when it has been done.
    void SaveState() const;
    void LoadState(const Table& p_variables);

    Ref<KitchenItem> itemToPickUp() override { return food && food->CanPickUp() ? food : nullptr; }
    void Release(KitchenItem& p_item) override;
    Vector3 hintPosition() const override { return SmokeLight->object().position(); }  // where the steam comes out
    bool hasSign() const override { return UIHandlerObj->isActive(); }
    void OnFrame() override;
    void OnParticleHit(SceneObject& p_source) override;

protected:
    struct StateNames {
        std::string variable;
        const char* foodId;
    };
    virtual StateNames stateNames() const = 0;
    virtual void SendBurningOff() = 0;  // the local player has put out the fire
    virtual void OnSpread() {}          // it has burnt for MaxNextBurnTime

private:
    float secondsSinceDone() const;
    void Burn();
    void WaitForCook();
    void Cook();
    void StopCookingSounds();
    void ShowBurnt();
    void SetFoodState(bool p_isCooked, bool p_isBurned);
    void ShowState(const Color& p_color, float p_fill, const char* p_text = "");

    std::int64_t endTime = 0;  // when the food was or would have been done; 0 once a fire has been put out
    Ref<Sound> cookingAudio, steamAudio, burningAudio;
    float lastSpray = -1;  // when this client last reported the fire to be out
};

void Switch(const Ref<ParticleSystem>& p_effect, bool p_isOn);

}  // namespace game::restaurant
