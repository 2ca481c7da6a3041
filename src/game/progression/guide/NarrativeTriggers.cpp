/*
 * Turns the local player's entry into a trigger volume into a dialogue of the guide. OnTrigger
 * filters out everyone else, ShowNarrative maps the location to a call on the shared
 * NarrativeManager, and only then does the base class handle the entry. No record of earlier
 * visits is kept here, so each entry asks the guide again.
 */
#include "game/progression/guide/NarrativeTriggers.h"

#include "engine/object/Register.h"
#include "game/character/PlayerDataController.h"
#include "game/progression/guide/NarrativeManager.h"

namespace game {

REGISTER(NarrativeTriggers)

void NarrativeTriggers::OnTrigger(SceneObject& p_entered) {
    const Ref<PlayerDataController> player = p_entered.Get<PlayerDataController>();
    if (!player || !player->isMe()) return;
    ShowNarrative();
    Parent::OnTrigger(p_entered);
}

void NarrativeTriggers::ShowNarrative() const {
    NarrativeManager& guide = NarrativeManager::Instance();
    switch (location) {
        case LOCATION_TRIGGERS::PIZZA_PLACE: return guide.CheckAndShowPizzaIntro();
        case LOCATION_TRIGGERS::STADIUM: return guide.CheckAndShowStadiumIntro();
        case LOCATION_TRIGGERS::ARCADE: return guide.CheckAndShowArcadeIntro();
        case LOCATION_TRIGGERS::FUN_PARK: return guide.CheckAndShowFunParkIntro();
        case LOCATION_TRIGGERS::BUNKER: return guide.CheckAndShowBunkerIntro();
        case LOCATION_TRIGGERS::WATER_PARK_ENTRANCE: return guide.CheckAndShowWaterParkEntrance();
        case LOCATION_TRIGGERS::WATER_PARK_PATH_SIGN: return guide.CheckAndShowWaterParkPath();
        case LOCATION_TRIGGERS::SHIP_ENTRANCE: return guide.CheckAndShowPlayerEntersShip(parent);
        case LOCATION_TRIGGERS::SHIP_INSIDE: return guide.CheckAndShowQuestSpiders(parent);
        // NONE and the places without a case of their own, such as DISCO, end up here, with the
        // location passed on.
        default: return guide.CheckAndShowInteriors(location, parent);
    }
}

}  // namespace game
