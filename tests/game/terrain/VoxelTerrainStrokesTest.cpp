/*
 * Checks that players who draw on the same terrain at the same time end with equal ground. A
 * player's own stroke is shown at once through Predict, and later comes back through Apply in the
 * order that the server has given to all strokes. Ann and Bob lag behind that order by random
 * amounts, and a third player joins halfway with chunks saved by Bob. The grounds may differ on
 * the way but not after all strokes have been received.
 */
#include "game/terrain/VoxelTerrainStrokes.h"

#include <gtest/gtest.h>

#include "engine/maths/Random.h"
#include "support/DataFolder.h"
#include "support/Make.h"
#include "support/Meadow.h"

namespace game::voxel_terrain_strokes_test {

// A player's copy of the meadow, and the number of strokes that they have received in the server's order.
struct Player {
    void Receive(const std::vector<VoxelTerrainEditParams>& p_order, std::size_t p_end) {
        for (; heard < p_end; ++heard) {
            // Works on a copy, since the mark differs from player to player: only one's own
            // strokes mark the chunks as changed.
            VoxelTerrainEditParams stroke = p_order[heard];
            stroke.isMarkChangedChunk = stroke.material == number;
            strokes.Apply(stroke);
        }
    }
    std::string Ground() const {
        std::string all;
        // The header is left out, so only the terrain itself is compared.
        for (const auto& [place, chunk] : ground.chunkDatas()) all += chunk->Save().substr(VoxelTerrainDataChunk::HEADER_BYTES);
        return all;
    }

    int number = 0;
    VoxelTerrainData& ground = MakeMeadow();
    // Must come after ground, which it is given when it is created.
    VoxelTerrainStrokes strokes{ground};
    std::size_t heard = 0;
};

TEST(VoxelTerrainStrokesTest, AllPlayersEndWithTheSameGround) {
    const DataFolder folder;
    Player ann, bob, late;
    ann.number = 1;
    bob.number = 2;
    std::vector<VoxelTerrainEditParams> order;  // the server's order; the material identifies the player, since these strokes do not use it
    for (int round = 0; round < 300; ++round) {
        for (Player* player : {&ann, &bob}) {
            // The range spans the chunk border at 32 in both directions, so many strokes change
            // several chunks.
            VoxelTerrainEditParams stroke{.position = {Random::Float(26, 38), Random::Float(11, 15), Random::Float(26, 38)},
                                          .material = player->number};
            stroke.SetBrush(static_cast<VoxelTerrainEditMode>(Random::Int(1, 4)));
            stroke.UpdatePower();
            // A stroke that changes nothing for its player isn't sent, and so gets no number.
            if (player->strokes.Predict(stroke).empty()) continue;
            stroke.number = static_cast<int>(order.size()) + 1;
            order.push_back(stroke);
            // The player hears only a random part of what is outstanding, perhaps not even their
            // own stroke. Others' strokes may thus arrive while it is still only predicted.
            player->Receive(order, Random::Int(static_cast<int>(player->heard), static_cast<int>(order.size())));
        }
        if (round != 150) continue;
        // Bob has to catch up first, or the saved chunks would contain strokes that are only
        // predicted.
        bob.Receive(order, order.size());
        for (const auto& [place, chunk] : bob.ground.chunkDatas()) {
            late.ground.GetChunkData(place)->Load(chunk->Save());
            // The number of the last stroke tells which strokes the chunk already contains. The
            // newcomer's count of heard strokes stays 0, so they are sent all of them and must
            // skip these.
            late.ground.GetChunkData(place)->lastStroke = chunk->lastStroke;
        }
    }
    // Shows that the players really had drifted apart, without which the equal ground at the end
    // would prove nothing.
    EXPECT_NE(ann.Ground(), bob.Ground());
    for (Player* player : {&ann, &bob, &late}) player->Receive(order, order.size());
    EXPECT_EQ(ann.Ground(), bob.Ground());
    EXPECT_EQ(ann.Ground(), late.Ground()) << "who loads the chunks later applies only what they lack";
}

}  // namespace game::voxel_terrain_strokes_test
