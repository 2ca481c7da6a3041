/*
 * Reads the guide's lines and dialogues from two JSON files into one constant GuideScript, which
 * GuideScript::Get builds on its first call and returns from then on. Each record has its own
 * reader, and ReadGuideDialogue passes its steps on to ReadGuideStep.
 */
#include "game/progression/guide/GuideScript.h"

#include "engine/data/JsonFile.h"
#include "engine/data/Names.h"
#include "engine/data/Table.h"

namespace game {

static constexpr const char *LINES = "assets/Texts/Guide/Lines.json", *DIALOGUES = "assets/Texts/Guide/Dialogues.json";

static GuideLine ReadGuideLine(const Table& p_line) {
    return {.text = p_line.Get<std::string>("text"), .speed = p_line.Get<int>("speed"), .pause = p_line.Get("pause", 1.f)};
}

// Reads a step, whose first key is the verb.
static GuideStep ReadGuideStep(const Table& p_step) {
    // The verb has to precede "speed" in the record. {"say": ["a", "b"], "speed": 20} becomes SAY
    // with two names and a speed of 20, while {"wait": 2} has no names and the number 2.
    const auto& [verb, argument] = *p_step.begin();
    GuideStep step;
    step.verb = ValueOf<GuideStep::Verb>(ToUpper(verb));
    // A speed of 0 leaves the line's own speed in force.
    step.speed = p_step.Get("speed", 0);
    if (argument.Is<std::string>()) step.names = {argument.As<std::string>()};
    else if (argument.Is<Value::List>()) step.names = argument.As<std::vector<std::string>>();
    else step.number = argument.As<float>();
    return step;
}

static GuideDialogue ReadGuideDialogue(const Table& p_dialogue) {
    GuideDialogue dialogue;
    dialogue.flag = p_dialogue.Get<std::string>("flag");
    dialogue.savesAtOnce = p_dialogue.Get("savesAtOnce", false);
    dialogue.closesLastBox = p_dialogue.Get("closesLastBox", false);
    dialogue.speaksAtOnce = p_dialogue.Get("speaksAtOnce", false);
    dialogue.rest = p_dialogue.Get("rest", 0.f);
    if (p_dialogue.Has("anchor")) dialogue.anchor = ValueOf<ScreenAnchor::Side>(p_dialogue.Get<std::string>("anchor"));
    // The short form with a single "line" becomes one SHOW step, and "steps" is then not read.
    if (p_dialogue.Has("line")) dialogue.steps = {ReadGuideStep({{"show", p_dialogue.Find("line")}})};
    else
        for (const Value& step : p_dialogue.Get<Value::List>("steps")) dialogue.steps.push_back(ReadGuideStep(step.As<Table>()));
    return dialogue;
}

const GuideScript& GuideScript::Get() {
    static const GuideScript shipped = [] {
        GuideScript script;
        InFile(LINES, [&] {
            for (const auto& [id, line] : ReadJson<Table>(LINES)) script.lines[id] = ReadGuideLine(line.As<Table>());
        });
        InFile(DIALOGUES, [&] {
            for (const auto& [name, dialogue] : ReadJson<Table>(DIALOGUES)) script.dialogues[name] = ReadGuideDialogue(dialogue.As<Table>());
        });
        return script;
    }();
    return shipped;
}

}  // namespace game
