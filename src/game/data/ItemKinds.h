#pragma once

#include <string>

#include "engine/maths/Color.h"
#include "game/data/ItemVO.h"

namespace game {

// The kinds of items that need no room of their own. What players wear stands in game/avatar, their pets in game/pets.

// Something to build with in a realm.
class BuildObjectVO : public ItemVO {
    EXPOSE(BuildObjectVO, ItemVO, sfxID)
public:
    BuildObjectVO() : ItemVO(ItemType::BUILD_BLOCK) {}
    std::string sfxID;
};

class FurnitureVO : public BuildObjectVO {
    EXPOSE(FurnitureVO, BuildObjectVO, isUsingColors)
public:
    FurnitureVO() { itemType = ItemType::HABITANT; }
    bool isUsingColors = false;
};

class FoodVO : public ItemVO {
    EXPOSE(FoodVO, ItemVO, animEat, sprite)
public:
    FoodVO() : ItemVO(ItemType::FOOD) {}
    AnimEatId animEat = AnimEatId::DEFAULT;
    std::string sprite;
};

// Eggs, pets, and whatever else is one of its kind.
class CollectibleVO : public ItemVO {
    EXPOSE(CollectibleVO, ItemVO)
public:
    using ItemVO::ItemVO;
};

class MineralVO : public ItemVO {
    EXPOSE(MineralVO, ItemVO, color, texture)
public:
    MineralVO() : ItemVO(ItemType::MATERIAL) {}
    Color color;
    std::string texture;
};

// What a block is painted with: a color, a texture, or what makes it heavier.
class PaintMaterialVO : public ItemVO {
    EXPOSE(PaintMaterialVO, ItemVO, isChangeColor, isChangeTexture, isChangeMass, isDecal, color, texture, mass)
public:
    PaintMaterialVO() : ItemVO(ItemType::PAINT_MATERIAL) {}
    bool isChangeColor = false, isChangeTexture = false, isChangeMass = false, isDecal = false;
    Color color;
    std::string texture;
    float mass = 0;
};

class ShipVO : public ItemVO {
    EXPOSE(ShipVO, ItemVO)
public:
    ShipVO() : ItemVO(ItemType::SHIP) {}
};

enum class ShipPartType { NONE, HULL, WING, THRUSTER, ROCKET, WEAPON };

class ShipPartVO : public ItemVO {
    EXPOSE(ShipPartVO, ItemVO, partType)
public:
    ShipPartVO() : ItemVO(ItemType::SHIP_PART) {}
    ShipPartType partType = ShipPartType::NONE;
};

// Whoever has one can make a realm of his own out of it.
class ItemCreateWorldVO : public ItemVO {
    EXPOSE(ItemCreateWorldVO, ItemVO, chunkSize, worldSize, isAllowTerraform, isAllowGlobalBuilder, isAllowMachineBuilder)
public:
    ItemCreateWorldVO() : ItemVO(ItemType::WORLD) {}
    int chunkSize = 0;
    Vector3 worldSize;
    bool isAllowTerraform = false, isAllowGlobalBuilder = false, isAllowMachineBuilder = false;
};

}  // namespace game
