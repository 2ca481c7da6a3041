#pragma once

#include "engine/ui/Label.h"
#include "game/Engine.h"
#include "game/minigames/framework/invite/Invitations.h"

namespace game {

// Tells a player who plays catch what to do next: whom the game waits for, or who has the ball.
class CatchHint : public Component {
    EXPOSE(CatchHint, Component, label)
public:
    Ref<Label> label;

    void OnFrame() override;

private:
    InvitationStatus status = InvitationStatus::NONE;  // of the latest invitation
    double statusSince = 0;
};

}  // namespace game
