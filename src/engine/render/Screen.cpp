#include "engine/render/Screen.h"

#include <epoxy/egl.h>

#include <malloc.h>

#include <chrono>
#include <string_view>

#include "engine/Application.h"
#include "engine/input/Window.h"
#include "engine/object/Clock.h"
#include "engine/render/Blur.h"
#include "engine/render/Camera.h"
#include "engine/render/DynamicResolution.h"
#include "engine/render/Graphics.h"
#include "engine/render/InterfaceHooks.h"

namespace engine {

namespace {

int pixelWidth = 1920, pixelHeight = 1080;
std::unique_ptr<Canvas> canvas;
std::unique_ptr<Canvas> worldCanvas;     // the world at a lower resolution
std::unique_ptr<Canvas> smoothedCanvas;  // the world after anti-aliasing
bool isWorldCanvasOpen = false;
DynamicResolution pace;  // only used for a window; off-screen pictures may take as long as they need
bool isSoftware = false;
bool isPictureWaiting = false;  // in the window's back buffer, still to be presented

// Creates an OpenGL context without a surface. Mesa provides that even without a display and a graphics card.
void OpenContext() {
    const EGLDisplay display = eglGetPlatformDisplayEXT(EGL_PLATFORM_SURFACELESS_MESA, reinterpret_cast<void*>(EGL_DEFAULT_DISPLAY), nullptr);
    EGLConfig config = nullptr;
    EGLint count = 0;
    const EGLint wanted[] = {EGL_SURFACE_TYPE, 0, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_NONE};
    const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_CONTEXT_MINOR_VERSION, 0, EGL_NONE};
    const bool isReady =
        eglInitialize(display, nullptr, nullptr) && eglBindAPI(EGL_OPENGL_ES_API) && eglChooseConfig(display, wanted, &config, 1, &count);
    const EGLContext context = isReady ? eglCreateContext(display, config, EGL_NO_CONTEXT, version) : EGL_NO_CONTEXT;
    if (context == EGL_NO_CONTEXT || !eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context))
        throw std::runtime_error("there is no OpenGL ES 3 on this machine");
}

// Whether OpenGL has a software renderer instead of a graphics card.
bool IsDrawnInSoftware() {
    const std::string_view name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    const auto says = [name](std::string_view p_word) { return name.find(p_word) != name.npos; };
    return says("llvmpipe") || says("softpipe") || says("Software") || says("SwiftShader");
}

// Keeps freed memory in the heap, since the software renderer allocates and frees megabytes for each frame, which would take most of its time.
void PrepareSoftware() {
    isSoftware = IsDrawnInSoftware();
    if (!isSoftware) return;
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 512 << 20);
    mallopt(M_TOP_PAD, 64 << 20);
}

void Fit(std::unique_ptr<Canvas>& p_canvas, int p_width, int p_height) {
    const int samples = Quality::Now().samples;
    if (!p_canvas || p_canvas->isWindow() || p_canvas->width != p_width || p_canvas->height != p_height || p_canvas->samples != samples)
        p_canvas = std::make_unique<Canvas>(p_width, p_height, samples);
}

// With software rendering, copying the finished picture is too slow: the last passes draw into the window itself, unless it has black bars.
void FitScreen() {
    if (!Quality::Now().isSoftwareWindow || Window::letterboxBar() > 0) return Fit(canvas, pixelWidth, pixelHeight);
    if (!canvas || !canvas->isWindow() || canvas->width != pixelWidth || canvas->height != pixelHeight)
        canvas = std::make_unique<Canvas>(pixelWidth, pixelHeight);
}

// Opens the canvas for the world, which has a lower resolution than the interface.
void OpenWorldCanvas(float p_resolution) {
    const auto pixels = [p_resolution](int p_side) { return std::max(1, static_cast<int>(static_cast<float>(p_side) * p_resolution)); };
    Fit(worldCanvas, pixels(pixelWidth), pixels(pixelHeight));
    isWorldCanvasOpen = true;
}

// Waits up to so many seconds for the graphics card. Returns whether everything has been drawn.
bool Finish(float p_seconds) {
    const GLsync end = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
    const bool isReady = glClientWaitSync(end, GL_SYNC_FLUSH_COMMANDS_BIT, static_cast<GLuint64>(p_seconds * 1e9f)) != GL_TIMEOUT_EXPIRED;
    glDeleteSync(end);
    return isReady;
}

// While the window is minimized, a frame is drawn only every few seconds, so that a scene which has been loaded meanwhile is shown at once
// afterwards.
bool IsSkipped() {
    constexpr int PAUSE = 5;  // seconds
    return Window::isMinimized() && Clock::frame() % (PAUSE * Application::targetFrameRate) != 0;
}

}  // namespace

// A camera with a Blur has to blur its picture before that is scaled up.
bool IsLastBeforeUpscaling(const Camera& p_camera) {
    if (!isWorldCanvasOpen) return false;
    const Camera* last = nullptr;
    for (const Camera* camera : Camera::InOrder()) {
        if (camera->target) continue;
        if (camera->isInterface) break;
        last = camera;
    }
    const Ref<Blur> blur = p_camera.object().Get<Blur>();
    return last == &p_camera && !(blur && blur->isOn());
}

void UpscaleWorld() {
    if (!std::exchange(isWorldCanvasOpen, false)) return;
    FitPart(smoothedCanvas, *worldCanvas, 1);
    smoothedCanvas->TakeSmoothed(*worldCanvas);
    canvas->Take(*smoothedCanvas, smoothedCanvas->width < canvas->width ? "UPSCALED" : "");
}

const Quality& Quality::Now() {
    static constexpr Quality LEVELS[] = {{.samples = 0, .shadowMaps = 0, .shadowSize = 512, .resolution = 0.6f, .anisotropy = 1, .hasEffects = false},
                                         {.samples = 2, .shadowMaps = 2, .shadowSize = 1024, .resolution = 1, .anisotropy = 4, .hasEffects = false},
                                         {.samples = 4, .shadowMaps = 3, .shadowSize = 1536, .resolution = 1, .anisotropy = 8, .hasEffects = true}};
    static Quality now;
    now = LEVELS[std::clamp(Screen::quality, 0, 2)];
    if (isSoftware) now.anisotropy = 1;  // higher values take four times as long in software
    if (isSoftware && Window::isOpen()) {
        now.samples = 0;                       // with software rendering, each sample costs as much as a pixel
        now.shadowSize += now.shadowSize / 4;  // for the margin of cached shadow maps
        now.lodError = 3;
        now.isSoftwareWindow = true;
    }
    return now;
}

Canvas& ScreenCanvas() { return isWorldCanvasOpen ? *worldCanvas : *canvas; }

void Screen::OpenWindow(const std::string& p_title) {
    Window::Open(p_title, pixelWidth, pixelHeight);
    PrepareSoftware();
    quality = standardQuality();
    SetSize(pixelWidth, pixelHeight);
}

int Screen::standardQuality() { return isSoftware && Window::isOpen() ? 1 : 2; }

void Screen::OpenHidden(int p_width, int p_height) {
    if (!isOpen()) {
        OpenContext();
        PrepareSoftware();
    }
    Fit(canvas, p_width, p_height);
    SetSize(p_width, p_height);
}

bool Screen::isOpen() { return canvas != nullptr; }

void Screen::Close() {
    canvas.reset();
    if (Window::isOpen()) Window::Close();
}

int Screen::width() { return pixelWidth; }
int Screen::height() { return pixelHeight; }

void Screen::SetSize(int p_width, int p_height) {
    const bool isOther = pixelWidth != p_width || pixelHeight != p_height;
    pixelWidth = p_width;
    pixelHeight = p_height;
    if (canvas || Window::isOpen()) FitScreen();
    if (isOther) EventResize();
}

// With software rendering two frames overlap: its threads continue with one picture while the next frame is simulated, and it is presented after
// that.
void Screen::Draw() {
    const float partOfFrame = isSoftware ? 0.9f : 0.75f;  // the rest is for the simulation
    const auto start = std::chrono::steady_clock::now();
    const auto passed = [start] { return std::chrono::duration<float>(std::chrono::steady_clock::now() - start).count(); };
    if (std::exchange(isPictureWaiting, false)) Window::Show();
    if (!canvas || isHeld || IsSkipped()) return;
    FitScreen();
    if (const float resolution = std::min(Quality::Now().resolution, pace.resolution()); resolution < 1 || canvas->isWindow())
        OpenWorldCanvas(resolution);
    for (Camera* camera : Camera::InOrder()) {
        if (camera->isInterface && !camera->target) UpscaleWorld();
        camera->Draw();
    }
    UpscaleWorld();
    canvas->Use();
    INTERFACE_HOOKS.drawOverlay();
    if (!Window::isOpen()) return;
    canvas->CopyToWindow(Window::letterboxBar());
    const float own = passed();  // includes the wait for the previous picture
    const float most = partOfFrame / static_cast<float>(Application::targetFrameRate);
    isPictureWaiting = !Finish(isSoftware ? std::max(most - own, 0.f) : 1);
    pace.Take(isSoftware ? own : passed(), most);
    if (!isPictureWaiting) Window::Show();
}

Image Screen::TakePicture() { return canvas ? canvas->Read() : Image(); }

}  // namespace engine
