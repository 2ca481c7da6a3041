#include "server/Command.h"

#include <map>

namespace server {

static auto& Commands() {
    static std::map<std::string_view, Command> commands;
    return commands;
}

bool Command::Add(std::string_view p_name, const Command& p_command) { return Commands().emplace(p_name, p_command).second; }

const Command* Command::Find(std::string_view p_name) {
    const auto command = Commands().find(p_name);
    return command == Commands().end() ? nullptr : &command->second;
}

Room& Call::InRoom() const { return room ? *room : throw Refusal(SFSErrorCode::BAD_REQUEST); }

}  // namespace server
