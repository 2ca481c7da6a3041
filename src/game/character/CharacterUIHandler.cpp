/*
 * Keeps a display of name, health and chat messages above a character and turns it to the camera
 * after each frame's movement. The text itself is delegated to three handlers, and a call for one
 * that is not set does nothing. SetCamera and UpdateCameraDirection work as a pair: the first
 * turns the display at once, the second looks for the main camera when the current one is gone or
 * off.
 */
#include "game/character/CharacterUIHandler.h"

#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/core/WorldUIEventId.h"

namespace game {

REGISTER(PlayerNameHandler)
REGISTER(CharacterUINameHandler)
REGISTER(CharacterUIHealthHandler)
REGISTER(CharacterUIMessageHandler)
REGISTER(CharacterUIHandler)

static constexpr float ABOVE_HEAD = 0.3f;

void CharacterUIHandler::OnCreate() {
    AddEvents();
    SetCamera(Camera::Main());
    ShowHealth(false);
}

void CharacterUIHandler::AddEvents() { listeners.Add(WorldUIEventId::DISABLE_TEST_UI, Call<&CharacterUIHandler::ShowName>(this)); }
void CharacterUIHandler::RemoveEvents() { listeners.Clear(); }

void CharacterUIHandler::SetCharacterHeight(float p_height) {
    characterHeight = p_height;
    object().SetLocalPosition({0, p_height + ABOVE_HEAD, 0});
}

void CharacterUIHandler::SetCamera(const Ref<Camera>& p_camera) {
    // Without a new camera the former one stays, and nothing is turned.
    if (!p_camera) return;
    cam = p_camera;
    UpdateCameraDirection();
}

void CharacterUIHandler::UpdateCameraDirection() {
    if (!cam || !cam->isOn()) {
        SetCamera(Camera::Main());
        // SetCamera has already turned the display if it found a camera; if not, cam may still be
        // null.
        return;
    }
    object().SetRotation(Quaternion::Looking(object().position() - cam->object().position(), cam->object().up()));
}

void CharacterUIHandler::ShowName(bool p_show) {
    if (nameHandler) nameHandler->Show(p_show);
}

void CharacterUIHandler::SetName(const std::string& p_name, BadgeID p_badge) {
    if (nameHandler) nameHandler->SetText(Text("<sprite=", static_cast<int>(p_badge), ">", p_name));
}

void CharacterUIHandler::ShowMessage(const std::string& p_message) {
    if (messageHandler) messageHandler->ShowMessage(p_message);
}

void CharacterUIHandler::ShowMessage(const Shared<ChatVO>& p_chat) {
    if (messageHandler) messageHandler->ShowMessage(p_chat);
}

void CharacterUIHandler::ShowHealth(bool p_show) {
    if (healthHandler) healthHandler->Show(p_show);
}

void CharacterUIHandler::SetHealth(int p_health) {
    // A negative value leaves the previous text in place.
    if (healthHandler && p_health >= 0) healthHandler->SetText(ToText(p_health));
}

// Ends in the virtual overload, so a subclass that overrides it also receives fractional health.
void CharacterUIHandler::SetHealth(float p_health) { SetHealth(static_cast<int>(Round(p_health))); }

void CharacterUIHandler::CallDestroy() {
    // The listeners are bound to this object, so they go before it does.
    RemoveEvents();
    object().Destroy();  // with all its parts
}

}  // namespace game
