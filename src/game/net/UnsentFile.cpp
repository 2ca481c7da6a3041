/*
 * Writes text to a file and deletes the file again if the connection resumes before it is reported
 * lost. The waiting paths and the two listeners begin and end together.
 */
#include "game/net/UnsentFile.h"

#include "engine/data/FileWriter.h"
#include "engine/data/Files.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerConnection.h"

namespace game {

void UnsentFile::Write(const std::string& p_path, const std::string& p_text) {
    FileWriter::Write(p_path, p_text);
    if (!SFSManager::handlerConnection().isConnected()) return;  // the line is lost for good
    // Only the first waiting path adds the listeners, so each event is handled once.
    if (unsettled.empty()) {
        EventManager::AddListener(SFSEventId::CONNECTION_RESUME, Call<&UnsentFile::DeleteAll>());
        EventManager::AddListener(SFSEventId::CONNECTION_LOST, Call<&UnsentFile::StopWaiting>());
    }
    unsettled.insert(p_path);
}

void UnsentFile::DeleteAll() {
    // A write that ended after the delete would bring the file back.
    FileWriter::Finish();
    for (const std::string& path : unsettled) Files::Delete(path);
    StopWaiting();
}

void UnsentFile::StopWaiting() {
    unsettled.clear();
    EventManager::RemoveListener(SFSEventId::CONNECTION_RESUME, Call<&UnsentFile::DeleteAll>());
    EventManager::RemoveListener(SFSEventId::CONNECTION_LOST, Call<&UnsentFile::StopWaiting>());
}

}  // namespace game
