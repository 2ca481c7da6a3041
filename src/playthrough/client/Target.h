#pragma once

#include <string>
#include <vector>

#include "engine/maths/Bounds.h"
#include "engine/object/SceneObject.h"
#include "playthrough/language/Words.h"

namespace playthrough {

// Something that a script refers to. It is looked up at each use, which throws a NotYet if it does not exist yet.
//     Shop/Buy  "Log in"  Row[2]  Tree*  "Theo"/../Accept   objects by name, class or text, each anywhere below the one before
//     me  Theo                                              players
//     (120, 135)  (120, 31.5, 135)                          a point on the ground, a point in the world
//     (50%, 30%)                                            a point of the screen, from its bottom left
class Target {
public:
    explicit Target(const Words& p_words) : word(JoinWords(p_words)) {}

    std::vector<Ref<SceneObject>> FindObjects() const;  // active objects; in the world nearest first
    SceneObject& object() const;                        // the first of these objects
    SceneObject& seenObject() const;                    // the first one that is visible
    bool isPoint() const { return word.starts_with('('); }

    Vector3 position() const;
    Bounds bounds() const;
    Vector2 seenPixel() const;
    Vector2 touchablePixel() const;
    bool isInWorld() const;

    static SceneObject& Me();
    static float GroundHeightAt(const Vector3& p_point);     // of the solid surface nearest to the point, above or below
    static std::string PathOf(const SceneObject& p_object);  // its last few names, as a script would refer to it

    const std::string word;

private:
    bool isScreenPoint() const { return isPoint() && word.find('%') != word.npos; }
    std::vector<float> coordinates() const;
};

}  // namespace playthrough
