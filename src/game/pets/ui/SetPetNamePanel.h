/*
 * Adapts the panel for player names to pets: Show takes the pet's id along with the callback, and
 * the overridden RequestName has the name checked for that pet.
 */
#pragma once

#include <string>

#include "game/world/ui/buddies/WorldSetPlayerNamePanel.h"

namespace game {

// The panel in which the player names a pet.
class SetPetNamePanel : public WorldSetPlayerNamePanel {
    EXPOSE(SetPetNamePanel, WorldSetPlayerNamePanel, lblTitle)
public:
    Ref<Label> lblTitle;
    std::string PetID;  // player_pet_id
    // Returns a reference, so callers can also change NewName.
    std::string& PetName() { return NewName; }

    using WorldSetPlayerNamePanel::Show;
    void Show(const std::string& p_petId, const Callback<void(const std::string&)>& p_onNamed);
    void SetTitleText(const std::string& p_text);

protected:
    void RequestName(const std::string& p_name) override;

private:
    void OnNameChange(const std::string& p_nameOrError, bool p_isSuccess);
};

}  // namespace game
