/*
 * Runs whole agents, most of them spawned from templates, against characters on level ground and
 * checks where they go, what they hit and when they give up. The targets list is shared: agents
 * get it in Spawn, and a target added later by MakeTarget reaches them too. Run advances the scene
 * in steps of 0.02 s, and hits on characters end up in damage. Delays are often tested from both
 * sides, with one check shortly before they end and one after.
 */
#include <gtest/gtest.h>

#include "engine/navigation/NavigationMesh.h"
#include "game/combat/agents/enemies/AIEnemySpider.h"
#include "game/combat/agents/robots/AIBehaviours.h"
#include "game/combat/agents/robots/AIDroneController.h"
#include "support/Make.h"

namespace game::agents_test {

// Level ground with a navigation mesh, and agents of the shipped templates with the same targets.
class AgentsTest : public testing::Test, public Object {
protected:
    AgentsTest() {
        // The box reaches from y = -2 to y = 0, so its top is the ground at height 0. It has to
        // exist before the mesh is scanned.
        Make<BoxCollider>(R"({ "BoxCollider": { "center": [0, -1, 0], "size": [100, 2, 100] } })");
        Make<NavigationMesh>(R"({ "NavigationMesh": { "size": [60, 20, 60] } })").Rescan();
    }
    ~AgentsTest() override { ClearScene(); }

    template <class T> T& Spawn(const std::string& p_name, const Vector3& p_position = {}, bool p_isHost = true) {
        T& agent = *Templates::Find("Enemies/" + p_name)->Instantiate(p_position, {}).Get<T>();
        agent.SetHost(p_isHost);
        agent.Reset();
        agent.SetTargetList(targets);
        agent.BindWeapon(p_name);
        agent.OnActionHitTarget = {this, [this](PlayerBaseController&, Ref<PlayerBaseController> p_hit, BulletController&, float p_damage) {
                                       // A hit on something other than a character comes with an
                                       // empty p_hit and is not counted.
                                       if (p_hit) damage.push_back(p_damage);
                                   }};
        return agent;
    }
    // The capsule reaches from 0 to 1.8 above the position, so the position is at the feet. Such a
    // character is not a target until it is put into targets, which lets tests use it as an owner
    // or as an attacker from outside the list.
    static SceneObject& MakeCharacter(const Vector3& p_position) {
        SceneObject& body = Make<PlayerBaseController>(R"({
            "layer": "MainPlayer", "PlayerBaseController": {}, "CapsuleCollider": { "center": [0, 0.9, 0], "radius": 0.3, "height": 1.8 } })")
                                .object();
        body.SetPosition(p_position);
        return body;
    }
    SceneObject& MakeTarget(const Vector3& p_position) { return *targets->emplace_back(&MakeCharacter(p_position)); }
    static SceneObject& MakeWall(const Vector3& p_position) {
        SceneObject& wall = Make<BoxCollider>(R"({ "BoxCollider": { "size": [3, 6, 0.5] } })").object();
        wall.SetPosition(p_position);
        return wall;
    }

    // Rounds because 0.9 / 0.02 in floats may fall just below 45, and cutting it off would lose a
    // frame.
    static void Run(float p_seconds) { RunFrames(static_cast<int>(Round(p_seconds / 0.02f)), 0.02f); }
    static float Away(const Component& p_agent, const Vector3& p_point) { return (p_agent.object().position() - p_point).flat().length(); }

    Shared<AITargets> targets = std::make_shared<AITargets>();
    std::vector<float> damage;  // dealt to characters
};

// ---- Path following

TEST_F(AgentsTest, OnlyTheCurrentBehaviourIsEnabled) {
    auto& agent =
        Make<AIManager>(R"({ "NavigationAgent": {}, "AIManager": {}, "AIBehaviorFollow": {}, "AIBehaviorPatrol": { "behaviorName": "round" } })");
    Run(0.02f);
    const struct {
        const char* name;
        bool follows, patrols;
    } switches[] = {{"", false, false}, {"follow", true, false}, {"follow", true, false}, {"round", false, true}, {"patrol", false, false}};
    // Asking for the same behaviour twice keeps it on. "patrol" switches both off, since the
    // patrol behaviour goes by the name "round" here.
    for (const auto& [name, follows, patrols] : switches) {
        agent.SetBehavior(name);
        EXPECT_EQ(agent.GetBehavior("follow")->isOn(), follows) << name;
        EXPECT_EQ(agent.GetBehavior("round")->isOn(), patrols) << name;
    }
    agent.SetTarget(&agent.object());
    EXPECT_FALSE(agent.GetTarget());
}

TEST_F(AgentsTest, FollowingStopsShortOfCharactersOnlyAndReportsArrival) {
    auto& agent = Make<AIManager>(R"({ "NavigationAgent": {}, "AIManager": {}, "AIBehaviorFollow": {} })");
    int arrivals = 0;
    agent.OnActionTargetReached = [&](AIManager&) { ++arrivals; };
    agent.SetBehavior("follow");
    agent.SetTarget(&MakeCharacter({9, 0, 0}));
    Run(3);
    // Coming from 0 it halts at about 4, which is 5 short of the character. The marker below is no
    // character and is walked right up to.
    EXPECT_NEAR(Away(agent, {9, 0, 0}), 5, 0.3f);
    EXPECT_GT(agent.object().forward().x, 0.99f);

    agent.SetTarget(&MakeAt("Marker", {0, 0, 4}));
    Run(4);
    EXPECT_LT(Away(agent, {0, 0, 4}), 0.15f);
    arrivals = 0;
    Run(0.2f);
    // Arrival is reported again and again while the agent stands there: 10 frames give 5 reports,
    // one every second frame.
    EXPECT_EQ(arrivals, 5);
}

// ---- Detection

TEST_F(AgentsTest, TheNearestVisibleCandidateIsTheTargetAndStaysKnownForAWhile) {
    auto& turret = Spawn<AIController>("Turret");
    std::string told;
    turret.OnActionDetectTarget = [&](AICombatant&, SceneObject&) { told += "detected "; };
    turret.OnActionLostTarget = [&](AICombatant&) { told += "lost "; };
    MakeTarget({20.5f, 0, 0});
    SceneObject &far = MakeTarget({0, 0, -12}), &near = MakeTarget({0, 0, 8});
    Run(0.04f);
    EXPECT_EQ(turret.detectedTarget(), &near);
    EXPECT_TRUE(turret.isTargetInAttackRange());

    // Hides the near candidate only, as the far one stands on the other side. The change from one
    // to the other is not reported, so told holds a single "detected". At 12 the target is seen
    // but out of attack range, while at 8 it was within.
    MakeWall({0, 0, 4});
    Run(0.02f);
    EXPECT_EQ(turret.detectedTarget(), &far);
    EXPECT_FALSE(turret.isTargetInAttackRange());

    far.SetActive(false);
    // A target out of sight stays known for about 4 s: it is still known after 3.9 s and lost by
    // 4.1 s. The candidate at 20.5 is in plain view all the while but too far away to be detected.
    Run(3.9f);
    EXPECT_TRUE(turret.isTargetKnown() && !turret.isTargetSeen());
    Run(0.2f);
    EXPECT_EQ(told, "detected lost ");
}

// ---- Spiders and drones

TEST_F(AgentsTest, ASpiderClosesInShootsAndGoesHomeWhenItsTargetIsGone) {
    auto& spider = Spawn<AIEnemySpider>("IdleSpider");
    spider.origin = &MakeAt("Nest", {});
    SceneObject& player = MakeTarget({12, 0, 0});
    Run(0.2f);
    EXPECT_FALSE(spider.isAttacking);
    Run(5);
    EXPECT_NEAR(Away(spider, player.position()), 5, 0.5f);
    EXPECT_FALSE(damage.empty());

    player.Destroy();
    // The spider lingers before it sets off, so after 0.9 s it is still about 7 from the nest.
    Run(0.9f);
    EXPECT_FALSE(spider.isAttacking);
    EXPECT_GT(Away(spider, {}), 6);
    Run(4);
    EXPECT_LT(Away(spider, {}), 0.3f);
    EXPECT_GT(spider.object().forward().z, 0.95f);
}

TEST_F(AgentsTest, ASpiderThatHasLostItsTargetTurnsHomeEvenIfItSeesItAgain) {
    auto& spider = Spawn<AIEnemySpider>("IdleSpider");
    spider.origin = &MakeAt("Nest", {-5, 0, 0});
    SceneObject& player = MakeTarget({12, 0, 0});
    Run(1);
    // Without a collider the player cannot be seen, and the loop lasts until the spider has given
    // it up. The player then reappears at a distance of 12. The decision to go home stands all the
    // same: after 0.8 s the spider sees the player, and by 1.1 s its target is the nest.
    player.Get<Collider>()->enabled = false;
    while (spider.isTargetKnown()) Run(0.1f);
    player.SetPosition(spider.object().position() + Vector3{12, 0, 0});
    player.Get<Collider>()->enabled = true;
    Run(0.8f);
    EXPECT_TRUE(spider.isTargetSeen());
    Run(0.3f);
    EXPECT_EQ(spider.GetTarget(), spider.origin);
}

TEST_F(AgentsTest, APatrollingSpiderLeavesItsRoundForWhoeverHurtsItAndReturnsToIt) {
    auto& spider = Spawn<AISpiderPatrol>("PatrolSpider");
    auto& patrol = *spider.object().Get<AIBehaviorPatrol>();
    patrol.targetList = {&MakeAt("First", {0, 0, 0}), &MakeAt("Second", {0, 0, 3})};
    Run(1.4f);
    EXPECT_EQ(patrol.targetIndex, 0u);
    Run(1.6f);
    EXPECT_LT(Away(spider, {0, 0, 3}), 0.3f);

    // This attacker is not in targets, so only the damage leads the spider to it.
    spider.OnTakeDamage(1, &MakeCharacter({28, 0, 3}));
    Run(4);
    EXPECT_GT(spider.object().position().x, 10);
    Run(5.5f);
    // Either point may be the current one by now, so the distance is taken to whichever the index
    // names.
    EXPECT_LT(Away(spider, patrol.targetList[patrol.targetIndex]->position()), 1);
}

TEST_F(AgentsTest, AStoppedSpiderStaysStopped) {
    auto& spider = Spawn<AIEnemySpider>("IdleSpider");
    Run(0.1f);
    spider.StopEnemy();
    MakeTarget({8, 0, 0});
    Run(5);
    EXPECT_LT(Away(spider, {}), 0.01f);
    EXPECT_TRUE(damage.empty());
}

TEST_F(AgentsTest, ADroneLeavesItsOwnerToAttackAndComesBack) {
    auto& drone = Spawn<AIAttackDrone>("AttackDrone");
    drone.origin = &MakeCharacter({-3, 0, 0});
    SceneObject& enemy = MakeTarget({15, 0, 0});
    Run(4);
    EXPECT_FALSE(damage.empty());
    enemy.Destroy();
    Run(5);
    // The owner is a character, so the drone stops 5 short of it, just as followers do with a
    // target.
    EXPECT_NEAR(Away(drone, drone.origin->position()), 5, 0.7f);
}

// ---- Health and death

TEST_F(AgentsTest, HealthStaysWithinBoundsAndItsBarShowsOnlyDamage) {
    auto& walker = Spawn<AIController>("Walker");
    const struct {
        float damage;
        bool isOwn, isInvincible;
        float health;
    } hits[] = {{30, false, true, 100}, {30, true, false, 85}, {-50, false, false, 100}, {70, false, false, 30}, {500, false, false, 0}};
    // Health carries over from row to row: the invincible walker loses nothing, 30 of its own
    // making counts half and leaves 85, healing by 50 stops at 100, and 500 on the remaining 30
    // ends at 0.
    for (const auto& [amount, isOwn, isInvincible, health] : hits) {
        walker.invincible = isInvincible;
        walker.OnTakeDamage(amount, isOwn ? &walker.object() : nullptr);
        EXPECT_EQ(walker.currentHealth, health);
        EXPECT_EQ(walker.healthSlider->object().isActive(), health < 100);
    }
    EXPECT_FALSE(walker.isDead);
    EXPECT_FALSE(walker.detectedTarget());
}

TEST_F(AgentsTest, DeathDropsLootOnceAndEndsTheAgent) {
    // Held as a Ref, because the object is destroyed during the test and the Ref then reads as
    // empty.
    const Ref<AIEnemySpider> spider = &Spawn<AIEnemySpider>("IdleSpider", {3, 0, 4});
    int deaths = 0;
    spider->OnActionDeath = [&](AICombatant&) { ++deaths; };
    spider->SetLoots({&Templates::Parse("Prize", R"({ "tag": "Pickup" })")}, 1);
    spider->OnDeath();
    spider->OnDeath();
    EXPECT_FALSE(spider->TryAttack(Vector3()));
    Run(1);
    EXPECT_EQ(deaths, 1);
    EXPECT_FALSE(spider);
    ASSERT_EQ(SceneObject::FindAllTagged("Pickup").size(), 1u);
    EXPECT_EQ(SceneObject::FindTagged("Pickup")->position(), Vector3(3, 0, 4));
}

TEST_F(AgentsTest, BlastDamageFallsOffWithDistance) {
    auto& spider = Spawn<AIEnemySpider>("IdleSpider");
    auto& bullet = Make<BulletController>(R"({ "BulletController": { "move": { "areaDamage": 40, "areaRadius": 4 } }, "/Body": {} })");
    Collider& player = *MakeCharacter({}).Get<Collider>();
    // Damage falls off in a straight line: 40 * (1 - 3 / 4) = 10. At 3.96 that would leave 0.4,
    // for which no damage is reported although the answer is still HIT.
    for (const float distance : {3.f, 3.96f})
        EXPECT_EQ(spider.weapon->EventBulletAreaHit(nullptr, bullet, {}, player, distance), BulletHitResponse::HIT);
    EXPECT_EQ(damage, std::vector{10.f});
}

// ---- Walkers and turrets

TEST_F(AgentsTest, AWalkerPatrolsFromTheNearestNodeAndBreaksOffToAttack) {
    auto& walker = Spawn<AIController>("Walker", {4, 0, 6});
    walker.aiPatrolPath =
        &Make<AIPatrolPath>(R"({ "AIPatrolPath": { "pathNodes": "*" }, "/A": {}, "/B": { "at": [4, 0, 4] }, "/C": { "at": [0, 0, 4] } })");
    std::vector<int> nodes;
    for (int frame = 0; frame < 250; ++frame) {
        Run(0.02f);
        if (nodes.empty() || nodes.back() != walker.pathDestinationNodeIndex) nodes.push_back(walker.pathDestinationNodeIndex);
    }
    // From (4, 0, 6) the nearest node is B with index 1, only 2 away. The round goes on by index
    // and wraps from 2 to 0.
    EXPECT_EQ(nodes, (std::vector{1, 2, 0, 1}));

    SceneObject& player = MakeTarget({-13, 0, 0});
    Run(0.1f);
    EXPECT_EQ(walker.aiBehaviour->aiState, AIState::FOLLOW);
    Run(6);
    EXPECT_EQ(walker.aiBehaviour->aiState, AIState::ATTACK);
    EXPECT_NEAR(Away(walker, player.position()), 5, 0.5f);
    EXPECT_FALSE(damage.empty());
    player.Destroy();
    Run(0.1f);
    EXPECT_EQ(walker.aiBehaviour->aiState, AIState::PATROL);
}

TEST_F(AgentsTest, ATurretAimsForASecondAfterEachHitAndSwingsBack) {
    auto& turret = Spawn<AIController>("Turret");
    const SceneObject& pivot = *turret.object().Get<AIBehaviourTurret>()->turretPivot;
    Run(1);
    SceneObject& player = MakeTarget({3, 0, 0});
    Run(0.9f);
    EXPECT_TRUE(damage.empty());
    // The hit starts the second of aiming anew. Without that, the first shot would fall about 0.1
    // s from here and so within the next 0.9 s.
    turret.OnTakeDamage(1, &player);
    Run(0.9f);
    EXPECT_TRUE(damage.empty());
    Run(0.5f);
    EXPECT_EQ(damage.size(), 1u);
    EXPECT_GT(pivot.forward().x, 0.99f);
    player.Destroy();
    Run(1.1f);
    EXPECT_GT(pivot.forward().z, 0.999f);
}

TEST_F(AgentsTest, OnlyTheHostWalksButTurretsTurnForEverybody) {
    auto &walker = Spawn<AIController>("Walker", {}, false), &turret = Spawn<AIController>("Turret", {0, 0, 5}, false);
    MakeTarget({15, 0, 0});
    Run(2);
    EXPECT_EQ(walker.object().position(), Vector3());
    // Seen from (0, 0, 5) the target lies in the direction (15, 0, -5), where forward.x is 15 /
    // 15.8 = 0.95, so the bound is lower than in the test above.
    EXPECT_GT(turret.object().Get<AIBehaviourTurret>()->turretPivot->forward().x, 0.9f);
    walker.SetHost(true);
    Run(2);
    EXPECT_GT(walker.object().position().x, 3);
}

}  // namespace game::agents_test
