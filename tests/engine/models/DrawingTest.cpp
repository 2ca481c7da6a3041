/*
 * Draws small pictures from JSON text and compares single pixels with colours worked out by hand,
 * then feeds in texts that must be refused with a DataError.
 */
#include "engine/models/Drawing.h"

#include <gtest/gtest.h>

#include "engine/data/DataError.h"
#include "engine/data/Json.h"

namespace engine::drawing_test {

Image Draw(const std::string& p_text) { return Drawing::Make(ParseJson(p_text).As<Table>()); }

TEST(DrawingTest, DrawsLinesAndAreasOverEachOther) {
    const Image picture = Draw(R"({ "size": 100, "strokes": [
        { "area": [[0.1, 0.1], [0.1, 0.4], [0.4, 0.4], [0.4, 0.1]], "color": "#FF0000", "both": true },
        { "line": [[0.2, 0.25], [0.8, 0.25]], "thick": [0.1, 0.02], "color": "#0000FF" },
        { "line": [[0.5, 0.8]], "thick": 0.2, "color": "#00FF0080" },
    ] })");
    // At size 100, 0.25 is pixel 25. The line thins from 10 pixels at x = 20 to 2 at x = 80, so it
    // reaches about 4.3 pixels from its middle at x = 30 but 1.7 at x = 70: y = 28 is blue there
    // and red here. Uncovered pixels are expected to be red with zero alpha.
    const std::pair<Vector2, Color> cases[] = {
        {{12, 12}, {1, 0, 0}}, {{88, 38}, {1, 0, 0}},    {{30, 25}, {0, 0, 1}},       {{30, 28}, {0, 0, 1}},
        {{70, 28}, {1, 0, 0}}, {{50, 12}, {1, 0, 0, 0}}, {{50, 85}, {0, 1, 0, 0.5f}}, {{50, 92}, {1, 0, 0, 0}},
    };
    for (const auto& [at, expected] : cases) {
        const Color color = picture.At(Truncate(at.x), Truncate(at.y));
        // The alpha 80 is 128 / 255 = 0.502, hence the tolerance; the other channels must match
        // exactly.
        EXPECT_NEAR(color.a, expected.a, 0.01f) << at.x << ", " << at.y;
        EXPECT_EQ(color.rgb(), expected.rgb()) << at.x << ", " << at.y;
    }
}

TEST(DrawingTest, InvalidDrawingsThrow) {
    for (const char* text : {R"({ "strokes": [{ "color": "#FF0000" }] })", R"({ "size": 0 })", R"({ "size": 100000 })", R"({ "lines": [] })"})
        EXPECT_THROW(Draw(text), DataError) << text;
}

}  // namespace engine::drawing_test
