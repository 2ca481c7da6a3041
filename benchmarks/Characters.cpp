// The cost of a running crowd, compared with the same bodies moved by the physics alone.
#include <benchmark/benchmark.h>

#include <cmath>

#include "engine/Frame.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"
#include "engine/resources/Templates.h"
#include "game/character/CharacterFeet.h"
#include "game/character/CharacterLocomotion.h"
#include "game/core/LayerHelper.h"
#include "game/data/ItemManager.h"
#include "game/sandbox/PetFigure.h"
#include "game/sandbox/PlayerFigure.h"
#include "game/terrain/water/CharacterBuoyancy.h"

namespace game {

namespace {

// Indices below LOCAL are local characters and the rest are remote ones. MakeBody and Characters
// both rely on this order.
constexpr int REMOTE = 100, LOCAL = 10;

// Depends on nothing but the place in the world and stays within 1.9 of zero. The mesh, the
// starting places and the owners of pets all use it, so they agree on where the ground is.
float HeightAt(float p_x, float p_z) { return std::sin(p_x * 0.3f) * 0.8f + std::cos(p_z * 0.23f) * 1.1f; }

// 128 metres of hills, built like the terrain: 16 chunks with a vertex on every metre.
void MakeHills() {
    constexpr int SIZE = 32;
    for (int chunk = 0; chunk < 16; ++chunk) {
        // The chunks form a grid of four by four around the origin, from -64 to 64. Chunk 6 has
        // its corner at x = 0 and z = -32.
        const Vector3 corner{float(chunk % 4 * SIZE - 64), 0, float(chunk / 4 * SIZE - 64)};
        Mesh mesh;
        // There is one vertex more than squares on each side, so adjoining chunks repeat the
        // vertices of their common edge. Heights are taken at world coordinates, which makes those
        // edges meet without a gap, while x and z stay relative to the corner.
        for (int z = 0; z <= SIZE; ++z)
            for (int x = 0; x <= SIZE; ++x) mesh.vertices.push_back({float(x), HeightAt(corner.x + x, corner.z + z), float(z)});
        for (int z = 0; z < SIZE; ++z)
            for (int x = 0; x < SIZE; ++x) {
                const int first = z * (SIZE + 1) + x;
                // Two triangles for each square, both wound the same way so that they face the
                // same side. A row has 33 vertices, so the first square gives 0, 33, 1 and 1, 33,
                // 34.
                for (const int step : {0, SIZE + 1, 1, 1, SIZE + 1, SIZE + 2}) mesh.triangles.push_back(first + step);
            }
        SceneObject& object = SceneObject::Make("Chunk");
        object.layer = LayerHelper::LAYER_TERRAIN;
        object.SetPosition(corner);
        object.Add<MeshCollider>().SetMesh(mesh);
    }
}

// Places bodies in rows of 11, eight metres apart: body 25 stands at x = -16 and z = -20. All 110
// bodies start between -40 and 40, well inside the hills.
SceneObject& MakeBody(int p_index) {
    SceneObject& object = SceneObject::Make("Player");
    const float x = float(p_index % 11) * 8 - 40, z = float(p_index / 11) * 8 - 36;
    // Starting slightly above the ground keeps the capsule from beginning inside a slope.
    object.SetPosition({x, HeightAt(x, z) + 0.2f, z});
    object.tag = "Player";
    object.layer = p_index < LOCAL ? LayerHelper::LAYER_MAIN_PLAYER : LayerHelper::LAYER_PLAYER;
    auto& body = object.Add<RigidBody>();
    body.mass = 50;
    // Without this, the physics would tip the capsule over as it moves across the hills.
    body.frozenRotation = ALL_AXES;
    auto& capsule = object.Add<CapsuleCollider>();
    capsule.radius = 0.3f;
    capsule.height = 1.75f;
    // Half the height, so that the position of the object is at the feet and can be compared with
    // the ground directly.
    capsule.center = {0, 0.875f, 0};
    return object;
}

// The direction in which a character runs: in circles.
Vector3 WayAt(int p_index) { return Quaternion::About(Vector3::UP, Clock::time() * 40 + float(p_index) * 37) * Vector3::FORWARD; }

// Steers before each frame, first for one untimed second in which the bodies land and gain speed,
// then for the measurement. The cost of p_steer is therefore part of the result. The scene is
// emptied at the end, because the next benchmark builds its own hills at the same place.
void Run(benchmark::State& p_state, const std::function<void()>& p_steer) {
    for (int i = 0; i < 50; ++i) {
        p_steer();
        Frame::Run(0.02f);
    }
    for (auto _ : p_state) {
        p_steer();
        Frame::Run(0.02f);
    }
    SceneObject::Scene().DestroyChildren();
    Frame::Run(0);
}

void Characters(benchmark::State& p_state) {
    MakeHills();
    std::vector<CharacterLocomotion*> all;
    for (int i = 0; i < REMOTE + LOCAL; ++i) {
        all.push_back(&MakeBody(i).Add<CharacterLocomotion>());
        all.back()->SetRemoteCharacter(i >= LOCAL);
        all.back()->object().Add<CharacterBuoyancy>().isAutoInit = true;
    }
    Run(p_state, [&] {
        for (int i = 0; i < REMOTE + LOCAL; ++i) {
            // The target is renewed in each frame and stays 20 metres ahead, so nobody arrives.
            // Its direction turns by 40 degrees per second, a full circle in nine seconds, and
            // differs by 37 degrees from one character to the next.
            const Vector3 target = all[i]->object().position() + WayAt(i) * 20;
            if (i < LOCAL) all[i]->SetMoveTo(target, true);
            else all[i]->AutoFollow(target, 0.01f, true);
        }
    });
}
BENCHMARK(Characters)->Unit(benchmark::kMicrosecond);

void CharactersByPhysicsAlone(benchmark::State& p_state) {
    MakeHills();
    std::vector<RigidBody*> all;
    for (int i = 0; i < REMOTE + LOCAL; ++i) all.push_back(MakeBody(i).Get<RigidBody>().Get());
    Run(p_state, [&] {
        for (int i = 0; i < REMOTE + LOCAL; ++i) {
            const Vector3 offset = WayAt(i) * 4;
            // Only the horizontal speed is replaced. Keeping the vertical part lets gravity go on
            // pulling the body down the hills. At 4 metres per second the circle has a radius of
            // about 5.7 metres.
            all[i]->velocity = {offset.x, all[i]->velocity.y, offset.z};
        }
    });
}
BENCHMARK(CharactersByPhysicsAlone)->Unit(benchmark::kMicrosecond);

// Pets with their models, each following an owner who runs in circles.
constexpr int PETS = 50;

void Pets(benchmark::State& p_state) {
    ItemManager::Initialise();
    MakeHills();
    std::vector<SceneObject*> owners;
    for (int i = 0; i < PETS; ++i) {
        SceneObject& owner = SceneObject::Make("Owner");
        owner.SetPosition({float(i % 7) * 12 - 36, 0, float(i / 7) * 12 - 36});
        owners.push_back(&owner);
        SceneObject& pet = SceneObject::Make("Pet");
        pet.SetPosition({owner.position().x, HeightAt(owner.position().x, owner.position().z) + 0.1f, owner.position().z});
        pet.Add<PetFigure>().owner = &owner;
    }
    Run(p_state, [&] {
        for (int i = 0; i < PETS; ++i) {
            // 0.08 metres in a frame of 0.02 seconds are 4 metres per second, the speed that
            // PetsByPhysicsAlone gives its bodies. Owners have no body, so their height is set
            // from the ground by hand.
            const Vector3 place = owners[i]->position() + WayAt(i) * 0.08f;
            owners[i]->SetPosition({place.x, HeightAt(place.x, place.z), place.z});
        }
    });
}
BENCHMARK(Pets)->Unit(benchmark::kMicrosecond);

void PetsByPhysicsAlone(benchmark::State& p_state) {
    MakeHills();
    std::vector<RigidBody*> all;
    for (int i = 0; i < PETS; ++i) {
        SceneObject& pet = SceneObject::Make("Pet");
        // The same grid as that of the owners in Pets: seven in a row, 12 metres apart.
        const float x = float(i % 7) * 12 - 36, z = float(i / 7) * 12 - 36;
        pet.SetPosition({x, HeightAt(x, z) + 0.1f, z});
        all.push_back(&pet.Add<RigidBody>());
        all.back()->frozenRotation = ALL_AXES;
        auto& capsule = pet.Add<CapsuleCollider>();
        capsule.radius = 0.18f;
        capsule.height = 0.5f;
        capsule.center = {0, 0.25f, 0};
    }
    Run(p_state, [&] {
        for (int i = 0; i < PETS; ++i) {
            const Vector3 offset = WayAt(i) * 4;
            all[i]->velocity = {offset.x, all[i]->velocity.y, offset.z};
        }
    });
}
BENCHMARK(PetsByPhysicsAlone)->Unit(benchmark::kMicrosecond);

// Fifty players near the camera, with and without foot placement.
void FeetOnHills(benchmark::State& p_state) {
    if (!ItemManager::HasItem("CharacterHuman")) ItemManager::Initialise();
    MakeHills();
    SceneObject& eye = SceneObject::Make("Eye");
    eye.tag = "MainCamera";
    eye.Add<Camera>();
    for (int i = 0; i < 50; ++i) {
        const Vector3 place{static_cast<float>(i % 7) * 2 - 6, 0, static_cast<float>(i / 7) * 2 - 6};
        SceneObject& player = Templates::Find("Player/Player")->Instantiate({place.x, HeightAt(place.x, place.z) + 0.1f, place.z}, {});
        player.Add<PlayerFigure>();
        // The argument 0 or 1 switches foot placement. All else is equal, so the difference
        // between the two results is its cost.
        player.Get<CharacterFeet>()->enabled = p_state.range(0) != 0;
    }
    // Nobody is steered, so the players stand on the slopes during the measurement.
    Run(p_state, [] {});
}
BENCHMARK(FeetOnHills)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace

}  // namespace game
