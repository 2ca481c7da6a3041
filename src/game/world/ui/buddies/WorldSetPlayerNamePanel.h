#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/TextField.h"
#include "game/ui/BasePanel.h"

namespace game {

// Draws names from a list that its template gives.
class NameGenerator : public Component {
    EXPOSE(NameGenerator, Component, names)
public:
    std::vector<std::string> names;

    std::string GetRandomName() const;
};

// Where players give their avatar another name. The server has the last word.
class WorldSetPlayerNamePanel : public BasePanel {
    EXPOSE(WorldSetPlayerNamePanel, BasePanel, inputName, btn_Confirm, btn_Random, nameGenerator, lblResponse, OnUIClickConfirmName,
           OnUIClickRandomName, OnUIClickClosePanel)
public:
    Callback<void(const std::string&)> OnSuccess;  // with the new name

    Ref<TextField> inputName;
    Ref<SceneObject> btn_Confirm, btn_Random;
    Ref<NameGenerator> nameGenerator;
    Ref<Label> lblResponse;
    std::string NewName;  // that the player has drawn or confirmed last

    using BasePanel::Show;
    void Show(const Callback<void(const std::string&)>& p_onSuccess);
    void RemoveEvents() override;
    void CallDestroy() override;

    virtual void ClearInputField() { inputName->SetText("", true); }
    virtual void OnUIClickConfirmName();
    virtual void OnUIClickRandomName();
    virtual void OnUIClickClosePanel();

protected:
    virtual void RequestName(const std::string& p_name);  // of the server, which answers with OnAnswer
    void OnAnswer(const std::string& p_name, const std::string& p_error);

private:
    void AllowInput(bool p_allow);
    void EventChangeAvatarName(const EventObject& p_event);

    bool isAddedEvent = false;
};

}  // namespace game
