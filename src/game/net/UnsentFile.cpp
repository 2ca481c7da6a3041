#include "game/net/UnsentFile.h"

#include <string_view>
#include <utility>

#include "engine/data/FileWriter.h"
#include "engine/data/Files.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerConnection.h"

namespace game {

static constexpr std::string_view ENDS[] = {SFSEventId::CONNECTION_RESUME.text, SFSEventId::CONNECTION_LOST.text};

void UnsentFile::Write(const std::string& p_path, const std::string& p_text) {
    FileWriter::Write(p_path, p_text);
    if (!SFSManager::handlerConnection().isConnected()) return;  // the line is lost for good
    if (unsettled.empty())
        for (const std::string_view event : ENDS) EventManager::AddListener(event, Call<&UnsentFile::Settle>());
    unsettled.insert(p_path);
}

void UnsentFile::Settle(const EventObject& p_event) {
    FileWriter::Finish();
    for (const std::string& path : std::exchange(unsettled, {}))
        if (p_event.eventId == SFSEventId::CONNECTION_RESUME.text) Files::Delete(path);
    for (const std::string_view event : ENDS) EventManager::RemoveListener(event, Call<&UnsentFile::Settle>());
}

}  // namespace game
