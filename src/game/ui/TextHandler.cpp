/*
 * Forwards text and colour to a label, and visibility and destruction to the object that holds the
 * component.
 */
#include "game/ui/TextHandler.h"

#include "engine/object/Register.h"
#include "engine/ui/Label.h"

namespace game {

REGISTER(TextHandler)

void TextHandler::Show(bool p_show) { object().SetActive(p_show); }

void TextHandler::SetText(const std::string& p_text) { txtContent->text = p_text; }

void TextHandler::SetColor(const Color& p_color) {
    txtContent->color = p_color;
    // A gradient from an earlier call would otherwise stay set.
    txtContent->gradient.reset();
}

void TextHandler::SetColor(const Gradient& p_gradient) { txtContent->gradient = p_gradient; }

void TextHandler::CallDestroy() { object().Destroy(); }

}  // namespace game
