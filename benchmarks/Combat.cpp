// The cost of a large fight, compared with the same bodies moved by the physics alone.
#include <benchmark/benchmark.h>

#include "engine/Frame.h"
#include "engine/navigation/NavigationMesh.h"
#include "engine/physics/Physics.h"
#include "engine/resources/Templates.h"
#include "game/combat/agents/enemies/AIEnemySpider.h"
#include "game/combat/weapons/BulletManager.h"
#include "game/core/LayerHelper.h"

namespace game::combat_benchmark {

constexpr int ENEMIES = 40, PROJECTILES = 200, PLAYERS = 4;
constexpr float STEP = 0.02f;

// Eight in a row, four units apart: enemy 13 stands at x = 6 and z = -4.
Vector3 PlaceOf(int p_enemy) { return {float(p_enemy % 8) * 4 - 14, 0, float(p_enemy / 8) * 4 - 8}; }
Vector3 Heading(float p_degrees) { return Quaternion::About(Vector3::UP, p_degrees) * Vector3::FORWARD; }

SceneObject& Add(const char* p_template) { return Templates::Parse("Body", p_template).Instantiate(); }

// The ground, and players who run in a circle.
AITargets MakeArena() {
    // Comes before the templates below, since they refer to layers by name.
    LayerHelper::Initialise();
    // The box is two units high with its centre at -1, so its upper side lies at zero, the height
    // that PlaceOf uses.
    Add(R"({ "BoxCollider": { "center": [0, -1, 0], "size": [200, 2, 200] } })");
    AITargets players;
    for (int i = 0; i < PLAYERS; ++i)
        players.push_back(&Add(R"({ "layer": "MainPlayer", "PlayerBaseController": {}, "RigidBody": { "isKinematic": true },
                                    "CapsuleCollider": { "center": [0, 0.9, 0], "radius": 0.3, "height": 1.8 } })"));
    return players;
}

void Run(benchmark::State& p_state, const AITargets& p_players, const std::function<void()>& p_step) {
    const auto frame = [&] {
        // The players are a quarter of a circle apart and 14 units from the centre. They go round
        // in 24 seconds. They are kinematic, so setting their position is what moves them.
        for (int i = 0; i < PLAYERS; ++i) p_players[i]->SetPosition(Heading(Clock::time() * 15 + float(i) * 90) * 14);
        p_step();
        Frame::Run(STEP);
    };
    // Four untimed seconds, in which the fight gets going and the number of projectiles settles.
    for (int i = 0; i < 200; ++i) frame();
    for (auto _ : p_state) frame();
    SceneObject::Scene().DestroyChildren();
    Frame::Run(0);
}

// Spiders with perception, navigation and animation. Each web that has hit or expired is replaced by a new one.
void Fight(benchmark::State& p_state) {
    const Shared<AITargets> players = std::make_shared<AITargets>(MakeArena());
    // The navigation mesh is scanned after MakeArena has laid the ground and before the spiders
    // that walk on it exist.
    Add(R"({ "NavigationMesh": { "size": [60, 20, 60] } })").Get<NavigationMesh>()->Rescan();
    std::vector<Ref<AIEnemySpider>> spiders;
    for (int i = 0; i < ENEMIES; ++i) {
        const Ref<AIEnemySpider> spider = Templates::Find("Enemies/IdleSpider")->Instantiate(PlaceOf(i), {}).Get<AIEnemySpider>();
        spider->SetHost(true);
        spider->Reset();
        spider->SetTargetList(players);
        // The index serves as the weapon's id, so each spider has one of its own.
        spider->BindWeapon(ToText(i));
        spiders.push_back(spider);
    }
    int shots = 0;
    Run(p_state, *players, [&] {
        // The number of missing webs is worked out once, before the first shot of the frame: with
        // 188 in flight, 12 shots follow. The first frame starts from none and fires 200 times,
        // five times for each spider.
        for (auto missing = PROJECTILES - std::ssize(BulletManager::bullets()); missing > 0; --missing) {
            const AIEnemySpider& spider = *spiders[shots++ % ENEMIES];
            // The counter has already advanced here. Steps of 37 degrees spread the shots in all
            // directions, and the raised target makes them fly upwards.
            spider.weapon->weaponProcess->SetAimTarget(spider.object().position() + Heading(float(shots) * 37) * 10 + Vector3::UP * 3);
            spider.weapon->weaponProcess->SpawnBullets(true);
        }
    });
    // The manager's list is not part of the scene that Run has just emptied, so it is cleared
    // separately for the next run.
    BulletManager::RemoveAllBullets();
}
BENCHMARK(Fight)->Unit(benchmark::kMicrosecond);

// The same number of bodies moves in circles, on the ground and in the air.
void FightBodiesAlone(benchmark::State& p_state) {
    const AITargets players = MakeArena();
    std::vector<Ref<RigidBody>> bodies;
    for (int i = 0; i < ENEMIES + PROJECTILES; ++i) {
        const bool isEnemy = i < ENEMIES;
        SceneObject& body = Add(isEnemy ? R"({ "layer": "Player", "RigidBody": {}, "SphereCollider": { "center": [0, 0.7, 0], "radius": 0.7 } })"
                                        : R"({ "layer": "Bullet", "RigidBody": { "usesGravity": false }, "SphereCollider": { "radius": 0.13 } })");
        // The 40 places are used again in layers two units apart. Enemies are on the ground, and
        // body 95 is above place 15 at a height of 4.
        body.SetPosition(PlaceOf(i % ENEMIES) + Vector3::UP * float(i / ENEMIES * 2));
        bodies.push_back(body.Get<RigidBody>());
    }
    Run(p_state, players, [&] {
        // Heading is horizontal, so the vertical speed is set to zero in each frame and a fall
        // cannot build up. Enemies move at 3 and projectiles at 11 units per second.
        for (int i = 0; i < std::ssize(bodies); ++i) bodies[i]->velocity = Heading(Clock::time() * 60 + float(i) * 37) * (i < ENEMIES ? 3.f : 11.f);
    });
}
BENCHMARK(FightBodiesAlone)->Unit(benchmark::kMicrosecond);

}  // namespace game::combat_benchmark
