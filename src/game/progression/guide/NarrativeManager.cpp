#include "game/progression/guide/NarrativeManager.h"

#include <optional>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/data/Json.h"
#include "engine/data/Names.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/core/GameConfig.h"
#include "game/core/SceneLoader.h"
#include "game/core/SoundConfig.h"
#include "game/core/StorageManager.h"
#include "game/core/WorldEventId.h"
#include "game/data/WorldRoomManager.h"
#include "game/progression/guide/DialoguePanel.h"
#include "game/progression/guide/GuideScript.h"
#include "game/progression/guide/NarrativeTriggers.h"
#include "game/progression/guide/videos/VideoConfig.h"
#include "game/progression/guide/videos/VideoPlayerManager.h"
#include "game/progression/notifications/NotificationDialogManager.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/social/FoodStandManager.h"
#include "game/world/ui/ScreenWorld.h"
#include "game/world/ui/hud/WorldHUDBottomPanel.h"
#include "game/world/ui/hud/WorldHUDNotificationMessagePanel.h"
#include "game/world/ui/hud/WorldMainHUD.h"
#include "game/world/ui/menus/WorldHUDPetPanel.h"

namespace game {

REGISTER(NarrativeManager)

NarrativeManager& NarrativeManager::Instance() {
    if (!instance) instance = SceneObject::FindFirst<NarrativeManager>();
    if (!instance) instance = &SceneObject::Make("Narrative Manager").Add<NarrativeManager>();
    instance->_Initialise();
    return *instance;
}

void NarrativeManager::_Initialise() {
    if (std::exchange(isInited, true)) return;
    object().isKept = true;
    AddEvents();
}

void NarrativeManager::AddEvents() {
    listeners.Add(SceneLoader::EVENT_LOAD_SCREEN, Call<&NarrativeManager::EventLoadScreen>(this));
    listeners.Add(WorldEventId::SWIM_OXYGEN_LIMITED, Call<&NarrativeManager::ExplainSwimming>(this));
    listeners.Add(WorldEventId::VEHICLE_ACTION, Call<&NarrativeManager::SkipMachineHint>(this));
}

// Does not end the running dialogue, which may be the welcome to an ocean.
void NarrativeManager::ExplainSwimming(bool p_inWater) {
    if (!p_inWater) return;
    const Ref<WorldPlayerController> player = WorldController::worldPlayer();
    if (!player || !player->character->vehicle) StartRoutine(Run("FirstSwim"));
}

// Whoever sits in a machine knows how to get in, even if the hint is just being shown.
void NarrativeManager::SkipMachineHint() {
    const std::string& flag = GuideScript::Get().dialogues.at("MachineFirstTap").flag;
    if (!GetStatus(flag)) Save(flag, true);
    if (lastStarted != "MachineFirstTap") return;
    Interrupt();
    DialoguePanel::CloseLastPanel();
}

void NarrativeManager::CallDestroy() {
    if (std::exchange(isDestroyed, true)) return;
    DbLog::Log("NarrativeManager call Destroy!");
    StopRoutines();
    RemoveEvents();
    object().Destroy();
}

// ---- Flags

// Returns the flags of the current profile. They are reloaded whenever the profile has changed, so that they are never saved to another one.
Table& NarrativeManager::narratives() {
    static Table flags;
    static std::optional<std::string> profile;
    if (profile != StorageManager::GetPlayerProfile()) {
        profile = StorageManager::GetPlayerProfile();
        flags = {};
        Load(StorageManager::GetNarratives());
    }
    return flags;
}

bool NarrativeManager::GetStatus(const std::string& p_id) {
    const Value& status = narratives().Find(p_id);
    return status.Is<bool>() && status.As<bool>();
}

void NarrativeManager::Save(const std::string& p_id, bool p_status, bool p_saveStorage) {
    SetStatus(p_id, p_status);
    StorageManager::SaveNarratives(ToJson(narratives()));
    if (p_saveStorage) StorageManager::Save();
}

void NarrativeManager::Load(const std::string& p_data) {
    if (p_data.empty()) return;
    try {
        Load(ParseJson(p_data).As<Table>());
    } catch (const DataError& error) {
        DbLog::LogWarning(Text("The guide's flags cannot be read: ", error.what()));
    }
}

void NarrativeManager::MarkAllSeen() {
    for (const auto& [name, dialogue] : GuideScript::Get().dialogues)
        if (!dialogue.flag.empty()) SetStatus(dialogue.flag, true);
    for (const VideoConfig::Topic& topic : VideoConfig::TOPICS) SetStatus(VideoConfig::GetID(topic.id), true);
    StorageManager::SaveNarratives(ToJson(narratives()));
    StorageManager::Save();
}

// ---- The interpreter

namespace {

// Lowers the volume of the music, or that of the effects as well, during its lifetime, which also ends when the routine is stopped.
class Ducking {
public:
    Ducking(float p_volume, bool p_isMusicOnly) {
        Audio::SetVolume(SoundConfig::MUSIC, StorageManager::musicOn() ? p_volume : 0);
        if (!p_isMusicOnly) Audio::SetVolume(SoundConfig::SFX, StorageManager::soundOn() ? p_volume : 0);
    }
    Ducking(const Ducking&) = delete;
    ~Ducking() { SoundConfig::CheckAudioSettings(); }
};

bool IsSeen(const GuideDialogue& p_dialogue) { return !p_dialogue.flag.empty() && NarrativeManager::GetStatus(p_dialogue.flag); }

Ref<WorldMainHUD> FindHUD() {
    const Ref<ScreenWorld> realm = ScreenBase::current ? ScreenBase::current->object().Get<ScreenWorld>() : nullptr;
    return realm ? realm->mainHUD : nullptr;
}

// Returns whether the player has to answer a request of another player.
bool IsPlayerAsked() {
    const Ref<WorldMainHUD> hud = FindHUD();
    return hud && hud->bottomPanel && hud->bottomPanel->notificationPanel && hud->bottomPanel->notificationPanel->isShow();
}

// Returns whether the guide's box would lie behind a video, or over a question.
bool IsBoxCovered() { return IsPlayerAsked() || VideoPlayerManager::isPlaying; }

bool IsBoxClosed() { return !DialoguePanel::isHasPanelDisplay(); }
bool IsBoxSeen() { return IsBoxClosed() || DialoguePanel::isAnyInSight(); }

bool IsPlayerOccupied() {
    const Ref<WorldMainHUD> hud = FindHUD();
    return IsBoxCovered() || NotificationDialogManager::isBusy() || FoodStandManager::isAnyMenuOpen() || (hud && hud->hasOpenPanel());
}

}  // namespace

bool NarrativeManager::Start(const std::string& p_name, Box p_parent) {
    if (IsSeen(GuideScript::Get().dialogues.at(p_name))) return false;
    Interrupt();
    lastStarted = p_name;
    StartRoutine(Run(p_name, p_parent));
    return true;
}

// Ends all dialogues. The next line takes the place of one that is still shown.
void NarrativeManager::Interrupt() {
    StopRoutines();
    isSpeaking = false;
    lastStarted.clear();
}

Routine NarrativeManager::Run(std::string p_name, Box p_parent) {
    const GuideDialogue& dialogue = GuideScript::Get().dialogues.at(p_name);
    if (IsSeen(dialogue)) co_return;
    if (dialogue.closesLastBox) DialoguePanel::CloseLastPanel();
    if (dialogue.savesAtOnce) Save(dialogue.flag, true);

    std::optional<Ducking> ducking;
    for (const GuideStep& step : dialogue.steps) {
        using enum GuideStep::Verb;
        const bool isLine = step.verb == SAY || step.verb == SHOW;
        if (isLine && isSpeaking) co_await Until(IsBoxClosed);     // the line of a dialogue beside this one
        if (!dialogue.savesAtOnce && IsSeen(dialogue)) co_return;  // meanwhile the player has heard it, or has found out without the hint
        if (isLine) {
            ShowLine(step, dialogue, p_parent);
            isSpeaking = true;
        }
        if (step.verb == SHOW) co_await Until(IsBoxSeen);  // the player may leave before the line is shown
        if (step.verb == SAY) co_await Until(IsBoxClosed);
        if (step.verb == WAIT) co_await Seconds(step.number);
        if (step.verb == RUN) co_await StartRoutine(Run(step.names.front(), p_parent));
        if (step.verb == SAVE) Save(step.names.front(), true);
        if (step.verb == MUSIC || step.verb == VOLUME) ducking.emplace(step.number, step.verb == MUSIC);
    }

    if (!dialogue.flag.empty() && !dialogue.savesAtOnce) Save(dialogue.flag, true);
    if (dialogue.rest > 0) co_await Seconds(dialogue.rest);
}

void NarrativeManager::ShowLine(const GuideStep& p_step, const GuideDialogue& p_dialogue, Box p_parent) {
    const std::string& id = p_step.names.size() > 1 ? Random::Of(p_step.names) : p_step.names.front();
    const GuideLine& line = GuideScript::Get().lines.at(id);
    const int speed = p_step.speed > 0 ? p_step.speed : line.speed;
    const std::string text = Join(Split(line.text, "<sprite=paw>"), WorldHUDPetPanel::buttonIcon());
    DialoguePanel::ShowDialogue(DialoguePanelType::NARRATIVE, DialoguePanelCharacter::AI, text,
                                {.vo = id,
                                 .anchor = p_dialogue.anchor,
                                 .delay = line.pause,
                                 .charsPerSecond = speed,
                                 .parent = p_parent,
                                 .mustWait = p_dialogue.speaksAtOnce ? IsBoxCovered : IsPlayerOccupied});
}

// ---- Stories, landings and videos

void NarrativeManager::StartStory(const std::string& p_name, Box p_parent, const Completion& p_action) {
    OnDialogComplete = p_action;
    Interrupt();
    StartRoutine(TellStory(p_name, p_parent));
}

Routine NarrativeManager::TellStory(std::string p_name, Box p_parent) {
    co_await StartRoutine(Run(p_name, p_parent));
    const Completion action = OnDialogComplete;  // a copy, since the callback may start the next part and replace itself
    action();
}

void NarrativeManager::CheckAndShowInteriors(LOCATION_TRIGGERS p_location, Box p_parent) {
    const std::string name = Text("Interiors/", NameOf(p_location));
    if (GuideScript::Get().dialogues.contains(name)) Start(name, p_location == LOCATION_TRIGGERS::SUSHI_RESTO ? p_parent : nullptr);
    else Save(Text("AI_DIALOGUE_INTERIORS_", NameOf(p_location)), true);
}

// Returns whether the player is in a realm that they may shape.
static bool IsInOwnRealm() {
    const Shared<WorldRoomVO> room = WorldRoomManager::currentRoom;
    return room && room->isPlayerWorld && room->isAllowTerraform;
}

void NarrativeManager::CheckAndShowTour() {
    const Shared<WorldRoomVO> room = WorldRoomManager::currentRoom;
    if (room && room->sfsRoomName == GameConfig::DEFAULT_ROOM) CheckAndShowCommunityIntro();
    if (IsInOwnRealm()) CheckAndShowPlayerRealmIntro();
}

void NarrativeManager::CheckAndShowOtherRealmLanding() {
    Interrupt();
    StartRoutine(Land());
}

Routine NarrativeManager::Land() {
    co_await StartRoutine(Run("OtherRealmLanding"));
    const std::string room = WorldRoomManager::currentRoom ? WorldRoomManager::currentRoom->sfsRoomName : "";
    if (room == "WorldArctic") CheckAndShowArcticIntro();
    if (room == "WorldForest") CheckAndShowForestIntro();
    if (room == "WorldDesert") CheckAndShowDesertIntro();
    if (room == "WorldOcean") CheckAndShowOceanIntro();
}

// Shows the arrival dialogue at the first landing. The follow-up comes at the second landing with a probability of one half, and otherwise at the
// third.
void NarrativeManager::ShowArrivalOrFollowUp(const std::string& p_realm) {
    if (Start(p_realm + "Arrival")) return;
    const std::string secondLanding = ToUpper(p_realm) + "_REALM_BUG_1";
    if (GetStatus(secondLanding) || Random::Chance(0.5f)) StartRoutine(Run(p_realm + "FollowUp"));
    Save(secondLanding, true);
}

// Returns whether a help video has to be shown. A topic without a video is not marked as seen, so that its video is shown once there is one.
static bool IsVideoDue(const std::string& p_videoID) {
    return VideoPlayerManager::HasVideo(p_videoID) && !NarrativeManager::GetStatus(VideoConfig::GetID(p_videoID));
}

void NarrativeManager::CheckAndShowInstructionVideo(const std::string& p_videoID) {
    Interrupt();
    StartRoutine(ShowVideo(p_videoID));
}

Routine NarrativeManager::ShowVideo(std::string p_videoID) {
    constexpr const char* EDITOR_MUSIC = "dari_avatarmanage_music";
    constexpr float SECONDS_BEFORE_SHOP_LINE = 5;
    if (IsVideoDue(p_videoID)) {
        Save(VideoConfig::GetID(p_videoID), true);
        const bool pausesMusic = p_videoID == VideoConfig::HELP_AVATARMANAGER && Audio::currentMusic() == EDITOR_MUSIC;
        if (pausesMusic) Audio::StopMusic();
        VideoPlayerManager::PlayVideo(p_videoID);
        DialoguePanel::CloseLastPanel();
        co_await Until([] { return !VideoPlayerManager::isPlaying; });
        if (pausesMusic) Audio::PlayMusic(EDITOR_MUSIC);
        if (p_videoID == VideoConfig::HELP_SHOPGIFT) co_await Seconds(SECONDS_BEFORE_SHOP_LINE);
    }
    if (p_videoID == VideoConfig::HELP_SHOPGIFT) Start("ShopIntro");
    if (p_videoID != VideoConfig::HELP_BUILDERTOOLS) co_return;
    co_await StartRoutine(Run("BuilderIntro"));
    if (IsInOwnRealm()) co_await StartRoutine(Run("PlayerRealmIntro"));
}

}  // namespace game
