/*
 * Keeps the registry of commands by name, which COMMAND fills during static initialization, and
 * decides when timed waits are over.
 */
#include "server/Command.h"

#include <map>

#include "engine/data/Log.h"

namespace server {

std::int64_t Now() { return Time::unixMilliseconds(); }

bool IsWaitOver(std::int64_t p_end, std::int64_t p_length) {
    constexpr std::int64_t CORRECTION = 60'000;  // the greatest correction by which a clock is normally set back
    const std::int64_t now = Now();
    // For a length of 10,000, an end 70,000 ahead of now still has to be waited for, while one
    // 70,001 ahead counts as over.
    return p_end <= now || p_end > now + p_length + CORRECTION;
}

static auto& Commands() {
    // Built on first use, since commands register from several source files, whose initialization
    // order is not fixed.
    static std::map<std::string_view, Command> commands;
    return commands;
}

bool Command::Add(std::string_view p_name, const Command& p_command) {
    // If the name is taken, emplace keeps the earlier command.
    const bool isNew = Commands().emplace(p_name, p_command).second;
    if (!isNew) WriteLog(LogLevel::ERROR, Text("there are two commands ", p_name));
    return isNew;
}

const Command* Command::Find(std::string_view p_name) {
    const auto command = Commands().find(p_name);
    return command == Commands().end() ? nullptr : &command->second;
}

std::vector<std::string_view> Command::Names() {
    std::vector<std::string_view> names;
    for (const auto& [name, command] : Commands()) names.push_back(name);
    return names;
}

Room& Call::InRoom() const { return room ? *room : throw Refusal(SFSErrorCode::BAD_REQUEST); }

}  // namespace server
