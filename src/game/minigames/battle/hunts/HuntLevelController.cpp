/*
 * Tells when a hunt's landscape can be played on, and decides which places get eggs, other items
 * and patrolling enemies. The items handler orders the even-numbered locations, then pairs each
 * with a random template of the kind due there and requests the spawn. Places and templates are
 * passed on as indices, so both refer to the order of the handler's own lists.
 */
#include "game/minigames/battle/hunts/HuntLevelController.h"

#include <algorithm>

#include "engine/maths/Random.h"
#include "engine/navigation/NavigationMesh.h"
#include "engine/object/Register.h"
#include "game/minigames/battle/common/BattleGameController.h"
#include "game/terrain/VoxelTerrainControl.h"

namespace game::battle {

REGISTER(HuntLevelController)
REGISTER(HuntItemsHandler)
REGISTER(DesertBattleLevelController)
REGISTER(DesertBattleItemsHandler)
REGISTER(ArcticBattleLevelController)
REGISTER(ArcticBattleItemsHandler)
REGISTER(EggHuntLevelController)
REGISTER(EggHuntItemsHandler)
REGISTER(IntroBattleLevelController)
REGISTER(IntroBattleItemsHandler)
REGISTER(DesertBattleEnemyHandler)
REGISTER(ArcticBattleEnemyHandler)
REGISTER(IntroBattleEnemyHandler)
REGISTER(EggHuntEnemyHandler)

bool HuntLevelController::isLoaded() const {
    // A level without terrain counts as loaded at once, whatever the state of the navigation mesh.
    return !terrain || (terrain->isTerrainDataLoaded() && terrain->buildProgress() >= 1 && NavigationMesh::Current().isReady());
}

// ---- Items

// Puts the eggs at places that are far from the start, as long as there are enough of them.
void HuntItemsHandler::SpawnInitItems() {
    constexpr float NEAR = 20;  // metres
    std::vector<int> places;
    for (int place = 0; place < std::ssize(locations); place += 2) places.push_back(place);
    Random::Shuffle(places);
    const Vector3 start = gameController->currentLevel->GetTeamPositions().at(0)->position();
    // The partition is stable, so both groups keep their shuffled order. With three eggs wanted
    // and two far places, the third egg gets a random near one.
    std::ranges::stable_partition(places, [&](int p_place) { return Distance(locations[p_place]->position(), start) > NEAR; });
    const std::vector<int> eggs = FindTemplates(true), others = FindTemplates(false);
    for (int i = 0; i < std::ssize(places); ++i) {
        // Without a template of the due kind, the place stays empty.
        const std::vector<int>& kind = i < eggsWanted ? eggs : others;
        if (!kind.empty()) RequestSpawnItem(places[i], Random::Of(kind));
    }
}

std::vector<int> HuntItemsHandler::FindTemplates(bool p_areEggs) const {
    std::vector<int> found;
    for (int i = 0; i < std::ssize(itemTemplates); ++i)
        if ((itemTemplates[i]->Get<BattleItemPickupController>()->type == PICKUP::EGG) == p_areEggs) found.push_back(i);
    return found;
}

// ---- Enemies

void EggHuntEnemyHandler::GeneratePatrolEnemies() {
    // Ten positions give enemies at indices 3, 6 and 9; three or fewer give none.
    for (int i = 3; i < std::ssize(patrolPositions); i += 3) GenerateEnemy(patrolEnemy, patrolPositions[i]->object(), i);
}

}  // namespace game::battle
