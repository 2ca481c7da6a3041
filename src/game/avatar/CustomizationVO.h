#pragma once

#include "game/avatar/AvatarCustomData.h"

namespace game {

// One of the tabs into which the avatar editor sorts its items.
struct CustomizationType {
    EXPOSE(CustomizationType, void, type, displayName, displayIcon, isDisabled)
public:
    AccessoriesType type = AccessoriesType::NONE;
    std::string displayName, displayIcon;
    bool isDisabled = false;  // the button that leads to the next tab skips it
};

class CustomizationVO : public Asset {
    EXPOSE(CustomizationVO, Asset, typeList)
public:
    std::vector<CustomizationType> typeList;
};

// The face shapes that the avatar editor offers, for each part of the face.
class AvatarBlendShapeConfig : public Asset {
    EXPOSE(AvatarBlendShapeConfig, Asset, chinLimit, cheekLimit, mouth, noses, jaw, eyes, eyesVO)
public:
    Vector2 chinLimit{0, 100}, cheekLimit{0, 100};  // the blend-shape weights at both ends of their sliders
    std::vector<BlendShapeGroupValue> mouth, noses, jaw, eyes;
    Shared<ItemVO> eyesVO;  // optional: an item whose icon is shown for all eyes, in place of their own pictures
};

}  // namespace game
