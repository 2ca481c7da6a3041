// The values that a script can compare, remember and print.

#include <algorithm>

#include "engine/device/Device.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "engine/resources/Scenes.h"
#include "engine/ui/Label.h"
#include "game/avatar/ModelBaseController.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/net/SFSManager.h"
#include "game/pets/PetManager.h"
#include "playthrough/client/Target.h"
#include "playthrough/client/Visibility.h"
#include "playthrough/client/Vocabulary.h"

namespace playthrough {

using namespace game;

// ---- The player

QUERY(
    "coins", +[] { return PlayerManager::playerData()->coins; })
QUERY(
    "level", +[] { return PlayerManager::playerData()->level; })
QUERY(
    "experience", +[] { return PlayerManager::playerData()->exp; })
QUERY("ping", SFSManager::pingTime)
static int KilobytesInUse() { return static_cast<int>(Device::ownMemory().used / 1024); }
// The division by 1024 comes before the value is narrowed to int, so 3 GB gives 3145728 instead of
// overflowing.
QUERY("memory", KilobytesInUse)
QUERY("scene", Scenes::active)
QUERY(
    "realm", +[] { return WorldRoomManager::currentRoom ? WorldRoomManager::currentRoom->id : ""; })

static int AmountOf(std::string p_item) {
    // An unknown name is an error, so a misspelt item in a script does not pass as an amount of 0.
    if (!ItemManager::GetItem(p_item)) throw std::invalid_argument(Text("There is no item ", p_item, "."));
    const auto isIt = [&](const PetManager::Egg& p_egg) { return p_egg->id == p_item; };
    // Eggs are separate entries in PetManager, not part of the inventory's amount, so both are
    // added: 2 in the inventory and 3 eggs with this id give 5.
    return PlayerManager::inventory().GetItemAmount(p_item) + static_cast<int>(std::ranges::count_if(PetManager::eggs, isIt));
}
QUERY("amount of $item", AmountOf)

static void Wears(Target p_player, std::string p_item) {
    const auto item = ItemManager::GetItem<AccessoriesVO>(p_item);
    // A wrong name in the script is reported differently from an existing item that the player
    // does not wear.
    if (!item) throw std::invalid_argument(Text("There is nothing to wear called ", p_item, "."));
    const Ref<ModelBaseController> model = p_player.object().GetInChildren<ModelBaseController>();
    // The model is tested first, so a player whose model is not there fails the check instead of
    // causing a null access.
    Require(model && model->avatarData->HasItem(item), Text(p_player.word, " does not wear it"));
}
CHECK("$player wears $item", Wears)

// ---- The screen

QUERY("screen", DescribeScreen)

// Returns the text of all visible labels in the target.
static std::string TextIn(Target p_target) {
    std::vector<std::string> texts;
    // A label counts only if it has text and FindSeenPixel finds a pixel of it. Succeeds turns the
    // failure for a hidden label into false, so one such label does not end the whole query.
    for (const Ref<Label>& label : p_target.seenObject().GetAllInChildren<Label>())
        if (!label->text.empty() && Succeeds([&] { FindSeenPixel(label->object()); })) texts.push_back(TextOf(*label));
    return Join(texts, " ");
}
QUERY("text in $target", TextIn)

// Returns the first number in the target: "1,250 coins" is 1250.
static float NumberIn(Target p_target) {
    std::string text = TextIn(p_target);
    // Commas are taken as thousands separators and removed before the search, or "1,250" would be
    // read as 1.
    std::erase(text, ',');
    const std::size_t digit = text.find_first_of("0123456789");
    Require(digit != text.npos, Text(p_target.word, " shows no number, but \"", text, "\""));
    // Takes the run of digits and dots. If the number ends the text, find_first_not_of returns
    // npos, and substr cuts the huge length off at the end. Dots at the end of a sentence are then
    // dropped: "Level 12." gives 12.
    std::string number = text.substr(digit, text.find_first_not_of(".0123456789", digit) - digit);
    while (number.ends_with('.')) number.pop_back();
    // Only a minus directly before the first digit counts: "-5" is -5, but "- 5" is 5. The test of
    // digit keeps the index from going below 0.
    return FromText<float>(number) * (digit > 0 && text[digit - 1] == '-' ? -1 : 1);
}
QUERY("number in $target", NumberIn)

// ---- The world

QUERY(
    "count of $target", +[](Target p_target) { return static_cast<int>(p_target.FindObjects().size()); })
QUERY(
    "position of $target", +[](Target p_target) { return p_target.position(); })
QUERY(
    "x of $target", +[](Target p_target) { return p_target.position().x; })
QUERY(
    "y of $target", +[](Target p_target) { return p_target.position().y; })
QUERY(
    "z of $target", +[](Target p_target) { return p_target.position().z; })
QUERY(
    "ground at $target", +[](Target p_target) { return Target::GroundHeightAt(p_target.position()); })
QUERY(
    "distance to $target", +[](Target p_target) { return Distance(Target::Me().position(), p_target.position()); })

static float DistanceBetween(Target p_one, Target p_other) { return Distance(p_one.position(), p_other.position()); }
QUERY("distance from $one to $other", DistanceBetween)

// Returns a point on the ground in the direction of the camera.
static Vector3 PointAhead(float p_metres) {
    // The camera's direction is flattened and normalized again, so a camera that looks down still
    // gives the full distance along the ground.
    Vector3 point = Target::Me().position() + Camera::Main()->object().forward().flat().normalized() * p_metres;
    point.y = Target::GroundHeightAt(point);
    return point;
}
QUERY("point $metres m ahead", PointAhead)

// ---- Any number, flag or text that a component exposes

template <class T> static bool ReadExposed(const ClassInfo::Field& p_field, Component& p_component, std::string& p_word) {
    // FIELD_KIND has one address for each type, so equal pointers prove that the field is a T and
    // that the cast is valid. The result tells whether the type matched, not whether the word has
    // text, so an empty text still counts as found.
    if (p_field.kind == &FIELD_KIND<T>) p_word = ToWord(*static_cast<T*>(p_field.in(&p_component)));
    return p_field.kind == &FIELD_KIND<T>;
}

// Tries the types from left to right for each component that has the field; the fold with || stops
// at the first match.
template <class... Types> static Word FieldOf(std::string p_name, Target p_target) {
    // A field of the right name but of a type outside the list does not end the search: the next
    // component is tried.
    for (const auto& component : p_target.object().components())
        if (const ClassInfo::Field* field = component->classInfo().FindField(p_name))
            if (Word word; (ReadExposed<Types>(*field, *component, word.text) || ...)) return word;
    throw std::invalid_argument(Text(p_target.word, " exposes no number, flag or text called ", p_name, "."));
}
// The outer parentheses keep the commas between the types from splitting the macro's arguments.
QUERY("field $name of $target", (FieldOf<int, float, double, bool, std::string, Vector3>))

}  // namespace playthrough
