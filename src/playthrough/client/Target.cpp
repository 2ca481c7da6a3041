/*
 * Turns the words by which a script names something into live objects, places in the world or
 * pixels of the screen. A path is split at its slashes, and each part becomes a Selector that
 * searches below the objects found by the part before it, beginning with the scene itself. A word
 * in parentheses takes another way and is parsed into coordinates. A Target keeps only its word
 * and no results, so the same one can fail in one frame and succeed in a later one. Whether
 * something can be seen or touched is decided by the functions of Visibility.
 */
#include "playthrough/client/Target.h"

#include <fnmatch.h>

#include <algorithm>
#include <cctype>

#include "engine/data/Contains.h"
#include "engine/physics/Physics.h"
#include "engine/render/Screen.h"
#include "engine/ui/Label.h"
#include "game/character/PlayerDataController.h"
#include "game/core/LayerHelper.h"
#include "game/terrain/VoxelTerrainControl.h"
#include "playthrough/client/Visibility.h"
#include "playthrough/client/Vocabulary.h"

namespace playthrough {

namespace {

using Objects = std::vector<Ref<SceneObject>>;

std::string PlainNameOf(const SceneObject& p_object) { return p_object.name.substr(0, p_object.name.find("(Clone)")); }

// Returns whether a text contains another one, without cutting numbers: "25 coins" does not contain "5 coins".
bool ContainsWholeNumbers(std::string_view p_text, std::string_view p_part) {
    const auto isDigit = [&](std::size_t p_place) { return p_place < p_text.size() && std::isdigit(static_cast<unsigned char>(p_text[p_place])); };
    // A place cuts a number if there is a digit on both sides of it. "5 coins" is found in "25
    // coins" at 1, between the 2 and the 5, and is refused. The search then goes on, because a
    // later occurrence may stand alone.
    const auto cutsNumber = [&](std::size_t p_place) { return p_place > 0 && isDigit(p_place - 1) && isDigit(p_place); };
    for (std::size_t start = p_text.find(p_part); start != p_text.npos; start = p_text.find(p_part, start + 1))
        if (!cutsNumber(start) && !cutsNumber(start + p_part.size())) return true;
    return false;
}

// One part of a path.
class Selector {
public:
    explicit Selector(std::string p_part) {
        // The index comes off before the quotes are examined, so that a quoted text can have one
        // too. In Row[2] the bracket is at 3 and the length is 6, which leaves 6 - 3 - 2 = 1
        // character for the number.
        if (const std::size_t bracket = p_part.rfind('['); p_part.ends_with(']') && bracket != p_part.npos) {
            number = FromText<int>(p_part.substr(bracket + 1, p_part.size() - bracket - 2));
            p_part.resize(bracket);
        }
        isText = IsQuoted(p_part);
        name = Unquote(p_part);
        type = ClassInfo::Find(name);
    }

    Objects SelectFrom(const Objects& p_roots) const {
        Objects found;
        for (const Ref<SceneObject>& root : p_roots) {
            // The root itself may carry the text, so a path can find an element by its name first
            // and then by what it says.
            if (isText && Fits(*root)) found.push_back(root);
            if (name != "..") CollectBelow(*root, found);
            else if (root->parent()) found.push_back(root->parent());
        }
        // Labels with exactly this text move ahead of those that merely contain it, so "Buy"
        // prefers "Buy" to an earlier "Buy all". This must come before the index is applied.
        if (isText) std::ranges::stable_partition(found, [this](const auto& p_one) { return TextOf(*p_one->template Get<Label>()) == name; });
        if (number == 0) return found;
        // An index beyond the matches gives an empty list and no error, since the missing object
        // may still appear.
        return number > 0 && number <= std::ssize(found) ? Objects{found[static_cast<std::size_t>(number - 1)]} : Objects();
    }

private:
    void CollectBelow(const SceneObject& p_object, Objects& p_found) const {
        for (const auto& child : p_object.children()) {
            // The whole branch below an inactive object is left out, even if objects in it are
            // active themselves.
            if (!child->isActiveSelf()) continue;
            // One root can lie below another, and its children are then reached twice. The search
            // also continues below a match, so nested matches are found.
            if (Fits(*child) && !Contains(p_found, Ref<SceneObject>(child.get()))) p_found.push_back(child.get());
            CollectBelow(*child, p_found);
        }
    }

    bool Fits(const SceneObject& p_object) const {
        if (isText) {
            const Ref<Label> label = p_object.Get<Label>();
            return label && label->isOn() && ContainsWholeNumbers(TextOf(*label), name);
        }
        if (fnmatch(name.c_str(), PlainNameOf(p_object).c_str(), 0) == 0) return true;
        if (const auto player = p_object.Get<game::PlayerDataController>(); player && player->userData)
            if (name == "me" ? player->isMe() : player->userData->name == name) return true;
        return type && std::ranges::any_of(p_object.components(), [this](const auto& p_one) { return p_one->classInfo().Is(*type); });
    }

    std::string name;
    bool isText = false;
    const ClassInfo* type = nullptr;
    int number = 0;  // the index among the matching objects, starting at 1; 0: all
};

Ref<SceneObject> FindMe() {
    for (const auto& player : SceneObject::FindAll<game::PlayerDataController>())
        if (player->isMe()) return &player->object();
    return nullptr;
}

}  // namespace

// ---- Objects

std::vector<Ref<SceneObject>> Target::FindObjects() const {
    if (isPoint()) throw std::invalid_argument(word + " is a point, and an object is needed here.");
    Objects found{&SceneObject::Scene()};
    for (std::size_t start = 0, end = 0; start < word.size(); start = end + 1) {
        end = FindOutsideQuotes(word, "/", start);
        found = Selector(word.substr(start, end - start)).SelectFrom(found);
    }
    // Interface objects get -1, which is less than any distance, and so come first; the stable
    // sort keeps them in the order of the hierarchy. Indices were applied earlier, so Row[2] is
    // the second in the hierarchy and not the second nearest.
    if (const Ref<SceneObject> me = found.size() > 1 ? FindMe() : nullptr)
        std::ranges::stable_sort(found, {},
                                 [&](const auto& p_one) { return IsOnInterface(*p_one) ? -1 : Distance(p_one->position(), me->position()); });
    return found;
}

SceneObject& Target::object() const {
    const Objects found = FindObjects();
    Require(!found.empty(), "there is no " + word);
    return *found.front();
}

SceneObject& Target::seenObject() const {
    // The pixel is dropped here. The call matters because it throws for an object that cannot be
    // seen, which makes the search go on to the next one.
    return *FindFirst(FindObjects(), "there is no " + word, [](const Ref<SceneObject>& p_object) {
        FindSeenPixel(*p_object);
        return p_object;
    });
}

SceneObject& Target::Me() {
    const Ref<SceneObject> me = FindMe();
    Require(bool(me), "the player has no body here");
    return *me;
}

std::string Target::PathOf(const SceneObject& p_object) {
    std::string path;
    const SceneObject* object = &p_object;
    // Climbs from the object to at most two ancestors and puts each name in front, as in Shop/'Buy
    // Button'/Icon. Names with a space or a comma need the quotes to remain one word in a script.
    for (int left = 3; left > 0 && object; --left, object = object->parent().Get()) {
        const std::string name = PlainNameOf(*object);
        path = Text(name.find_first_of(" ,") == name.npos ? name : Text("'", name, "'"), path.empty() ? "" : "/", path);
    }
    return path;
}

// ---- Places

std::vector<float> Target::coordinates() const {
    std::vector<float> numbers;
    // The parentheses are cut off, and so is everything from a percent sign on: "(50%, 30%)" gives
    // 50 and 30. Callers must therefore ask isScreenPoint() to learn the unit.
    for (const std::string_view part : Split(std::string_view(word).substr(1, word.size() - 2), ","))
        numbers.push_back(FromText<float>(Trim(part.substr(0, part.find('%')))));
    if (numbers.size() != 2 && numbers.size() != 3) throw std::invalid_argument(word + " has neither two coordinates nor three.");
    return numbers;
}

float Target::GroundHeightAt(const Vector3& p_point) {
    constexpr float REACH = 300;
    const LayerMask layers = ~LayerMask{LAYER_IGNORE_RAYCAST, game::LayerHelper::LAYER_MAIN_PLAYER, game::LayerHelper::LAYER_PLAYER};
    std::vector<Hit> hits = Physics::CastRayAll({p_point + Vector3::UP * REACH, -Vector3::UP}, 2 * REACH, layers, Triggers::IGNORE);
    // Starts one unit above the point, so that a floor at the point's own height or slightly over
    // it is still hit.
    const Hit below = Physics::CastRay({p_point + Vector3::UP, -Vector3::UP}, REACH, layers, Triggers::IGNORE);
    if (below) hits.push_back(below);  // of a roof and a floor in one mesh, the other ray only hits the roof
    // For a point at height 10 with a roof at 18 and a floor at 9.5, the floor wins, being 0.5
    // away and not 8.
    if (!hits.empty()) return std::ranges::min(hits, {}, [&](const Hit& p_hit) { return std::abs(p_hit.point.y - p_point.y); }).point.y;
    const auto terrain = SceneObject::FindFirst<game::VoxelTerrainControl>();  // far from the player the terrain has no colliders
    return terrain ? terrain->GetTerrainExactHeight(p_point) : p_point.y;
}

Vector3 Target::position() const {
    if (!isPoint()) return object().position();
    if (isScreenPoint()) throw std::invalid_argument(word + " is on the screen, and a place in the world is needed here.");
    const std::vector<float> numbers = coordinates();
    if (numbers.size() == 3) return {numbers[0], numbers[1], numbers[2]};
    const Ref<SceneObject> me = FindMe();
    // Two numbers are x and z. The height is searched for around the player's own, so that on an
    // upper storey the point lands on that floor.
    return {numbers[0], GroundHeightAt({numbers[0], me ? me->position().y : 0, numbers[1]}), numbers[1]};
}

Bounds Target::bounds() const { return isPoint() ? Bounds::Around(position(), {}) : BoundsOf(object()); }
bool Target::isInWorld() const { return isPoint() ? !isScreenPoint() : !IsOnInterface(object()); }

Vector2 Target::seenPixel() const {
    if (!isPoint()) return FindSeenPixel(seenObject());
    if (!isScreenPoint()) return FindSeenPixel(position());
    const std::vector<float> percent = coordinates();
    // A point of the screen is converted without checking what is there: 50% of a width of 1920 is
    // pixel 960.
    return Vector2{percent[0] * static_cast<float>(Screen::width()), percent[1] * static_cast<float>(Screen::height())} / 100;
}

Vector2 Target::touchablePixel() const {
    if (isPoint()) return isScreenPoint() ? seenPixel() : FindTouchablePixel(position());
    // Each object is tried for touch, not just the first visible one, as something visible may
    // still be covered or disabled.
    return FindFirst(FindObjects(), "there is no " + word, [](const Ref<SceneObject>& p_object) { return FindTouchablePixel(*p_object); });
}

}  // namespace playthrough
