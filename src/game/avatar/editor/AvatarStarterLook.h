#pragma once

#include <string>
#include <vector>

#include "game/avatar/AvatarData.h"

namespace game {

// A random choice of one of these items, in one of these colors. Without colors, the item keeps its own.
struct AvatarStarterChoice {
    EXPOSE(AvatarStarterChoice, void, items, colors)
public:
    std::vector<std::string> items;
    std::vector<Color> colors;
};

// The options for the random first look of a new avatar, so that players who skip the editor are dressed and do not all look alike.
struct AvatarStarterLook {
    EXPOSE(AvatarStarterLook, void, skins, hairColors, clothes)
public:
    std::vector<std::string> skins;
    std::vector<Color> hairColors;
    std::vector<AvatarStarterChoice> clothes;

    void Apply(AvatarData& p_avatar) const;
};

}  // namespace game
