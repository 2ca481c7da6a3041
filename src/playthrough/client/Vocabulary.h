#pragma once

#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/maths/Vector.h"
#include "playthrough/Task.h"
#include "playthrough/language/Arguments.h"

namespace playthrough {

// Thrown if a condition is not met yet, but may be later. The text gives the reason.
struct NotYet : std::runtime_error {
    using runtime_error::runtime_error;
};

// Thrown by a check that is neither met nor unmet, because a value is missing. Negating the check with "not" does not make it succeed.
struct Undecided : NotYet {
    using NotYet::NotYet;
};

inline void Require(bool p_isSo, const std::string& p_otherwise) {
    if (!p_isSo) throw NotYet(p_otherwise);
}

bool Succeeds(const std::function<void()>& p_attempt);  // returns false if the attempt throws a NotYet

// Returns the result of p_function for the first candidate for which it succeeds. If there is none, throws the reason of the first candidate.
template <class Candidates, class Function> auto FindFirst(const Candidates& p_candidates, std::string p_whyNone, Function p_function) {
    for (const auto& candidate : p_candidates) {
        try {
            return p_function(candidate);
        } catch (const NotYet& reason) {
            if (&candidate == &*p_candidates.begin()) p_whyNone = reason.what();
        }
    }
    throw NotYet(p_whyNone);
}

// Calls a function in every tick until it no longer throws a NotYet, or until the step's time limit is over.
Task Retry(std::function<void()> p_attempt);

// Values in the syntax of scripts: 2.5, true, "Mira", (1, 2, 3).
std::string ToWord(double p_number);
std::string ToWord(const std::string& p_text);
std::string ToWord(const Vector3& p_point);
template <std::same_as<bool> T> std::string ToWord(T p_flag) { return p_flag ? "true" : "false"; }

double ToNumber(std::string_view p_word);  // a double, since different large numbers can be equal as floats

// A value that is already in the syntax of scripts.
struct Word {
    std::string text;
};
inline std::string ToWord(const Word& p_word) { return p_word.text; }

// The steps, checks and queries that scripts can use. Each entry is a function, with a parameter for each placeholder, and a line:
//     static Task Jump(int p_times) { ... }                  STEP("jump $count times", Jump)        does something, over some ticks
//     static void IsSwimming() { Require(..., "why not"); }  CHECK("swimming", IsSwimming)          for expect, if and repeat until
//     static int Score(Target p_player) { ... }              QUERY("score of $player", Score)       a value to compare or remember
// A step that takes no time may return void. Parameters are numbers, texts, Words, a Target, Keys or a Check.
class Vocabulary {
public:
    template <class Result> struct Entry {
        Phrase phrase;
        std::function<Result(const Phrase::Arguments&)> call;
    };
    template <class Result> using Entries = std::vector<Entry<Result>>;

    template <class Result, class... Parameters> static bool AddStep(const char* p_phrase, Result (*p_step)(Parameters...)) {
        return Add<Task>(p_phrase, [p_step](const Phrase::Arguments& p_arguments) {
            if constexpr (std::is_void_v<Result>) return CallWith(p_step, p_arguments), Task();
            else return CallWith(p_step, p_arguments);
        });
    }
    template <class... Parameters> static bool AddCheck(const char* p_phrase, void (*p_check)(Parameters...)) {
        return Add<void>(p_phrase, [p_check](const Phrase::Arguments& p_arguments) { CallWith(p_check, p_arguments); });
    }
    template <class Result, class... Parameters> static bool AddQuery(const char* p_phrase, Result (*p_query)(Parameters...)) {
        return Add<std::string>(p_phrase, [p_query](const Phrase::Arguments& p_arguments) { return ToWord(CallWith(p_query, p_arguments)); });
    }

    static bool HasStep(const Words& p_words);
    static Task StartStep(const Words& p_words);        // a check is a step that waits until it is met
    static void RunCheck(const Words& p_words);         // checks can be joined by "and" and "or"
    static std::string Evaluate(const Words& p_words);  // a value or a query; they can be joined by "+" and "-"

    // The state of the current step, which is reported to the director.
    static inline std::string waitingFor, result;

private:
    template <class Result> static Entries<Result>& entries() {
        static Entries<Result> all;
        return all;
    }
    template <class Result> static bool Add(const char* p_phrase, std::function<Result(const Phrase::Arguments&)> p_call) {
        entries<Result>().push_back({p_phrase, std::move(p_call)});
        return true;
    }
};

// A check as the parameter of a step.
struct Check {
    explicit Check(Words p_words) : words(std::move(p_words)) {}

    void operator()() const { Vocabulary::RunCheck(words); }
    bool isMet() const { return Succeeds(*this); }

    Words words;
};

#define VOCABULARY_NAME(number) isPhrase##number##Known
#define VOCABULARY_ADD(add, phrase, function, number) \
    [[maybe_unused]] static const bool VOCABULARY_NAME(number) = playthrough::Vocabulary::add(phrase, function);
#define STEP(phrase, function) VOCABULARY_ADD(AddStep, phrase, function, __COUNTER__)
#define CHECK(phrase, function) VOCABULARY_ADD(AddCheck, phrase, function, __COUNTER__)
#define QUERY(phrase, function) VOCABULARY_ADD(AddQuery, phrase, function, __COUNTER__)

}  // namespace playthrough
