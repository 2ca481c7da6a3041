// Visual effects on a model.
#include <gtest/gtest.h>

#include "engine/render/ParticleSystem.h"
#include "game/character/ModelVFXController.h"
#include "support/Make.h"

namespace game::model_vfx_test {

// Shows effects by id and follows their references until the objects are gone. The trail has no
// destroy time and goes after DestroyVFX, while each splash lasts a second from its own start.
class ModelVFXTest : public testing::Test {
protected:
    ~ModelVFXTest() override { ClearScene(); }

    ModelVFXController& effects = Make<ModelVFXController>(R"({ "ModelVFXController": { "vfxHandlers": [
        { "id": "trail", "vfx": "VFX/Water/BubbleTrail" },
        { "id": "splash", "vfx": "VFX/Water/Splash", "destroyTime": 1 },
    ] } })");
};

TEST_F(ModelVFXTest, AnUntimedEffectShowsOnceAndFadesWhenRemoved) {
    const Ref<SceneObject> trail = effects.ShowVFX("trail", false);
    EXPECT_FALSE(effects.ShowVFX("trail", false));
    EXPECT_FALSE(effects.ShowVFX("unknown", false));
    RunFrames(10, 0.1f);
    effects.DestroyVFX("trail");
    RunFrames(2, 0.1f);
    // Removal stops the emission but leaves living particles to fade, so the object must still
    // exist after 0.2 seconds.
    EXPECT_FALSE(trail->Get<ParticleSystem>()->isPlaying());
    EXPECT_GT(trail->Get<ParticleSystem>()->count(), 0u);
    EXPECT_TRUE(effects.ShowVFX("trail", false));
    RunFrames(15, 0.1f);
    EXPECT_FALSE(trail);
}

TEST_F(ModelVFXTest, EachTimedInstanceExpiresByItself) {
    const Ref<SceneObject> first = effects.ShowVFX("splash", true);
    EXPECT_FALSE(effects.ShowVFX("splash", true));
    RunFrames(6, 0.1f);
    const Ref<SceneObject> second = effects.ShowVFX("splash", false);
    RunFrames(7, 0.1f);
    // The first splash is now 1.3 seconds old and the second 0.7, so just the first has run out.
    // Six more frames bring the second to 1.3.
    EXPECT_FALSE(first);
    EXPECT_TRUE(second && effects.IsShowing("splash"));
    RunFrames(6, 0.1f);
    EXPECT_TRUE(effects.ShowVFX("splash", true));
}

}  // namespace game::model_vfx_test
