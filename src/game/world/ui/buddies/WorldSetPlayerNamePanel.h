#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/TextField.h"
#include "game/ui/BasePanel.h"

namespace game {

class PlayerData;

// Picks random names from a list in its template.
class NameGenerator : public Component {
    EXPOSE(NameGenerator, Component, names)
public:
    std::vector<std::string> names;

    std::string GetRandomName() const;
};

// The panel in which players rename their avatar. The server decides whether it accepts the name.
class WorldSetPlayerNamePanel : public BasePanel {
    EXPOSE(WorldSetPlayerNamePanel, BasePanel, inputName, btn_Confirm, btn_Random, nameGenerator, lblResponse, OnUIClickConfirmName,
           OnUIClickRandomName, OnUIClickClosePanel)
public:
    Callback<void(const std::string&)> OnSuccess;  // with the new name

    Ref<TextField> inputName;
    Ref<SceneObject> btn_Confirm, btn_Random;
    Ref<NameGenerator> nameGenerator;
    Ref<Label> lblResponse;
    std::string NewName;  // the name that the player has generated or confirmed last

    using BasePanel::Show;
    void Show(const Callback<void(const std::string&)>& p_onSuccess);
    void RemoveEvents() override;
    void CallDestroy() override;

    virtual void ClearInputField() { inputName->SetText("", true); }
    virtual void OnUIClickConfirmName();
    virtual void OnUIClickRandomName();
    virtual void OnUIClickClosePanel();

    void SetErrorResponse(std::string_view p_error);
    void ClearResponse() { lblResponse->text.clear(); }
    void EnableUI();   // the field and the buttons
    void DisableUI();  // while the server is asked
    void ShowButtons();
    void HideButtons();

protected:
    virtual void RequestName(const std::string& p_name);  // asks the server, whose answer goes to OnAnswer
    void OnAnswer(const std::string& p_name, const std::string& p_error);

private:
    void EventChangeAvatarName(const PlayerData& p_player, const std::string& p_error);

    bool isAddedEvent = false;
};

}  // namespace game
