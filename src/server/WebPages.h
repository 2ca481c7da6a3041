#pragma once

#include <string>
#include <string_view>

namespace server {

// The HTTP endpoints on the game's port: the configuration document, the word lists that it names, and the pages for players.
//     /config/        the file Config.json of the server's folder, if there is one, with the way to this server
//     /bwf/black.txt  the list words/black.txt of that folder; likewise leet and white
//     /privacy        assets/Texts/GoodToKnow.html; likewise /terms-and-conditions and /forget-password
class WebPages {
public:
    explicit WebPages(const std::string& p_folder) : folder(p_folder) {}

    // Returns the complete response to a complete request.
    std::string Answer(std::string_view p_request, bool p_isEncrypted, int p_port) const;

    // Returns the maintenance message while Config.json turns logins away, or else an empty text. Clients read that file only when they start.
    std::string MaintenanceMessage() const;

private:
    // The address of this server, as the client knows it.
    struct Place {
        std::string host;
        int port;
        bool isEncrypted;
    };
    static Place PlaceAskedAt(std::string_view p_host, bool p_isEncrypted, int p_port);
    std::string Configuration(const Place& p_place) const;
    std::string FileOfList(const std::string& p_name) const;

    const std::string folder;
};

}  // namespace server
