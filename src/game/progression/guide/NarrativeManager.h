#pragma once

#include <string>

#include "engine/data/Table.h"
#include "engine/object/Component.h"
#include "engine/object/Routine.h"
#include "game/core/EventManager.h"

namespace game {

enum class LOCATION_TRIGGERS;
struct GuideDialogue;
struct GuideStep;

// The guide Hex, who explains each screen, place and feature when the player first meets it. The game calls the CheckAndShow functions every time;
// the flags of the profile tell which dialogues have been seen. The dialogues are data (GuideScript). Starting one stops the previous one.
class NarrativeManager : public Component {
    EXPOSE(NarrativeManager, Component)
public:
    using Box = Ref<SceneObject>;  // the parent of a new dialogue box; null: the current screen
    using Completion = Callback<void()>;

    Completion OnDialogComplete;  // for the dialogues of the first battle

    static NarrativeManager& Instance();  // created on first use, and kept across scenes
    static void Initialise() { Instance(); }

    static bool GetStatus(const std::string& p_id);
    static void SetStatus(const std::string& p_id, bool p_status) { narratives()[p_id] = p_status; }
    static void Save(const std::string& p_id, bool p_status, bool p_saveStorage = true);
    static void Load(const std::string& p_data);  // ignores texts that are not a JSON object
    static void Load(const Table& p_data) { narratives() = p_data; }
    static void MarkAllSeen();  // every dialogue and help video

    // ---- First steps
    void CheckAndShowAvatarCreatorIntroMain() { Start("AvatarCreatorIntroMain"); }
    void CheckAndShowAvatarCreatorIntroHead() { Start("AvatarCreatorIntroHead"); }
    void CheckAndShowAvatarCreatorIntroPack() { Start("AvatarCreatorIntroPack"); }
    void CheckAndShowDestinationIntro() { Start("DestinationIntro"); }
    void CheckAndShowCentralSelection() { Start("CentralSelection"); }
    void CheckAndShowPlayerRealmSelection() { Start("PlayerRealmSelection"); }
    void CheckAndShowCommunityIntro() { Start("CommunityIntro"); }
    void CheckAndShowTour();  // of the town, or of a realm that the player may shape, if they are in one
    void CheckAndShowDronesIntro() { Start("DronesIntro"); }
    void CheckAndShowPlayerRealmIntro() { Start("PlayerRealmIntro"); }
    void CheckAndShowPlayerRealmStarJet() { Start("PlayerRealmStarJet"); }
    void CheckAndShowPlayerRealmOutro() { Start("PlayerRealmOutro"); }
    void CheckAndShowInstructionVideo(const std::string& p_videoID);  // an id of VideoConfig

    // ---- The first battle. Its story waits for these dialogues, so they are shown and completed at every call.
    void CheckAndShowQuest(Box p_parent = nullptr, Completion p_action = nullptr) { StartStory("Quest", p_parent, p_action); }
    void CheckAndShowQuest2(Box p_parent = nullptr, Completion p_action = nullptr) { StartStory("Quest2", p_parent, p_action); }
    void CheckAndShowQuest3(Box p_parent = nullptr, Completion p_action = nullptr) { StartStory("Quest3", p_parent, p_action); }
    void CheckAndShowQuestControls(Box p_parent = nullptr, Completion p_action = nullptr) { StartStory("QuestControls", p_parent, p_action); }
    void CheckAndShowPlayerEntersShip(Box p_parent = nullptr, Completion p_action = nullptr) { StartStory("PlayerEntersShip", p_parent, p_action); }
    void CheckAndShowQuestSpiders(Box p_parent = nullptr, Completion p_action = nullptr) { StartStory("QuestSpiders", p_parent, p_action); }
    void CheckAndShowQuestExit(Box p_parent = nullptr, Completion p_action = nullptr) { StartStory("QuestExit", p_parent, p_action); }
    void CheckAndShowQuestExitContinuation(Box p_parent = nullptr, Completion p_action = nullptr) {
        StartStory("QuestExitContinuation", p_parent, p_action);
    }

    // ---- Places
    void CheckAndShowPizzaIntro() { Start("PizzaIntro"); }
    void CheckAndShowStadiumIntro() { Start("StadiumIntro"); }
    void CheckAndShowArcadeIntro() { Start("ArcadeIntro"); }
    void CheckAndShowFunParkIntro() { Start("FunParkIntro"); }
    void CheckAndShowBunkerIntro() { Start("BunkerIntro"); }
    void CheckAndShowWaterParkEntrance() { Start("WaterParkEntrance"); }
    void CheckAndShowWaterParkPath() { Start("WaterParkPath"); }
    void CheckAndShowInteriors(LOCATION_TRIGGERS p_location, Box p_parent = nullptr);
    void CheckAndShowAtlasIntro() { Start("AtlasIntro"); }
    void CheckAndShowSimulatorDeepDive() { Start("SimulatorDeepDive"); }
    bool CheckAndShowSimulatorOrbitalJump(Box p_parent = nullptr) { return Start("SimulatorOrbitalJump", p_parent); }  // returns whether it is shown

    // ---- The outer realms
    void CheckAndShowOtherRealmIntro() { Start("OtherRealmIntro"); }
    void CheckAndShowOtherRealmLanding();
    void CheckAndShowArcticIntro() { ShowArrivalOrFollowUp("Arctic"); }
    void CheckAndShowForestIntro() { ShowArrivalOrFollowUp("Forest"); }
    void CheckAndShowDesertIntro() { ShowArrivalOrFollowUp("Desert"); }
    void CheckAndShowOceanIntro() { Start("OceanArrival"); }

    // ---- Features
    void CheckAndShowFirstLoot() { Start("FirstLoot"); }
    void CheckAndShowFirstTimeLevelUp() { Start("FirstTimeLevelUp"); }
    void CheckAndShowFirstTimeGetRewards() { Start("FirstTimeGetRewards"); }
    void CheckAndShowInsufficientCrypto() { Start("InsufficientCrypto"); }
    bool CheckAndShowMachineFirstTap() { return Start("MachineFirstTap"); }
    void CheckAndShowMachineOfAnother() { Start("MachineOfAnother"); }
    void CheckAndShowMachineAtHome() { StartRoutine(Run("MachineAtHome")); }  // beside the running dialogue
    void CheckAndShowPetsHatch() { Start("PetsHatch"); }
    void AnnounceReadyEgg() { StartRoutine(Run("EggIsReady")); }  // beside the running dialogue, which may be the tour
    void CheckAndShowPetsNaming() { Start("PetsNaming"); }
    void CheckAndShowPetsFeeding() { Start("PetsFeeding"); }
    void CheckAndShowPetsTraining() { Start("PetsTraining"); }
    void CheckAndShowPetsSpawning() { Start("PetsSpawning"); }
    void CheckAndShowPetAtHome() { StartRoutine(Run("PetAtHome")); }  // beside the running dialogue

    // ---- Minigames
    void CheckAndShowPetRescueIntro(Box p_parent = nullptr) { Start("PetRescueIntro", p_parent); }
    void CheckAndShowSquadPVPIntro(Box p_parent = nullptr) { Start("SquadPVPIntro", p_parent); }
    void CheckAndShowSquadPVAIIntro(Box p_parent = nullptr) { Start("SquadPVAIIntro", p_parent); }
    void CheckAndShowTankGameIntro(Box p_parent = nullptr) { Start("TankGameIntro", p_parent); }
    void CheckAndShowFutureSoccerIntro(Box p_parent = nullptr) { Start("FutureSoccerIntro", p_parent); }
    void CheckAndShowWaterParkIntro(Box p_parent = nullptr) { Start("WaterParkIntro", p_parent); }
    void CheckAndShowOrbitJumpIntro(Box p_parent = nullptr) { Start("OrbitJumpIntro", p_parent); }

    virtual void _Initialise();
    virtual void AddEvents();
    virtual void RemoveEvents() { listeners.Clear(); }
    virtual void EventLoadScreen() { Interrupt(); }
    virtual void CallDestroy();
    void OnDestroy() override { CallDestroy(); }

private:
    static Table& narratives();  // the flags of the current profile

    void ExplainSwimming(bool p_inWater);
    void SkipMachineHint();

    bool Start(const std::string& p_name, Box p_parent = nullptr);  // returns false if the player has seen it
    void Interrupt();
    Routine Run(std::string p_name, Box p_parent = nullptr);
    static void ShowLine(const GuideStep& p_step, const GuideDialogue& p_dialogue, Box p_parent);

    void StartStory(const std::string& p_name, Box p_parent, const Completion& p_action);
    Routine TellStory(std::string p_name, Box p_parent);
    Routine Land();
    void ShowArrivalOrFollowUp(const std::string& p_realm);
    Routine ShowVideo(std::string p_videoID);

    static inline Ref<NarrativeManager> instance;
    EventListeners listeners;
    std::string lastStarted;  // the last dialogue, unless others have ended it
    bool isSpeaking = false;  // a running dialogue has shown a line, which the others have to let end
    bool isInited = false, isDestroyed = false;
};

}  // namespace game
