/*
 * Lays out text on demand, draws it, and reveals it over time. Measuring, painting and typing all
 * go through paragraph(), which keeps the last layout together with the values it was made from.
 * Painting converts that layout to whole pixels and skips characters from shownCharacters on. The
 * typewriter only moves this limit, which is not part of the layout, so revealing letters never
 * shifts the text.
 */
#include "engine/ui/Label.h"

#include "engine/data/Style.h"
#include "engine/object/Register.h"

namespace engine {

REGISTER(Label)
REGISTER(Typewriter)

void ReadField(const Value& p_value, const Scope&, TextSize& p_field) {
    p_field.height = p_value.Is<std::string>() ? FindStyle<float>("text", p_value.As<std::string>()) : p_value.As<float>();
}

// ---- Layout

const Paragraph& Label::paragraph() const {
    // Fields can be written directly, so changes are found by comparison. A new field that affects
    // the layout must be added to Source and to this check, or the old layout stays.
    const bool isSame = text == source.text && height.height == source.form.size && weight == source.form.weight && align == source.form.align &&
                        size.x == source.form.width && size.y == source.height && maxLines == source.form.maxLines;
    if (laidOut && isSame) return *laidOut;
    source = {text, {height.height, weight, align, size.x, maxLines}, size.y};
    return laidOut.emplace(Fit(source));
}

// Lays out the text, and reduces the font size until it fits, to one half at most. The spacing around the lines does not count.
Paragraph Label::Fit(const Source& p_source) {
    Paragraph paragraph(p_source.text, p_source.form);
    Paragraph::Form form = p_source.form;
    // A line is 1.25 times the font size, so a single line of size 28 is 35 high but counts as 28.
    // The lambda sees the reduced size, as it captures the form by reference.
    const auto fits = [&] { return paragraph.isWhole && paragraph.size.y - form.size / 4 <= p_source.height + 0.01f; };
    while (p_source.height > 0 && !fits() && form.size > p_source.form.size / 2) {
        form.size *= 0.95f;
        paragraph = Paragraph(p_source.text, form);
    }
    return paragraph;
}

Vector2 Label::Measure() const {
    const Vector2 needed = paragraph().size;
    return {size.x > 0 ? size.x : needed.x, size.y > 0 ? size.y : needed.y};
}

// The object's position is the anchor: left-aligned text extends to the right of it, right-aligned
// text to the left.
float Label::leftEdge() const { return align == TextAlign::LEFT ? 0 : align == TextAlign::RIGHT ? -Measure().x : Widget::leftEdge(); }

// ---- Drawing

void Label::Paint(QuadBatch& p_batch) const {
    const Paragraph& laid = paragraph();
    const Rectangle box = place();
    const float top = box.center().y + laid.size.y / 2;
    const Vector2 corner = p_batch.Snap({box.left, top});
    // The limit keeps letters of the label's font size from being drawn larger than Font::LARGEST;
    // the quads are scaled back to units afterwards.
    const float pixels = std::min(rendered.Of(p_batch.pixelsPerUnit()), Font::LARGEST / height.height);
    const Color written = shownColor();
    const auto isShown = [this](int p_character) { return shownCharacters < 0 || p_character < shownCharacters; };
    const auto colorsOf = [&](const Paragraph::Letter& p_letter, const Vector2& p_low, const Vector2& p_high) {
        // A color from the markup wins over the gradient. Otherwise the letter gets its own part
        // of it; y is negative below the top, so -10 in a text of height 40 becomes 0.75.
        if (p_letter.color || !gradient) return Gradient::Down(p_letter.color.value_or(written), p_letter.color.value_or(written));
        return gradient->Part({p_low.x / box.width(), 1 + p_low.y / laid.size.y, p_high.x / box.width(), 1 + p_high.y / laid.size.y});
    };

    for (const Paragraph::Letter& letter : laid.letters) {
        if (!isShown(letter.character)) continue;
        const Vector2 pen = letter.pen * pixels;
        // Rounds to quarters of a pixel: 7.3 becomes 7.25, drawn at pixel 7 with a shift of 0.25.
        // This keeps the spacing even with at most four shifts per glyph and size.
        const float quarters = std::floor(pen.x * 4 + 0.5f) / 4, whole = std::floor(quarters);
        const Font::Picture& picture = letter.font->Draw(letter.glyph, letter.size * pixels, quarters - whole);
        if (picture.mask.width == 0) continue;
        const Vector2 from = Vector2{whole, std::floor(pen.y + 0.5f)} + picture.corner;
        const Vector2 to = from + Vector2{static_cast<float>(picture.mask.width), static_cast<float>(picture.mask.height)};
        const Vector2 low = from / pixels, high = to / pixels;
        p_batch.Draw(picture.mask, {corner.x + low.x, corner.y + low.y, corner.x + high.x, corner.y + high.y}, colorsOf(letter, low, high));
    }
    for (const Paragraph::Icon& icon : laid.icons)
        if (const SpriteLook* look = SpriteLook::Find(Text(spriteSet, "/", icon.name)); look && isShown(icon.character))
            look->Draw(p_batch, Rectangle::Around(corner + icon.center, {icon.size, icon.size}), {icon.color.value_or(written), pixels});
}

// ---- Typewriter

void Typewriter::Restart() {
    typing = true;
    untilNext = 1 / lettersPerSecond;
    object().Get<Label>()->shownCharacters = 0;
}

void Typewriter::Finish() {
    // The event goes out once per run. Typing has ended by then, so a listener may call Restart.
    if (!std::exchange(typing, false)) return;
    object().Get<Label>()->shownCharacters = -1;
    EventFinished();
}

void Typewriter::OnFrame() {
    if (!typing) return;
    Label& label = *object().Get<Label>();
    const std::u32string& characters = label.paragraph().characters;
    // A long frame reveals several letters, and the remainder carries over: at 20 per second, 0.12
    // s after a restart gives two letters and leaves 0.03 s.
    for (untilNext -= Clock::delta(); untilNext <= 0 && typing;) {
        const auto next = static_cast<std::size_t>(label.shownCharacters++);
        const char32_t character = next < characters.size() ? characters[next] : 0;
        untilNext += 1 / lettersPerSecond + (character == '.' || character == '!' || character == '?' ? restAfterSentence : 0);
        // Also ends at once for an empty text, where the lookup above yields 0.
        if (next + 1 >= characters.size()) Finish();
    }
}

}  // namespace engine
