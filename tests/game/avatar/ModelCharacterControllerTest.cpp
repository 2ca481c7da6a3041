// The actions of an avatar lead to visible animation states.
#include "game/avatar/Expression.h"
#include "game/avatar/ModelCharacterController.h"

#include <gmock/gmock.h>

#include "game/character/LockPositionData.h"
#include "game/combat/weapons/WeaponController.h"
#include "support/Make.h"

namespace game::model_character_controller_test {

// Drives a character model through its public actions and reads the result back from its animator
// and its scene. The fixture loads a new model for every test, while the steps inside one test
// share it, so what one step starts must be over before the next is judged. Actions become visible
// states only once frames have run after them, which is why the tests call an action, run frames
// and then ask for a state by name. Weapons are checked through the animator flag isHoldWeapon,
// the callback for new weapons and the bone they hang on.
class ModelCharacterControllerTest : public testing::Test {
protected:
    // Fills in the character by hand instead of taking it from the catalogue. Init comes after the
    // id and the controller's name are set and before the loader gets the data. The loader returns
    // the base type, so the named controller has to be a ModelCharacterController for the cast to
    // fit.
    static Ref<ModelCharacterController> MakeModel() {
        const Shared<CharacterVO> character = std::make_shared<CharacterVO>();
        character->id = "CharacterHuman";
        character->modelController = "ModelCharacterController";
        character->Init();
        return ModelBaseController::LoadCharacter(character).As<ModelCharacterController>();
    }
    // Writes the slot twice, into partTypes and into the type of the template's ModelPartInfo.
    // Both come from p_place, so they cannot disagree.
    static Shared<WeaponVO> Weapon(ModelPartType p_place) {
        const Shared<WeaponVO> weapon = std::make_shared<WeaponVO>();
        weapon->partTypes = {p_place};
        weapon->weaponSetting = std::make_shared<WeaponSlotVO>();
        // A setting of its own for each weapon lets MainWeaponsArm tell by identity whether a
        // controller belongs to the weapon reported with it.
        weapon->weaponSetting->setting = std::make_shared<WeaponSlotSetting>();
        // The only variant is for the male body, so a test has to give the model that body type
        // before adding the weapon. Mesh and controller sit on an object named after the right
        // hand's joint, and the weapon ends up below that bone.
        weapon->bodyData.variantItems = {{BodyType::MALE,
                                          &Templates::Parse("Weapon", Text(R"({ "/JointRightHand": { "MeshRenderer": {}, "WeaponController": {} },
                "ModelPartInfo": { "part": { "type": ")",
                                                                           NameOf(p_place), R"(", "renderers": ["JointRightHand"] } } })")),
                                          ""}};
        return weapon;
    }
    // Must stay declared before animator: members are initialised in order of declaration, and the
    // reference below is bound through this pointer.
    const Ref<ModelCharacterController> model = MakeModel();
    const Animator& animator = *model->animator;
};

// Takes one model through a table of actions. In each row the state must be absent at first and
// appear after begin; end and a long pause then clear the way for the next row. The rows therefore
// depend on each other, and one that leaves its state behind can spoil a later one.
TEST_F(ModelCharacterControllerTest, PlaysEachGesture) {
    using Model = ModelCharacterController;
    // Sets just the kind of animation. The table's lambdas capture this helper by reference, so it
    // has to be declared before them and outlive them.
    const auto seat = [](LockPositionAnimType p_kind) {
        LockPositionData data;
        data.animType = p_kind;
        return data;
    };
    const struct {
        const char* state;  // on any layer
        // Some rows capture seat, which a plain function pointer could not hold. Where end is
        // empty nothing calls the action off, and it has to run out during the pause after the
        // row.
        std::function<void(Model&)> begin, end;
    } cases[] = {
        {"Move", [](Model& p) { p.SetMovePower(1); }, [](Model& p) { p.Idle(); }},
        {"Jump", [](Model& p) { p.SetGrounded(false, 1), p.SetVerticalVelocity(3), p.Jump(); }, [](Model& p) { p.Idle(), p.SetVerticalVelocity(0); }},
        {"Fall", [](Model& p) { p.SetFall(false); }, [](Model& p) { p.Idle(); }},
        {"SkyFall", [](Model& p) { p.SetFall(true); }, [](Model& p) { p.Idle(), p.SetInitFallDistance(0); }},
        {"HeadFirst", [](Model& p) { p.SetFall(false), p.SetDive(true); }, [](Model& p) { p.Idle(), p.SetDive(false); }},
        {"Crouch", [](Model& p) { p.SetCrouch(true); }, [](Model& p) { p.SetCrouch(false); }},
        {"Crawl", [](Model& p) { p.SetCrawl(true); }, [](Model& p) { p.SetCrawl(false); }},
        {"Climb", [](Model& p) { p.SetClimb(true); }, [](Model& p) { p.SetClimb(false); }},
        {"Terraform", [](Model& p) { p.Morph(true); }, [](Model& p) { p.Morph(false); }},
        {"Swim", [](Model& p) { p.SetWater(true), p.Swim(); }, [](Model& p) { p.SetWater(false); }},
        {"Dive", [](Model& p) { p.SetWater(true), p.SetWaterLevel(-1); }, [](Model& p) { p.SetWater(false), p.SetWaterLevel(); }},
        {"Sit", [](Model& p) { p.Sit(AnimSitId::CHAIR); }, [](Model& p) { p.StandUp(); }},
        {"SitLow", [&](Model& p) { p.SetLockAnimation(seat(LockPositionAnimType::SIT_LOW)); },
         [&](Model& p) { p.SetUnLockAnimation(seat(LockPositionAnimType::SIT_LOW)); }},
        {"Lie", [&](Model& p) { p.SetLockAnimation(seat(LockPositionAnimType::SIT_LIE_DOWN)); },
         [&](Model& p) { p.SetUnLockAnimation(seat(LockPositionAnimType::SIT_LIE_DOWN)); }},
        {"Sleep", [](Model& p) { p.Sleep(); }, [](Model& p) { p.WakeUp(); }},
        {"Dead", [](Model& p) { p.Dead(); }, [](Model& p) { p.Revive(); }},
        {"SnowAngel", [](Model& p) { p.SnowAngel(); }, [](Model&) {}},
        {"Cheer", [](Model& p) { p.SetExpression(Expression::CHEER); }, [](Model&) {}},
        {"Floss", [](Model& p) { p.SetExpression(Expression::FLOSS); }, [](Model&) {}},
        {"Mirror", [](Model& p) { p.SetCustomizationExpression(CustomizationExpression::CHECK_SHOE); }, [](Model&) {}},
        {"Hold", [](Model& p) { p.HoldItem(AnimHoldId::DRINK); }, [](Model& p) { p.UnHoldItem(); }},
        {"Armed", [](Model& p) { p.SetWeapon(2); }, [](Model& p) { p.SetUnarmed(); }},
        {"Aim", [](Model& p) { p.SetWeapon(2), p.SetAiming(true); }, [](Model& p) { p.SetUnarmed(), p.SetAiming(false); }},
        {"Recoil", [](Model& p) { p.WeaponShoot(); }, [](Model&) {}},
        {"Reload", [](Model& p) { p.WeaponReload(); }, [](Model&) {}},
        {"Eat", [](Model& p) { p.Eat(AnimEatId::FOOD); }, [](Model&) {}},
        {"Cook", [](Model& p) { p.CookAction(AnimCookId::CHOP); }, [](Model& p) { p.StopCookAction(); }},
        {"HandAction", [](Model& p) { p.HandAction(AnimHandActionId::POINT); }, [](Model& p) { p.StopHandAction(); }},
        {"Throw", [](Model& p) { p.Throw(); }, [](Model&) {}},
        {"UnderThrow", [](Model& p) { p.UnderThrow(); }, [](Model&) {}},
        {"ThrowBall", [](Model& p) { p.BallThrow(); }, [](Model&) {}},
        {"CatchBall", [](Model& p) { p.BallCatch(); }, [](Model&) {}},
        {"Clap", [](Model& p) { p.Clapping(); }, [](Model&) {}},
        {"Point", [](Model& p) { p.Point(); }, [](Model&) {}},
        {"Hit", [](Model& p) { p.Hit(90); }, [](Model&) {}},
        {"Wave", [](Model& p) { p.SetExpression(Expression::WAVE); }, [](Model&) {}},
        {"Shrug", [](Model& p) { p.SetExpression(Expression::SHRUG); }, [](Model&) {}},
    };
    // A gesture may play on another layer than the first, so a match on one layer is enough.
    const auto plays = [&](const char* p_state) {
        for (int layer = 0; layer < animator.layerCount(); ++layer)
            if (animator.GetState(layer).IsName(p_state)) return true;
        return false;
    };
    for (const auto& [state, begin, end] : cases) {
        // Without this check, a state left over from an earlier row would let this one pass even
        // if begin did nothing.
        EXPECT_FALSE(plays(state)) << state << " before";
        begin(*model);
        // Two frames of 0.05 s make 0.1 s: time for the animator to enter the state, but little
        // enough that a one-shot gesture is still playing.
        RunFrames(2, 0.05f);
        EXPECT_TRUE(plays(state)) << state;
        end(*model);
        // Ninety frames of 0.1 s give the model nine seconds to return to rest.
        RunFrames(90, 0.1f);
    }
}

TEST_F(ModelCharacterControllerTest, NeutralExpressionsAreNeverPlayed) {
    const auto state = [&] { return animator.GetState().name; };
    RunFrames(1, 0.1f);
    // Read after one frame, so that both readings come from an animator that has already been
    // running.
    const NameHash before = state();
    model->SetExpression(Expression::NEUTRAL);
    model->SetCustomizationExpression(CustomizationExpression::NEUTRAL);
    RunFrames(1, 0.1f);
    EXPECT_EQ(state(), before);
}

// An expression asked for while sitting has to be dropped, not kept back. If its trigger stayed
// set, the second that runs after StandUp would let Floss begin, and the final state would not be
// Stand.
TEST_F(ModelCharacterControllerTest, BlockedTriggersAreNotQueued) {
    model->Sit();
    model->SetExpression(Expression::FLOSS);
    RunFrames(10, 0.1f);
    model->StandUp();
    RunFrames(10, 0.1f);
    EXPECT_TRUE(animator.GetState().IsName("Stand"));
}

TEST_F(ModelCharacterControllerTest, MainWeaponsArm) {
    std::vector<Shared<WeaponVO>> told;
    // This is a single callback that is assigned, not a list to add to. It has to be in place
    // before the first AddPart to hear of both weapons.
    model->EventOnAddWeapon = [&](WeaponController& p_controller, const Shared<WeaponVO>& p_weapon) {
        EXPECT_EQ(p_controller.weaponProcess->setting, p_weapon->weaponSetting->setting);
        told.push_back(p_weapon);
    };
    model->avatarCustomData = std::make_shared<AvatarCustomData>();
    model->avatarCustomData->bodyType = BodyType::MALE;
    const auto spare = Weapon(ModelPartType::WEAPON_OFF), main = Weapon(ModelPartType::WEAPON_MAIN);
    // A weapon in the WEAPON_OFF slot is accepted and reported but does not raise isHoldWeapon.
    // Only the main one does, and removing it lowers the flag although the spare is still worn.
    EXPECT_TRUE(model->AddPart(spare));
    EXPECT_FALSE(animator.GetBool("isHoldWeapon"));
    EXPECT_TRUE(model->AddPart(main));
    EXPECT_TRUE(animator.GetBool("isHoldWeapon"));
    EXPECT_THAT(told, testing::ElementsAre(spare, main));
    const Ref<SceneObject> hand = model->GetBone(HumanBone::RIGHT_HAND);
    EXPECT_EQ(model->GetWeaponController<WeaponController>(ModelPartType::WEAPON_MAIN)->object().parent(), hand);
    model->RemovePart(main);
    EXPECT_FALSE(animator.GetBool("isHoldWeapon"));
    EXPECT_TRUE(model->GetWeaponController<WeaponController>(ModelPartType::WEAPON_OFF));
}

}  // namespace game::model_character_controller_test
