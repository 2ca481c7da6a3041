#pragma once

#include "engine/object/Callback.h"
#include "engine/render/Image.h"

namespace engine {

// The output: a window, or an equivalent off-screen canvas. Without either, as in most tests, nothing is drawn, and the size is 1920 by 1080.
class Screen {
public:
    static void OpenWindow(const std::string& p_title);  // throws when there is no display
    static void OpenHidden(int p_width, int p_height);
    static bool isOpen();
    static void Close();

    static int width();  // in pixels
    static int height();
    static float aspect() { return static_cast<float>(width()) / static_cast<float>(height()); }
    static void SetSize(int p_width, int p_height);
    static inline Signal<> EventResize;

    static inline int quality = 2;  // the graphics quality: 0 for slow devices, 1 or 2
    static int standardQuality();   // the best quality at which this device is fast enough

    static inline bool isHeld = false;  // keeps showing the last frame; cameras can still draw into their targets on request

    static void Draw();  // draws all cameras and presents the result
    static Image TakePicture();
};

}  // namespace engine
