/*
 * Plays the enemies of a realm on one client, that of ann, with other players in the same room,
 * and checks who decides what. The host is the player who was in the room first, and its records
 * move, hurt and remove enemies on the other clients. A test that calls Visit before EnterHollow
 * therefore makes bob the host, while one that calls EnterHollow first leaves the role with ann.
 * Records come in through Send or as messages of the other players, and the results are read from
 * ann's copies of the enemies.
 */
#include "engine/maths/Random.h"
#include "engine/resources/Templates.h"
#include "game/combat/agents/AISyncChannels.h"
#include "game/combat/agents/enemies/RealmEnemyHandler.h"
#include "game/net/handlers/SFSHandlerSync.h"
#include "support/Errors.h"
#include "support/RealmSession.h"

namespace game::realm_enemies_test {

// An id is made of the template's name with "(Clone)", the component's type in brackets and a
// number. Records address an enemy by this text, so clients must agree on it.
constexpr const char *IDLE = "IdleSpider(Clone) (AIEnemySpider)_0", *PATROL = "PatrolSpider(Clone) (AISpiderPatrol)_0",
                     *SURPRISE = "SurpriseSpider(Clone) (AISpiderSurprise)_0";

// A realm with one spider of each kind, far from where the players arrive.
constexpr const char* HOLLOW = R"({
    "at": [100, 0, 100], "NavigationMesh": { "size": [30, 20, 30] }, "BoxCollider": { "center": [0, -1, 0], "size": [30, 2, 30] },
    "ArcticRealmEnemyHandler": {
        "idleEnemy": { "enemyRate": 1, "enemyPrefabs": ["Enemies/IdleSpider"] }, "idlePositions": ["Nest"],
        "patrolEnemy": { "enemyRate": 1, "enemyPrefabs": ["Enemies/PatrolSpider"] }, "patrolPositions": ["Round"],
        "surpriseEnemy": { "enemyRate": 1, "enemyPrefabs": ["Enemies/SurpriseSpider"] }, "surprisePositions": ["Burrow"],
    },
    "/Nest": { "at": [0, 0, 8] },
    "/Round": { "at": [8, 0, 0], "AIPatrolPoints": {}, "/There": { "at": [0, 0, -9] }, "/Back": {} },
    "/Burrow": { "use": "World/Outdoors/Burrow", "at": [-8, -3, 0] },
})";

class RealmEnemiesTest : public RealmSession {
protected:
    // Children are placed relative to the hollow at (100, 0, 100): the nest is at (100, 0, 108),
    // the round begins at (108, 0, 100) and the burrow is at (92, -3, 100). With the rates at 1
    // each place gets its spider, so the three ids can be looked up once the world is ready.
    void EnterHollow() {
        Open();
        handler = &Make<AIEnemyHandler>(HOLLOW);
        ASSERT_TRUE(RunUntil([] { return WorldController::instance && world().isReady; }));
    }
    // Hands a record to the receiving side directly, as if p_sender had sent it, so its effect can
    // be checked at once without waiting for the server. The sender is looked up by name among the
    // users ann's client knows, so it has to visit first.
    static void Send(const std::string& p_sender, const std::string& p_id, const std::string& p_head, const std::string& p_data) {
        SFSManager::handlerSync().ReceivedSyncData(SFSManager::sfs().FindUser(p_sender),
                                                   Text(p_id, SFSHandlerSync::SPLITTER_ID, p_head, SFSHandlerSync::SPLITTER_DATA, p_data));
    }
    // Creates an agent as a battle game does. Its id is the name of its template.
    static AICombatant& Deploy(const std::string& p_kind, const Vector3& p_position, bool p_isHost) {
        // The three sync parts share the id p_kind, and the head of a record tells which of them
        // it is for: "hl" for health, "sh" for shots and "tr" for movement.
        AICombatant& agent = *Templates::Find("Enemies/" + p_kind)->Instantiate(p_position, {}).Get<AICombatant>();
        agent.SetHost(p_isHost);
        agent.Reset();
        agent.SetUsername(p_kind);
        agent.AddSyncHealth(p_kind, p_isHost);
        agent.AddSyncWeapon(p_kind, p_isHost);
        agent.AddSyncMovement(p_kind, p_isHost);
        return agent;
    }
    // Only for enemies that exist, since the result is dereferenced. Tests that expect an enemy to
    // be gone ask GetEnemy itself.
    AIEnemyController& enemy(const char* p_id) const { return *handler->GetEnemy(p_id); }

    TestPlayer bob{server, "bob"}, carl{server, "carl"};
    Ref<AIEnemyHandler> handler;
};

TEST_F(RealmEnemiesTest, SpawnRollsDependOnTheRoomAlone) {
    Enter();
    const auto spawn = [](float p_rate, int p_seed) {
        Random::Seed(p_seed);
        auto& spawner =
            Make<AIEnemyHandler>(R"({ "AIEnemyHandler": { "idleEnemy": { "enemyPrefabs": ["Enemies/IdleSpider", "Enemies/PatrolSpider"] } } })");
        spawner.idlePositions.assign(30, &spawner.object());
        spawner.idleEnemy.enemyRate = p_rate;
        spawner.GenerateEnemies();
        std::vector<std::string> ids;
        for (const Ref<AIEnemyController>& spawned : spawner.enemies) ids.push_back(spawned->userName);
        return ids;
    };
    EXPECT_EQ(spawn(0, 1).size(), 0u);
    EXPECT_EQ(spawn(1, 1).size(), 30u);
    EXPECT_NEAR(spawn(0.5f, 1).size(), 15, 10);
    // Another seed must not change the list: clients roll their enemies for themselves, and
    // records only find the right one if the ids agree.
    EXPECT_EQ(spawn(0.5f, 1), spawn(0.5f, 2));
}

TEST_F(RealmEnemiesTest, TheHostIsWhoeverCameFirstAndTheRolePassesOn) {
    Visit(bob, {5, 0, 0});
    EnterHollow();
    Visit(carl, {-5, 0, 0});
    RunFrames(50, 0.02f);
    // This is where the round begins. Ann's client is not the host, so it leaves the spider
    // standing there for the whole second.
    EXPECT_LT(Away(enemy(PATROL), {108, 0, 100}), 0.01f);
    Send("bob", PATROL, "hl", "12.5");

    bob.client.Logout();
    ASSERT_TRUE(RunUntil([&] { return handler->isHost; }));
    RunFrames(100, 0.02f);
    EXPECT_GT(Away(enemy(PATROL), {108, 0, 100}), 3);
    EXPECT_EQ(enemy(PATROL).currentHealth, 12.5f);
}

TEST_F(RealmEnemiesTest, HealthIsTakenFromTheHostOnlyAndMustBeANumber) {
    Visit(bob, {5, 0, 0});
    Visit(carl, {-5, 0, 0});
    EnterHollow();
    const Errors errors;
    const struct {
        const char *sender, *text;
        float health;
    } records[] = {{"bob", "72.5", 72.5f}, {"carl", "1", 72.5f}, {"bob", "", 72.5f}, {"bob", "lots", 72.5f},
                   {"bob", "nan", 72.5f},  {"bob", "1e9", 80},   {"bob", "-3", 0}};
    // Health carries over from record to record, so a refused one leaves 72.5. Empty text, words
    // and nan are refused, while numbers out of range are limited to 0 ... 80, the spider's full
    // health.
    for (const auto& [sender, text, health] : records) {
        Send(sender, IDLE, "hl", text);
        EXPECT_EQ(enemy(IDLE).currentHealth, health) << text;
    }
}

TEST_F(RealmEnemiesTest, EveryKindOfAgentMovesShootsAndIsHurtAsTheHostAloneSays) {
    Visit(bob, {5, 0, 0});
    Visit(carl, {-5, 0, 0});
    EnterHollow();
    for (const std::string kind : {"IdleSpider", "AttackDrone", "Walker", "Turret"}) {
        AICombatant& agent = Deploy(kind, {100, 0, 95}, false);
        int shots = 0;
        agent.weapon->EventSpawnBullets = [&](RangeWeaponController&, WeaponSlotProcess&, const BulletList&) { ++shots; };
        // Carl has to come first: after bob's records the agent would already be in the state that
        // carl asks for, and a record wrongly taken from him would not show in its position or
        // health.
        for (TestPlayer* sender : {&carl, &bob}) {
            SCOPED_TRACE(Text(kind, sender == &bob ? " from the host" : " from another player"));
            sender->client.SendPublicMessage(Text("sync::", kind, "==sh][|", kind, "|2|0|0,900,0||0,0,0|0,0,0"));
            sender->client.SendPublicMessage(Text("sync::", kind, "==hl][20"));
            sender->Settle();
            Settle();
            SFSManager::handlerSync().ReceivedSyncData(SFSManager::sfs().FindUser(sender == &bob ? "bob" : "carl"),
                                                       Table{{"id", kind + "==tr"}, {"i", 1.0}, {"x", 103.0}, {"y", 0.0}, {"z", 95.0}});
            RunFrames(50, 0.02f);
            EXPECT_NEAR(agent.object().position().x, sender == &bob ? 103 : 100, 0.1f);
            EXPECT_EQ(shots, sender == &bob ? 1 : 0);
            EXPECT_EQ(agent.currentHealth, sender == &bob ? 20 : agent.maxHealth);
        }
        agent.CallDestroy();
    }
}

TEST_F(RealmEnemiesTest, RobotsTakeUpTheFightWhenTheirHostLeaves) {
    Visit(bob, {5, 0, 0});
    EnterHollow();
    Visit(carl, {-5, 0, 0});
    bob.client.Logout();
    ASSERT_TRUE(RunUntil([&] { return handler->isHost; }));
    for (const std::string kind : {"AttackDrone", "Walker", "Turret"}) {
        SCOPED_TRACE(kind);
        AICombatant& robot = Deploy(kind, {100, 0, 99}, false);
        robot.SetTargetList(std::make_shared<AITargets>(AITargets{&enemy(IDLE).object()}));
        int hits = 0;
        robot.OnActionHitTarget = [&](PlayerBaseController&, Ref<PlayerBaseController> p_hit, BulletController&, float) { hits += bool(p_hit); };
        // The spider in the nest is 9 away, near enough to be attacked. Without the host's role
        // the robots still neither hit it nor move.
        RunFrames(100, 0.02f);
        EXPECT_EQ(hits, 0);
        EXPECT_LT(Away(robot, {100, 0, 99}), 0.01f);

        robot.SetHost(true);
        RunFrames(150, 0.02f);
        EXPECT_GT(hits, 0);
        EXPECT_EQ(Away(robot, {100, 0, 99}) > 1, kind != "Turret");
        robot.CallDestroy();
    }
}

TEST_F(RealmEnemiesTest, TheHostAnswersANewcomerOncePerVisit) {
    EnterHollow();
    const Ref<SFSSyncData> health = enemy(IDLE).object().Get<AISyncHealth>();
    for (int visit = 0; visit < 2; ++visit) {
        Visit(bob, {5, 0, 0});
        for (const bool isAnswered : {true, false}) {
            // Cleared before each request, so that data shows whether this very request was
            // answered.
            health->data.clear();
            Send("bob", "~enemies", "act", "join|||0");
            EXPECT_EQ(health->data, isAnswered ? "80" : "");
        }
        bob.client.LeaveRoom();
        // The next visit must not begin before ann's client has noticed that bob left, because
        // only a new visit is answered again.
        ASSERT_TRUE(RunUntil([] { return SFSManager::currentRoom()->users.size() == 1; }));
    }
}

TEST_F(RealmEnemiesTest, OnlyTheHostSaysWhoIsGoneOrHasJumpedOut) {
    Visit(bob, {5, 0, 0});
    Visit(carl, {-5, 0, 0});
    EnterHollow();
    for (const std::string sender : {"carl", "bob"}) {
        Send(sender, "~enemies", "act", Text("gone||", IDLE, "|0"));
        Send(sender, "~enemies", "act", Text("shown||", SURPRISE, "|0"));
        EXPECT_EQ(!handler->GetEnemy(IDLE), sender == "bob");
        EXPECT_EQ(enemy(SURPRISE).object().isActive(), sender == "bob");
    }
    // After carl's record the surprise spider is still out, as bob's earlier record left it. Bob's
    // own record brings the fallen one back and hides the other again.
    for (const std::string sender : {"carl", "bob"}) {
        Send(sender, "~enemies", "act", "back|||0");
        EXPECT_EQ(!!handler->GetEnemy(IDLE), sender == "bob");
        EXPECT_EQ(enemy(SURPRISE).object().isActive(), sender == "carl");
    }
}

TEST_F(RealmEnemiesTest, TheFallenComeBackOnceNobodyHasBeenNearForAWhile) {
    EnterHollow();
    SceneObject& visitor = SceneObject::Make("Visitor");  // spiders do not see it, since it has no body
    handler->SetTargetList({&visitor});
    // The hollow spans 85 to 115 both ways, so the visitor stands inside it. While it is there and
    // the patrol spider still lives, 70 s bring nobody back. Once it is 141 away, the same time
    // restores the dead and heals the hurt.
    visitor.SetPosition({90, 0, 90});
    const auto wait = [] { RunFrames(700, 0.1f); };
    enemy(IDLE).OnDeath();
    enemy(SURPRISE).currentHealth = 30;
    wait();
    EXPECT_FALSE(handler->GetEnemy(IDLE));
    visitor.SetPosition({0, 0, 0});
    wait();
    ASSERT_EQ(handler->numberOfEnemiesRemaining(), 3);
    EXPECT_EQ(enemy(SURPRISE).currentHealth, enemy(SURPRISE).maxHealth);
    players().SetPlayerPosition({92, 0.1f, 97});
    RunFrames(60, 0.02f);
    EXPECT_TRUE(enemy(SURPRISE).object().isActive());
}

TEST_F(RealmEnemiesTest, NobodyKeepsTheHollowEmptyByStayingThere) {
    EnterHollow();
    SceneObject& visitor = SceneObject::Make("Visitor");
    visitor.SetPosition({90, 0, 90});
    handler->SetTargetList({&visitor});
    // Only the hidden surprise spider is left, and unlike in the test above a visitor nearby no
    // longer holds the others back.
    for (const char* id : {IDLE, PATROL}) enemy(id).OnDeath();
    RunFrames(700, 0.1f);
    EXPECT_EQ(handler->numberOfEnemiesRemaining(), 3);
}

TEST_F(RealmEnemiesTest, ASurpriseSpiderJumpsOutOntoTheGroundWhenAPlayerComesNear) {
    EnterHollow();
    RunFrames(10, 0.02f);
    const SceneObject& spider = enemy(SURPRISE).object();
    EXPECT_FALSE(spider.isActive());
    // The player is 3 from the burrow along the ground. The spider waits 3 below it, so a height
    // near 0 and full scale show that the jump is complete.
    players().SetPlayerPosition({92, 0.1f, 97});
    RunFrames(60, 0.02f);
    EXPECT_TRUE(spider.isActive());
    EXPECT_NEAR(spider.scale().y, 1, 0.001f);
    EXPECT_NEAR(spider.position().y, 0, 0.15f);
}

TEST_F(RealmEnemiesTest, AWebHurtsPlayersAndFellowSpidersWhoseDamageTheHostCounts) {
    Visit(bob, {5, 0, 0});
    EnterHollow();
    auto& web = Make<BulletController>(R"({ "use": "Enemies/Shots/Web" })");
    web.move.damage = 5;
    const auto hit = [&](const SceneObject& p_target) { enemy(IDLE).weapon->EventBulletHit(nullptr, web, {}, *p_target.Get<Collider>(), nullptr); };
    hit(ann().object());
    // Ann's client counts the damage to ann itself even while bob is the host. Damage to a spider
    // is counted by the host alone, so the same web takes nothing from it until ann has the role.
    EXPECT_EQ(ann().health, 95);
    hit(enemy(PATROL).object());
    EXPECT_EQ(enemy(PATROL).currentHealth, enemy(PATROL).maxHealth);
    handler->SetHost(true);
    hit(enemy(PATROL).object());
    EXPECT_EQ(enemy(PATROL).currentHealth, enemy(PATROL).maxHealth - 5);
}

TEST_F(RealmEnemiesTest, EnemiesThatDieOrFallOutOfTheWorldAreNoLongerCounted) {
    EnterHollow();
    std::vector<int> remaining;
    handler->OnActionRemoveEnemy = [&](AIEnemyController&, int p_remaining) { remaining.push_back(p_remaining); };
    enemy(PATROL).OnDeath();
    enemy(IDLE).object().SetPosition({100, -30, 100});
    RunFrames(2, 0.02f);
    // Two remain after the death and one after the fall to y = -30. The surprise spider counts
    // although it is still hidden.
    EXPECT_EQ(remaining, (std::vector{2, 1}));
    EXPECT_EQ(handler->GetEnemyList(), AITargets{&enemy(SURPRISE).object()});
}

}  // namespace game::realm_enemies_test
