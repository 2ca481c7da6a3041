/*
 * Implements the operations behind the plain records: finding a room's user by name, applying
 * changed variables, testing a search condition, and turning filters and room settings into tables
 * and back. The kind of a condition follows from the type of its value, so ToList writes the kind
 * but FromList does not read it. Room settings pass through one list of fields in both directions,
 * which keeps the names for reading and writing the same.
 */
#include "engine/gameserver/ServerRecords.h"

#include "engine/data/Find.h"

namespace engine {

Shared<ServerUser> ServerRoom::FindUser(std::string_view p_name) const {
    return FindWhere(users, [p_name](const auto& p_user) { return p_user->name == p_name; });
}

// The result also holds the names of removed variables and of those set to the value they already
// had, as nothing is compared with the old table.
std::vector<std::string> ChangeVariables(Table& p_variables, const Table& p_changed) {
    std::vector<std::string> names;
    for (const auto& [name, value] : p_changed) {
        names.push_back(name);
        if (value.isAbsent()) p_variables.Remove(name);
        else p_variables[name] = value;
    }
    return names;
}

// ---- Expressions

// An absent value, or one of another kind, is unequal to everything.
bool MatchExpression::Condition::IsMetBy(const Value& p_value) const {
    // Throws for a symbol it does not list, so "contains" on a number is a DataError; on a text it
    // is handled before this is called.
    const auto compare = [this](const auto& p_found, const auto& p_wanted) {
        return symbol == "="    ? p_found == p_wanted
               : symbol == "!=" ? p_found != p_wanted
               : symbol == "<"  ? p_found < p_wanted
               : symbol == "<=" ? p_found <= p_wanted
               : symbol == ">"  ? p_found > p_wanted
               : symbol == ">=" ? p_found >= p_wanted
                                : throw DataError(Text(symbol, " compares nothing"));
    };
    // Numbers are found by exclusion: a further kind of Value must be ruled out here, or it would
    // be read as a double.
    const bool isNumber = !p_value.isAbsent() && !p_value.Is<bool>() && !p_value.Is<std::string>() && !p_value.Is<Table>() &&
                          !p_value.Is<Value::List>() && !p_value.Is<Value::Bytes>();
    if (kind() == Kind::BOOL && p_value.Is<bool>()) return compare(p_value.As<bool>(), value.As<bool>());
    if (kind() == Kind::NUMBER && isNumber) return compare(p_value.As<double>(), value.As<double>());
    // Gets here when the kinds differ, such as the text "5" against the number 5: "!=" is met, and
    // any other symbol is not.
    if (kind() != Kind::TEXT || !p_value.Is<std::string>()) return symbol == "!=";
    const auto &text = p_value.As<std::string>(), &wanted = value.As<std::string>();
    if (symbol == "contains") return text.find(wanted) != text.npos;
    if (symbol == "startsWith") return text.starts_with(wanted);
    if (symbol == "endsWith") return text.ends_with(wanted);
    return compare(text, wanted);
}

Value::List MatchExpression::ToList() const {
    Value::List list;
    for (const auto& [isAnd, name, symbol, value] : conditions) {
        // Each turn appends one entry, so the size of the list is the index of the current
        // condition until push_back.
        const Kind kind = conditions[list.size()].kind();
        list.push_back(
            Table{{"n", name}, {"lg", isAnd ? 1 : 0}, {"ty", kind}, {"mt", symbol}, {"d", kind == Kind::NUMBER ? value.As<double>() : value}});
    }
    return list;
}

MatchExpression MatchExpression::FromList(const Value::List& p_list) {
    MatchExpression expression;
    for (const Value& item : p_list) {
        const Table& condition = item.As<Table>();
        expression.conditions.push_back(
            {condition.Get<int>("lg") == 1, condition.Get<std::string>("n"), condition.Get<std::string>("mt"), condition.Find("d")});
    }
    return expression;
}

// ---- Settings of rooms

namespace {

// Calls a function with the name and value of each setting, both for reading and for writing.
template <class Settings, class Field> void EachField(Settings& p_settings, Field p_field) {
    // mayResize and isOwnerOnlyInvitation are not listed, so they are not written, and keep their
    // defaults in FromTable.
    p_field("name", p_settings.name);
    p_field("groupId", p_settings.groupId);
    p_field("password", p_settings.password);
    p_field("isGame", p_settings.isGame);
    p_field("maxUsers", p_settings.maxUsers);
    p_field("maxSpectators", p_settings.maxSpectators);
    p_field("maxVariables", p_settings.maxVariables);
    p_field("mayChangePassword", p_settings.mayChangePassword);
    p_field("maySendMessages", p_settings.maySendMessages);
    p_field("variables", p_settings.variables);
}

}  // namespace

Table RoomSettings::ToTable() const {
    Table table;
    EachField(*this, [&](const char* p_name, const auto& p_value) { table[p_name] = p_value; });
    return table;
}

RoomSettings RoomSettings::FromTable(const Table& p_table) {
    RoomSettings settings;
    // Each listed field is overwritten without passing a default, so the initial values in
    // RoomSettings do not stand in for missing names.
    EachField(settings, [&](const char* p_name, auto& p_value) { p_value = p_table.Get<std::decay_t<decltype(p_value)>>(p_name); });
    return settings;
}

}  // namespace engine
