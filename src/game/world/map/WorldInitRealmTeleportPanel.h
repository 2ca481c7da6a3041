#pragma once

#include <string>

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/ui/BasePanel.h"
#include "game/world/objects/actions/WorldTriggerData.h"

namespace game {

// Asks a player on their first logins where to go: to their own realm, to the town, or into a featured minigame. It only reports the choice.
class WorldInitRealmTeleportPanel : public BasePanel {
    EXPOSE(WorldInitRealmTeleportPanel, BasePanel, btnRealm1, btnRealm2, btnQuest1, lblQuestTitle, questIcon, eggHuntModel, orbitJumpModel,
           lblMessage, eggHuntData, orbitJumpData, OnUIClickPlayerRealm, OnUIClickCentralRealm, OnUIClickQuest)
public:
    Callback<void()> EventSelectPlayerRealm, EventSelectCentralRealm;
    Callback<void(const WorldTriggerGameData&)> EventSelectQuest;

    Ref<SceneObject> btnRealm1, btnRealm2, btnQuest1;
    Ref<Label> lblQuestTitle;
    Ref<Sprite> questIcon;
    Ref<SceneObject> eggHuntModel, orbitJumpModel;  // only one of them is shown on the card
    Ref<Label> lblMessage;                          // why the player is back here
    WorldTriggerGameData eggHuntData, orbitJumpData;
    WorldTriggerGameData questToTrigger;

    static WorldInitRealmTeleportPanel& GeneratePanel(const std::string& p_path = "UI/Map/WorldInitRealmTeleportPanel");

    void AddEvents() override;
    void Show() override;
    void SetQuestButtonInfo();  // hides the button while its minigame is not in the catalogue
    void ShowError(const std::string& p_code);

    void OnUIClickPlayerRealm() { StartRoutine(SelectRealm(*btnRealm1, EventSelectPlayerRealm)); }
    void OnUIClickCentralRealm() { StartRoutine(SelectRealm(*btnRealm2, EventSelectCentralRealm)); }
    void OnUIClickQuest();

private:
    Routine SelectRealm(SceneObject& p_button, Callback<void()> p_report);
    void DisableButtons(const SceneObject& p_chosen);
};

}  // namespace game
