#pragma once

#include <string>

#include "game/world/ui/buddies/WorldSetPlayerNamePanel.h"

namespace game {

// The panel in which the player names a pet.
class SetPetNamePanel : public WorldSetPlayerNamePanel {
    EXPOSE(SetPetNamePanel, WorldSetPlayerNamePanel, lblTitle)
public:
    Ref<Label> lblTitle;
    std::string PetID;          // player_pet_id
    Callback<void()> OnCancel;  // called when the panel is closed without a name
    std::string& PetName() { return NewName; }

    using WorldSetPlayerNamePanel::Show;
    void Show(const std::string& p_petId, const Callback<void(const std::string&)>& p_onNamed, const Callback<void()>& p_onCancel = nullptr);
    void SetTitleText(const std::string& p_text);
    void OnUIClickClosePanel() override;

protected:
    void RequestName(const std::string& p_name) override;

private:
    void OnNameChange(const std::string& p_nameOrError, bool p_isSuccess);
};

}  // namespace game
