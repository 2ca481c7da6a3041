#pragma once

#include "engine/data/Files.h"
#include "engine/render/Screen.h"
#include "engine/resources/Scenes.h"
#include "support/Make.h"

namespace engine {

// Returns the current picture, and saves it in build/pictures.
inline Image TakePicture(const std::string& p_name, int p_width = 640, int p_height = 360) {
    Screen::OpenHidden(p_width, p_height);
    Frame::Run(0);
    const Image picture = Screen::TakePicture();
    Files::Write("build/pictures/" + p_name + ".png", picture.EncodePng());
    return picture;
}

// Loads a scene, and runs it for a while without drawing.
inline void RunScene(const std::string& p_name, float p_seconds = 0) {
    Scenes::Load(p_name);
    RunFrames(1 + static_cast<int>(p_seconds * 30), 1 / 30.f);
}

// The difference of two colors, from 0 to 1.
inline float Difference(const Color& p_one, const Color& p_other) {
    return std::max({std::abs(p_one.r - p_other.r), std::abs(p_one.g - p_other.g), std::abs(p_one.b - p_other.b)});
}

}  // namespace engine
