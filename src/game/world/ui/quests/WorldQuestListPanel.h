#pragma once

#include "engine/ui/Controls.h"
#include "game/ui/BasePanel.h"

namespace game {

class QuestVO;

// One quest: what to do, which of its tasks are done, and what it pays.
class WorldQuestItemUI : public Component {
    EXPOSE(WorldQuestItemUI, Component, icon, completeMark, lblHeader, lblContent, lblTasks, lblRewards)
public:
    Ref<Sprite> icon;
    Ref<SceneObject> completeMark;
    Ref<Label> lblHeader, lblContent, lblTasks, lblRewards;

    void SetQuest(const QuestVO& p_quest);
};

// The player's quests in the map screen: the active ones, then the completed ones.
class WorldQuestListPanel : public BasePanel {
    EXPOSE(WorldQuestListPanel, BasePanel, lblSummary)
public:
    Ref<Label> lblSummary;

    void OnStart() override { Init(); }
    void AddEvents() override;
    void OnEnable() override { Reload(); }
    void Reload() override;

private:
    void AddRow(const Shared<QuestVO>& p_quest);
};

}  // namespace game
