/*
 * Lets the player put a skill into each of two slots and keeps the choice in storage. The array
 * chosen holds indices into skillsVO, not values of skillID. A change is stored at once, and
 * Refresh then redraws everything from chosen and skillSlotIndex. GetSkill loads the choice
 * itself, so it does not depend on Show.
 */
#include "game/minigames/goalmatch/soccer/SoccerSkillsPanel.h"

#include <iterator>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/core/StorageManager.h"

namespace game::goalmatch {

REGISTER(SoccerSlotSkillsUI)
REGISTER(SoccerSkillSelect)
REGISTER(SoccerSkillsPanel)

static constexpr const char* SETTINGS[] = {"skill_1", "skill_2"};

void SoccerSkillSelect::SetSkill(const SoccerSkillsVO& p_skill) {
    skillIcon->spriteName = p_skill.displayIcon;
    lblName->text = p_skill.displayName;
}

void SoccerSkillSelect::Show(bool p_isSelected, bool p_isTaken) {
    selectedPanel->SetActive(p_isSelected);
    takenMark->SetActive(p_isTaken);
}

// Loads the saved choice. If a skill does not exist, the first two are chosen.
void SoccerSkillsPanel::Load() {
    const std::array<int, 2> stored{StorageManager::GetInt(SETTINGS[0], 0), StorageManager::GetInt(SETTINGS[1], 1)};
    const auto isKnown = [this](int p_skill) { return p_skill >= 0 && p_skill < std::ssize(skillsVO); };
    // One unknown index discards both: with five skills, a stored 7 and 2 become 0 and 1.
    chosen = isKnown(stored[0]) && isKnown(stored[1]) ? stored : std::array{0, 1};
}

const SoccerSkillsVO& SoccerSkillsPanel::GetSkill(std::size_t p_slot) {
    Load();
    return *skillsVO[static_cast<std::size_t>(chosen[p_slot])];
}

void SoccerSkillsPanel::Show() {
    BasePanel::Show();
    Load();
    // A negative index means that no slot has been picked yet; the second slot is then opened.
    SetSkillSlot(skillSlotIndex < 0 ? 1 : skillSlotIndex);
}

void SoccerSkillsPanel::SetSkillSlot(int p_slot) {
    // Only a change of slot makes a sound, but the redraw is unconditional, since Show relies on
    // it after loading.
    if (std::exchange(skillSlotIndex, p_slot) != p_slot) Audio::Play("dari_soccer_ui_select");
    Refresh();
}

void SoccerSkillsPanel::SelectSkill(int p_skill) {
    const auto slot = static_cast<std::size_t>(skillSlotIndex);
    if (std::exchange(chosen[slot], p_skill) == p_skill) return;
    StorageManager::SetInt(SETTINGS[slot], p_skill);
    Audio::Play("dari_soccer_skillselect");
    Refresh();
}

void SoccerSkillsPanel::Refresh() {
    // The slots are 0 and 1, so 1 - skillSlotIndex is the other one.
    const int own = chosen[static_cast<std::size_t>(skillSlotIndex)], other = chosen[static_cast<std::size_t>(1 - skillSlotIndex)];
    for (int i = 0; i < std::ssize(skillsVO); ++i) {
        skillSelection[static_cast<std::size_t>(i)]->SetSkill(*skillsVO[static_cast<std::size_t>(i)]);
        // A skill that is in both slots shows as selected and not as taken.
        skillSelection[static_cast<std::size_t>(i)]->Show(i == own, i == other && i != own);
    }
    for (std::size_t slot = 0; slot < chosen.size(); ++slot) {
        skillSlots[slot]->IsSelected(static_cast<int>(slot) == skillSlotIndex);
        skillSlots[slot]->SetSkill(skillsVO[static_cast<std::size_t>(chosen[slot])]->displayIcon);
    }
    const SoccerSkillsVO& shown = *skillsVO[static_cast<std::size_t>(own)];
    skillName->text = shown.displayName;
    skillDescription->text = Text(shown.description, "\n\n<sprite=timer-sand>  ", shown.duration, "    <sprite=reload>  ", shown.cooldown);
}

// Stores nothing, because SelectSkill has already saved each change.
void SoccerSkillsPanel::OnUIClickEquip() {
    Audio::Play("laserui_weapons_equip");
    OnEventEquip();
}

}  // namespace game::goalmatch
