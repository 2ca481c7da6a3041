/*
 * Runs the shooter mode inside a realm and checks both ann's own firing and what other players'
 * messages may cause. The fixture enters a room that allows the mode; a test then chooses weapons,
 * switches the mode by event, works the trigger through ShooterInput and lets frames of 0.02 s
 * pass. Bob acts through public messages, whose effects can be checked once both clients have
 * settled. Bullets are kept in one list shared by all players, so tests count them by owner and
 * empty the list before they count afresh.
 */
#include "engine/audio/Audio.h"
#include "engine/resources/Assets.h"
#include "engine/resources/Templates.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/combat/agents/enemies/AIEnemyController.h"
#include "game/combat/agents/enemies/AIEnemyHandler.h"
#include "game/combat/weapons/BulletManager.h"
#include "game/combat/weapons/WeaponInventory.h"
#include "game/core/LayerHelper.h"
#include "game/core/WorldEventId.h"
#include "game/data/ItemManager.h"
#include "game/net/handlers/SFSHandlerSync.h"
#include "game/world/shooter/WorldShooterAvatar.h"
#include "game/world/shooter/WorldShooterController.h"
#include "support/Errors.h"
#include "support/RealmSession.h"

namespace game::shooter_mode_test {

class ShooterModeTest : public RealmSession {
protected:
    // The room has to allow the mode before Enter. Members are constructed before this body runs,
    // so bob already exists when ann enters, but he stays outside until a test calls LetBobIn.
    ShooterModeTest() {
        room->isAllowShooterMode = true;
        Enter();
    }
    static void SetMode(bool p_isOn) { EventManager::DispatchEvent(WorldEventId::SHOOTER, p_isOn); }
    static Shared<WeaponVO> Toy(const std::string& p_name) { return ItemManager::GetItem<WeaponVO>("Weapon_" + p_name); }
    static void Run(int p_frames) {
        for (int i = 0; i < p_frames; ++i) Frame::Run(0.02f);
    }
    static std::ptrdiff_t CountBullets(const std::string& p_owner) {
        // Entries of the list can be empty, so each is checked before its owner is read.
        return std::ranges::count_if(BulletManager::bullets(), [&](const auto& p_bullet) { return p_bullet && p_bullet->owner == p_owner; });
    }

    // Places bob 5 to ann's right and switches his shooter mode on by message. Tests that look at
    // his weapon or send his shots call this first.
    void LetBobIn() {
        Visit(bob, ann().object().position() + Vector3::RIGHT * 5);
        BobSays("sact::shootOn|");
    }
    // All copies are sent before anything is settled, so they reach ann as one burst. Bob's side
    // is settled first to get them out, then ann's to take them in.
    void BobSays(const std::string& p_message, int p_times = 1) {
        for (int i = 0; i < p_times; ++i) bob.client.SendPublicMessage(p_message);
        bob.Settle();
        Settle();
    }

    TestPlayer bob{server, "bob"};
};

TEST_F(ShooterModeTest, TakesUpTheLoadoutAndLeavesNothingBehind) {
    world().shooterController->SetPrimaryWeapon(Toy("Marshmallower"));
    const float zoom = world().mainCam->zoom;
    // The second round would reveal whatever the first left behind, such as another weapon or a
    // second sync component.
    for (int round = 0; round < 2; ++round) {
        SetMode(true);
        // The mode is already on here. Enabling it again must neither add a weapon nor play the
        // sound of a weapon change.
        world().shooterController->EnableShooterMode();
        EXPECT_FALSE(Audio::IsPlaying("laserui_weapondisplay_changeweapon"));
        Run(2);
        EXPECT_EQ(ann().weapon->weaponProcess->remainAmmo, Toy("Marshmallower")->weaponSetting->magazineAmmo());
        EXPECT_EQ(ann().weaponTarget->GetAllInChildren<SFSSyncTransform>().size(), 1u);
        EXPECT_EQ(ann().object().GetAllInChildren<RangeWeaponController>().size(), 1u);
        // The mode is ended with the trigger held. The input must be released along with it, or
        // she would start firing when the mode returns.
        ann().shooterInput()->SetShoot(true);
        SetMode(false);
        Run(2);
        EXPECT_FALSE(ann().object().GetInChildren<RangeWeaponController>() || ann().weaponTarget->Get<SFSSyncTransform>());
        EXPECT_FALSE(ann().locomotion()->isLockRotation || ann().shooterInput()->inputShoot);
        EXPECT_EQ(world().mainCam->zoom, zoom);
    }
}

TEST_F(ShooterModeTest, EveryToyOfTheCatalogueFires) {
    const auto toys = Assets::FindAll<WeaponVO>("Data/AccessoriesVO");
    ASSERT_FALSE(toys.empty());
    for (const Shared<WeaponVO>& toy : toys) {
        SCOPED_TRACE(toy->id);
        world().shooterController->SetPrimaryWeapon(toy);
        // The toy goes into both places, so the loop need not know which of the two suits it.
        world().shooterController->SetProjectileWeapon(toy);
        SetMode(true);
        ASSERT_TRUE(ann().weapon->weaponProcess->ammoSlot);
        // Clears away the bullets of the toy before, so the count and the first entry of the list
        // below belong to this one.
        BulletManager::RemoveAllBullets();
        ann().shooterInput()->SetShoot(true);
        ASSERT_TRUE(RunUntil([] { return CountBullets("ann") > 0; }));
        const BulletController& bullet = *BulletManager::bullets().front();
        EXPECT_TRUE(bullet.impactVFXHandler->GetImpactVFX(bullet.impactHitterType, ImpactVFXMaterial::DEFAULT, false));
        SetMode(false);
    }
}

TEST_F(ShooterModeTest, TheCrosshairDecidesWhetherTheToyFires) {
    constexpr float FARTHER_THAN_CORKS_FLY = 90;
    SetMode(true);
    ShooterInput& input = *ann().shooterInput();
    input.SetRaycast(LayerMask{LayerHelper::LAYER_PLAYER}, 0);  // the ground does not count
    Run(2);
    // The cases build on each other. An enemy draws fire without the button, and the firing goes
    // on when a player steps in front; after a wall has stopped it, a player alone does not start
    // it. Held over empty sky, the button fires nothing. A null component means no target at all,
    // an empty one a target with nothing but its collider.
    const struct {
        const char *ahead, *component;
        bool isHeld, fires;
    } cases[] = {
        {"the sky", nullptr, true, false},
        {"an enemy", R"("AIEnemyController": {})", false, true},
        {"a player who steps in front of the enemy", R"("PlayerBaseController": {})", false, true},
        {"a wall", "", false, false},
        {"a player", R"("PlayerBaseController": {})", false, false},
        {"a wall", "", true, true},
        {"the sky", nullptr, true, false},
    };
    for (const auto& [ahead, component, isHeld, fires] : cases) {
        Ref<SceneObject> target;
        if (component)
            target = &Templates::Parse(ahead, Text(R"({ "layer": "Player", "SphereCollider": { "radius": 3 }, )", component, " }"))
                          .Instantiate(input.ray.At(FARTHER_THAN_CORKS_FLY), {});
        input.SetShoot(isHeld);
        Run(3);
        EXPECT_EQ(input.inputShoot, fires) << ahead << (isHeld ? " with the button held" : "");
        // Destroyed at once, so that the next case does not still find it on the ray.
        if (target) target->DestroyNow();
    }
}

TEST_F(ShooterModeTest, SurvivesMissingWeaponsAmmunitionAndANewModel) {
    // Both mishaps strike while the trigger is held: the first replaces the model that holds the
    // weapon, the second takes away all ammunition before changing to the secondary weapon. Firing
    // must resume after each without a new press.
    const std::function<void()> MISHAPS[] = {
        [] { ann().UpdateCharacter(PlayerManager::GenerateRandomAvatarData()); },
        [] { ann().weaponInventory->ammoSlots.clear(), ann().shooterInput()->ChangeWeaponToSecondary(); },
    };
    SetMode(true);
    ann().shooterInput()->SetShoot(true);
    for (const auto& mishap : MISHAPS) {
        mishap();
        BulletManager::RemoveAllBullets();
        EXPECT_TRUE(RunUntil([] { return CountBullets("ann") > 0; }));
    }
    // A reload is asked for with no weapon loaded, and the mode is then left in that state.
    // Switched on again with empty slots, it must run without a weapon.
    ann().weaponInventory->UnloadWeapon();
    ann().shooterInput()->SetReload(true);
    Run(5);
    SetMode(false);
    ann().weaponInventory->slots.clear();
    SetMode(true);
    Run(5);
    EXPECT_FALSE(ann().weapon);
}

TEST_F(ShooterModeTest, ShootsWithoutAChildOfTheCameraOrTheSpine) {
    // Moves every child of the camera and of the spine up one level. The loop takes the first
    // child until none is left, because each move shortens the list it reads.
    for (SceneObject* parent : {&world().mainCam->object(), ann().character->modelController->GetBone(HumanBone::SPINE).Get()})
        while (!parent->children().empty()) parent->children().front()->SetParent(parent->parent());
    SetMode(true);
    ann().shooterInput()->SetShoot(true);
    EXPECT_TRUE(RunUntil([] { return CountBullets("ann") > 0; }));
    // Neither the aim target nor the aim constraint may exist here, so the shot above was fired
    // without them.
    EXPECT_FALSE(ann().aimTarget || ann().aimConstraint);
    SetMode(false);
}

TEST_F(ShooterModeTest, TheTriggerIsReleasedWhenControlIsTakenAway) {
    SetMode(true);
    ann().shooterInput()->SetShoot(true);
    // Control is first locked and then given back, for half a second each time. The magazine must
    // still be full at the end, so the trigger has to be released by the lock and not merely held
    // back until control returns.
    for (const bool hasControl : {false, true}) {
        ann().input()->LockControl(ann(), !hasControl);
        Run(25);
    }
    EXPECT_EQ(ann().weapon->weaponProcess->remainAmmo, Toy("Popper")->weaponSetting->magazineAmmo());
}

TEST_F(ShooterModeTest, ChecksTheShotsOfOtherPlayers) {
    LetBobIn();
    BobSays("sync::bob==sh][|Weapon_Popper|3|0|0,900,0||500,500,500|0,1,0");
    BobSays("sync::bob==sh][|Weapon_Popper|2|0|0,1E+30,0||0,0,0|0,0,0");
    EXPECT_EQ(CountBullets("bob"), 0) << "one starts far from him, and one aims beyond the world";

    // Counts shots as they are fired and not the bullets in the air, whose number also depends on
    // how many a shot releases and how long they last.
    int shots = 0;
    Remote("bob").weapon->EventSpawnBullets = [&](RangeWeaponController&, WeaponSlotProcess&, const BulletList&) { ++shots; };
    // Of 40 shots that arrive at once, more than 5 but fewer than 25 may be fired: a delayed batch
    // is not lost, yet a flood is cut off.
    BobSays("sync::bob==sh][|Weapon_Popper|2|0|0,900,0||0,0,0|0,0,0", 40);
    EXPECT_GT(shots, 5) << "a backlog after a hiccup of the network";
    EXPECT_LT(shots, 25);

    BulletManager::RemoveAllBullets();
    // Each change is followed by 10 more shots, 30 in all, and fewer than 10 bullets may result.
    // Neither changing the weapon nor switching the mode off and on may renew the allowance that
    // the 40 shots have used up.
    for (const char* change : {"sact::shootChangeWeapon|Weapon_Bubbler", "sact::shootOff|", "sact::shootOn|"}) {
        bob.client.SendPublicMessage(change);
        BobSays("sync::bob==sh][|Weapon_Popper|2|0|0,900,0||0,0,0|0,0,0", 10);
    }
    EXPECT_LT(CountBullets("bob"), 10) << "another weapon does not clear the backlog";

    BobSays("sync::~~==act][changeWeapon||Weapon_Pie|0");
    // An apple is in the catalogue but is no weapon, so the pie from the line before stays in his
    // hands.
    BobSays("sact::shootChangeWeapon|Food_Apple");
    EXPECT_EQ(Remote("bob").shooterWeapon, Toy("Pie"));
    BobSays("sact::shootOff|");
    // With his mode off, naming a toy must not bring up a weapon.
    BobSays("sact::shootChangeWeapon|Weapon_Duck");
    EXPECT_FALSE(Remote("bob").weapon);
}

TEST_F(ShooterModeTest, SeesEveryShotOfAPlayerWhoKeepsChangingWeapons) {
    LetBobIn();
    // The opposite of the burst above: one shot follows each change, and 8 frames, or 0.16 s, lie
    // between the rounds. At that pace the limit on shots must not swallow a single one.
    for (int change = 0; change < 30; ++change) {
        const std::string toy = change % 2 ? "Weapon_Marshmallower" : "Weapon_Blower";
        BulletManager::RemoveAllBullets();
        bob.client.SendPublicMessage("sact::shootChangeWeapon|" + toy);
        BobSays(Text("sync::bob==sh][|", toy, "|2|0|0,900,0||0,0,0|0,0,0"));
        ASSERT_GT(CountBullets("bob"), 0) << change;
        Run(8);
    }
}

TEST_F(ShooterModeTest, AWeaponThatIsTakenUpFiresAtOnce) {
    world().shooterController->SetPrimaryWeapon(Toy("Marshmallower"));
    SetMode(true);
    // One second passes first, so the weapon is ready and the first shot is sure to be due.
    Run(50);
    ASSERT_TRUE(ann().weapon->CheckAndShoot());
    EXPECT_FALSE(ann().weapon->CheckAndShoot());
    // The first weapon has to wait after its shot. That wait belongs to it alone, so the secondary
    // may fire in the same frame.
    ann().shooterInput()->ChangeWeaponToSecondary();
    EXPECT_TRUE(ann().weapon->CheckAndShoot());
}

TEST_F(ShooterModeTest, NobodyAimsForAnotherPlayer) {
    TestPlayer carl{server, "carl"};
    LetBobIn();
    Visit(carl, {});
    const Errors errors;
    // Carl sends first on purpose. Both send the same target, so after bob's own message a forged
    // one would change nothing that could be seen. Only the message whose sender owns the id may
    // move bob's aim.
    for (const std::string sender : {"carl", "bob"}) {
        SFSManager::handlerSync().ReceivedSyncData(SFSManager::sfs().FindUser(sender),
                                                   Table{{"id", "bob_body==tr"}, {"i", 1.0}, {"x", 7.0}, {"y", 8.0}, {"z", 9.0}});
        EXPECT_EQ(Distance(Remote("bob").weaponTarget->position(), {7, 8, 9}) < 0.01f, sender == "bob");
    }
}

TEST_F(ShooterModeTest, ChecksTheHitsThatOtherPlayersReport) {
    LetBobIn();
    auto& handler = SceneObject::Make("Enemies").Add<AIEnemyHandler>();
    world().shooterController->SetEnemyHandler(handler);
    // The spider hangs 60 above ann, well away from the players, so its health changes only
    // through the reported hits.
    const Ref<AIEnemyController> spider = &handler.GenerateEnemy({.enemyPrefabs = {Templates::Find("Enemies/IdleSpider")}},
                                                                 MakeAt("Nest", ann().object().position() + Vector3::UP * 60), 0);
    const std::string hit = "sync::~~==act][hit|" + spider->userName;
    // Bob names ann as the shooter, then a negative damage, then far too much. The next message
    // reports a hit on ann herself. None of the four may change any health.
    for (const char* forged : {"|ann|5", "|bob|-5", "|bob|5000"}) BobSays(hit + forged);
    BobSays("sync::~~==act][hit|ann|bob|5");
    EXPECT_EQ(spider->currentHealth, spider->maxHealth);
    EXPECT_EQ(ann().health, 100);
    BobSays(hit + "|bob|5");
    EXPECT_EQ(spider->currentHealth, spider->maxHealth - 5);
    BobSays(hit + "|bob|100");
    // The last hit exceeds what is left, and the spider may already have been destroyed when this
    // is checked, so a Ref that has become empty counts as dead.
    EXPECT_TRUE(!spider || spider->isDead);
}

TEST_F(ShooterModeTest, AStandAloneAvatarIsHurtOnlyByBlastsAndComesBack) {
    auto& dummy = Make<WorldShooterPlayerController>(R"({
        "layer": "Player", "RigidBody": { "isKinematic": true }, "CapsuleCollider": {},
        "WorldShooterCharacterLocomotion": {}, "WorldShooterCharacterController": {}, "WorldShooterPlayerController": { "character": "." } })");
    dummy.Reset();
    SetMode(true);
    // The dummy takes no part in the session, so the damage ann's weapon reports is handed to it
    // here.
    ann().OnActionHitTarget = [&](PlayerBaseController&, Ref<PlayerBaseController>, BulletController&, float p_damage) {
        dummy.DecreaseHealth(p_damage, true);
    };
    BulletController& pie = *BulletManager::GenerateBullet(Templates::Find("Weapons/Bullets/Pie"));
    pie.move.damage = pie.move.areaDamage = 40;
    pie.move.areaRadius = 4;
    Collider& body = *dummy.object().Get<Collider>();
    // A direct hit passes through and costs nothing. The two blasts inside the radius of 4 take 30
    // together, and the one at distance 0 is ignored because the dummy is invincible by then,
    // which leaves 70 of 100.
    EXPECT_EQ(ann().weapon->EventBulletHit(nullptr, pie, {}, body, nullptr), BulletHitResponse::PASS);
    for (const float distance : {1.f, 3.99f}) ann().weapon->EventBulletAreaHit(nullptr, pie, {}, body, distance);
    dummy.isInvincible = true;
    ann().weapon->EventBulletAreaHit(nullptr, pie, {}, body, 0);
    EXPECT_EQ(dummy.currentHealth, 70);

    int deaths = 0;
    dummy.OnActionDeath = [&](ShooterPlayerController&) { ++deaths; };
    dummy.OnDeath();
    // Dying a second time must not be reported again, or one death could be counted twice.
    dummy.OnDeath();
    EXPECT_EQ(deaths, 1);
    // Reset has to undo all that death changed: health is full, the model shows and the avatar is
    // enabled again.
    dummy.Reset();
    EXPECT_TRUE(dummy.currentHealth == 100 && dummy.character->isModelShowing && !dummy.isDisabled);
}

}  // namespace game::shooter_mode_test
