/*
 * Spins and attracts the things to collect, and lays an endless floor from pooled pieces. Pieces
 * wait in a deque: new ones join at the back, where the Create methods fill the last one through
 * Put, and passed ones leave at the front. Reset has to come first, because IsPiecePassed and
 * Advance read the front. A coin run spans several calls of CreatePath, which remember it in
 * coinPathNumber, pathChildIndex and isNextFree.
 */
#include "game/minigames/arcade/hoverrunner/RiderIvuduTrack.h"

#include <cmath>
#include <utility>

#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "game/minigames/arcade/hoverrunner/RiderIvuduPlayerController.h"

namespace game::arcade::hoverrunner {

REGISTER(RiderIvuduItem)
REGISTER(Environment)
REGISTER(RiderIvuduTrack)

// ---- Items to collect

void RiderIvuduItem::Take() {
    for (const auto& part : object().children()) part->SetActive(false);  // only hides the item, since the track returns it to its pool later
}

void RiderIvuduItem::OnEnable() {
    // Both flags are set anew here, so that an item that was attracted in an earlier use starts at
    // rest.
    isCheckPlayerMagnetMode = itemType == CollectItem_Type::COIN;
    isPulled = false;
}

void RiderIvuduItem::OnFrame() {
    constexpr float DEGREES_PER_SECOND = 150;
    if (!playerControl->isMoveOk) {
        // isCheckPlayerMagnetMode stays as it is, so a coin that is released here is not attracted
        // again before the next OnEnable.
        isPulled = false;
        return;
    }
    // The angle comes from the clock and not from the last frame, so items turn in step: after 3
    // seconds, 450 degrees become 90.
    object().SetRotation(Quaternion::About(Vector3::UP, std::fmod(DEGREES_PER_SECOND * Clock::time(), 360)));
    const Vector3 place = object().position(), ship = playerControl->object().position();
    // Only the distance along the track counts, so coins on the outer tiles are attracted too.
    // Once pulled, a coin keeps coming even if the magnet runs out.
    if (isCheckPlayerMagnetMode && playerControl->inMagnetMode() && std::abs(place.x - ship.x) <= playerControl->magnetModeRadius) {
        isCheckPlayerMagnetMode = false;
        isPulled = true;
    }
    // Twice the speed of the ship, so that the coin can catch up with it from behind.
    if (isPulled) object().SetPosition(MoveTowards(place, ship, 2 * playerControl->speed() * Clock::delta()));
}

// ---- Laying pieces

static constexpr float GROUND = -1;  // the ship flies at height 0

int RiderIvuduTrack::tileCount() const { return static_cast<int>(pathPackPrefab->children().size()); }
int RiderIvuduTrack::RandomTile() const { return Random::Int(0, tileCount()); }

void RiderIvuduTrack::Reset() {
    for (const TrackPiece& piece : pieces) piece.TakeUp();
    pieces.clear();
    environmentIndex = environments.empty() ? 0 : Random::Int(0, static_cast<int>(environments.size()));
    // The bound is inclusive: with the default values, six empty pieces come first and ten filled
    // ones follow.
    for (int i = 0; i <= firstPathNumber; ++i) CreatePath(true);
    for (int i = 0; i < initialPath; ++i) CreatePath(false);
}

bool RiderIvuduTrack::IsPiecePassed() const {
    constexpr float BEHIND = 12;  // units behind the ship, where pieces are out of view
    // The place is the middle of a piece, so this tests its far end. With a length of 12, the
    // piece at x = 0 has been passed once the ship is beyond x = 18.
    return pieces.front().place.x + pieceLength / 2 < player->position().x - BEHIND;
}

void RiderIvuduTrack::Advance() {
    pieces.front().TakeUp();
    pieces.pop_front();
    CreatePath(false);
}

SceneObject& RiderIvuduTrack::Put(const Ref<SceneObject>& p_template, const Vector3& p_place) {
    SceneObject& thing = pools->Spawn(*p_template, p_place);
    for (const auto& part : thing.children()) part->SetActive(true);  // parts may have been hidden when it was last used
    if (const auto obstacle = thing.Get<RiderIvuduObstacle>()) obstacle->SetupObstacle(*player);
    pieces.back().things.push_back(&thing);
    return thing;
}

void RiderIvuduTrack::PutOnTile(const Ref<SceneObject>& p_template, int p_tile, float p_height) {
    // Tile 0 is the leftmost one. With five tiles of width 3, it lies at z = (2 - 0) * 3 = 6, and
    // tile 4 at -6.
    Put(p_template, pieces.back().place + Vector3{0, p_height, (static_cast<float>(tileCount() - 1) / 2 - static_cast<float>(p_tile)) * tileWidth});
}

void RiderIvuduTrack::CreatePath(bool p_createPathOnly) {
    constexpr float HOLE_DEPTH = 3;
    const Vector3 place = pieces.empty() ? Vector3() : pieces.back().place + Vector3{pieceLength, 0, 0};
    SceneObject& tiles = pools->Spawn(*pathPackPrefab, place);
    // HideGround or CreateCoinPath may have hidden tiles when this row was last used.
    for (const auto& tile : tiles.children()) tile->SetActive(true);
    // The piece has to be in the deque before anything is put on it, because Put adds to
    // pieces.back().
    pieces.push_back({place, &tiles, {}});
    Put(blackHolePrefab, place - Vector3{0, HOLE_DEPTH, 0});
    CreateEnvironment();
    // Reading the flag also clears it, so it keeps just one piece free.
    if (p_createPathOnly || std::exchange(isNextFree, false)) return;
    if (coinPathNumber > 0) return CreateCoinPath();
    // The trap comes first, because CreateItems chooses among the tiles that HideGround has left.
    CreateTrap();
    CreateItems();
}

void RiderIvuduTrack::NextEnvironment() {
    // Only pieces laid from now on get the new scenery.
    if (!environments.empty()) environmentIndex = (environmentIndex + 1) % static_cast<int>(environments.size());
}

void RiderIvuduTrack::CreateEnvironment() {
    constexpr float BESIDE = 7.5f;
    if (environments.empty()) return;
    const Environment& environment = environments[static_cast<std::size_t>(environmentIndex)];
    // One count serves both sides, and each list wraps at its own length: two objects on the left
    // and three on the right repeat after six pieces. Neither list may be empty.
    const auto next = static_cast<std::size_t>(sceneryCount++);
    const Vector3 place = pieces.back().place + Vector3{0, GROUND, 0};
    Put(environment.listLeftBG.at(next % environment.listLeftBG.size()), place + Vector3{0, 0, BESIDE});
    Put(environment.listRightBG.at(next % environment.listRightBG.size()), place - Vector3{0, 0, BESIDE});
}

// ---- Objects on a piece

void RiderIvuduTrack::CreateTrap() {
    constexpr float BESIDE = 7.5f, HALF_HEIGHT = 1.4f;  // of objects that tumble or roll: the distance from the middle, and half the height
    const int last = tileCount() - 1;
    const Vector3 middle = pieces.back().place + Vector3{0, GROUND, 0};
    // Draws from 0 to 10. The values 4 and 8 have no case, so the pyramid gets two of the eleven.
    switch (Random::Int(0, 11)) {
        case 0: return HideGround();
        case 1: Put(boxesPrefab, middle); return;
        case 2: return PutOnTile(rollingRockPrefab, RandomTile(), GROUND + HALF_HEIGHT);
        case 3: {
            const bool isLeft = Random::Chance(0.5f);
            Put(isLeft ? leftBarrierPrefab : rightBarrierPrefab, middle + Vector3{0, 0, isLeft ? BESIDE : -BESIDE});
            return;
        }
        case 5: return PutOnTile(rotatingWallPrefab, RandomTile(), GROUND);
        case 6: return PutOnTile(spindlePrefab, Random::Int(1, last), GROUND);
        case 7: {  // the obstacle covers two tiles: the chosen one and its neighbour, which is on the left only for the leftmost one
            const int tile = Random::Int(1, last);
            // With five tiles, tile 1 gives 2 - 1 + 0.5 = 1.5, the border between tiles 0 and 1,
            // and tile 2 gives -0.5, the border between tiles 2 and 3.
            const float between = static_cast<float>(last) / 2 - static_cast<float>(tile) + (tile == 1 ? 0.5f : -0.5f);
            Put(hingePrefab, middle + Vector3{0, 0, between * tileWidth});
            return;
        }
        case 9: return CreateBombs();
        case 10: return PutOnTile(rollingBallPrefab, Random::Chance(0.5f) ? 0 : last, GROUND + HALF_HEIGHT);
        default: return PutOnTile(pyramidPrefab, RandomTile(), GROUND);
    }
}

void RiderIvuduTrack::HideGround() {
    // The offset is at least 1 and less than the number of tiles, so the second tile always
    // differs from the first. With five tiles, 3 and an offset of 4 give 7 % 5 = 2.
    const int first = RandomTile(), second = (first + Random::Int(1, tileCount())) % tileCount();
    const auto& tiles = pieces.back().ground->children();
    tiles[static_cast<std::size_t>(first)]->SetActive(false);
    if (Random::Chance(0.5f)) tiles[static_cast<std::size_t>(second)]->SetActive(false);
}

// Puts bombs on one tile, on two, or on all but two.
void RiderIvuduTrack::CreateBombs() {
    const int kind = Random::Int(0, 3), first = RandomTile(), second = (first + Random::Int(1, tileCount())) % tileCount();
    for (int tile = 0; tile < tileCount(); ++tile) {
        const bool isChosen = tile == first || (kind > 0 && tile == second);
        // Kind 2 reverses the choice: the two chosen tiles stay free, and the others get the
        // bombs.
        if (isChosen != (kind == 2)) PutOnTile(bombPrefab, tile);
    }
}

void RiderIvuduTrack::CreateItems() {
    std::vector<int> present;
    const auto& tiles = pieces.back().ground->children();
    for (int tile = 0; tile < tileCount(); ++tile)
        if (tiles[static_cast<std::size_t>(tile)]->isActiveSelf()) present.push_back(tile);
    const int tile = Random::Of(present);
    if (Random::Chance(coinFrequency)) return PutItem(coinPrefab, tile);
    // With the default frequencies, a coin run, a magnet and a laser each come up on about 3% of
    // the pieces: 0.9 * 1/3 * 0.1.
    switch (Random::Int(0, 3)) {
        case 0:
            if (!Random::Chance(coinPathFrequency)) return;
            coinPathNumber = Random::Int(minCoinPathNumber, maxCoinPathNumber);
            pathChildIndex = RandomTile();
            isNextFree = true;
            return;
        case 1:
            if (Random::Chance(magnetFrequency)) PutItem(magnetPrefab, tile);
            return;
        default:
            if (Random::Chance(laserFrequency)) PutItem(laserPrefab, tile);
    }
}

// Puts the item halfway to the next piece.
void RiderIvuduTrack::PutItem(const Ref<SceneObject>& p_item, int p_tile) {
    PutOnTile(p_item, p_tile);
    SceneObject& item = *pieces.back().things.back();
    item.SetPosition(item.position() + Vector3{pieceLength / 2, 0, 0});
}

// Lays a single lane of floor, with a coin on each piece.
void RiderIvuduTrack::CreateCoinPath() {
    // The last piece of the run asks for a free one after it. A run of 5 counts down 4, 3, 2, 1,
    // 0.
    isNextFree = --coinPathNumber == 0;
    const auto& tiles = pieces.back().ground->children();
    for (int tile = 0; tile < tileCount(); ++tile) tiles[static_cast<std::size_t>(tile)]->SetActive(tile == pathChildIndex);
    PutItem(coinPrefab, pathChildIndex);
}

}  // namespace game::arcade::hoverrunner
