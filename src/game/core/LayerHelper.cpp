/*
 * Sets which physics layers ignore each other, and switches single layers on or off for a camera.
 */
#include "game/core/LayerHelper.h"

#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"

namespace game {

void LayerHelper::Initialise() {
    // The list contains LAYER_DRAG too, so dragged objects also ignore each other.
    for (const int layer : {LAYER_DEFAULT, LAYER_MAIN_PLAYER, LAYER_PLAYER, LAYER_TERRAIN, LAYER_BUILDING, LAYER_DYNAMIC_BUILDING, LAYER_WATER,
                            LAYER_OBJECT, LAYER_UI, LAYER_DRAG, LAYER_BULLET})
        Physics::IgnoreLayers(LAYER_DRAG, layer);
    Physics::IgnoreLayers(LAYER_BULLET, LAYER_BULLET);
    // Covers layers 0 to 31, and so CameraStop itself as well.
    for (int layer = 0; layer < 32; ++layer) Physics::IgnoreLayers(FindLayer("CameraStop"), layer);
}

void LayerHelper::IncludeLayerInCameraRender(Camera& p_camera, int p_layer) { p_camera.layers.Add(p_layer); }
void LayerHelper::ExcludeLayerInCameraRender(Camera& p_camera, int p_layer) { p_camera.layers.Remove(p_layer); }
bool LayerHelper::IsLayerInCameraRender(const Camera& p_camera, int p_layer) { return p_camera.layers.Has(p_layer); }

}  // namespace game
