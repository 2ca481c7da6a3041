#pragma once

#include <string>
#include <string_view>

namespace engine {

// Game servers sign their certificates themselves. The one that another machine shows first is remembered in the settings, and no
// other one is accepted from there afterwards, neither by the game's connection nor for web pages.
class KnownServers {
public:
    // A place is a host with its port: "example.org:9933".
    static std::string CertificateOf(std::string_view p_place);  // empty before the first visit
    static void Remember(std::string_view p_place, const std::string& p_certificate);

    // Asks a server for its certificate if it is not known yet. That may take some seconds; an error when it does not answer.
    static void Meet(const std::string& p_place);
};

}  // namespace engine
