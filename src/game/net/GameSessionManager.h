#pragma once

#include <string>
#include <string_view>

#include "engine/object/Component.h"
#include "game/Engine.h"

namespace engine {
class Table;
}

namespace game {

// Session telemetry: time spent in rooms, minigames, building, quests, pets and chat. It sends the totals since the first login every two minutes,
// and once more at the end.
class GameSessionManager : public Component {
    EXPOSE(GameSessionManager, Component)
public:
    static constexpr int ORDER = -100;  // runs before the components that close the connection, so that the last record is still sent
    static constexpr float RECORD_TIME = 120;

    static void Initialise();

    // Activities with a beginning and an end. The type of a room is "EXTERIOR", "INTERIOR" or "SPACE".
    static void TrackRoomSession(const std::string& p_roomId, bool p_isPlayerRealm, std::string_view p_roomType);
    static void CompleteRoomSession();
    static void TrackMinigameSession(const std::string& p_gameId);
    static void CompleteMinigameSession();
    static void TrackBuilderSession();
    static void CompleteBuilderSession();
    static void TrackTerraformingSession();
    static void CompleteTerraformingSession();
    static void CompleteAllSessions();

    // Single events.
    static void TrackQuest(const std::string& p_questId, bool p_isCompleted);
    static void TrackPetActions(const std::string& p_actionId, const std::string& p_petName, bool p_isDrone);
    static void UpdateActionsData(const std::string& p_id);
    static void UpdateGesturesData(const std::string& p_id);
    static void UpdateEmoticonsData(const std::string& p_id);
    static void UpdateThumbsUpData(const std::string& p_id);
    static void UpdateThumbsDownData(const std::string& p_id);
    static void UpdateChatData();
    static void UpdateHelpScreenData();
    static void UpdateHelpVideoData();
    static void UpdateTeleportData(const std::string& p_destination);

    static Table record();      // the record that would be sent now
    static void SaveSession();  // sends the record

    void OnCreate() override;
    void OnFrame() override;
    void OnQuit() override { CallDestroy(); }
    void CallDestroy();  // sends the last record

private:
    void EventLogin();
};

}  // namespace game
