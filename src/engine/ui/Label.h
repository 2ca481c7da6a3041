#pragma once

#include <optional>
#include <string>

#include "engine/object/Callback.h"
#include "engine/text/Markup.h"
#include "engine/text/Paragraph.h"
#include "engine/ui/SpriteLook.h"
#include "engine/ui/Widget.h"

namespace engine {

// A font size: a number, or a name of the type scale in assets/Style.json.
struct TextSize {
    float height = 28;
};
void ReadField(const Value& p_value, const Scope&, TextSize& p_field);

// A text with markup for colors and icons (text/Markup.h). Without a width a label is as wide as its text; with one it wraps; with a height as well
// it shrinks the text to fit.
class Label : public Widget {
    EXPOSE(Label, Widget, text, height, align, weight, gradient, spriteSet, maxLines)
public:
    std::string text;
    TextSize height;
    TextAlign align = TextAlign::CENTER;
    TextWeight weight = TextWeight::NORMAL;
    std::optional<Gradient> gradient;  // replaces the widget's color, and runs over the whole text
    std::string spriteSet;             // a prefix for inline icons: with "Badges", <sprite=0> is "Badges/0" if that exists
    int maxLines = 0;                  // 0: no limit; otherwise longer texts end in "..."
    int shownCharacters = -1;          // shows only that many; -1: all

    const Paragraph& paragraph() const;  // recalculated after a change

    Vector2 Measure() const override;
    float leftEdge() const override;

private:
    // Everything that the layout depends on.
    struct Source {
        std::string text;
        Paragraph::Form form;
        float height = 0;
    };
    static Paragraph Fit(const Source& p_source);
    void Paint(QuadBatch& p_batch) const override;

    mutable Source source;
    mutable std::optional<Paragraph> laidOut;
    mutable RenderedSize rendered;
};

// Reveals the text of the label on its object letter by letter, with a pause after each sentence.
class Typewriter : public Component {
    EXPOSE(Typewriter, Component, lettersPerSecond, restAfterSentence)
public:
    float lettersPerSecond = 20;
    float restAfterSentence = 0;  // in seconds, after ".", "!" and "?"
    Signal<> EventFinished;

    bool isTyping() const { return typing; }
    void Restart();  // starts again with the current text of the label
    void Finish();   // shows the whole text at once

    void OnStart() override { Restart(); }
    void OnFrame() override;

private:
    bool typing = false;
    float untilNext = 0;
};

}  // namespace engine
