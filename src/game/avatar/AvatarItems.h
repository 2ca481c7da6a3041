#pragma once

#include <string>
#include <vector>

#include "engine/maths/Color.h"
#include "game/data/ItemVO.h"

namespace game {

enum class CharacterFaction { NONE, HUMAN, ALIEN, CYBORG, HYBRID };
const char* FactionIcon(CharacterFaction p_faction);  // the name of its sprite; empty for NONE
enum class BodyType { NONE, MALE, FEMALE };

// The kinds of wearable items, which are also the categories of the avatar editor.
enum class AccessoriesType {
    NONE = 0,
    FULL_SET = 1,
    HEAD = 100,
    HEAD_SKINTONE = 101,
    HEAD_FACE = 102,
    HEAD_HAIRSTYLE = 103,
    HEAD_EYEBROWS = 104,
    HEAD_EYES = 105,
    HEAD_MAKEUP = 106,
    HEAD_WARPAINT = 107,
    HEAD_HEADSET = 108,
    BODY = 200,
    TOP = 300,
    TOP_TSHIRT = 301,
    TOP_LONGSLEEVES = 302,
    TOP_HOODIE = 303,
    TOP_SHOULDERPAD = 304,
    TOP_CHESTPLATE = 305,
    TOP_COSTUME = 306,
    TOP_ELBOWPAD = 307,
    BOTTOM = 400,
    BOTTOM_SHORTS = 401,
    BOTTOM_PANTS = 402,
    BOTTOM_SKIRT = 403,
    BOTTOM_LEGGINGS = 404,
    BOTTOM_KNEEPAD = 405,
    ACCESSORY = 500,
    ACCESSORY_EYEWEAR = 501,
    ACCESSORY_GAUNTLET = 502,
    ACCESSORY_WRISTWEAR = 503,
    ACCESSORY_SCARF = 504,
    ACCESSORY_MASK = 505,
    HEADGEAR = 600,
    HEADGEAR_CAP = 601,
    HEADGEAR_HELMET = 602,
    FOOTWEAR = 700,
    FOOTWEAR_RUBBERSHOES = 701,
    FOOTWEAR_BOOTS = 702,
    PACK = 800,
    PACK_BACKPACK = 801,
    PACK_BELTBAG = 802,
    WEAPON = 1000,
    WEAPON_PRIMARY = 1001,
    WEAPON_SECONDARY = 1002,
    WEAPON_PROJECTILE = 1003,
};
constexpr int LastValueOf(AccessoriesType) { return 1003; }

// The slots of a model: those of characters, then of tanks, pets and drones.
enum class ModelPartType {
    NONE = 0,
    BONE = 1,
    WHOLE_MODEL = 10,
    WHOLE_HEAD = 100,
    HEAD = 101,
    HEAD_ACCESSORY = 102,
    HAIR = 110,
    FACE = 120,
    FACE_PAINT = 121,
    FACE_EYEGLASSES = 122,
    FACE_ACCESSORY = 123,
    EYES = 130,
    EYE_LEFT = 131,
    EYE_RIGHT = 132,
    EYEBROW = 140,
    EARS = 150,
    EAR_LEFT = 151,
    EAR_RIGHT = 152,
    EAR_ACCESSORY = 155,
    EAR_ACCESSORY_LEFT = 156,
    EAR_ACCESSORY_RIGHT = 157,
    MOUTH = 160,
    LIP = 161,
    WHOLE_BODY = 200,
    BODY = 201,
    ARMS = 210,
    ARM_LEFT = 211,
    ARM_RIGHT = 212,
    HANDS = 215,
    HAND_LEFT = 216,
    HAND_RIGHT = 217,
    LEGS = 220,
    LEG_LEFT = 221,
    LEG_RIGHT = 222,
    ARM_ACCESSORY = 230,
    ARM_LEFT_ACCESSORY = 231,
    ARM_RIGHT_ACCESSORY = 232,
    HAND_ACCESSORY = 240,
    HAND_LEFT_ACCESSORY = 241,
    HAND_RIGHT_ACCESSORY = 242,
    CHEST_ACCESSORY = 250,
    CLOTHES = 300,
    SHIRT = 310,
    BELT = 320,
    PANTS = 330,
    UNDERPANTS = 335,
    SHOES = 340,
    GLOVES = 345,
    ARMOR = 350,
    ARMOR_BODY = 351,
    ARMOR_ARMS = 352,
    ARMOR_LEFT_ARM = 353,
    ARMOR_RIGHT_ARM = 354,
    ARMOR_SHOULDERS = 355,
    ARMOR_LEFT_SHOULDER = 356,
    ARMOR_RIGHT_SHOULDER = 357,
    ARMOR_LEGS = 358,
    ARMOR_LEFT_LEG = 359,
    ARMOR_RIGHT_LEG = 360,
    ARMOR_ARM_GAULETS = 361,
    ARMOR_ARM_LEFT_GAUNTLET = 362,
    ARMOR_ARM_RIGHT_GAUNTLET = 363,
    COSTUME = 390,
    WEAPON = 400,
    WEAPON_MAIN = 401,
    WEAPON_OFF = 402,
    WEAPON_THROW = 403,
    WEAPON_EXTRA = 404,
    JETPACK = 500,
    TANK = 600,
    TANK_BODY = 601,
    TANK_CANNON = 602,
    TANK_WHEELS = 603,
    TANK_BUMPER = 604,
    PET_BODY = 700,
    PET_SPIKES = 701,
    PET_WINGS = 702,
    PET_HORNS = 703,
    PET_TEETH = 704,
    PET_EYES = 705,
    PET_DRAGON = 900,
    PET_DRAGON_OUTFIT = 901,
    PET_DRAGON_HEAD = 911,
    PET_DRAGON_BODY = 921,
    DRONE = 800,
    DRONE_BODY = 801,
    DRONE_VENTS = 802,
    DRONE_MOTION = 803,
    DRONE_MOTION_HOVER = 804,
    DRONE_MOTION_BOOSTER = 805,
    DRONE_MOTION_WHEELS = 806,
    DRONE_BUMPER = 807,
    DRONE_SPOILER = 808,
    DRONE_FRONT_ACCESSORIES = 809,
    DRONE_TOP_ACCESSORIES = 810,
    DRONE_WEAPON_SLOT1 = 811,
    DRONE_WEAPON_SLOT2 = 812,
    DRONE_WEAPON_SLOT3 = 813,
};
constexpr int LastValueOf(ModelPartType) { return 921; }

// The variant of an item for another body type.
struct AccessoryVariantItem {
    EXPOSE(AccessoryVariantItem, void, bodyType, modelTemplate, displayIcon)
public:
    BodyType bodyType = BodyType::NONE;
    Ref<SceneObject> modelTemplate;
    std::string displayIcon;
};

struct AccessoryBodyData {
    EXPOSE(AccessoryBodyData, void, variantItems)
public:
    std::vector<AccessoryVariantItem> variantItems;
    const AccessoryVariantItem* GetVariantItem(BodyType p_body) const;  // null when there is none for that body
    Ref<SceneObject> GetItemTemplate(BodyType p_body) const;
};

// An item that a character wears. Two items that occupy the same slot exclude each other.
class AccessoriesVO : public ItemVO {
    EXPOSE(AccessoriesVO, ItemVO, accessoriesType, bodyData, modelDisplay, availableFactions, partTypes, isComponentPart, isUsingColors,
           isUseTargetPartAlt, componentParts)
public:
    AccessoriesVO() : ItemVO(ItemType::ACCESSORIES) {}

    AccessoriesType accessoriesType = AccessoriesType::NONE;
    AccessoryBodyData bodyData;
    Ref<SceneObject> modelDisplay;                    // shows the item without an avatar
    std::vector<CharacterFaction> availableFactions;  // none means all
    std::vector<ModelPartType> partTypes;
    bool isComponentPart = false;
    bool isUsingColors = false;
    bool isUseTargetPartAlt = false;                    // for headgear: the hair takes its alternative form
    std::vector<Shared<AccessoriesVO>> componentParts;  // put on and taken off together with it

    std::string itemSubType() const override;
    bool isAvailableAllFactions() const { return availableFactions.empty(); }
    bool IsAvailableFaction(CharacterFaction p_faction) const;
    bool isHasBodyVariant() const { return !bodyData.variantItems.empty(); }
    bool IsAvailableBody(BodyType p_body) const { return !isHasBodyVariant() || bodyData.GetVariantItem(p_body); }
    Ref<SceneObject> GetTemplate(BodyType p_body) const;
    bool IsHasPart(ModelPartType p_part) const;
};

class HairVO : public AccessoriesVO {
    EXPOSE(HairVO, AccessoriesVO, alternativeTemplate)
public:
    Ref<SceneObject> alternativeTemplate;  // for hair: the form that it takes under headgear with isUseTargetPartAlt
};

enum class INSTRUMENT_TYPE { BASS, DRUMS, GUITAR, SYNTH, NONE };

class InstrumentVO : public AccessoriesVO {
    EXPOSE(InstrumentVO, AccessoriesVO, instrumentType)
public:
    INSTRUMENT_TYPE instrumentType = INSTRUMENT_TYPE::NONE;
};

// The colors that a skin gives to the channels of a model. Only channels whose flag is set change.
struct PartSetColors {
    EXPOSE(PartSetColors, void, isChangeRed, isChangeBlue, isChangeGreen, colorR, colorG, colorB)
public:
    bool isChangeRed = false, isChangeBlue = false, isChangeGreen = false;
    Color colorR, colorG, colorB;
    bool isChangeColor() const { return isChangeRed || isChangeBlue || isChangeGreen; }
};

// Gives a model, or a part of one, another texture, other colors, or both.
class SkinVO : public ItemVO {
    EXPOSE(SkinVO, ItemVO, isChangeTexture, texture, colors)
public:
    using ItemVO::ItemVO;
    bool isChangeTexture = false;
    std::string texture;
    PartSetColors colors;

    bool isChangeColor() const { return colors.isChangeColor(); }
    const Color& color() const { return colors.colorR; }  // shown in lists
};

// A skin tone, or a face paint.
class AvatarSkinVO : public SkinVO {
    EXPOSE(AvatarSkinVO, SkinVO, partType, headTexture)
public:
    AvatarSkinVO() : SkinVO(ItemType::SKIN) {}
    AccessoriesType partType = AccessoriesType::BODY;  // or HEAD_WARPAINT
    std::string headTexture;
};

class CharacterVO : public ItemVO {
    EXPOSE(CharacterVO, ItemVO, faction, bodyType, skin, hairColor, eyesColor, lipColor, modelController)
public:
    CharacterVO() : ItemVO(ItemType::CHARACTER) {}
    CharacterFaction faction = CharacterFaction::HUMAN;
    BodyType bodyType = BodyType::MALE;
    Shared<AvatarSkinVO> skin;
    Color hairColor, eyesColor, lipColor;
    std::string modelController;  // the name of the controller class
};

}  // namespace game
