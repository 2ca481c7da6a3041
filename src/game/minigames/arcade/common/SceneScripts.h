#pragma once

#include "engine/ui/Label.h"
#include "game/Engine.h"

namespace game::arcade {

// Cycles the color of a label through fourteen colors. More than three changes a second are hard on the eyes.
class OldschoolColorRotator : public Component {
    EXPOSE(OldschoolColorRotator, Component, ColorLabel, RotateTimeDelay)
public:
    Ref<Label> ColorLabel;
    float RotateTimeDelay = 0.05f;  // seconds

    void OnFrame() override;

private:
    std::size_t currentColorIndex = 0;
    float nextTime = 0;
};

// Turns its object about its own axes by so many degrees in each frame.
class AutoRotator : public Component {
    EXPOSE(AutoRotator, Component, XRotation, YRotation, ZRotation)
public:
    float XRotation = 0, YRotation = 0, ZRotation = 0;

    void OnFrame() override;
};

// Plays a named sound when it appears, or when Play is called. If it is in the world, the sound comes from there.
class AudioControl : public Component {
    EXPOSE(AudioControl, Component, audioID, volume, isPlayOnAwake, Play)
public:
    std::string audioID;
    float volume = 1;
    bool isPlayOnAwake = true;

    void Play();

    void OnEnable() override;
};

// Lets a button open a web page or write a letter ("mailto:"). The button is hidden if there is no address.
class WebLink : public Component {
    EXPOSE(WebLink, Component, address, appName, Open)
public:
    std::string address;
    std::string appName;  // for a letter to its support, whose subject also tells the version

    void Open();

    void OnCreate() override;
};

// Hides the mouse pointer while it exists.
class MouseCursorHider : public Component {
    EXPOSE(MouseCursorHider, Component)
public:
    void OnCreate() override;
    void OnDestroy() override;
};

// Lets a key end the whole program, for scenes that run on their own.
class ApplicationQuitter : public Component {
    EXPOSE(ApplicationQuitter, Component, AllowEscapeToQuit, QuitAxisName, DoQuit)
public:
    bool AllowEscapeToQuit = false;
    std::string QuitAxisName = "Exit";

    void DoQuit();

    void OnStart() override;
    void OnFrame() override;

private:
    bool axisIsDefined = false;
};

}  // namespace game::arcade
