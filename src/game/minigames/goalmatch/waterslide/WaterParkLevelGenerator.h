#pragma once

#include <array>
#include <string>
#include <vector>

#include "game/data/WaterParkTrackVO.h"

namespace game::waterslide {

// Lays the track of a race, from its record or from a seed, with the finish line at its end. Every client does so by itself; after the same seed all
// have the same track.
class WaterParkLevelGenerator : public Component {
    EXPOSE(WaterParkLevelGenerator, Component, spline, finishLine, startPos, isProcedurallyGenerated, tracks, straightLength, descendingValue,
           curvedLength, maxConsecutiveForward, maxConsecutiveBackward, maxConsecutiveRight, maxConsecutiveLeft, points)
public:
    Ref<Spline> spline;
    TemplatePath finishLine;
    Ref<SceneObject> startPos;             // of a track from a seed
    bool isProcedurallyGenerated = false;  // whether the number for GenerateLevel is a seed, or the index of a track
    std::vector<Shared<WaterParkTrackVO>> tracks;

    // A track from a seed goes straight on or back, or aside, one piece after the other.
    int straightLength = 100, curvedLength = 100;  // metres
    int descendingValue = -5;                      // metres for each piece
    int maxConsecutiveForward = 1, maxConsecutiveBackward = 1, maxConsecutiveRight = 1, maxConsecutiveLeft = 1;
    std::vector<SplinePoint> points;  // their number sets the length of a track from a seed

    Ref<SceneObject> goalArea;  // the finish line

    void GenerateLevel(int p_number);
    void GeneratePresetLevel(const WaterParkTrackVO& p_track);
    void GeneratePresetLevel(int p_index);
    void GenerateProceduralLevel(int p_seed);

    Ref<SceneObject> GetGoalArea() const;  // the platform behind the finish line; none where there is a pool

private:
    enum Piece { FORWARD, BACKWARD, LEFT, RIGHT, NONE };

    void Lay(const WaterParkTrackVO& p_track);
    void PlaceFinishLine(const Vector3& p_position);
    Piece DrawPiece() const;
    Vector3 Continue(Vector3 p_position, Piece p_piece);

    std::array<int, 4> consecutive{};  // the length of the present run of each piece
    Piece restricted = FORWARD;        // the piece that would lead back over the last one
    Vector3 place;                     // where the last piece ended
    Ref<SceneObject> scenery;
};

}  // namespace game::waterslide
