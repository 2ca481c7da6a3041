#pragma once

#include "engine/object/Callback.h"
#include "engine/render/Image.h"

namespace engine {

// The output: a window, or an identical off-screen picture. Without either, as in most tests, nothing is drawn, and it measures 1920 by 1080.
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

    static inline int quality = 2;  // of the pictures: 0 for slow devices, 1 or 2
    static int standardQuality();   // the best that this device draws fluently

    static inline bool isHeld = false;  // keeps the last picture; cameras that are asked to still draw into their targets

    static void Draw();  // all cameras, and shows the result
    static Image TakePicture();
};

}  // namespace engine
