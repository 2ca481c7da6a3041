// Demonstrates the developer tools in the scenes Tests/Rig, Tests/Lightmaps and Tests/Followers.

#include <cmath>
#include <numbers>

#include "engine/input/Input.h"
#include "engine/maths/Random.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/ui/Overlay.h"
#include "game/pets/actor/PetController.h"
#include "game/pets/actor/PetLocomotion.h"
#include "game/sandbox/PetFigure.h"
#include "game/tools/lightmaps/TessikLightmapManager.h"
#include "game/tools/rig/RigTools.h"
#include "game/tools/scripts/FollowScripts.h"

namespace game {

// Demonstrates the rig tools on an avatar: key 1 binds its body to the other skeleton and back, key 2 changes its skin color. A marker snaps to the
// nearest vertex of the body, and handles move the vertices of a crate.
class RigBench : public Component {
    EXPOSE(RigBench, Component, avatar, other, marker, crate, isRebound)
public:
    Ref<SceneObject> avatar, other, marker;
    Ref<MeshVertexHandler> crate;
    bool isRebound = false;

    void OnStart() override {
        SceneObject& body = avatar->GetInChildren<SkinnedRenderer>()->object();
        bones = &body.Add<AvatarBonesConfig>();
        dye = &body.Add<SkinColorUpdate>();
        dye->skinVO = std::make_shared<AvatarSkinVO>();
    }

    void OnFrame() override {
        if (Input::IsDown(KeyCode::DIGIT_1)) {
            isRebound = !isRebound;
            bones->ReloadBoneReferences(isRebound ? other : avatar);
        }
        if (Input::IsDown(KeyCode::DIGIT_2)) {
            dye->skinVO->colors = {.isChangeRed = true, .colorR = {Random::Part(), Random::Part(), Random::Part()}};
            dye->LoadColorFromVO();
        }
        const float turn = std::fmod(Clock::time(), 10 * std::numbers::pi);
        marker->SetPosition(avatar->position() + Vector3{std::sin(turn) * 0.6f, 1 + std::sin(turn * 0.4f) * 0.6f, std::cos(turn) * 0.6f});
        bones->FindVertexNear(marker);
        for (std::size_t i = 0; i < crate->handles.size(); ++i) {
            const Vector3 corner = crate->handles[i]->localPosition();
            const float stretch = 1 + 0.01f * std::sin(turn * 3 + corner.x * 4);
            crate->handles[i]->SetLocalPosition({corner.x, corner.y * stretch, corner.z});
        }
    }

    void OnOverlay() override {
        Overlay::color = Color::FromRGB(0xDE4A58);
        for (const Ref<SceneObject>& handle : crate->handles) Overlay::Box(handle->position(), Vector3::ONE * 0.05f);
    }

private:
    Ref<AvatarBonesConfig> bones;
    Ref<SkinColorUpdate> dye;
};
REGISTER(RigBench)

// Switches between the saved sets of lightmaps with the space bar.
class LightmapSwitch : public Component {
    EXPOSE(LightmapSwitch, Component)
public:
    void OnFrame() override {
        TessikLightmapManager& manager = *object().Get<TessikLightmapManager>();
        const int next = (manager.m_LightmapSelectionToRestoreFrom + 1) % static_cast<int>(manager.m_savedSceneLightmaps.size());
        if (Input::IsDown(KeyCode::SPACE)) manager.LoadLightmapData(next);
    }
};
REGISTER(LightmapSwitch)

// Lets a pet follow its target.
class FollowBench : public Component {
    EXPOSE(FollowBench, Component, pet)
public:
    Ref<PetFigure> pet;

    void OnFrame() override {
        if (!pet->controller) return;
        pet->controller->locomotion->isControlable = true;
        pet->object().Get<DebugFollow>()->controller = pet->controller;
    }
};
REGISTER(FollowBench)

}  // namespace game
