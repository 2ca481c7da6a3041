#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/avatar/AvatarItems.h"
#include "game/data/ItemKinds.h"

namespace game {

enum class PetType { ANIMAL, DRONE };
enum class PetSubType { DRAGON = 0, DRONE = 100 };
enum class PetFoodType { NORMAL, TREATS, BOOSTER };
enum class PetItemType { Outfit, Accessory, Toy, Furniture, Body, Stickers, Motion, TopParts, FrontParts };
enum class PetEmote {
    Neutral = 0,
    Happy = 1,
    Sad = 2,
    Hungry = 3,
    Teary = 4,
    Crying = 5,
    HeartEyes = 6,
    Confused = 7,
    Asleep = 8,
    Dead = 9,
    Angry = 10,
    Annoyed = 11,
    Laugh = 13,
    BigSmile = 14,
    DeadTired = 15,
    StarStruck = 16,
    LOL = 17,
    Blush = 18,
    Beep = 19,
    Vigilant = 20,
};
std::optional<bool> IsHappy(PetEmote p_emote);  // nullopt for a face that is neither happy nor unhappy

enum class AnimationTriggerType { playAnimation, trigger, boolean, behaviour };
enum class PetAIState { idle, wandering, following };

// A face that a pet makes.
class PetEmoteVO : public Asset {
    EXPOSE(PetEmoteVO, Asset, texture, emoticonPrefab, vfx, type, petType)
public:
    std::string texture;
    Ref<SceneObject> emoticonPrefab, vfx;
    PetEmote type = PetEmote::Neutral;
    PetType petType = PetType::ANIMAL;
};

// The faces that a pet may show while its energy or affection lies in a range.
struct PetEmoteRange {
    EXPOSE(PetEmoteRange, void, rangeMin, rangeMax, petEmotes)
public:
    float rangeMin = 0, rangeMax = 0;
    std::vector<Shared<PetEmoteVO>> petEmotes;
};

class PetEmoteListVO : public Asset {
    EXPOSE(PetEmoteListVO, Asset, petEmotes, energyEmotes, affectionEmotes, hungryEmotes)
public:
    std::vector<Shared<PetEmoteVO>> petEmotes;
    std::vector<PetEmoteRange> energyEmotes, affectionEmotes, hungryEmotes;

    // Returns a random face that fits the value, or null where no range contains it.
    Shared<PetEmoteVO> GetEmoteBasedOnEnergy(float p_value) const { return GetEmote(energyEmotes, p_value); }
    Shared<PetEmoteVO> GetEmoteBasedOnAffection(float p_value) const { return GetEmote(affectionEmotes, p_value); }
    Shared<PetEmoteVO> GetEmoteBasedOnSatisfaction(float p_value) const { return GetEmote(hungryEmotes, p_value); }

private:
    static Shared<PetEmoteVO> GetEmote(const std::vector<PetEmoteRange>& p_ranges, float p_value);
};

// An action that a pet can learn.
class PetActionVO : public Asset {
    EXPOSE(PetActionVO, Asset, actionName, level, animationStateName, paramName, spriteName, energyCost, affectionGained, expGained, satisfaction,
           trainingIncrease, isDefault, petType, petEmote, triggerType, aiState)
public:
    std::string actionName;
    int level = 1;
    std::string animationStateName, paramName, spriteName;
    float energyCost = 0;  // added to the pet's energy, so a cost is negative
    float affectionGained = 0, expGained = 0, satisfaction = 0, trainingIncrease = 0;
    bool isDefault = false;  // every pet knows the action from the start
    PetType petType = PetType::ANIMAL;
    PetEmote petEmote = PetEmote::Neutral;
    AnimationTriggerType triggerType = AnimationTriggerType::playAnimation;
    PetAIState aiState = PetAIState::idle;
};

class PetActionListVO : public Asset {
    EXPOSE(PetActionListVO, Asset, displayName, items)
public:
    std::string displayName;
    std::vector<Shared<PetActionVO>> items;
    int Count() const { return static_cast<int>(items.size()); }
};

class PetSkinVO : public SkinVO {
    EXPOSE(PetSkinVO, SkinVO, defaultShader)
public:
    PetSkinVO() : SkinVO(ItemType::PET_SKIN) {}
    std::string defaultShader;
};

class PetVO : public CollectibleVO {
    EXPOSE(PetVO, CollectibleVO, petType, petSubType, skin, petEmoteVO, baseEnergy, maxEnergy, baseAffection, maxAffection, baseSatisfaction,
           maxSatisfaction, hungerValue, isMountable, petControllerPrefab, modelController)
public:
    PetVO() : CollectibleVO(ItemType::PET) {}
    PetType petType = PetType::ANIMAL;
    PetSubType petSubType = PetSubType::DRAGON;
    std::vector<Shared<PetSkinVO>> skin;
    Shared<PetEmoteListVO> petEmoteVO;
    float baseEnergy = 0, maxEnergy = 0, baseAffection = 0, maxAffection = 0, baseSatisfaction = 0, maxSatisfaction = 0;
    float hungerValue = 0;  // a pet with this satisfaction or less is hungry, and loses affection
    bool isMountable = false;
    Ref<SceneObject> petControllerPrefab;
    std::string modelController;  // name of the controller class
};

// A pet that may hatch from an egg.
struct PetSpawnData {
    EXPOSE(PetSpawnData, void, petType, rarity, chance)
public:
    PetType petType = PetType::ANIMAL;
    ItemRarity rarity = ItemRarity::COMMON;
    float chance = 0;
};

class EggVO : public CollectibleVO {
    EXPOSE(EggVO, CollectibleVO, chance, hatchTime, spawns)
public:
    EggVO() : CollectibleVO(ItemType::EGG) {}
    float chance = 0, hatchTime = 0;
    std::vector<PetSpawnData> spawns;
};

class PetFoodVO : public FoodVO {
    EXPOSE(PetFoodVO, FoodVO, foodType, pet, energy, affection, satisfaction, xp, spawnAmount, mouthTransform)
public:
    PetFoodType foodType = PetFoodType::NORMAL;
    PetType pet = PetType::ANIMAL;
    float energy = 0, affection = 0, satisfaction = 0, xp = 0;
    int spawnAmount = 1;
    ItemLocalTransform mouthTransform;  // of the food while a pet eats it
};

// An item that a pet wears or plays with, or a part of a drone.
class PetItemVO : public AccessoriesVO {
    EXPOSE(PetItemVO, AccessoriesVO, petItemType, pet, layer, isUseDrag)
public:
    PetItemVO() { shopInfo.isNonConsumable = false; }  // the player may buy one for each pet
    PetItemType petItemType = PetItemType::Outfit;
    PetType pet = PetType::ANIMAL;
    int layer = 0;
    bool isUseDrag = false;
};

}  // namespace game
