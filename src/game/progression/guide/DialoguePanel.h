#pragma once

#include <string>
#include <vector>

#include "engine/audio/Audio.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Sprite.h"
#include "game/ui/BasePanel.h"
#include "game/ui/tweens/LTweens.h"

namespace game {

enum class DialoguePanelType { NONE, MESSAGE, NARRATIVE };  // NONE matches boxes of all types
enum class DialoguePanelCharacter { NONE, MALE, FEMALE, AI };

struct DialogueOptions {
    std::string vo = {};  // the id of the voice-over
    ScreenAnchor::Side anchor = ScreenAnchor::Side::TOP_RIGHT;
    float delay = 0;  // seconds after each sentence; at 0, vo and charsPerSecond are ignored
    int charsPerSecond = 17;
    Ref<SceneObject> parent = nullptr;  // the parent of a new box; null: the current screen
    bool showBtnClose = false;
    bool allowToClose = true;
    bool autoDestroyWhenClose = true;
    float timerAutoClose = 3;  // seconds after the last letter; 0: never
    bool tryToUseLastAvailablePanel = true;
    bool (*mustWait)() = nullptr;  // the box is hidden while this returns true, and then restarts its line
};

// The dialogue box, which types a line beside the speaker's face. It closes by itself, and the player can collapse its text. Every part of its
// template is optional.
class DialoguePanel : public BasePanel {
    EXPOSE(DialoguePanel, BasePanel, anchor, dialogueIcon, dialogueText, textPanelBG, textContentTween, btnCollapse, btnArrow, animatedIconsHolder,
           animatedIcon_Hex, hexIdle, hexTalking, OnClickClose, OnUIClickCollapseTextPanel)
public:
    static constexpr const char *NAME_MALE = "JAX", *NAME_FEMALE = "GIRL", *NAME_AI = "HEX";

    Ref<ScreenAnchor> anchor;
    Ref<Sprite> dialogueIcon, btnArrow;
    Ref<Label> dialogueText;
    Ref<LTweenFillUIWidget> textPanelBG;
    Ref<LTweenAlphaUIWidget> textContentTween;
    Ref<LTweenPosition> btnCollapse;
    Ref<SceneObject> animatedIconsHolder, animatedIcon_Hex;
    Ref<SceneObject> hexIdle, hexTalking;  // the mouths of the animated face

    Callback<void()> EventOnTextComplete, EventOnClose;
    DialoguePanelType type = DialoguePanelType::NONE;
    DialoguePanelCharacter character = DialoguePanelCharacter::NONE;
    bool isAutoDestroyWhenClose = true, isAllowToClose = true, isCollapsePressed = false;

    static bool isHasPanelDisplay() { return !panels.empty(); }
    static bool isAnyInSight();
    static Ref<DialoguePanel> lastPanel() { return GetLastPanel(); }
    static DialoguePanel& AddDialoguePanel(DialoguePanelType p_type, Ref<SceneObject> p_parent = nullptr);  // initially hidden
    static Ref<DialoguePanel> GetLastPanel(DialoguePanelType p_type = DialoguePanelType::NONE, bool p_createIfNull = false);
    static void CloseLastPanel(DialoguePanelType p_type = DialoguePanelType::NONE);
    // Returns null for an empty message.
    static Ref<DialoguePanel> ShowDialogue(DialoguePanelType p_type, DialoguePanelCharacter p_character, const std::string& p_message,
                                           const DialogueOptions& p_options = {});
    static std::string UpdateCharacterNames(std::string p_message);

    void Init() override;
    void SetCharacter(DialoguePanelCharacter p_character);
    void SetAnchor(ScreenAnchor::Side p_side);
    void ShowMessage(const std::string& p_message, const std::string& p_vo = "", int p_charPerSecond = 17, float p_delay = 0);
    void ShowCloseButton(bool p_show) { ShowButtonClose(p_show); }
    void FinishText();
    void OnFrame() override;

    using BasePanel::Close;
    virtual void Close();
    void CloseByTime(float p_seconds);
    void StopCloseByTime() { CancelCalls(); }
    void OnClickClose();
    void CallDestroy() override;

    void OnUIClickCollapseTextPanel();
    void SetToCollapsed() { SetCollapsed(true); }
    void ResetCollapseToDefault() { SetCollapsed(false); }
    void FadeText();
    void CollapseTextPanel();
    void MoveCollapseButton();
    void ShowAllTextParts() { ShowTextParts(true); }
    void HideAllTextParts() { ShowTextParts(false); }

    void SetHexTalking() { SetTalking(true); }
    void SetHexIdle() { SetTalking(false); }
    void HideAllAnimatedIcons();

private:
    void UpdateWaiting();
    void OnTextFinished();
    void PlayVoiceOver();
    void StopVoiceOver();
    void SetCollapsed(bool p_isCollapsed);
    void ShowTextParts(bool p_show);
    void SetTalking(bool p_isTalking);

    static inline std::vector<Ref<DialoguePanel>> panels;  // newest last
    Ref<Typewriter> typewriterEffect;
    std::string currentVoiceOver;
    Ref<Sound> voice;
    bool (*mustWait)() = nullptr;
    bool isWaiting = false;
};

}  // namespace game
