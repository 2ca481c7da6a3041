#include "engine/ui/Controls.h"

#include "engine/object/Register.h"

namespace engine {

REGISTER(Button)
REGISTER(PressScale)
REGISTER(Toggle)
REGISTER(TextField)
REGISTER(Slider)
REGISTER(ProgressBar)

void Button::ShowState(bool p_normal, bool /*p_immediately*/) { isLookDisabled = !p_normal; }

void PressScale::OnFrame() {
    const Ref<TouchArea> area = object().Get<TouchArea>();
    const Vector3 wanted = restScale * (area && area->isPressed() ? pressedScale : 1);
    if (!(object().localScale() == wanted)) object().SetLocalScale(wanted);
}

void Toggle::Set(bool p_isSet, bool p_tell) {
    const bool isOther = std::exchange(isSet, p_isSet) != p_isSet;
    if (mark) mark->SetActive(isSet);
    if (isSet && group != 0)
        for (const Ref<Toggle>& other : SceneObject::FindAll<Toggle>())
            if (other->group == group && other.Get() != this && other->isSet) other->Set(false, p_tell);
    if (!isOther || !p_tell) return;
    change(object());
    EventChange(isSet);
}

static Ref<TextField> keyboardOwner;

Ref<TextField> TextField::focused() { return keyboardOwner; }
void TextField::Focus() { keyboardOwner = this; }
void TextField::Unfocus() { keyboardOwner = nullptr; }
void TextField::OnStart() { ShowText(); }
void TextField::OnFrame() {}
void TextField::OnDisable() {
    if (isFocused()) Unfocus();
}

void TextField::SetText(const std::string& p_text, bool p_tell) {
    if (written == p_text) return;
    written = p_text;
    caret = static_cast<int>(ToSigns(written).size());
    ShowText();
    if (!p_tell) return;
    change(object());
    EventChange();
}

void TextField::ShowText() {
    if (label) label->text = isPassword ? Join(std::vector<std::string>(ToSigns(written).size(), "•"), "") : WithoutMarks(written);
    if (hint) hint->SetActive(written.empty());
}

void Slider::Set(float p_value, bool p_tell) {
    const float kept = std::clamp(p_value, 0.f, 1.f),
                stepped = steps > 0 ? Round(kept * static_cast<float>(steps)) / static_cast<float>(steps) : kept;
    if (std::exchange(value, stepped) == stepped || !p_tell) return;
    change(object());
    EventChange(value);
}

void Slider::OnFrame() {
    if (bar) bar->fill = value;
}

void ProgressBar::OnFrame() {
    if (bar) bar->fill = std::clamp(value, 0.f, 1.f);
}

}  // namespace engine
