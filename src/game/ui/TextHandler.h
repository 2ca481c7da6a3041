#pragma once

#include <string>

#include "engine/maths/Color.h"
#include "engine/object/Component.h"
#include "game/Engine.h"

namespace engine {
class Label;
struct Gradient;
}  // namespace engine

namespace game {

// A text with its own object, such as a name above a head or a speech bubble. The object is shown, hidden and destroyed with it.
class TextHandler : public Component {
    EXPOSE(TextHandler, Component, txtContent)
public:
    Ref<Label> txtContent;

    void Show(bool p_show);
    void SetText(const std::string& p_text);  // may contain markup (engine/text/Markup.h)
    void SetColor(const Color& p_color);
    void SetColor(const Gradient& p_gradient);
    virtual void CallDestroy();
};

}  // namespace game
