/*
 * Compares two labels late in the frame and writes the text only if it differs.
 */
#include "game/ui/TextCopier.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(TextCopier)

void TextCopier::OnLateFrame() {
    const Ref<Label> label = object().Get<Label>();
    if (label && labelToCopy && label->text != labelToCopy->text) label->text = labelToCopy->text;
}

}  // namespace game
