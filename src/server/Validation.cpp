/*
 * Checks what clients send before a command uses it. ParamsValidator walks through the whole tree
 * of parameters and throws a DataError, while the checks of names and quotas throw a Refusal.
 * ValidatePlayerName adds its own rule to those of ValidateName, and VariableQuota measures
 * variables with SizeOf.
 */
#include "server/Validation.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <string_view>
#include <vector>

#include "engine/data/Pattern.h"
#include "game/net/AccountRules.h"
#include "server/Command.h"

namespace server {

namespace {

// Goes by the leading one bits of each byte: none for ASCII, one for a continuation, two to four
// for the start of a sequence of that length. In C3 A9, the first byte has two and so expects one
// continuation, which the second one provides.
bool IsUtf8(std::string_view p_text) {
    int continuations = 0;  // the number of continuation bytes that are still expected
    for (const unsigned char byte : p_text) {
        const int leadingOnes = std::countl_one(byte);
        // A continuation byte must come exactly when one is expected, so a stray one fails as well
        // as a sequence that is cut short by another character.
        if (leadingOnes > 4 || (leadingOnes == 1) != (continuations > 0)) return false;
        continuations = leadingOnes == 1 ? continuations - 1 : std::max(0, leadingOnes - 1);
    }
    // Otherwise a text could end in the middle of a character.
    return continuations == 0;
}

// The number of values adds up over the whole tree, so each validation needs a new object.
struct ParamsValidator {
    static constexpr int MAX_DEPTH = 16, MAX_VALUES = 4000;
    static constexpr std::size_t MAX_KEYS = 500;
    int values = 0;

    void Check(const Value& p_value, int p_depth) {
        // Checked before going deeper, which also bounds the recursion.
        if (p_depth > MAX_DEPTH) throw DataError("it is nested too deeply");
        if (++values > MAX_VALUES) throw DataError("it has too many values");
        if (p_value.Is<Table>()) CheckTable(p_value.As<Table>(), p_depth);
        else if (p_value.Is<std::string>()) CheckText(p_value.As<std::string>());
        else if (p_value.Is<float>() || p_value.Is<double>()) CheckNumber(p_value.As<double>());
        else if (p_value.Is<Value::List>())
            for (const Value& item : p_value.As<Value::List>()) Check(item, p_depth + 1);
    }

    void CheckTable(const Table& p_table, int p_depth) {
        if (p_table.size() > MAX_KEYS) throw DataError("it has too many keys");
        std::vector<std::string_view> keys;
        for (const auto& [key, value] : p_table) {
            CheckText(keys.emplace_back(key));
            Check(value, p_depth + 1);
        }
        // Sorting puts equal keys side by side, so one pass finds them without comparing all
        // pairs.
        std::ranges::sort(keys);
        if (std::ranges::adjacent_find(keys) != keys.end()) throw DataError("a key occurs twice");
    }

    static void CheckText(std::string_view p_text) {
        if (!IsUtf8(p_text)) throw DataError("a text is not UTF-8");
    }
    static void CheckNumber(double p_number) {
        if (!std::isfinite(p_number)) throw DataError("a number is not finite");
    }
};

// An absent value stands for a variable that does not exist or is to be removed, so its name does
// not count either.
std::size_t SizeOfVariable(const std::string& p_name, const Value& p_value) { return p_value.isAbsent() ? 0 : p_name.size() + SizeOf(p_value); }

}  // namespace

void ValidateParams(const Table& p_params) { ParamsValidator().CheckTable(p_params, 0); }

// The rules apply to the trimmed name, so callers have to store the returned one and not their
// argument.
std::string ValidateName(const Call& p_call, std::string_view p_name) {
    std::string name = Trim(p_name);
    if (const std::string_view error = game::AccountRules::CheckName(name); !error.empty()) throw Refusal(error);
    // The byte has to be unsigned: as a negative char, each byte of a non-ASCII letter would be
    // less than a blank.
    const bool hasControls = std::ranges::any_of(name, [](unsigned char p_byte) { return p_byte < ' '; });
    if (hasControls || !p_call.zone.badWords.FindAll(name).empty()) throw Refusal(SFSErrorCode::NAME_CONTAINS_PROFANITY);
    return name;
}

std::string ValidatePlayerName(const Call& p_call, std::string_view p_name) {
    // Words also begin and end within joined names, as in "TomMod" and "MODTom".
    static const std::string BEGIN = R"((?-i:(?<!\pL)|(?<!\p{Lu})(?=\p{Lu})))", END = R"((?-i:(?!\pL)|(?=\p{Lu}\p{Ll})))";
    // BEGIN and END treat a change of case as the edge of a word, hence the (?-i:) in a pattern
    // that otherwise ignores case. "Mod" in "Modern" has no END, since a small letter follows.
    // "moderator" needs neither edge and is found anywhere, "admin" only an END.
    static const Pattern MODERATOR(Text("m+o+d+e+r+a+t+o+r|admin", END,                               // but not "Badminton"
                                        "|", BEGIN, R"((mods?|m\Wo\Wd|ad\Wmin|a\Wd\Wm\Wi\Wn))", END,  // but not "Modern" or "Ad Milne"
                                        "|", BEGIN, "(?-i:[Aa]+d+m+[il!]+n|A+D+M+[ILl!]+N)"),         // but not "AddMinnie"
                                   Pattern::Letters::ANY_CASE);
    std::string name = ValidateName(p_call, p_name);
    if (p_call.player.right >= Right::MODERATOR) return name;
    // Both readings are needed: the digit in "Mod1" ends the word "Mod", but "Modi" would pass.
    for (const std::string& reading : {name, p_call.zone.badWords.ReplaceLeet(name)})  // the second one of "Mod1" is "Modi"
        if (!MODERATOR.FindAll(reading).empty()) throw Refusal(SFSErrorCode::NAME_CONTAINS_PROFANITY);
    return name;
}

// A list of "ab" and "c" has 8 + (8 + 2) + (8 + 1) = 27 bytes.
std::size_t SizeOf(const Value& p_value) {
    std::size_t size = 8;
    if (p_value.Is<std::string>()) size += p_value.As<std::string>().size();
    if (p_value.Is<Value::Bytes>()) size += p_value.As<Value::Bytes>().size();
    if (p_value.Is<Value::List>())
        for (const Value& item : p_value.As<Value::List>()) size += SizeOf(item);
    if (p_value.Is<Table>())
        for (const auto& [key, value] : p_value.As<Table>()) size += key.size() + SizeOf(value);
    return size;
}

void VariableQuota::Check(const Table& p_variables, const Table& p_changes) const {
    std::size_t addedBytes = 0, freedBytes = 0, newCount = p_variables.size();
    for (const auto& [name, value] : p_changes) {
        const Value& old = p_variables.Find(name);
        addedBytes += SizeOfVariable(name, value);
        freedBytes += SizeOfVariable(name, old);
        // A new variable adds one, a removed one subtracts one, and replacing a value or removing
        // what is not there changes nothing.
        newCount = newCount + old.isAbsent() - value.isAbsent();
    }
    // A set that is already over its quota can thus still be reduced.
    if (addedBytes <= freedBytes && newCount <= p_variables.size()) return;
    std::size_t total = addedBytes;
    for (const auto& [name, value] : p_variables) total += SizeOfVariable(name, value);
    // The total still contains the old values. If 30 of 100 bytes are replaced by 50, it is 150,
    // and 150 - 30 = 120 is compared with the limit.
    if (newCount > count || total - freedBytes > bytes) throw Refusal(refusal);
}

}  // namespace server
