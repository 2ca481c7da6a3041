#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "engine/animation/ClipPlayer.h"
#include "engine/audio/Audio.h"
#include "engine/resources/Templates.h"
#include "engine/ui/Sprite.h"
#include "game/minigames/restaurant/kitchen/KitchenObject.h"

namespace game::restaurant {

class IngredientsVO;

// Mixes water, flour and salt once enough of them are in, and puts the product on the first free place. The client of the player who poured last
// tells the others.
class MixerControl : public KitchenObject {
    EXPOSE(MixerControl, KitchenObject, anim, IndicatorObj, contents, progressBar, fillbar, productObj, product, productTemplate, ingredientsData,
           bell, totalIngredients, ShowFinishDough, StopMixerAnim)
public:
    // The names of the ingredients, in the order in which actions and the room variable list them.
    static constexpr std::array<const char*, 3> INGREDIENTS{"WaterBox", "FlourBox", "SaltBox"};
    using Flags = std::array<bool, 3>;

    Ref<ClipPlayer> anim;                    // its clips are "Mixing" and "DoorOpen"
    Ref<SceneObject> IndicatorObj;           // the display over it
    std::vector<Ref<SceneObject>> contents;  // an icon for each ingredient
    Ref<SceneObject> progressBar;
    Ref<Sprite> fillbar;
    Ref<SceneObject> productObj;  // seen through the open door
    std::string product;          // the first part of the product's ids
    TemplatePath productTemplate;
    Shared<IngredientsVO> ingredientsData;  // of the product
    Ref<SceneObject> bell;                  // where the sounds at the end come from; null if they are equally loud everywhere
    float MaxTime = 5, ActiveTime = 0;      // seconds of mixing
    int totalIngredients = 3;               // how many ingredients start the mixing

    Flags ingredientsOn{};
    bool isActivated = false;     // from the last ingredient until the product is out
    bool isProgressing = false;   // whether it is mixing
    bool isServed = false;        // whether the product of this mixing has been reported
    std::string CurrentUsername;  // the player whose client reports the product

    bool CanPour(const std::string& p_ingredient) const;
    void AddToList(const std::string& p_ingredient, const std::string& p_userName);  // called when that player's box has poured
    void Pour(const Flags& p_ingredients, const std::string& p_userName);  // the ingredients that the player saw in it, and the one that they added
    void StartMixing(float p_secondsLeft);
    bool isReporting() const;                   // whether the local player reports the product
    bool isFree(const Vector3& p_place) const;  // whether none of its products lies there

    // The room variable for later arrivals: which ingredients are in the mixer, and when the mixing ends.
    void SaveState(std::int64_t p_endTime) const;
    void LoadState(const Table& p_variables);

    void SetMixerDoorOpen();  // ends the mixing
    void ShowFinishDough();   // called by the clip of the door; StopMixerAnim is called at its end, or as soon as the product is out
    void StopMixerAnim();

    void OnCreate() override;
    void OnFrame() override;

protected:
    virtual int AreaCode() const = 0;  // the number of the first free place; 0 when there is none
    virtual Vector3 PlaceOf(int p_number) const = 0;

private:
    void SetIngredients(const Flags& p_ingredients);  // adds them to those that are in
    void SetFinishDoughToWorkArea();                  // puts the product on a free place

    double endTime = 0;  // of the mixing, in real time
    Ref<Sound> mixAudio;
};

// Makes noodles, and puts them on the first place without any, or on the first place of all.
class MixerMachineControl : public MixerControl {
    EXPOSE(MixerMachineControl, MixerControl, noodleSlot)
public:
    std::vector<Ref<SceneObject>> noodleSlot;

protected:
    int AreaCode() const override;
    Vector3 PlaceOf(int p_number) const override;
};

// Makes dough, and puts it on the first free board.
class DoughMixerControl : public MixerControl {
    EXPOSE(DoughMixerControl, MixerControl)
protected:
    int AreaCode() const override;
    Vector3 PlaceOf(int p_number) const override;
};

}  // namespace game::restaurant
