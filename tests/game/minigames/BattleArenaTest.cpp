// The rules of the arena and the tank battle that need no match. Matches are played by the scripts in playthroughs/battle.
#include <gmock/gmock.h>

#include "game/minigames/battle/screens/BattleCompletePanel.h"
#include "game/minigames/battle/tank/BattleTankPlayerController.h"
#include "support/Make.h"

namespace game::battle_arena_test {

using namespace battle;

TEST(BattleArenaTest, AllSurvivorsRankBeforeThoseWhoAreOut) {
    std::vector<Ref<Fighter>> players;
    for (const float time : {0.f, 12.5f, 0.f, 30.f, 4.f}) {
        const Ref<Fighter> player = &Make<BattleTankPlayerController>(R"({ "battle::BattleTankPlayerController": {} })");
        player->timeOfDeath = time;
        // A time of 0 marks a player who is still alive, not the earliest death.
        player->isDead = time > 0;
        players.push_back(player);
    }
    // Survivors 0 and 2 come first in their old order, then the others from the latest death to
    // the earliest: 30, 12.5, 4. Sorting by time alone, in either direction, would not give this.
    const std::vector<Ref<Fighter>> ranked{players[0], players[2], players[3], players[1], players[4]};
    SortBySurvival(players);
    EXPECT_TRUE(players == ranked);
}

TEST(BattleArenaTest, DropsActionsWithImpossibleNumbers) {
    const struct {
        const char* text;
        bool isSound;
    } cases[] = {{"hit|0|bob|ann|7.5", true}, {"hit|0|bob|ann|-5", false}, {"hit|0|bob|ann|50000", false}, {"die|-1|bob|ann|0", false}};
    for (const auto& [text, isSound] : cases) {
        GameActionDAO action;
        // Parse stands outside the expectations, so the refusal has to come from Validate; an
        // exception thrown while parsing fails the test.
        action.Parse(text);
        if (isSound) EXPECT_NO_THROW(action.Validate()) << text;
        else EXPECT_THROW(action.Validate(), DataError) << text;
    }
}

}  // namespace game::battle_arena_test
