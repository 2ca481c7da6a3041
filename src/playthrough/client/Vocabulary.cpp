/*
 * Runs the steps, checks and queries of a script by matching their words against registered
 * phrases. A step is either an action with a task of its own or a check, which is repeated once
 * per frame until it holds. Checks can be combined with or, and, and not, and report failure by
 * throwing a NotYet with the reason. Malformed words raise std::invalid_argument, which is not
 * caught here, so they end a step at once and are not waited for.
 */
#include "playthrough/client/Vocabulary.h"

#include <algorithm>
#include <cctype>
#include <charconv>

namespace playthrough {

// Returns why an attempt fails, or an empty text if it succeeds.
static std::string FindWhyNot(const std::function<void()>& p_attempt) try {
    p_attempt();
    return "";
} catch (const NotYet& reason) {
    // An empty text stands for success, so a NotYet without a reason needs a substitute.
    return *reason.what() ? reason.what() : "it is not so";
}

// The attempt is taken by value because the coroutine outlives the call; a reference to a
// temporary would dangle after the first wait. The latest reason stays in waitingFor, which
// becomes empty on success.
Task Retry(std::function<void()> p_attempt) {
    while (!(Vocabulary::waitingFor = FindWhyNot(p_attempt)).empty()) co_await NextTick();
}

bool Succeeds(const std::function<void()>& p_attempt) { return FindWhyNot(p_attempt).empty(); }

std::string ToWord(double p_number) { return FormatNumber(p_number, "0.###"); }
std::string ToWord(const std::string& p_text) { return Text('"', p_text, '"'); }
std::string ToWord(const Vector3& p_point) { return Text("(", ToWord(p_point.x), ", ", ToWord(p_point.y), ", ", ToWord(p_point.z), ")"); }

double ToNumber(std::string_view p_word) {
    double number = 0;
    const auto [end, error] = std::from_chars(p_word.begin(), p_word.end(), number);
    // The whole word has to be used up: "12a" would otherwise pass as 12.
    if (error != std::errc() || end != p_word.end()) throw std::invalid_argument(Text(p_word, " is no number."));
    return number;
}

static const Phrase EITHER = "$first... or $second...", BOTH = "$first... and $second...", NOT = "not $check...";

bool Vocabulary::HasStep(const Words& p_words) {
    if (FindMatch(entries<Task>(), p_words) || FindMatch(entries<void>(), p_words)) return true;
    for (const Phrase* compound : {&EITHER, &BOTH, &NOT})
        if (const auto checks = compound->Match(p_words)) return std::ranges::all_of(*checks, HasStep);
    return false;
}

Task Vocabulary::StartStep(const Words& p_words) {
    const auto step = FindMatch(entries<Task>(), p_words);
    return step ? step.entry->call(step.arguments) : Retry(Check(p_words));
}

static bool IsRefuted(const Words& p_check) try {
    Vocabulary::RunCheck(p_check);
    return false;
} catch (const Undecided&) {
    // Must be caught ahead of NotYet. A check that cannot be decided is not refuted, and its
    // negation must not hold either.
    throw;
} catch (const NotYet&) {
    return true;
}

void Vocabulary::RunCheck(const Words& p_words) {
    // The order sets the precedence: or binds loosest, then and, then not. So "not a and b" means
    // that a fails and b holds.
    if (const auto either = EITHER.Match(p_words)) {
        // If neither side holds, the reason reported is that of the second.
        if (!Check(either->front()).isMet()) RunCheck(either->back());
    } else if (const auto both = BOTH.Match(p_words)) {
        for (const Words& part : *both) RunCheck(part);
    } else if (const auto negated = NOT.Match(p_words)) {
        Require(IsRefuted(negated->front()), Text("\"", JoinWords(negated->front()), "\" still holds"));
    } else if (const auto check = FindMatch(entries<void>(), p_words)) {
        check.entry->call(check.arguments);
    } else {
        throw std::invalid_argument(Text("There is no check \"", JoinWords(p_words), "\"."));
    }
}

// Returns whether a word is a literal. A bare name is not, since a misspelt query would otherwise be taken for a text.
static bool IsLiteral(const std::string& p_word) {
    return p_word == "true" || p_word == "false" || std::string_view("\"(-0123456789").find(p_word.front()) != std::string_view::npos;
}

static Vector3 ToPoint(std::string p_word) {  // "(1, 2, 3)"
    if (!p_word.starts_with('(') || !p_word.ends_with(')')) throw std::invalid_argument(p_word + " is no point.");
    std::erase(p_word, ' ');
    return FromText<Vector3>(std::string_view(p_word).substr(1, p_word.size() - 2));
}

std::string Vocabulary::Evaluate(const Words& p_words) {
    // Splitting at the last sign makes the calculation run from left to right: 10 - 3 - 2 becomes
    // (10 - 3) - 2 = 5. The sign must be a word of its own, so -5 remains a number.
    const auto sign = std::find_if(p_words.rbegin(), p_words.rend(), [](const std::string& p_word) { return p_word == "+" || p_word == "-"; });
    if (sign != p_words.rend()) {
        const std::string left = Evaluate({p_words.begin(), sign.base() - 1}), right = Evaluate({sign.base(), p_words.end()});
        const float factor = *sign == "+" ? 1.f : -1.f;
        // The left side decides the kind of sum, and the right side must then be a point as well.
        if (left.starts_with('(')) return ToWord(ToPoint(left) + ToPoint(right) * factor);
        return ToWord(ToNumber(left) + ToNumber(right) * factor);
    }
    if (const auto query = FindMatch(entries<std::string>(), p_words)) return query.entry->call(query.arguments);
    if (p_words.size() == 1 && IsLiteral(p_words.front())) return p_words.front();
    throw std::invalid_argument(Text("There is no query \"", JoinWords(p_words), "\". Texts stand in double quotes."));
}

}  // namespace playthrough
