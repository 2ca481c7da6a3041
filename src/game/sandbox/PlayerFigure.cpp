/*
 * Sets up a whole player from the fields in one pass of OnStart. The order matters: user data
 * comes first, then the character and its UI handler, because the later steps for model, message,
 * health, held item and seat work through them.
 */
#include "game/sandbox/PlayerFigure.h"

#include "engine/object/Register.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/CharacterBaseInput.h"
#include "game/character/CharacterUIShooterHandler.h"
#include "game/character/PlayerBaseController.h"
#include "game/data/ItemManager.h"
#include "game/world/objects/actions/WorldActionLockPosition.h"

namespace game {

REGISTER(PlayerFigure)

void PlayerFigure::OnStart() {
    PlayerBaseController& player = *object().Get<PlayerBaseController>();
    const auto user = std::make_shared<UserData>();
    user->username = user->name = name;
    user->isMe = isMe;
    player.SetUserData(user);
    player.LoadCharacter(MakeAvatar());
    // A team other than 0 gets the shooter display, and only team 1 turns its shadow on.
    if (team == 0) player.AddUIHandler();
    else player.AddUIHandler("UI/PlayerUI/ShooterUIHandler").As<CharacterUIShooterHandler>()->SetShadow(team == 1);
    if (isMe && !player.input()) player.AddCharacterInput<CharacterBaseInput>();
    model = player.character->modelController;

    if (!says.empty()) player.uiHandler->ShowMessage(says);
    // The default of -1 skips the health display, while 0 is still shown.
    if (health >= 0) {
        player.uiHandler->ShowHealth(true);
        player.uiHandler->SetHealth(health);
    }
    if (const Shared<ItemVO> item = ItemManager::GetItem(holds)) {
        SceneObject& held = item->modelTemplate()->Instantiate();
        for (const Ref<Collider>& collider : held.GetAllInChildren<Collider>()) collider->enabled = false;  // or it would push the player
        player.SetHoldItem(&held, item);
    }
    // Follows SetHoldItem, as it eats what is held.
    if (isEating) player.EatHoldItem(nullptr, 1000);
    if (seats) player.SetLockPosition(seats->positions.at(seat), true);
}

}  // namespace game
