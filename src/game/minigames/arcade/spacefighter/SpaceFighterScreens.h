/*
 * Declares the title, play and end panels of the space fighter, and the view that gives access to
 * them. The panels only display what they are given and know nothing of the rules. The one signal
 * that goes back is OnEventStartGame, which the title panel sends after its fade.
 */
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Tweener.h"
#include "game/minigames/arcade/common/ArcadeViewControl.h"

namespace game::arcade::spacefighter {

// The title screen. It fades out before a round starts.
class SpaceFighterMenuPanel : public Component {
    EXPOSE(SpaceFighterMenuPanel, Component, highScoreLbl, transitionOverlay, StartGame)
public:
    Callback<void()> OnEventStartGame;

    Ref<Label> highScoreLbl;
    Ref<AlphaTween> transitionOverlay;

    void ShowHighScore(int p_score) { highScoreLbl->text = Text("BEST SCORE: ", p_score); }
    void StartGame();

private:
    // Set by the first StartGame, which makes it ignore later calls.
    bool isStarting = false;
};

// The score and health during a round. The panel fades in.
class SpaceFighterPlayPanel : public Component {
    EXPOSE(SpaceFighterPlayPanel, Component, scoreLbl, healthLbl, healthBar, transitionOverlay)
public:
    Ref<Label> scoreLbl, healthLbl;
    Ref<Sprite> healthBar;
    Ref<AlphaTween> transitionOverlay;

    void SetScore(int p_score) { scoreLbl->text = Text("SCORE: ", p_score); }
    void SetHealth(float p_percent);

    // Restarts the fade, so that it runs each time the panel is enabled and not just the first
    // time.
    void OnEnable() override { transitionOverlay->Restart(); }
};

// The end of a round.
class SpaceFighterCompletePanel : public Component {
    EXPOSE(SpaceFighterCompletePanel, Component, scoreLbl, highScoreLbl)
public:
    Ref<Label> scoreLbl, highScoreLbl;

    void ShowScores(int p_score, int p_highScore);
};

// Finds the typed panel on each of the panel objects of the base class. The results are
// dereferenced unchecked, so each object must carry its component.
class SpaceFighterViewControl : public ArcadeViewControl {
    EXPOSE(SpaceFighterViewControl, ArcadeViewControl)
public:
    SpaceFighterMenuPanel& menu() const { return *startPanel->Get<SpaceFighterMenuPanel>(); }
    SpaceFighterPlayPanel& play() const { return *playPanel->Get<SpaceFighterPlayPanel>(); }
    SpaceFighterCompletePanel& complete() const { return *completePanel->Get<SpaceFighterCompletePanel>(); }
};

}  // namespace game::arcade::spacefighter
