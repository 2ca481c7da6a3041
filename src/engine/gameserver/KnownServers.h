#pragma once

#include <string>
#include <string_view>

namespace engine {

// Game servers sign their certificates themselves. The one that another machine shows first is remembered in the settings, and no
// other one is accepted from there afterwards, neither by the game's connection nor for web pages.
class KnownServers {
public:
    // The game server that this program plays on: there are its configuration document and the word lists, and through them all else.
    static inline std::string webAddress = "http://127.0.0.1:9933";

    // Plays on a server on another machine from now on. It is asked for its certificate if it is not known yet, which may take some
    // seconds; an error when it does not answer.
    static void Choose(const std::string& p_place);

    // A place is a host with its port: "example.org:9933".
    static std::string CertificateOf(std::string_view p_place);  // empty before the first visit
    static void Remember(std::string_view p_place, const std::string& p_certificate);
};

}  // namespace engine
