#pragma once

#include "engine/object/SceneObject.h"
#include "engine/ui/Label.h"
#include "game/Engine.h"

namespace game {

// "3", "2", "1" a second apart, then "GO!" for 0.75 s (template "UI/Minigame/Countdown"). Its object is active only meanwhile.
class MinigameCountdown : public Component {
    EXPOSE(MinigameCountdown, Component, countDownText, container, sound)
public:
    Callback<void()> EventGo;        // called when "GO!" appears
    Callback<void()> EventFinished;  // called when it disappears

    Ref<Label> countDownText;
    Ref<SceneObject> container;  // pops with each text
    std::string sound = "dari_games_startgame";

    void Play(float p_first = 1);              // shows the "3" for this many seconds: fewer if the others' countdown has already begun
    void Stop();                               // raises no events
    void ShowText(const std::string& p_text);  // shows any text, until Stop is called

private:
    Routine Count(float p_first);
};

}  // namespace game
