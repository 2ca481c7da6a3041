/*
 * Builds the spline of a track and puts a finish line at its last point. A preset track takes its
 * points and scenery from its record through Lay. A track from a seed grows point by point:
 * DrawPiece picks a direction, and Continue moves on by it and updates the run lengths and the
 * barred direction that the next draw reads. Both ways end in PlaceFinishLine, which replaces an
 * earlier finish line.
 */
#include "game/minigames/goalmatch/waterslide/WaterParkLevelGenerator.h"

#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "engine/render/Renderer.h"
#include "game/core/DbLog.h"
#include "game/core/LayerHelper.h"

namespace game::waterslide {

REGISTER(WaterParkLevelGenerator)

void WaterParkLevelGenerator::GenerateLevel(int p_number) {
    if (isProcedurallyGenerated) GenerateProceduralLevel(p_number);
    else GeneratePresetLevel(p_number);
}

void WaterParkLevelGenerator::GeneratePresetLevel(const WaterParkTrackVO& p_track) {
    DbLog::Log(Text("LEVEL: ", p_track.trackID));
    if (p_track.trackMaterial) object().Get<MeshRenderer>()->materials = {p_track.trackMaterial};
    Lay(p_track);
}

void WaterParkLevelGenerator::GeneratePresetLevel(int p_index) {
    DbLog::Log(Text("LEVEL: ", p_index));
    // An index outside the list throws, as at() checks it; a negative one turns into a huge number
    // and throws too.
    Lay(*tracks.at(static_cast<std::size_t>(p_index)));
}

void WaterParkLevelGenerator::Lay(const WaterParkTrackVO& p_track) {
    spline->SetPoints(p_track.points);
    PlaceFinishLine(spline->GetPoint(p_track.points.size() - 1).position);
    // Done even if the new record names no template, so that the scenery of the last track does
    // not stay.
    if (scenery) scenery->Destroy();
    if (!p_track.trackTemplate.empty()) scenery = &Templates::Find(p_track.trackTemplate)->Instantiate(object());
}

void WaterParkLevelGenerator::PlaceFinishLine(const Vector3& p_position) {
    if (goalArea) goalArea->Destroy();
    goalArea = &Templates::Find(finishLine)->Instantiate(p_position, {}, object());
}

Ref<SceneObject> WaterParkLevelGenerator::GetGoalArea() const {
    for (const auto& part : goalArea->children())
        if (part->tag == LayerHelper::TAG_PICKUP) return part.get();
    return nullptr;
}

// ---- From a seed

void WaterParkLevelGenerator::GenerateProceduralLevel(int p_seed) {
    Random::Seed(static_cast<std::uint64_t>(p_seed));
    points.front() = {.position = startPos->position(), .color = Color{0, 0, 1, 1}};
    // The result is dropped, but the draw moves the random sequence on. Another number of draws
    // here or in DrawPiece gives another track for the same seed.
    DrawPiece();  // the start counts as a piece
    for (std::size_t i = 1; i < points.size(); ++i) {
        const Piece piece = DrawPiece();
        if (piece == FORWARD || piece == BACKWARD) place.z = Continue(points[i - 1].position, piece).z;
        else place.x = Continue(points[i - 1].position, piece).x;
        // With -5 per piece, points 1, 2 and 3 lie at heights 0, -5 and -10.
        place.y = static_cast<float>(static_cast<int>(i - 1) * descendingValue);
        points[i] = {.position = place};
    }
    spline->SetPoints(points);
    PlaceFinishLine(points.back().position);
}

// Draws the kind of the next piece. A run that is long enough is followed by a piece of the other kind.
WaterParkLevelGenerator::Piece WaterParkLevelGenerator::DrawPiece() const {
    // The end is exclusive: LEFT to NONE yields LEFT or RIGHT, and NONE itself never comes out.
    const auto draw = [](Piece p_from, Piece p_end) { return static_cast<Piece>(Random::Int(p_from, p_end)); };
    Piece piece = draw(FORWARD, NONE);
    // These draws need no test against the restricted piece, since a turn to the other axis cannot
    // lead back over the last piece.
    if (consecutive[BACKWARD] == maxConsecutiveBackward || consecutive[FORWARD] == maxConsecutiveForward) return draw(LEFT, NONE);
    if (consecutive[LEFT] == maxConsecutiveLeft || consecutive[RIGHT] == maxConsecutiveRight) return draw(FORWARD, LEFT);
    while (piece == restricted) piece = draw(FORWARD, NONE);
    return piece;
}

Vector3 WaterParkLevelGenerator::Continue(Vector3 p_position, Piece p_piece) {
    // This table, DIRECTIONS and the test against BACKWARD all rely on the order of the enum
    // Piece.
    static constexpr Piece REVERSE[] = {BACKWARD, FORWARD, RIGHT, LEFT};
    restricted = REVERSE[p_piece];
    const int run = consecutive[p_piece] + 1;
    consecutive = {};
    consecutive[p_piece] = run;
    const auto straight = static_cast<float>(straightLength), aside = static_cast<float>(curvedLength);
    static constexpr Vector3 DIRECTIONS[] = {{0, 0, 1}, {0, 0, -1}, {-1, 0, 0}, {1, 0, 0}};
    return p_position + DIRECTIONS[p_piece] * (p_piece <= BACKWARD ? straight : aside);
}

}  // namespace game::waterslide
