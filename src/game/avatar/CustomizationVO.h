#pragma once

#include "game/avatar/AvatarCustomData.h"
#include "game/ui/ConfigListUI.h"

namespace game {

// One of the tabs by which the avatar editor sorts what can be worn.
struct CustomizationType {
    EXPOSE(CustomizationType, void, type, displayName, displayIcon, isDisabled, config)
public:
    AccessoriesType type = AccessoriesType::NONE;
    std::string displayName, displayIcon;
    bool isDisabled = false;  // stepping on to the next tab leaves it out
    Shared<ConfigListUI> config;
};

class CustomizationVO : public Asset {
    EXPOSE(CustomizationVO, Asset, typeList)
public:
    std::vector<CustomizationType> typeList;
};

// The faces that the avatar editor offers, part by part.
class AvatarBlendShapeConfig : public Asset {
    EXPOSE(AvatarBlendShapeConfig, Asset, mouth, noses, jaw, eyes, eyesVO)
public:
    std::vector<BlendShapeGroupValue> mouth, noses, jaw, eyes;
    Shared<ItemVO> eyesVO;
};

}  // namespace game
