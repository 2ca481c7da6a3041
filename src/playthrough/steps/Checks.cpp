// The checks that a script can expect and wait for.

#include <algorithm>
#include <functional>
#include <type_traits>

#include "engine/audio/Audio.h"
#include "playthrough/client/Target.h"
#include "playthrough/client/Vocabulary.h"

namespace playthrough {

// ---- Steps that take a check

static Task Expect(Check p_check) { return Retry(p_check); }
STEP("expect $check...", Expect)
STEP("wait until $check...", Expect)

static Task ExpectThroughout(Check p_check, float p_seconds) {
    // At least one test is made, even for 0 seconds. Unlike in Expect, the first failure ends the
    // step.
    for (int left = std::max(1, TicksOf(p_seconds)); left > 0; --left) {
        p_check();
        co_await NextTick();
    }
}
// Its words also fit "expect $check...", but three literal words against one make this the better
// match.
STEP("expect $check... for $seconds seconds", ExpectThroughout)

static Task Evaluate(Words p_value) {
    // The result is shared by all steps, so the next evaluation replaces it. The lambda may refer
    // to the parameter because the coroutine keeps it until the wait is over.
    co_await Retry([&] { Vocabulary::result = Vocabulary::Evaluate(p_value); });
}
STEP("evaluate $value...", Evaluate)

static void EvaluateCheck(Check p_check) { Vocabulary::result = ToWord(p_check.isMet()); }
// Stores whether the check is met now, as a flag. An unmet check is a result here, and is not
// waited for.
STEP("evaluate whether $check...", EvaluateCheck)

// ---- What is there

static void See(Target p_target) { p_target.seenPixel(); }
// The pixel itself is not needed: the check relies on the query throwing if there is none.
CHECK("see $target", See)

static void SeeNo(Target p_target) {
    Require(!Succeeds([&] { p_target.seenPixel(); }), p_target.word + " is seen");
}
CHECK("see no $target", SeeNo)

static Task SeeNoThroughout(Words p_target, float p_seconds) { return ExpectThroughout(Check({"see", "no", p_target.at(0)}), p_seconds); }
// Builds the check "see no ..." from the single word of the target and tests it in each tick, so
// that a brief appearance fails too.
STEP("see no $target for $seconds seconds", SeeNoThroughout)

static void CanTap(Target p_target) { p_target.touchablePixel(); }
CHECK("can tap $target", CanTap)

static void Exists(Target p_target) { p_target.object(); }
CHECK("$target exists", Exists)

static void IsGone(Target p_target) { Require(p_target.FindObjects().empty(), p_target.word + " is still there"); }
// Asks for objects and not for pixels, so a target that is merely out of sight is not gone if its
// object is still found.
CHECK("$target is gone", IsGone)

static void Hear(std::string p_sound) {
    // A misspelt name is an invalid argument, and is not mistaken for a sound that is silent.
    if (!Audio::IsKnown(p_sound)) throw std::invalid_argument(Text("There is no sound ", p_sound, "."));
    Require(Audio::IsPlaying(p_sound), p_sound + " is not playing");
}
CHECK("hear $sound", Hear)

// ---- Comparisons

enum class ValueKind { NUMBER, TEXT, POINT, FLAG };

// Goes by the form of the word alone. Whatever is not a quoted text, a point or a flag is taken
// for a number.
static ValueKind KindOfValue(const std::string& p_value) {
    if (IsQuoted(p_value)) return ValueKind::TEXT;
    if (p_value.starts_with('(')) return ValueKind::POINT;
    return p_value == "true" || p_value == "false" ? ValueKind::FLAG : ValueKind::NUMBER;
}

// Evaluates one side of a comparison. Points are converted to the format of the queries.
static std::string EvaluateOperand(const Words& p_words) try {
    const std::string value = Vocabulary::Evaluate(p_words);
    return KindOfValue(value) == ValueKind::POINT ? ToWord(Target(Words{value}).position()) : value;
} catch (const NotYet& reason) {
    // A value that is not there yet is kept apart from a comparison that is false.
    throw Undecided(reason.what());
}

template <class Relation> static void Compare(Words p_left, Words p_right) {
    constexpr bool IS_ORDER = !std::is_same_v<Relation, std::equal_to<>> && !std::is_same_v<Relation, std::not_equal_to<>>;
    const std::string left = EvaluateOperand(p_left), right = EvaluateOperand(p_right);
    const bool isNumber = KindOfValue(left) == ValueKind::NUMBER;
    // Different kinds do not compare, so "5" in quotes against a plain 5 is an error and not just
    // unequal. Only numbers have an order.
    if (KindOfValue(left) != KindOfValue(right) || (IS_ORDER && !isNumber))
        throw std::invalid_argument(Text(left, " and ", right, " cannot be compared."));
    // Numbers are not compared as text, where 10 would come before 9.
    const bool holds = isNumber ? Relation()(ToNumber(left), ToNumber(right)) : Relation()(left, right);
    Require(holds, Text(JoinWords(p_left), " is ", left, ", against ", right));
}
// The operators are words of the phrase, so a script needs blanks around them: "a=b" would be a
// single word.
CHECK("$left... = $right...", Compare<std::equal_to<>>)
CHECK("$left... != $right...", Compare<std::not_equal_to<>>)
CHECK("$left... < $right...", Compare<std::less<>>)
CHECK("$left... <= $right...", Compare<std::less_equal<>>)
CHECK("$left... > $right...", Compare<std::greater<>>)
CHECK("$left... >= $right...", Compare<std::greater_equal<>>)

}  // namespace playthrough
