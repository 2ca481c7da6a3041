/*
 * Ties a map pin to the destination that its object's name stands for, and lets a quest take over
 * its icon. Init settles the defaults, Reset puts them back, and the quest methods mark the pin
 * until the next Reset.
 */
#include "game/world/map/WorldMapPointIndicator.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "game/progression/quests/QuestVO.h"
#include "game/world/map/WorldTeleportController.h"

namespace game {

REGISTER(WorldMapPointIndicator)

void WorldMapPointIndicator::Init() {
    destination = WorldTeleportController::FindDestination(object().name);
    if (destination) {
        object().SetActive(destination->isAvailable());
        if (defaultName.empty()) defaultName = destination->displayName();
        defaultIcon = destination->icon;
        bgPanel->color = destination->color;
    }
    // Comes last, since it copies the defaults settled above to the label and the icon.
    Reset();
}

void WorldMapPointIndicator::Reset() {
    nameTooltip->text = defaultName;
    iconIndicator->spriteName = defaultIcon;
    questHalo->SetActive(false);
    activeQuest = nullptr;
}

void WorldMapPointIndicator::CheckActiveQuests(const Shared<QuestVO>& p_quest) {
    const auto leadsToTask = [this](const QuestTaskItem& p_task) { return LeadsTo(p_task.data); };
    // A pin that is already marked keeps its quest, so the order of the calls decides which one it
    // shows.
    if (!activeQuest && std::ranges::any_of(p_quest->tasks.tasks, leadsToTask)) SetQuestIndicator(p_quest);
}

void WorldMapPointIndicator::SetQuestIndicator(const Shared<QuestVO>& p_quest) {
    iconIndicator->spriteName = questIcon;
    questHalo->SetActive(true);
    activeQuest = p_quest;
}

bool WorldMapPointIndicator::LeadsTo(const std::string& p_id) const {
    if (destination && destination->LeadsTo(p_id)) return true;
    return Contains(roomsInside, p_id) || Contains(minigamesInside, p_id);
}

}  // namespace game
