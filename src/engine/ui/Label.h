#pragma once

#include <optional>
#include <string>

#include "engine/object/Callback.h"
#include "engine/ui/Widget.h"

namespace engine {

// The height of a line of text: a number, or a name of the type scale in assets/Style.json.
struct TextSize {
    float height = 32;
};
void ReadField(const Value& p_value, const Scope&, TextSize& p_field);

enum class TextAlign { CENTRE, LEFT, RIGHT };
enum class TextWeight { NORMAL, BOLD };

// A text. Marks in square brackets colour parts of it, "[FF0000]only 3[-] left", and "<sprite=2>" or "<sprite=check>" puts an icon
// into the line. A label without a width is as wide as its text; one with a width breaks lines, and one with a height as well
// makes the letters smaller when the text would not fit.
class Label : public Widget {
    EXPOSE(Label, Widget, text, height, align, weight, bottomColor, maxLines)
public:
    std::string text;
    TextSize height;
    TextAlign align = TextAlign::CENTRE;
    TextWeight weight = TextWeight::NORMAL;
    std::optional<Color> bottomColor;  // the colour runs from the widget's own down to this one
    int maxLines = 0;                  // 0: as many as it takes; the last one ends in "..." when there are more

    Vector2 Measure() const override;
    float leftEdge() const override;
    void Draw(Brush& p_brush) const override;
};

// For texts that came from players, so that nothing in them counts as a mark.
std::string WithoutMarks(std::string_view p_text);

// Shows the text of the label on its object letter by letter, with a rest after each sentence.
class Typewriter : public Component {
    EXPOSE(Typewriter, Component, lettersPerSecond, restAfterSentence)
public:
    float lettersPerSecond = 20;
    float restAfterSentence = 0;  // in seconds, after ".", "!" and "?"
    Signal<> EventFinished;

    bool isTyping() const { return typed < total; }
    void Restart();  // with the text that the label has now
    void Finish();   // shows all of it at once

    void OnStart() override { Restart(); }
    void OnFrame() override;

private:
    std::string whole;
    int typed = 0, total = 0;
    float untilNext = 0;
};

}  // namespace engine
