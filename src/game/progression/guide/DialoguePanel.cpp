/*
 * Opens, fills and closes the dialogue boxes. ShowDialogue reuses the newest box of the wanted
 * type or makes one, configures it, and starts its line with ShowMessage. The Typewriter then
 * reports the end of the text to OnTextFinished, whose EventOnTextComplete may start the timer
 * that leads to Close. Meanwhile OnFrame repeats the voice and lets UpdateWaiting hide or resume
 * the box. The static list of panels, which Init extends and CallDestroy prunes, is what the
 * static methods search.
 */
#include "game/progression/guide/DialoguePanel.h"

#include <algorithm>
#include <utility>

#include "engine/data/EnumTable.h"
#include "engine/data/Pattern.h"
#include "engine/object/Register.h"
#include "engine/resources/Templates.h"
#include "game/core/ScreenBase.h"
#include "game/core/StorageManager.h"
#include "game/ui/InstantiatePanel.h"

namespace game {

REGISTER(DialoguePanel)

static constexpr const char* COLLAPSED_SETTING = "isCollapsed_DialoguePanel";

// ---- Open panels

bool DialoguePanel::isAnyInSight() {
    // UpdateWaiting deactivates just the container of a waiting box, so isWaiting has to be tested
    // besides isShow.
    return std::ranges::any_of(panels, [](const Ref<DialoguePanel>& p_panel) { return p_panel && p_panel->isShow() && !p_panel->isWaiting; });
}

DialoguePanel& DialoguePanel::AddDialoguePanel(DialoguePanelType p_type, Ref<SceneObject> p_parent) {
    if (!p_parent) p_parent = ScreenBase::current ? &ScreenBase::current->object() : &SceneObject::Scene();
    DialoguePanel& panel = InstantiatePanel<DialoguePanel>("UI/HUD/WorldDialoguePanel", *p_parent);
    panel.type = p_type;
    // The box stays hidden until ShowMessage gives it a line.
    panel.Hide();
    return panel;
}

Ref<DialoguePanel> DialoguePanel::GetLastPanel(DialoguePanelType p_type, bool p_createIfNull) {
    // Searches from the back, where Init puts the newest box, and skips references that have
    // become null.
    for (auto panel = panels.rbegin(); panel != panels.rend(); ++panel)
        if (*panel && (p_type == DialoguePanelType::NONE || (*panel)->type == p_type)) return *panel;
    return p_createIfNull ? &AddDialoguePanel(p_type) : nullptr;
}

void DialoguePanel::CloseLastPanel(DialoguePanelType p_type) {
    if (const Ref<DialoguePanel> panel = GetLastPanel(p_type)) panel->Close();
}

Ref<DialoguePanel> DialoguePanel::ShowDialogue(DialoguePanelType p_type, DialoguePanelCharacter p_character, const std::string& p_message,
                                               const DialogueOptions& p_options) {
    if (p_message.empty()) return nullptr;
    Ref<DialoguePanel> panel = p_options.tryToUseLastAvailablePanel ? GetLastPanel(p_type) : nullptr;
    if (panel) {
        // Close destroys the box if this flag is set, and here the box is needed for the next
        // line. Closing it first also runs the EventOnClose of the previous line.
        panel->isAutoDestroyWhenClose = false;
        panel->Close();
    } else {
        panel = &AddDialoguePanel(p_type, p_options.parent);
    }
    panel->type = p_type;
    panel->isAutoDestroyWhenClose = p_options.autoDestroyWhenClose;
    // Close has just cleared this flag in a reused box, so it has to be set after that call.
    panel->isAllowToClose = p_options.allowToClose;
    panel->EventOnTextComplete = nullptr;  // the timer of its last line must not close a reused box
    if (p_options.allowToClose && p_options.timerAutoClose > 0)
        panel->EventOnTextComplete = {panel.Get(), [panel, seconds = p_options.timerAutoClose] { panel->CloseByTime(seconds); }};
    panel->SetCharacter(p_character);
    panel->SetAnchor(p_options.anchor);
    panel->ShowCloseButton(p_options.showBtnClose);
    if (p_options.delay > 0) panel->ShowMessage(p_message, p_options.vo, p_options.charsPerSecond, p_options.delay);
    else panel->ShowMessage(p_message);
    panel->mustWait = p_options.mustWait;
    // Hides the box at once if it has to wait, rather than at the next OnFrame.
    panel->UpdateWaiting();
    return panel;
}

// ---- Speaking

void DialoguePanel::Init() {
    Parent::Init();
    // Removing the box before adding it keeps it from being listed twice if Init runs again, and
    // makes it the newest.
    std::erase(panels, Ref<DialoguePanel>(this));
    panels.emplace_back(this);
    typewriterEffect = dialogueText ? dialogueText->object().Get<Typewriter>() : nullptr;
    if (typewriterEffect) typewriterEffect->EventFinished.Add(Call<&DialoguePanel::OnTextFinished>(this));
    // Shows all the parts first, because the stored setting then folds or unfolds them from a
    // known state.
    ShowAllTextParts();
    SetCollapsed(StorageManager::GetBool(COLLAPSED_SETTING));
}

void DialoguePanel::SetCharacter(DialoguePanelCharacter p_character) {
    // Indexed by DialoguePanelCharacter, so the order has to match the enum and a new character
    // needs an entry here.
    static constexpr EnumTable<DialoguePanelCharacter, const char*> ICONS({"", "Dialog_Male", "Dialog_Female", "Dialog_AI"});
    character = p_character;
    HideAllAnimatedIcons();
    // The animated face replaces the icon only if the template has both of its parts; otherwise
    // the AI gets its still icon like the other characters.
    const bool isAnimated = character == DialoguePanelCharacter::AI && animatedIconsHolder && animatedIcon_Hex;
    if (dialogueIcon) {
        if (character != DialoguePanelCharacter::NONE) dialogueIcon->spriteName = ICONS[character];
        dialogueIcon->object().SetActive(!isAnimated);
    }
    if (!isAnimated) return;
    animatedIconsHolder->SetActive(true);
    animatedIcon_Hex->SetActive(true);
    SetHexTalking();
}

void DialoguePanel::HideAllAnimatedIcons() {
    if (animatedIconsHolder) animatedIconsHolder->SetActive(false);
    if (animatedIcon_Hex) animatedIcon_Hex->SetActive(false);
}

void DialoguePanel::SetTalking(bool p_isTalking) {
    if (hexTalking) hexTalking->SetActive(p_isTalking);
    if (hexIdle) hexIdle->SetActive(!p_isTalking);
}

// Anchors the box to a side or corner of the screen, and moves it inwards by half its size so that it is fully visible.
void DialoguePanel::SetAnchor(ScreenAnchor::Side p_side) {
    using enum ScreenAnchor::Side;
    if (!anchor) return;
    anchor->side = p_side;
    anchor->Place();
    anchor->enabled = true;
    const Ref<Widget> body = container ? container->Get<Widget>() : nullptr;
    if (!body) return;
    const bool isLeft = p_side == BOTTOM_LEFT || p_side == TOP_LEFT, isRight = p_side == BOTTOM_RIGHT || p_side == TOP_RIGHT;
    const bool isBottom = p_side == BOTTOM_LEFT || p_side == BOTTOM_RIGHT;
    // Positive x is to the right and positive y is up: a body of 800 by 200 moves by (400, -100)
    // at TOP_LEFT and by (-400, 100) at BOTTOM_RIGHT. On other sides the container goes to the
    // origin.
    const Vector3 inwards{body->size.x / (isLeft ? 2.f : -2.f), body->size.y / (isBottom ? 2.f : -2.f), 0};
    SetContainerPosition(isLeft || isRight ? inwards : Vector3());
}

std::string DialoguePanel::UpdateCharacterNames(std::string p_message) {
    for (const auto& [mark, name] : {std::pair{"MALE", NAME_MALE}, {"FEMALE", NAME_FEMALE}, {"AI", NAME_AI}})
        p_message = Pattern(Text("\\[", mark, "\\]")).Replace(p_message, name);
    return p_message;
}

void DialoguePanel::ShowMessage(const std::string& p_message, const std::string& p_vo, int p_charPerSecond, float p_delay) {
    Show();
    // Cancels the timer of the previous line, which would otherwise close the box in the middle of
    // this one.
    StopCloseByTime();
    StopVoiceOver();
    // Has to follow StopVoiceOver, which empties this id.
    currentVoiceOver = p_vo;
    PlayVoiceOver();
    if (dialogueText) dialogueText->text = UpdateCharacterNames(p_message);
    // Without a typewriter the whole text is there at once, so the line counts as finished and the
    // timer for closing can still start.
    if (!typewriterEffect) return OnTextFinished();
    typewriterEffect->lettersPerSecond = static_cast<float>(p_charPerSecond);
    typewriterEffect->restAfterSentence = p_delay;
    typewriterEffect->Restart();
}

// Repeats the voice-over, which is a short murmur, while the text is being typed.
void DialoguePanel::OnFrame() {
    UpdateWaiting();
    if (!voice) PlayVoiceOver();
}

// Hides the box while it has to wait, and then types its line again from the start. A line that was complete is closed instead.
void DialoguePanel::UpdateWaiting() {
    // Nothing happens unless the wish to wait differs from the current state. A box without a
    // mustWait function never wants to wait.
    if (!container || !typewriterEffect || isWaiting == (mustWait && mustWait())) return;
    // If the box may not be closed, this does nothing and the complete line stays in sight.
    if (!typewriterEffect->isTyping()) return OnClickClose();
    isWaiting = !isWaiting;
    container->SetActive(!isWaiting);
    typewriterEffect->Restart();
    // PlayVoiceOver refuses to start while isWaiting is set. With the reference cleared, OnFrame
    // starts the voice again as soon as the wait is over.
    if (voice) voice->Stop();
    voice = nullptr;
}

void DialoguePanel::FinishText() {
    if (typewriterEffect) typewriterEffect->Finish();
}

void DialoguePanel::OnTextFinished() {
    StopVoiceOver();
    SetHexIdle();
    EventOnTextComplete();
}

// The sound has no place in the world: the interface is too far from the main camera to be heard there.
void DialoguePanel::PlayVoiceOver() {
    if (!currentVoiceOver.empty() && !isWaiting) voice = Audio::Play(currentVoiceOver);
}

void DialoguePanel::StopVoiceOver() {
    constexpr float FADE_SECONDS = 0.15f;
    // The empty id keeps OnFrame from starting the sound again after it has been stopped.
    currentVoiceOver.clear();
    if (voice) voice->Stop(FADE_SECONDS);
    voice = nullptr;
}

// ---- Closing

void DialoguePanel::CloseByTime(float p_seconds) {
    // A new timer replaces the old one: after calls with 3 and then 5 seconds, only the second
    // closes the box.
    StopCloseByTime();
    if (isShow()) CallLater(p_seconds, {this, [this] { Close(); }});
    else Close();
}

void DialoguePanel::OnClickClose() {
    if (isAllowToClose) Close();
}

void DialoguePanel::Close() {
    StopVoiceOver();
    // The callback is taken out before it runs, so it runs once even if it calls Close itself, and
    // a callback that it assigns for later is not lost.
    std::exchange(EventOnClose, nullptr)();
    // Further clicks are ignored until ShowDialogue allows closing again.
    isAllowToClose = false;
    Close(isAutoDestroyWhenClose);
}

void DialoguePanel::CallDestroy() {
    StopVoiceOver();
    typewriterEffect = nullptr;
    // Also drops references to boxes that no longer exist.
    std::erase_if(panels, [this](const Ref<DialoguePanel>& p_panel) { return !p_panel || p_panel.Get() == this; });
    Parent::CallDestroy();
}

// ---- Collapsing the text

void DialoguePanel::OnUIClickCollapseTextPanel() {
    // SetCollapsed updates isCollapsePressed, so the line after it stores the new state.
    SetCollapsed(!isCollapsePressed);
    StorageManager::SetBool(COLLAPSED_SETTING, isCollapsePressed);
}

void DialoguePanel::SetCollapsed(bool p_isCollapsed) {
    isCollapsePressed = p_isCollapsed;
    FadeText();
    CollapseTextPanel();
    MoveCollapseButton();
}

template <class Tween, class Value> static void PlayFold(const Ref<Tween>& p_tween, Value p_open, Value p_folded, bool p_isFolding) {
    if (!p_tween) return;
    // Both ends are set each time, so one tween serves both directions. The alpha of the text, for
    // example, runs from 1 to 0 when folding and from 0 to 1 when unfolding.
    p_tween->from = p_isFolding ? p_open : p_folded;
    p_tween->to = p_isFolding ? p_folded : p_open;
    p_tween->ResetTween();
    p_tween->Play();
}

void DialoguePanel::FadeText() {
    if (textContentTween) textContentTween->delay = isCollapsePressed ? 0 : 0.25f;
    PlayFold(textContentTween, 1.f, 0.f, isCollapsePressed);
}

void DialoguePanel::CollapseTextPanel() { PlayFold(textPanelBG, 1.f, 0.f, isCollapsePressed); }

void DialoguePanel::MoveCollapseButton() {
    // Only x differs: folding moves the button 546 units to the right, from -416 to 130.
    PlayFold(btnCollapse, Vector3{-416, -11.5f, 0}, Vector3{130, -11.5f, 0}, isCollapsePressed);
    if (btnArrow) btnArrow->spriteName = isCollapsePressed ? "message-text" : "minus";  // newcomers take an arrow for "next"
}

void DialoguePanel::ShowTextParts(bool p_show) {
    if (textContentTween && p_show) textContentTween->object().SetActive(true);
    if (textContentTween && textContentTween->target) textContentTween->target->alpha = p_show;  // an inactive object would stop typing
    if (textPanelBG) textPanelBG->object().SetActive(p_show);
    if (btnCollapse) btnCollapse->object().SetActive(p_show);
}

}  // namespace game
