#pragma once

#include "game/combat/agents/AISyncChannels.h"
#include "game/minigames/framework/MinigameController.h"

namespace game::goalmatch {

// A value of the match that the host decides. The host sends it whenever it has changed, and the other clients take it over; a new host goes on with
// the last value. The channel sits on the object of the game's controller, whose field it carries.
template <class Value> class MatchSyncValue : public HostOnly<SFSSyncData> {
    EXPOSE(MatchSyncValue, HostOnly)
public:
    template <class Channel> static Ref<Channel> Sync(MinigameController& p_controller, std::string_view p_id) {
        const Ref<Channel> channel = SFSSyncData::Sync<Channel>(&p_controller.object(), p_id, true, true, SFSSyncMode::NONE);
        channel->gameController = &p_controller;
        channel->lastValue = static_cast<MatchSyncValue&>(*channel).value();
        return channel;
    }

    Ref<MinigameController> gameController;
    Value lastValue{};  // the value that was last sent or received

    // Also sends a value that has not changed.
    void SendTime() {
        lastValue = value();
        ForceSyncData();
    }

    void OnLateFrame() override {
        if (value() == lastValue) return;
        lastValue = value();
        if (gameController->isHost()) ForceSyncData();
    }

    void ReceivedSyncText(const Shared<ServerUser>& p_sender, std::string_view p_text) override {
        if (p_text.empty() || !IsHost(p_sender) || gameController->isHost()) return;
        value() = lastValue = Read(p_text);
    }

protected:
    virtual Value& value() = 0;
    virtual Value Read(std::string_view p_text) const = 0;  // throws if the text is invalid, which drops the record
    void UpdateDataToSync() override { data = ToText(lastValue); }
};

}  // namespace game::goalmatch
