/*
 * Carries out one pending scene request at a time: the scene's file is read as a template, which
 * then replaces the live objects. The request is shared with the caller, and its progress drives
 * Switch: below 0.9 the file is still to be read, at 0.9 the scenes can be exchanged. Load reads
 * the file itself, so its request skips the waiting and reading steps.
 */
#include "engine/resources/Scenes.h"

#include <malloc.h>

#include <algorithm>

#include "engine/Application.h"
#include "engine/data/Files.h"
#include "engine/data/JsonFile.h"
#include "engine/object/Clock.h"
#include "engine/object/SceneObject.h"
#include "engine/object/Scheduler.h"
#include "engine/physics/Physics.h"
#include "engine/resources/Templates.h"

namespace engine {

static std::string activeScene;
static Shared<SceneLoading> next;
static int framesWaited = 0;

static std::string TemplateOfScene(const std::string& p_name) { return "Scenes/" + p_name; }

bool Scenes::Has(const std::string& p_name) { return Files::Exists(Text("assets/", TemplateOfScene(p_name), ".json")); }
const std::string& Scenes::active() { return activeScene; }

int Scenes::NumberOf(std::string_view p_name) {
    static const auto names = ReadJson<std::vector<std::string>>("assets/Scenes.json");
    const auto found = std::ranges::find(names, p_name);
    return found == names.end() ? -1 : static_cast<int>(found - names.begin());
}

void Scenes::Load(const std::string& p_name) {
    // Reading comes before the request, so a scene that throws here leaves an earlier pending
    // request intact.
    if (!Templates::Find(TemplateOfScene(p_name))) throw std::runtime_error(Text("there is no scene ", p_name));
    LoadInBackground(p_name)->progress = 0.9f;
}

Shared<SceneLoading> Scenes::LoadInBackground(const std::string& p_name) {
    if (!Has(p_name)) throw std::runtime_error(Text("there is no scene ", p_name));
    // The replaced request may still be watched by its caller, who learns from this that it will
    // not finish.
    if (next) next->isFailed = true;
    next = std::make_shared<SceneLoading>();
    next->name = p_name;
    framesWaited = 0;
    return next;
}

// The first frame only waits, so that a loading screen can appear. The second one reads the file, and a later one switches scenes.
void Scenes::Switch() {
    if (!next || (next->progress < 0.9f && framesWaited++ == 0)) return;
    if (next->progress < 0.9f) return Read();
    if (next->isHeld) return;
    // Emptied before the exchange, so that a request made during it, or by a listener of
    // EventLoaded, is kept for later calls.
    const Shared<SceneLoading> loading = std::exchange(next, nullptr);
    SceneObject::Replace(*Templates::Find(TemplateOfScene(loading->name)), [] {
        Clock::scale = 1;
        Application::targetFrameRate = Application::DEFAULT_FRAME_RATE;
        Physics::ResetSceneSettings();
    });
    Scheduler::DestroyMarked();  // deletes the old scene
    malloc_trim(0);              // returns freed pages to the system; otherwise the heap grows by fragmentation with every scene
    activeScene = loading->name;
    loading->progress = 1;
    loading->isDone = true;
    EventLoaded(activeScene);
}

void Scenes::Read() {
    // Assumed until the end of the guarded block: a read that throws skips the reset there.
    next->isFailed = true;
    Guard(Text("Scenes (", next->name, ")"), [] {
        Templates::Find(TemplateOfScene(next->name));
        next->progress = 0.9f;
        next->isFailed = false;
    });
    if (next->isFailed) next = nullptr;
}

}  // namespace engine
