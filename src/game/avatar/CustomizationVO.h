#pragma once

#include "game/avatar/AvatarCustomData.h"

namespace game {

// One of the tabs by which the avatar editor sorts what can be worn.
struct CustomizationType {
    EXPOSE(CustomizationType, void, type, displayName, displayIcon, isDisabled)
public:
    AccessoriesType type = AccessoriesType::NONE;
    std::string displayName, displayIcon;
    bool isDisabled = false;  // stepping on to the next tab leaves it out
};

class CustomizationVO : public Asset {
    EXPOSE(CustomizationVO, Asset, typeList)
public:
    std::vector<CustomizationType> typeList;
};

// The faces that the avatar editor offers, part by part.
class AvatarBlendShapeConfig : public Asset {
    EXPOSE(AvatarBlendShapeConfig, Asset, chinLimit, cheekLimit, mouth, noses, jaw, eyes, eyesVO)
public:
    Vector2 chinLimit{0, 100}, cheekLimit{0, 100};  // the blend-shape weights at both ends of their sliders
    std::vector<BlendShapeGroupValue> mouth, noses, jaw, eyes;
    Shared<ItemVO> eyesVO;  // optional: the item that all eyes stand for, shown in place of their own pictures
};

}  // namespace game
