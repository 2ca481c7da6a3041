#pragma once

#include <string>

#include "engine/data/Table.h"
#include "engine/object/SceneObject.h"
#include "engine/object/Shared.h"
#include "game/Engine.h"

namespace game {

// Who runs the match of a game room: nobody, a host application on the server, or the player in the lowest slot.
enum class HostMode { NONE, SERVER_HOST, FIRST_PLAYER };

// A minigame of the catalogue, in assets/Records/Data/MinigameVO.
class MinigameVO : public Asset {
    EXPOSE(MinigameVO, Asset, isScene, hostMode, displayName, gameCode, version, hostApp, templatePath, minPlayer, maxPlayer, isShiftPaid, realm)
public:
    bool isScene = false;  // has a scene of its own; otherwise it is a template in the scene ScreenGame
    HostMode hostMode = HostMode::NONE;
    std::string displayName;
    std::string gameCode;  // the room group of its rooms on the server
    std::string version;   // only players with the same one are matched
    std::string hostApp;
    std::string templatePath;          // the scene, or the template
    int minPlayer = 1, maxPlayer = 1;  // the chosen mode overwrites both
    bool isShiftPaid = false;          // for the server: coins come with "game.rewardPlayTime", and not at the end of the game
    std::string realm;                 // for the server: the id of the WorldRoomVO that counts as visited, too

    bool isMultiplayerGame() const { return maxPlayer > 1; }
    Ref<SceneObject> LoadGameTemplate();
    void UnloadGameTemplate() { loadedTemplate = nullptr; }

private:
    Ref<SceneObject> loadedTemplate;
};

enum class MODE_TYPE { NONE, VS_TEAM, VS_AI, FREE_FOR_ALL, CAPTURE_FLAG };

// One way to play a minigame. Its id is the room variable "gm", by which players of the same mode find each other.
class MinigameModeVO : public Asset {
    EXPOSE(MinigameModeVO, Asset, type, minPlayers, maxPlayers, isDisabled, displayName, displayModeIcon, displayStageIcon, startGameTitle,
           startGameDescription, rulesTitle, rulesDescription)
public:
    MODE_TYPE type = MODE_TYPE::NONE;
    int minPlayers = 1, maxPlayers = 10;
    bool isDisabled = false;  // listed, but cannot be chosen
    std::string displayName;
    std::string displayModeIcon, displayStageIcon;  // sprites
    std::string startGameTitle, startGameDescription;
    std::string rulesTitle, rulesDescription;
};

// A place for the host of a room to choose: the stage of a battle, the track of a race. A variable of the room holds its id: a number or a text.
class MinigameStageVO : public Asset {
    EXPOSE(MinigameStageVO, Asset)
public:
    virtual Value GetStageID() const = 0;
    virtual const std::string& GetStageName() const = 0;
    virtual const std::string& GetStageIcon() const = 0;  // a sprite
    virtual bool IsPlayableIn(const Shared<MinigameModeVO>& /*p_mode*/) const { return true; }
};

// An activity that players share without leaving their realm, such as a game of catch.
class SocialGameVO : public Asset {
    EXPOSE(SocialGameVO, Asset, displayName, gameCode)
public:
    std::string displayName, gameCode;
    std::string networkGameId;  // of the round that is running
    double timeStart = 0;       // seconds

    void SetNetWorkGameId(const std::string& p_id) { networkGameId = p_id; }
    void SetTimeStart(double p_time) { timeStart = p_time; }
};

}  // namespace game
