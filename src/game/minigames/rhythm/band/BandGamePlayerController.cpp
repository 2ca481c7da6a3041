/*
 * Puts the members of the band on the stage with their instruments, and tells listeners when an
 * instrument falls silent or is heard again. A lane passes a switch of the stems to the game
 * controller and then to its player, which raises a callback only if the state differs from the
 * last one. The level controller hands out the places on the stage, either by slot or by
 * instrument.
 */
#include "game/minigames/rhythm/band/BandGamePlayerController.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "game/avatar/AvatarItems.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/core/DbLog.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerInventory.h"
#include "game/minigames/rhythm/band/BandGameLobbyPanel.h"
#include "game/minigames/rhythm/band/BandRecords.h"
#include "game/minigames/rhythm/common/RhythmGameController.h"

namespace game::rhythm {

REGISTER(BandGameCharacterController)
REGISTER(BandGameLaneController)
REGISTER(BandGameNoteObject)
REGISTER(BandGamePlayerController)
REGISTER(InstrumentPosition)
REGISTER(BandGameLevelController)

void BandGameCharacterController::PlayInstrumentAnim(INSTRUMENT_TYPE p_instrument) {
    // NONE has to leave here, since NamesOf must not be asked for it.
    if (!modelController || p_instrument == INSTRUMENT_TYPE::NONE) return;
    for (const Shared<BandGameInstrumentVO>& instrument : instrumentVO)
        if (instrument->instrument_type == p_instrument) modelController->AddPart(instrument);
    if (modelController->animator) modelController->animator->SetBool(NamesOf(p_instrument).animation, true);
}

void BandGameLaneController::SwitchStems(bool p_on) {
    BandGamePlayerController& player = *playerController.As<BandGamePlayerController>();
    // The instrument's number serves as the index of its stem, so the order of the enum and that
    // of a song's stems belong together.
    gameController->SwitchStems(static_cast<int>(player.instrumentType), p_on);
    player.CheckNoteStatus(player.instrumentType, p_on);
}

void BandGamePlayerController::InitializeController(RhythmGameController& p_game, const Ref<RhythmPlayPanel>& p_playPanel) {
    RhythmPlayer::InitializeController(p_game, p_playPanel);
    // isHeard starts as true, so the first call raises OnNoteMiss and the instrument counts as
    // silent until a note is hit.
    SetInstrument(instrumentType);
}

Shared<InstrumentVO> BandGamePlayerController::FindBoughtInstrument(INSTRUMENT_TYPE p_type) {
    // Items with a default amount are passed over, as owning one doesn't show that it was bought.
    // With several bought ones of this type, the first in the item list wins.
    for (const Shared<InstrumentVO>& instrument : ItemManager::GetItems<InstrumentVO>())
        if (instrument->instrumentType == p_type && instrument->defaultInventoryAmount == 0 && PlayerInventory::instance().HasItem(instrument->id, 1))
            return instrument;
    return nullptr;
}

// Returns the player's bought instrument, if any. Those of others are known from the lobby.
Shared<InstrumentVO> BandGamePlayerController::FindOwnInstrument() const {
    if (isMe()) return FindBoughtInstrument(instrumentType);
    const Value& id = userData->sfsUser->variables.Find(BandGameMultiplayerHandler::OWN_INSTRUMENT);
    const auto own = id.Is<std::string>() ? std::dynamic_pointer_cast<InstrumentVO>(ItemManager::GetItem(id.As<std::string>())) : nullptr;
    // The variable may name an instrument of another type, such as drums for somebody who now
    // plays bass. It then counts as none.
    return own && own->instrumentType == instrumentType ? own : nullptr;
}

void BandGamePlayerController::SetCharacterPosition(const SceneObject& p_place) {
    character->object().SetPlace(p_place.position(), p_place.rotation());
    // The stage's instrument goes on first, because the bought one added below is to replace it.
    character.As<BandGameCharacterController>()->PlayInstrumentAnim(instrumentType);
    const Shared<InstrumentVO> own = FindOwnInstrument();
    if (own && character->modelController) character->modelController->AddPart(own);  // replaces the stage's instrument
}

void BandGamePlayerController::SetInstrument(INSTRUMENT_TYPE p_instrument) {
    instrumentType = p_instrument;
    CheckNoteStatus(p_instrument, false);
}

void BandGamePlayerController::CheckNoteStatus(INSTRUMENT_TYPE p_instrument, bool p_on) {
    // The new state is stored before the callback runs. After a hit, a first miss calls OnNoteMiss
    // and a second one calls nothing.
    if (std::exchange(isHeard, p_on) != p_on) (p_on ? OnNoteHit : OnNoteMiss)(*this, p_instrument);
}

Ref<SceneObject> BandGameLevelController::GetInstrumentPosition(int p_slot) const {
    // Slots count from 1 in this order: 1 is the synth, 4 the drums, while 0 and 5 are logged and
    // give null.
    const Ref<SceneObject> places[] = {synthPos, guitarPos, bassPos, drumPos};
    if (p_slot >= 1 && p_slot <= std::ssize(places)) return places[p_slot - 1];
    DbLog::Log("NO ASSIGNED INSTRUMENT");
    return nullptr;
}

Ref<SceneObject> BandGameLevelController::GetInstrumentPosition(INSTRUMENT_TYPE p_instrument) {
    const auto isFree = [](const InstrumentPosition& p_place) { return !p_place.isTaken; };
    auto place =
        std::ranges::find_if(instrumentPositions, [&](const auto& p_place) { return isFree(p_place) && p_place.instrumentType == p_instrument; });
    // A second bass player finds the bass place taken and gets the first free one, even if it is
    // meant for the guitar.
    if (place == instrumentPositions.end()) place = std::ranges::find_if(instrumentPositions, isFree);
    // With every place taken, players share the first. The list must therefore not be empty.
    if (place == instrumentPositions.end()) return instrumentPositions.front().position;
    place->isTaken = true;
    return place->position;
}

}  // namespace game::rhythm
