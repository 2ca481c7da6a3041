#pragma once

#include <array>
#include <vector>

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/minigames/goalmatch/soccer/SoccerSkills.h"
#include "game/ui/BasePanel.h"

namespace game::goalmatch {

// The button of one of the two skills that the player takes into a match.
class SoccerSlotSkillsUI : public Component {
    EXPOSE(SoccerSlotSkillsUI, Component, selectedPanel, selectedSkill)
public:
    Ref<SceneObject> selectedPanel;  // shown while this one is being chosen
    Ref<Sprite> selectedSkill;

    void IsSelected(bool p_isSelected) { selectedPanel->SetActive(p_isSelected); }
    void SetSkill(const std::string& p_icon) { selectedSkill->spriteName = p_icon; }
};

// The button of one of the skills to choose from.
class SoccerSkillSelect : public Component {
    EXPOSE(SoccerSkillSelect, Component, selectedPanel, takenMark, skillIcon, lblName)
public:
    Ref<SceneObject> selectedPanel;
    Ref<SceneObject> takenMark;  // shown when only the other slot has the skill
    Ref<Sprite> skillIcon;
    Ref<Label> lblName;

    void SetSkill(const SoccerSkillsVO& p_skill);
    void Show(bool p_isSelected, bool p_isTaken);
};

// Where the player chooses two of the five skills. The choice is kept on the device.
class SoccerSkillsPanel : public BasePanel {
    EXPOSE(SoccerSkillsPanel, BasePanel, skillSlots, skillsVO, skillSelection, skillName, skillDescription, SetSkillSlot, SelectSkill, OnUIClickEquip)
public:
    Callback<void()> OnEventEquip;

    std::vector<Ref<SoccerSlotSkillsUI>> skillSlots;
    std::vector<Shared<SoccerSkillsVO>> skillsVO;
    std::vector<Ref<SoccerSkillSelect>> skillSelection;
    Ref<Label> skillName, skillDescription;

    std::array<int, 2> chosen{0, 1};  // indices in skillsVO
    int skillSlotIndex = -1;          // the slot for which a skill is being chosen; below 0 until the panel is first opened

    const SoccerSkillsVO& GetSkill1() { return GetSkill(0); }
    const SoccerSkillsVO& GetSkill2() { return GetSkill(1); }

    void Show() override;
    void SetSkillSlot(int p_slot);
    void SelectSkill(int p_skill);
    void OnUIClickEquip();
    void OnUIClickClose() override { OnUIClickEquip(); }

private:
    const SoccerSkillsVO& GetSkill(std::size_t p_slot);
    void Load();
    void Refresh();
};

}  // namespace game::goalmatch
