// What a script can expect and wait for.

#include <functional>

#include "playthrough/client/Target.h"
#include "playthrough/client/Vocabulary.h"

namespace playthrough {

// ---- Steps that take a check

static Task Expect(Check p_check) { return Retry(p_check); }
STEP("expect $check...", Expect)
STEP("wait until $check...", Expect)

static Task ExpectThroughout(Check p_check, float p_seconds) {
    for (int left = TicksOf(p_seconds); left > 0; --left) {
        p_check();
        co_await NextTick();
    }
}
STEP("expect $check... for $seconds seconds", ExpectThroughout)

static Task Evaluate(Words p_value) {
    co_await Retry([&] { Vocabulary::result = Vocabulary::Evaluate(p_value); });
}
STEP("evaluate $value...", Evaluate)

static void EvaluateCheck(Check p_check) { Vocabulary::result = ToWord(p_check.isMet()); }
STEP("evaluate whether $check...", EvaluateCheck)

// ---- What is there

static void See(Target p_target) { p_target.seenPixel(); }
CHECK("see $target", See)

static void SeeNo(Target p_target) {
    Require(!Succeeds([&] { p_target.seenPixel(); }), p_target.word + " is seen");
}
CHECK("see no $target", SeeNo)

static Task SeeNoThroughout(Words p_target, float p_seconds) { return ExpectThroughout(Check({"see", "no", p_target.at(0)}), p_seconds); }
STEP("see no $target for $seconds seconds", SeeNoThroughout)

static void CanTap(Target p_target) { p_target.touchablePixel(); }
CHECK("can tap $target", CanTap)

static void Exists(Target p_target) { p_target.object(); }
CHECK("$target exists", Exists)

static void IsGone(Target p_target) { Require(p_target.FindObjects().empty(), p_target.word + " is still there"); }
CHECK("$target is gone", IsGone)

// ---- Comparisons

static bool IsNumber(const std::string& p_value) { return p_value.find_first_not_of("-.0123456789") == p_value.npos; }

template <class Relation> static void Compare(Words p_left, Words p_right) {
    const std::string left = Vocabulary::Evaluate(p_left), right = Vocabulary::Evaluate(p_right);
    if (IsNumber(left) != IsNumber(right)) throw std::invalid_argument(Text(left, " and ", right, " cannot be compared."));
    const bool holds = IsNumber(left) ? Relation()(FromText<float>(left), FromText<float>(right)) : Relation()(left, right);
    Require(holds, Text(JoinWords(p_left), " is ", left, ", against ", right));
}
CHECK("$left... = $right...", Compare<std::equal_to<>>)
CHECK("$left... != $right...", Compare<std::not_equal_to<>>)
CHECK("$left... < $right...", Compare<std::less<>>)
CHECK("$left... <= $right...", Compare<std::less_equal<>>)
CHECK("$left... > $right...", Compare<std::greater<>>)
CHECK("$left... >= $right...", Compare<std::greater_equal<>>)

}  // namespace playthrough
