#pragma once

#include <optional>
#include <string>

#include "engine/object/Callback.h"
#include "engine/text/Markup.h"
#include "engine/text/Paragraph.h"
#include "engine/ui/SpriteLook.h"
#include "engine/ui/Widget.h"

namespace engine {

// The size of letters: a number, or a name of the type scale in assets/Style.json.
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
    std::optional<Gradient> gradient;  // over all letters, in place of the widget's color
    std::string spriteSet;             // "Badges": <sprite=0> is "Badges/0" where there is one
    int maxLines = 0;                  // 0: as many as it takes; the last one ends in "..." when there are more
    int shownCharacters = -1;          // only the first ones; -1 is all

    const Paragraph& paragraph() const;  // laid out anew when something has changed

    Vector2 Measure() const override;
    float leftEdge() const override;

private:
    // What the paragraph depends on.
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

// Shows the text of the label on its object letter by letter, with a rest after each sentence.
class Typewriter : public Component {
    EXPOSE(Typewriter, Component, lettersPerSecond, restAfterSentence)
public:
    float lettersPerSecond = 20;
    float restAfterSentence = 0;  // in seconds, after ".", "!" and "?"
    Signal<> EventFinished;

    bool isTyping() const { return typing; }
    void Restart();  // with the text that the label has now
    void Finish();   // shows all of it at once

    void OnStart() override { Restart(); }
    void OnFrame() override;

private:
    bool typing = false;
    float untilNext = 0;
};

}  // namespace engine
