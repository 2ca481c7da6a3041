#pragma once

#include <vector>

#include "game/avatar/AvatarItems.h"
#include "game/character/PlayerBaseController.h"

namespace game::restaurant {

enum class ColorType { Main, Accent, Apron, Pants, Hat };

// A garment of a staff outfit, and which of the restaurant's colors each of its channels takes.
struct Outfit {
    EXPOSE(Outfit, void, accessoriesVO, AccessoriesColorR, AccessoriesColorG, AccessoriesColorB)
public:
    Shared<AccessoriesVO> accessoriesVO;
    ColorType AccessoriesColorR = ColorType::Main, AccessoriesColorG = ColorType::Main, AccessoriesColorB = ColorType::Main;
};

// A guest or a member of the staff.
class RestaurantPlayerController : public PlayerBaseController {
    EXPOSE(RestaurantPlayerController, PlayerBaseController, WaiterOutfits, CookOutfits, outfitColors, playTime)
public:
    std::vector<Outfit> WaiterOutfits, CookOutfits;
    std::vector<Color> outfitColors;  // one for each ColorType

    Ref<SceneObject> playerInitialPosition;  // where the player enters the room
    float playTime = 0;                      // seconds since the last pay

    const std::string& userName() const { return userData->username; }
    float GetUserDistance(const SceneObject& p_object) const;
    void SetInitialPosition() { object().SetPlace(playerInitialPosition->position(), playerInitialPosition->rotation()); }

    void SetUserData(const Shared<UserData>& p_user) override;
    void EquipCookOutfit() { Equip(CookOutfits); }
    void EquipWaiterOutfit() { Equip(WaiterOutfits); }

private:
    void Equip(const std::vector<Outfit>& p_outfits);
};

}  // namespace game::restaurant
