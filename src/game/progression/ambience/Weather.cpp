/*
 * Moves the object along with the main camera in every frame; without a camera it stays put.
 */
#include "game/progression/ambience/Weather.h"

#include "engine/object/Register.h"
#include "engine/render/Camera.h"

namespace game {

REGISTER(Weather)

void Weather::OnFrame() {
    if (const Ref<Camera> camera = Camera::Main()) object().SetPosition(camera->object().ToWorld(Vector3::FORWARD * ahead));
}

}  // namespace game
