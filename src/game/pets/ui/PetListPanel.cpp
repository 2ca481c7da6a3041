#include "game/pets/ui/PetListPanel.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(PetListPanel)

void PetListPanel::Next() {
    PaginatedPanel::Next();
    Audio::Play("ui_toggle");
}

void PetListPanel::Previous() {
    PaginatedPanel::Previous();
    Audio::Play("ui_toggle");
}

void PetListPanel::OnUIClick_PlaySFX() { Audio::Play("ui_selectsubtabs"); }

}  // namespace game
