/*
 * Runs a text script line by line as simulated input. Play starts PlayAll, which looks up each
 * command in COMMANDS and waits for its routine to end before it goes on, so commands do not
 * overlap. Tap, Drag and Put get their pixels from FindPlace, which leaves its reason in the
 * shared field obstacle; an empty obstacle means success. Errors found here end in Fail, which
 * quits the program and throws, naming the current line.
 */
#include "engine/ui/ScriptedHand.h"

#include <filesystem>

#include "engine/Application.h"
#include "engine/data/Files.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/ui/Label.h"
#include "engine/ui/Touches.h"

namespace engine {

REGISTER(ScriptedHand)

static constexpr float PATIENCE = 10;  // in seconds

const ScriptedHand::Command ScriptedHand::COMMANDS[] = {
    {"tap", &ScriptedHand::Tap},     {"type", &ScriptedHand::Type},
    {"press", &ScriptedHand::Press}, {"hold", &ScriptedHand::Hold},
    {"drag", &ScriptedHand::Drag},   {"put", &ScriptedHand::Put},
    {"lift", &ScriptedHand::Lift},   {"wait", &ScriptedHand::Wait},
    {"see", &ScriptedHand::See},     {"picture", &ScriptedHand::TakePicture},
};

void ScriptedHand::Play(const std::string& p_script, const std::string& p_folder) {
    SceneObject& object = SceneObject::Make("Hand");
    object.isKept = true;
    auto& hand = object.Add<ScriptedHand>();
    for (const std::string_view line : Split(p_script, "\n")) hand.lines.push_back(Trim(line));
    hand.folder = p_folder;
    Screen::isHeld = true;
    hand.StartRoutine(hand.PlayAll());
}

Routine ScriptedHand::PlayAll() {
    for (line = 0; line < lines.size() && !hasFailed; ++line) {
        const std::string& text = lines[line];
        if (text.empty() || text.starts_with('#')) continue;
        // Without a blank, the whole line is the command and its argument is empty. In "tap
        // Login/Name", blank is 3: the name is "tap" and the rest "Login/Name".
        const std::size_t blank = std::min(text.find(' '), text.size());
        const auto command = std::find_if(std::begin(COMMANDS), std::end(COMMANDS),
                                          [&](const Command& p_command) { return p_command.name == std::string_view(text).substr(0, blank); });
        if (command == std::end(COMMANDS)) Fail("no hand can do that");
        co_await StartRoutine((this->*command->run)(Trim(text.substr(blank))));
    }
    Application::Quit();
}

void ScriptedHand::Fail(const std::string& p_message) {
    // Set before the throw, so that the loop in PlayAll ends even if it is resumed after the
    // exception.
    hasFailed = true;
    Application::Quit();
    throw std::runtime_error(Text("line ", line + 1, ", ", lines[line], ": ", p_message));
}

// ---- Finding things

// Every object that is active and has that path from somewhere on. Copies may be named as what they were made from.
static void FindAll(SceneObject& p_object, std::string_view p_path, std::vector<SceneObject*>& p_found) {
    const auto slash = std::min(p_path.find('/'), p_path.size());
    for (const auto& child : p_object.children()) {
        if (!child->isActiveSelf()) continue;
        const std::string_view name = p_path.substr(0, slash);
        if (child->name == name || child->name == Text(name, "(Clone)")) {
            const Ref<SceneObject> found = child->Find(slash == p_path.size() ? "" : p_path.substr(slash + 1));
            if (found && found->isActive()) p_found.push_back(found.Get());
        }
        // The search goes on with the whole path even below a match, so a path may begin at any
        // depth and give several objects.
        FindAll(*child, p_path, p_found);
    }
}

// Returns the first object with that path that a finger could reach. If there is none, obstacle
// holds the reason for the last one tried, so callers must check obstacle and not the place.
Vector2 ScriptedHand::FindPlace(const std::string& p_path) {
    std::vector<SceneObject*> found;
    FindAll(SceneObject::Scene(), p_path, found);
    obstacle = "it is not there";
    for (SceneObject* object : found) {
        obstacle = "nothing there can be touched";
        const Ref<TouchArea> area = object->GetInChildren<TouchArea>();
        const Ref<Camera> camera = Camera::Of(object->layer);
        if (!area || !area->isEnabled() || !camera) continue;
        const Vector2 middle = area->place().center();
        const Vector3 pixels = camera->WorldToScreen(area->object().ToWorld({middle.x, middle.y, 0}));
        // The same lookup as for a finger decides here: what it finds has to belong to the object,
        // or else it is named as the obstacle.
        const Ref<TouchArea> top = Touches::Find({pixels.x, pixels.y});
        obstacle = top ? Text(top->object().name, " lies over it") : "it is out of sight";
        if (top && top->object().IsBelow(*object)) obstacle.clear();
        if (obstacle.empty()) return {pixels.x, pixels.y};
    }
    return {};
}

// Searches single labels that are not fully transparent. A part of a label is enough, but a text
// spread over two labels is not found.
bool ScriptedHand::HasSeen(const std::string& p_text) const {
    for (const Widget* widget : Widget::All())
        if (const auto* label = dynamic_cast<const Label*>(widget); label && label->shownAlpha() > 0)
            if (FromSigns(label->paragraph().signs).find(p_text) != std::string::npos) return true;
    return false;
}

// ---- What a hand can do

Routine ScriptedHand::Tap(std::string p_path) {
    const float since = Clock::realTime();
    Vector2 place = FindPlace(p_path);
    // The place is looked up again each frame, so a widget that slides in is tapped where it is by
    // then. After PATIENCE seconds, the latest obstacle becomes the error.
    for (; !obstacle.empty(); place = FindPlace(p_path)) {
        if (Clock::realTime() - since > PATIENCE) Fail(obstacle);
        co_await NextFrame();
    }
    for (const bool isDown : {true, false}) {
        Input::SetFinger(0, place, isDown);
        co_await Seconds(0.05f);
    }
    co_await NextFrame();
}

// The last two words are the way and all before them is the path, which may therefore contain
// blanks. Distances are meant for a screen 1080 high: on one of 540 pixels, "Friends/List 0 300"
// leads 150 pixels up. The place is looked up once, in the frame of the call.
ScriptedHand::Way ScriptedHand::FindWay(const std::string& p_pathAndWay) {
    std::vector<std::string_view> parts = Split(p_pathAndWay, " ");
    if (parts.size() < 3) Fail("a path and two numbers belong here");
    const float unit = static_cast<float>(Screen::height()) / 1080;
    const Vector2 way = Vector2{FromText<float>(parts[parts.size() - 2]), FromText<float>(parts.back())} * unit;
    parts.resize(parts.size() - 2);
    const Vector2 start = FindPlace(Join(parts, " "));
    if (!obstacle.empty()) Fail(obstacle);
    return {start, start + way};
}

Routine ScriptedHand::Drag(std::string p_pathAndWay) {
    const Way way = FindWay(p_pathAndWay);
    constexpr int STEPS = 10;
    // Takes eleven frames, from 0 to 10 tenths of the way, so the first touches down at the start
    // and the last reaches the end exactly. For 300 pixels that is 30 a frame.
    for (int i = 0; i <= STEPS; ++i) {
        Input::SetFinger(0, way.from + (way.to - way.from) * (static_cast<float>(i) / STEPS), true);
        co_await NextFrame();
    }
    Input::SetFinger(0, way.to, false);
    co_await NextFrame();
}

Routine ScriptedHand::Put(std::string p_fingerPathAndWay) {
    const std::size_t blank = std::min(p_fingerPathAndWay.find(' '), p_fingerPathAndWay.size());
    // Only the end of the way is used. The finger is left down while the following lines are
    // played, and another put with its number moves it.
    Input::SetFinger(FromText<int>(p_fingerPathAndWay.substr(0, blank)), FindWay(std::string(Trim(p_fingerPathAndWay.substr(blank)))).to, true);
    co_await NextFrame();
    co_await NextFrame();
}

Routine ScriptedHand::Lift(std::string p_finger) {
    const TouchPoint* touch = Input::FindTouch(FromText<int>(p_finger));
    if (!touch) Fail("it is not on the screen");
    Input::SetFinger(touch->finger, touch->position, false);
    co_await NextFrame();
    co_await NextFrame();
}

Routine ScriptedHand::Type(std::string p_text) {
    Input::Type(ToSigns(p_text));
    co_await NextFrame();
    co_await NextFrame();
}

static void PressKeys(const std::string& p_keys, bool p_isDown) {
    for (const std::string_view key : Split(p_keys, "+")) Input::PressKey(ValueOf<KeyCode>(key), p_isDown);
}

Routine ScriptedHand::Press(std::string p_keys) {
    // All keys go down before any comes up, so LEFT_CONTROL+A arrives as one combination.
    for (const bool isDown : {true, false}) {
        PressKeys(p_keys, isDown);
        co_await NextFrame();
        co_await NextFrame();
    }
}

Routine ScriptedHand::Hold(std::string p_keysAndTime) {
    std::string keys;
    float seconds = 0;
    ReadFields(p_keysAndTime, " ", keys, seconds);
    PressKeys(keys, true);
    co_await Seconds(seconds);
    PressKeys(keys, false);
    co_await NextFrame();
}

Routine ScriptedHand::Wait(std::string p_time) {
    if (!p_time.starts_with("for ")) {
        co_await Seconds(FromText<float>(p_time));
        co_return;
    }
    const std::string path = p_time.substr(4);
    const float since = Clock::realTime();
    // Being active is enough here, while Tap also needs the object to be within reach. The list
    // starts empty, so at least one frame passes before the first search.
    for (std::vector<SceneObject*> found; found.empty(); FindAll(SceneObject::Scene(), path, found)) {
        if (Clock::realTime() - since > PATIENCE) Fail("it has not come");
        co_await NextFrame();
    }
}

Routine ScriptedHand::See(std::string p_text) {
    const float since = Clock::realTime();
    while (!HasSeen(p_text)) {
        if (Clock::realTime() - since > PATIENCE) Fail("no text says so");
        co_await NextFrame();
    }
}

Routine ScriptedHand::TakePicture(std::string p_file) {
    // The hold that Play set comes off until the end of a frame, and the screen is read after
    // that.
    Screen::isHeld = false;
    co_await EndOfFrame();
    Screen::isHeld = true;
    Files::Write(std::filesystem::path(folder) / p_file, Screen::TakePicture().EncodePng());
}

}  // namespace engine
