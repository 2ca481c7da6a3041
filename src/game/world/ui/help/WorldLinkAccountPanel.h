#pragma once

#include "engine/ui/TextField.h"
#include "game/ui/BasePanel.h"

namespace game {

// Links the player's account to a parent's, by its e-mail address, and then shows the code that the server answers with.
class WorldLinkAccountPanel : public BasePanel {
    EXPOSE(WorldLinkAccountPanel, BasePanel, inputEmail, lblContentSubmit, lblContentCode, lblResponse, btnSubmit, OnUIClickSubmit)
public:
    static WorldLinkAccountPanel& GeneratePanel(const std::string& p_path = "UI/Help/WorldLinkAccountPanel");

    Ref<TextField> inputEmail;                    // it shows the code as well
    Ref<Label> lblContentSubmit, lblContentCode;  // their parents are the instructions before and after
    Ref<Label> lblResponse;
    Ref<SceneObject> btnSubmit;

    void AddEvents() override;
    void ShowSubmit() { ShowStep(true, ""); }
    void ShowCode(const std::string& p_code) { ShowStep(false, p_code); }
    void OnUIClickSubmit();

private:
    void ShowStep(bool p_isSubmit, const std::string& p_text);
    void AllowSubmit(bool p_allow);
    void EventLinkAccount(const Table& p_reply, const std::string& p_error);
};

}  // namespace game
