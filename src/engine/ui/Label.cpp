#include "engine/ui/Label.h"

#include "engine/data/Style.h"
#include "engine/object/Register.h"

namespace engine {

REGISTER(Label)
REGISTER(Typewriter)

void ReadField(const Value& p_value, const Scope&, TextSize& p_field) {
    p_field.height = (p_value.Is<std::string>() ? FindStyle("text", p_value.As<std::string>()) : p_value).As<float>();
}

Vector2 Label::Measure() const { return size.x > 0 ? size : Vector2{0.6f * height.height * static_cast<float>(text.size()), height.height}; }
float Label::leftEdge() const { return align == TextAlign::LEFT ? 0 : align == TextAlign::RIGHT ? -Measure().x : Widget::leftEdge(); }
void Label::Draw(Brush&) const {}

std::string WithoutMarks(std::string_view p_text) { return std::string(p_text); }

void Typewriter::Restart() {
    whole = object().Get<Label>()->text;
    total = static_cast<int>(ToSigns(whole).size());
    typed = 0;
    untilNext = 0;
}

void Typewriter::Finish() {
    if (!isTyping()) return;
    typed = total;
    object().Get<Label>()->text = whole;
    EventFinished();
}

void Typewriter::OnFrame() {
    if (!isTyping()) return;
    const std::u32string signs = ToSigns(whole);
    for (untilNext -= Clock::delta(); untilNext <= 0 && isTyping(); ++typed) {
        const char32_t sign = signs[static_cast<std::size_t>(typed)];
        untilNext += 1 / lettersPerSecond + (sign == '.' || sign == '!' || sign == '?' ? restAfterSentence : 0);
    }
    object().Get<Label>()->text = FromSigns(signs.substr(0, static_cast<std::size_t>(typed)));
    if (!isTyping()) EventFinished();
}

}  // namespace engine
