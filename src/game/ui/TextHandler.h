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

// A text with an object of its own, which is shown, hidden and destroyed with it: a name over a head, a speech bubble.
class TextHandler : public Component {
    EXPOSE(TextHandler, Component, txtContent)
public:
    Ref<Label> txtContent;

    void Show(bool p_show);
    void SetText(const std::string& p_text);  // with marks (engine/text/Markup.h)
    void SetColor(const Color& p_color);
    void SetColor(const Gradient& p_gradient);
    virtual void CallDestroy();
};

}  // namespace game
