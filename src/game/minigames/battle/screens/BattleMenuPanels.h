/*
 * Declares the preview, room and lobby panels of the battle games. Most of the types only give a
 * game its own class; the logic is in the two previews. In the general preview, EquipItem leads to
 * the virtual SetWeapon, which stores the weapon so that LoadCharacter can apply it again. The
 * tank preview takes the same entry points but sends the items to its part holders instead.
 */
#pragma once

#include <vector>

#include "game/minigames/framework/ModelPartHolder.h"
#include "game/minigames/framework/lobby/MinigameLobbyPanel.h"
#include "game/minigames/framework/panels/MinigamePlayerPreviewPanel.h"
#include "game/minigames/framework/panels/MinigameRoomPanel.h"

// The menu panels of the six games. The panels of the arena's lobby, where a stage is chosen, are in the arena's folder.

namespace game::battle {

// ---- The preview beside the menus: the player, with the equipment that they choose

class BattlePlayerPreviewPanel : public MinigamePlayerPreviewPanel {
    EXPOSE(BattlePlayerPreviewPanel, MinigamePlayerPreviewPanel)
public:
    Shared<AccessoriesVO> weapon;  // kept for models that load later

    virtual void SetWeapon(const Shared<AccessoriesVO>& p_weapon);
    // Goes through the virtual SetWeapon, so a subclass that overrides SetWeapon changes what both
    // calls do.
    void EquipItem(const Shared<AccessoriesVO>& p_item) override { SetWeapon(p_item); }

protected:
    void LoadCharacter(const Shared<AvatarData>& p_avatar) override;
};

// Shows the player's tank with its parts.
class BattleTankPlayerPreviewPanel : public BattlePlayerPreviewPanel {
    EXPOSE(BattleTankPlayerPreviewPanel, BattlePlayerPreviewPanel, parts)
public:
    // The holders that Show and Remove work on. They take the place of the inherited weapon field,
    // which the tank's methods never set.
    std::vector<ModelPartHolder> parts;

    // Does not call the base version, so the part is not stored in weapon. EquipItem on a tank
    // preview also ends here, and from here in ModelPartHolder::Show.
    void SetWeapon(const Shared<AccessoriesVO>& p_part) override { EquipPetItem(p_part); }
    void EquipPetItem(const Shared<AccessoriesVO>& p_part) { ModelPartHolder::Show(parts, p_part); }
    // The part is dereferenced, so callers must not pass null.
    void RemoveItem(const Shared<AccessoriesVO>& p_part) override { ModelPartHolder::Remove(parts, *p_part); }

protected:
    // Left empty on purpose: the base version would load the avatar and then call SetWeapon with
    // the stored weapon, which is null here.
    void LoadCharacter(const Shared<AvatarData>&) override {}
};

class BattleArenaPlayerPreviewPanel : public BattlePlayerPreviewPanel {
    EXPOSE(BattleArenaPlayerPreviewPanel, BattlePlayerPreviewPanel)
};
class DesertBattlePlayerPreviewPanel : public BattlePlayerPreviewPanel {
    EXPOSE(DesertBattlePlayerPreviewPanel, BattlePlayerPreviewPanel)
};
class ArcticBattlePlayerPreviewPanel : public BattlePlayerPreviewPanel {
    EXPOSE(ArcticBattlePlayerPreviewPanel, BattlePlayerPreviewPanel)
};
class EggHuntPlayerPreviewPanel : public BattlePlayerPreviewPanel {
    EXPOSE(EggHuntPlayerPreviewPanel, BattlePlayerPreviewPanel)
};
class IntroBattlePlayerPreviewPanel : public BattlePlayerPreviewPanel {
    EXPOSE(IntroBattlePlayerPreviewPanel, BattlePlayerPreviewPanel)
};

// ---- The choice of a mode

class BattleArenaRoomPanel : public MinigameRoomPanel {
    EXPOSE(BattleArenaRoomPanel, MinigameRoomPanel)
};
class BattleTankRoomPanel : public MinigameRoomPanel {
    EXPOSE(BattleTankRoomPanel, MinigameRoomPanel)
};
class DesertBattleRoomPanel : public MinigameRoomPanel {
    EXPOSE(DesertBattleRoomPanel, MinigameRoomPanel)
};
class ArcticBattleRoomPanel : public MinigameRoomPanel {
    EXPOSE(ArcticBattleRoomPanel, MinigameRoomPanel)
};
class EggHuntRoomPanel : public MinigameRoomPanel {
    EXPOSE(EggHuntRoomPanel, MinigameRoomPanel)
};
class IntroBattleRoomPanel : public MinigameRoomPanel {
    EXPOSE(IntroBattleRoomPanel, MinigameRoomPanel)
};

// ---- The lobby

class BattleTankLobbyPanel : public MinigameLobbyPanel {
    EXPOSE(BattleTankLobbyPanel, MinigameLobbyPanel)
};
class DesertBattleLobbyPanel : public MinigameLobbyPanel {
    EXPOSE(DesertBattleLobbyPanel, MinigameLobbyPanel)
};
class ArcticBattleLobbyPanel : public MinigameLobbyPanel {
    EXPOSE(ArcticBattleLobbyPanel, MinigameLobbyPanel)
};
class EggHuntLobbyPanel : public MinigameLobbyPanel {
    EXPOSE(EggHuntLobbyPanel, MinigameLobbyPanel)
};
class IntroBattleLobbyPanel : public MinigameLobbyPanel {
    EXPOSE(IntroBattleLobbyPanel, MinigameLobbyPanel)
};

}  // namespace game::battle
