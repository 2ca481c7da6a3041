#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/object/SceneObject.h"
#include "game/core/EventId.h"
#include "game/progression/events/GameEventVO.h"

namespace game {

// The timed events that the server has announced. The local clock moves each from upcoming to ongoing to ended; experience events also
// become boosts of the ProgressionManager.
class GameEventManager {
public:
    static constexpr EventId<Shared<GameEventDAO>> LOAD_GAME_EVENT{"GEM.LOAD_GAME_EVENT"};
    static constexpr EventId<Shared<GameEventDAO>> ACTIVE_GAME_EVENT{"GEM.ACTIVE_GAME_EVENT"};
    static constexpr EventId<Shared<GameEventDAO>> PLAY_GAME_EVENT{"GEM.PLAY_GAME_EVENT"};
    static constexpr EventId<Shared<GameEventDAO>> COMPLETE_GAME_EVENT{"GEM.COMPLETE_GAME_EVENT"};
    static constexpr EventId<Shared<GameEventDAO>> END_GAME_EVENT{"GEM.END_GAME_EVENT"};

    static inline std::vector<Shared<GameEventDAO>> gameEvents;  // upcoming or running

    static void Initialise();
    static void Clear();  // called at a login, after which the server announces the events again

    // ---- Descriptions
    static void AddEventVO(const Shared<GameEventVO>& p_description);
    static Shared<GameEventVO> AddCustomEventVO(const Table& p_description);  // null without an "id"
    static Shared<GameEventVO> GetEventVO(const std::string& p_id);
    static bool HasEventVO(const std::string& p_id) { return gameEventVOs.contains(p_id); }

    // ---- Live events
    static bool hasGameEvent() { return !gameEvents.empty(); }
    static Shared<GameEventDAO> GetGameEvent(const std::string& p_id);
    static bool HasGameEvent(const std::string& p_id) { return GetGameEvent(p_id) != nullptr; }
    static bool HasGameEvent(const Shared<GameEventDAO>& p_event);
    static Shared<GameEventDAO> GetEggHuntEvent() { return GetGameEvent("EventEggHunt"); }
    static Shared<GameEventDAO> GetRunningEvent(const Shared<MinigameVO>& p_game);  // the running event that this game belongs to
    static Shared<GameEventDAO> GetPriorityEvent();                                 // sorts the list by importance, and returns the first event

    static void LoadGameEvent(const Shared<GameEventDAO>& p_event);
    static void ActiveGameEvent(const Shared<GameEventDAO>& p_event);
    static void PlayGameEvent(const Shared<GameEventDAO>& p_event);
    static void CompleteGameEvent(const Shared<GameEventDAO>& p_event);
    static void EndGameEvent(Shared<GameEventDAO> p_event);
    static void EndGameEvent(const std::string& p_id) { EndGameEvent(GetGameEvent(p_id)); }
    static void CheckGameEvents();

private:
    static inline std::map<std::string, Shared<GameEventVO>> gameEventVOs;
    static inline bool isInited = false;
};

// Updates the timed events in every scene.
class GameEventManagerProcess : public Component {
    EXPOSE(GameEventManagerProcess, Component)
public:
    void OnFrame() override { GameEventManager::CheckGameEvents(); }
};

}  // namespace game
