#pragma once

#include "engine/ui/Scrolling.h"
#include "game/progression/chat/ChatVO.h"
#include "game/ui/BasePanel.h"

namespace engine {
class Label;
}

namespace game {

// The chat history, a panel that slides in from the side. It is destroyed after it has slid out again. A touch on a line opens its sender's card,
// where players can be blocked and reported even if nobody sees them.
class ChatMessageHistory : public BasePanel {
    EXPOSE(ChatMessageHistory, BasePanel, historyLabel, history, scrollView, emptyState, maxLine, xOpen, xClose, OnUIClickLine)
public:
    static ChatMessageHistory& GeneratePanel(const std::string& p_path = "UI/HUD/ChatMessageHistory");

    Ref<Label> historyLabel;
    Ref<SceneObject> history;  // the sliding panel
    Ref<ScrollView> scrollView;
    Ref<SceneObject> emptyState;
    int maxLine = 11;                  // one more than are shown
    float xOpen = 150, xClose = -150;  // the position of the sliding panel

    void Init() override;
    void Show() override;
    void Hide() override { Close(true); }
    void Close(bool p_destroy) override;
    void OnUIClickClose() override;
    void OnUIClickLine();

private:
    static constexpr float SLIDE_TIME = 0.4f;

    void Slide(float p_x);
    void Fill();
    void ShowLastLine();
    void End();

    bool isClosing = false;
    std::vector<Shared<ChatVO>> shownLines;
};

}  // namespace game
