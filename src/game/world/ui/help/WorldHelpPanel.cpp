/*
 * Offers help videos, the controls' pages and web links. Init hides the topics that have no video,
 * and a click finds its video by the button's name in the same table, HELP_TOPICS.
 */
#include "game/world/ui/help/WorldHelpPanel.h"

#include <map>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/core/ServerConfig.h"
#include "game/net/GameSessionManager.h"
#include "game/progression/guide/videos/VideoConfig.h"
#include "game/progression/guide/videos/VideoPlayerManager.h"
#include "game/ui/InstantiatePanel.h"
#include "game/ui/StatusBanner.h"
#include "game/world/ui/help/WorldControlsPanel.h"

namespace game {

REGISTER(WorldHelpPanel)

// Video ids by the names of their buttons.
static const std::map<std::string, std::string> HELP_TOPICS = {
    {"MainHud", VideoConfig::HELP_MAINHUD},
    {"Friend", VideoConfig::HELP_FRIENDSMANAGER},
    {"Avatar", VideoConfig::HELP_AVATARMANAGER},
    {"PlayerRealms", VideoConfig::HELP_PLAYERPRIVACY},
    {"Terraforming", VideoConfig::HELP_TERRAFORMING},
    {"BuilderTools", VideoConfig::HELP_BUILDERTOOLS},
    {"Shopping", VideoConfig::HELP_SHOPGIFT},
    {"PetDrone", VideoConfig::HELP_PETDRONES},
    {"BattleSkills", VideoConfig::HELP_BATTLESKILLS},
    {"GetaJob", VideoConfig::HELP_GETAJOB},
    {"KickIt", VideoConfig::HELP_KICKIT},
    {"OrbitJump", VideoConfig::HELP_ORBITJUMP},
    {"DroneRace", VideoConfig::HELP_DRONERACE},
    {"DeepDive", VideoConfig::HELP_DEEPDIVE},
    {"MissionRover", VideoConfig::HELP_MISSIONROVER},
    {"DroneTanks", VideoConfig::HELP_DRONETANKS},
};

WorldHelpPanel& WorldHelpPanel::GeneratePanel(const std::string& p_path) { return InstantiatePanel<WorldHelpPanel>(p_path); }

void WorldHelpPanel::Init() {
    Parent::Init();
    // Each topic's name must be a key of HELP_TOPICS, since at() throws for an unknown one. The
    // button "Friend", for example, stands for HELP_FRIENDSMANAGER.
    for (const Ref<SceneObject>& topic : topics) topic->SetActive(VideoPlayerManager::HasVideo(HELP_TOPICS.at(topic->name)));
}

void WorldHelpPanel::Show() {
    GameSessionManager::UpdateHelpScreenData();
    // Controls left open the last time are put away, so the panel starts with its topics.
    controlsPanel->Hide();
    Parent::Show();
}

void WorldHelpPanel::OnUIClickVideo(Ref<SceneObject> p_topic) {
    Audio::Play("ui_positive");
    VideoPlayerManager::PlayVideo(HELP_TOPICS.at(p_topic->name));
}

void WorldHelpPanel::OnUIClickGameControls() {
    Audio::Play("ui_positive");
    controlsPanel->Show();
    // Init runs on each opening to choose the page again, by the input in use now and not by the
    // page the player last left.
    controlsPanel->Init();
}

void WorldHelpPanel::OpenWebPage(const std::string& p_path) {
    Audio::Play("ui_positive");
    // The path is appended as it is, so it brings its own leading slash, as "/privacy" does.
    StatusBanner::OpenLink(ServerConfig::WEB_HOST + p_path);
}

}  // namespace game
