#pragma once

#include <string>

#include "engine/maths/Color.h"
#include "game/data/ItemVO.h"

namespace game {

// The item types that need no folder of their own. Wearable items are in game/avatar, pets in game/pets.

// Scales a model of the given height to a cell of the crafting grid, which is 160 units wide. The model's origin is at its foot or in its middle.
inline ItemLocalTransform InCraftingCell(float p_height, bool p_isStanding) {
    constexpr float SHOWN = 105;
    return {Vector3::ONE * (SHOWN / p_height), {0, p_isStanding ? -SHOWN / 2 : 0, 0}, {12, 158, 0}};
}

// An item that players build with in a realm.
class BuildObjectVO : public ItemVO {
    EXPOSE(BuildObjectVO, ItemVO, sfxID)
public:
    BuildObjectVO() : ItemVO(ItemType::BUILD_BLOCK) { craftingTransform = InCraftingCell(1.2f, true); }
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
    FoodVO() : ItemVO(ItemType::FOOD) { craftingTransform = InCraftingCell(0.2f, false); }
    AnimEatId animEat = AnimEatId::DEFAULT;
    std::string sprite;
};

// Unique items, such as eggs and pets.
class CollectibleVO : public ItemVO {
    EXPOSE(CollectibleVO, ItemVO)
public:
    using ItemVO::ItemVO;
};

class MineralVO : public ItemVO {
    EXPOSE(MineralVO, ItemVO, color, texture)
public:
    MineralVO() : ItemVO(ItemType::MATERIAL) { craftingTransform = InCraftingCell(0.4f, true); }
    Color color;
    std::string texture;
};

// A material to paint blocks with: a color, a texture, or one that changes the weight.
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

// An item that lets its owner create a realm.
class ItemCreateWorldVO : public ItemVO {
    EXPOSE(ItemCreateWorldVO, ItemVO, chunkSize, worldSize, isAllowTerraform, isAllowGlobalBuilder, isAllowMachineBuilder)
public:
    ItemCreateWorldVO() : ItemVO(ItemType::WORLD) {}
    int chunkSize = 0;
    Vector3 worldSize;
    bool isAllowTerraform = false, isAllowGlobalBuilder = false, isAllowMachineBuilder = false;
};

}  // namespace game
