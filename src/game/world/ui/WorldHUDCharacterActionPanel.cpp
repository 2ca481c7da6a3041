/*
 * Plays the chosen gesture or dance for the player: it hands the expression's name to the action
 * data, sends its number through the realm's player handler, closes the menu and plays the sounds.
 */
#include "game/world/ui/WorldHUDCharacterActionPanel.h"

#include "engine/audio/Audio.h"
#include "engine/data/Names.h"
#include "engine/object/Register.h"
#include "game/data/ActionRecords.h"
#include "game/net/GameSessionManager.h"
#include "game/world/player/WorldHandlerPlayer.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(WorldHUDCharacterActionPanel)

void WorldHUDCharacterActionPanel::OnUIClickAction(Expression p_expression) {
    // Indexed by the numeric value of Expression, so the order here must follow that enum, and a
    // new expression needs an entry at its own number.
    static constexpr const char* SOUNDS[] = {
        "",
        "dari_avatar_wave",
        "dari_avatar_clap",
        "dari_avatar_cheer",
        "dari_avatar_shrug",
        "dari_avatardance_moonwalk",
        "dari_avatardance_robot",
        "dari_avatardance_electro",
        "dari_avatardance_floss",
    };
    const auto number = static_cast<int>(p_expression);
    GameSessionManager::UpdateActionsData(std::string(NameOf(p_expression)));
    WorldController::instance->handlerPlayer->SendCharacterAction(CharacterActionDAO::DO_EXPRESSION, ToText(number));
    ShowMenu(false);
    // Has to come before the two Play calls, or it could cut off the sounds they have just
    // started.
    Audio::StopCategory("SFX");
    Audio::Play("dari_menu_selectdance");
    Audio::Play(SOUNDS[number]);
}

}  // namespace game
