#pragma once

#include "game/core/EventManager.h"
#include "game/progression/chat/ChatMessageBubble.h"
#include "game/ui/TextHandler.h"

namespace engine {
class Camera;
}

namespace game {

// The icon before a name.
enum class BadgeID { DefaultMale, DefaultFemale };

// The name above a player's or a ship's head.
class PlayerNameHandler : public TextHandler {
    EXPOSE(PlayerNameHandler, TextHandler)
};
class CharacterUINameHandler : public PlayerNameHandler {
    EXPOSE(CharacterUINameHandler, PlayerNameHandler)
};
class CharacterUIHealthHandler : public TextHandler {
    EXPOSE(CharacterUIHealthHandler, TextHandler)
};
class CharacterUIMessageHandler : public ChatMessageBubble {
    EXPOSE(CharacterUIMessageHandler, ChatMessageBubble)
};

// The display above a player's head: the name, the latest chat message, and in battles the health. It faces the camera.
class CharacterUIHandler : public Component {
    EXPOSE(CharacterUIHandler, Component, nameHandler, healthHandler, messageHandler)
public:
    static constexpr int ORDER = 11;  // after the camera
    static constexpr const char* DEFAULT_TEMPLATE = "UI/PlayerUI/CharacterUIHandler";

    Ref<CharacterUINameHandler> nameHandler;
    Ref<CharacterUIHealthHandler> healthHandler;
    Ref<CharacterUIMessageHandler> messageHandler;
    float characterHeight = 0;
    Ref<Camera> cam;

    virtual void AddEvents();
    virtual void RemoveEvents();
    virtual void SetCharacterHeight(float p_height);
    virtual void UpdateCameraDirection();
    virtual void SetCamera(const Ref<Camera>& p_camera);

    virtual void ShowName(bool p_show);
    virtual void SetName(const std::string& p_name, BadgeID p_badge = BadgeID::DefaultMale);  // may contain markup
    virtual void ShowMessage(const std::string& p_message);                                   // may contain markup
    virtual void ShowMessage(const Shared<ChatVO>& p_chat);
    virtual void ShowHealth(bool p_show);
    virtual void SetHealth(int p_health);  // below 0: no health is shown
    void SetHealth(float p_health);
    virtual void CallDestroy();

    void OnCreate() override;
    void OnConstraint() override { UpdateCameraDirection(); }
    void OnDestroy() override { RemoveEvents(); }

protected:
    EventListeners listeners;
};

}  // namespace game
