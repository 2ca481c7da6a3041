#pragma once

#include <string>
#include <string_view>

namespace engine {

// Certificate pinning, with trust on first use. Game servers sign their certificates themselves; the first one that a remote server
// shows is saved in the settings, and no other is accepted from it afterwards, neither for the game nor for web pages.
class KnownServers {
public:
    static constexpr std::string_view NEW_CERTIFICATE = "it does not show the certificate that it showed before";  // the error when that happens

    // A place is a host with its port: "example.org:9933".
    static std::string CertificateOf(std::string_view p_place);  // empty before the first visit
    static void Remember(std::string_view p_place, const std::string& p_certificate);
    static void Forget(std::string_view p_place);  // so that the next certificate counts as the first one
    static bool HasMetAny();

    // The place where this device has met the same server first. A server that moves keeps its certificate, by which it is recognised.
    static std::string OriginOf(std::string_view p_place);

    // Proof that this device has logged in to an account before. It opens nothing, but spares the login the wait that password
    // guessers cause.
    static std::string DeviceKeyOf(std::string_view p_place, std::string_view p_account);
    static void RememberDeviceKey(std::string_view p_place, std::string_view p_account, const std::string& p_key);

    // Asks a server for its certificate if it is not known yet. That may take some seconds; an error when it does not answer.
    static void Meet(const std::string& p_place);
};

}  // namespace engine
