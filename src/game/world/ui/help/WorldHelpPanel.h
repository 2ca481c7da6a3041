#pragma once

#include "engine/ui/Scrolling.h"
#include "game/ui/BasePanel.h"

namespace game {

class WorldControlsPanel;

// The help videos by topic, the way to the controls' pages, and links to the privacy policy and the terms.
class WorldHelpPanel : public BasePanel {
    EXPOSE(WorldHelpPanel, BasePanel, controlsPanel, uIScrollView, topics, OnUIClickVideo, OnUIClickGameControls, OnUIClickPrivacyPolicy,
           OnUIClickTerms, PanUp, PanDown)
public:
    static WorldHelpPanel& GeneratePanel(const std::string& p_path = "UI/Help/WorldHelpPanel");

    Ref<WorldControlsPanel> controlsPanel;
    Ref<ScrollView> uIScrollView;
    std::vector<Ref<SceneObject>> topics;  // buttons, named as in HELP_TOPICS; only those that have a video are shown

    void Init() override;
    void Show() override;

    void OnUIClickVideo(Ref<SceneObject> p_topic);
    void OnUIClickGameControls();
    void OnUIClickPrivacyPolicy() { OpenWebPage("/privacy"); }
    void OnUIClickTerms() { OpenWebPage("/terms-and-conditions"); }
    void PanUp() { uIScrollView->Pan({0, 1}); }
    void PanDown() { uIScrollView->Pan({0, -1}); }

private:
    static void OpenWebPage(const std::string& p_path);
};

}  // namespace game
