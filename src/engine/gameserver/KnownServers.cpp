/*
 * Keeps what is known about each game server as entries in the stored settings, and fetches the
 * certificate of a server that has none there yet. Device keys are filed under a server's origin
 * instead of its present place, so they are still found after it has moved. Meet opens a short
 * connection through Visitor and hands the certificate to Remember, which also works out the
 * origin.
 */
#include "engine/gameserver/KnownServers.h"

#include <future>

#include "engine/data/StoredSettings.h"
#include "engine/data/Text.h"
#include "engine/gameserver/Network.h"

namespace engine {

namespace {

// A connection that is opened only to read the certificate.
class Visitor final : Stream::User {
public:
    Visitor(const std::string& p_host, int p_port) {
        thread.loop.Post([this, p_host, p_port] { stream.reset(new Stream(thread.loop, p_host, p_port, *this)); });
    }
    ~Visitor() {
        thread.loop.Post([this] { stream.reset(); });
    }
    std::string Wait() {
        std::future<std::string> answer = certificate.get_future();
        return answer.wait_for(std::chrono::seconds(5)) == std::future_status::ready ? answer.get() : "";
    }

private:
    void Answer(const std::string& p_certificate) {
        // Should OnBroken follow OnOpen, a second set_value on the promise would throw.
        if (!std::exchange(isAnswered, true)) certificate.set_value(p_certificate);
    }
    void OnOpen() override { Answer(stream->certificate()); }
    void OnReceive(std::string_view) override {}
    void OnSent() override {}
    void OnBroken(const std::string&) override { Answer(""); }

    std::unique_ptr<Stream> stream;
    std::promise<std::string> certificate;
    bool isAnswered = false;
    // Declared last, so it is destroyed first: it runs the pending tasks, among them the reset of
    // the stream, while the members that they use still exist.
    LoopThread thread;
};

constexpr std::string_view CERTIFICATE = "certificate of ";

std::string KeyOf(std::string_view p_place) { return Text(CERTIFICATE, p_place); }
std::string OriginKeyOf(std::string_view p_place) { return Text("origin of ", p_place); }
std::string KeyOf(std::string_view p_place, std::string_view p_account) {
    return Text("device key of ", ToLower(p_account), " at ", KnownServers::OriginOf(p_place));
}

}  // namespace

std::string KnownServers::CertificateOf(std::string_view p_place) { return StoredSettings::GetText(KeyOf(p_place)); }

void KnownServers::Remember(std::string_view p_place, const std::string& p_certificate) {
    const std::string known = StoredSettings::FindKey(CERTIFICATE, p_certificate);
    // Must come before the new certificate is stored, after which the place would no longer count
    // as new. If b:1 shows the certificate saved for a:1, it takes over the origin of a:1, so a
    // chain of moves leads back to the first place.
    if (CertificateOf(p_place).empty() && !known.empty())
        StoredSettings::Set(OriginKeyOf(p_place), OriginOf(std::string_view(known).substr(CERTIFICATE.size())));
    StoredSettings::Set(KeyOf(p_place), p_certificate);
    StoredSettings::Save();
}

std::string KnownServers::OriginOf(std::string_view p_place) { return StoredSettings::GetText(OriginKeyOf(p_place), std::string(p_place)); }

void KnownServers::Forget(std::string_view p_place) { StoredSettings::Delete(KeyOf(p_place)); }

bool KnownServers::HasMetAny() { return StoredSettings::HasAny(CERTIFICATE); }

std::string KnownServers::DeviceKeyOf(std::string_view p_place, std::string_view p_account) {
    return StoredSettings::GetText(KeyOf(p_place, p_account));
}

void KnownServers::RememberDeviceKey(std::string_view p_place, std::string_view p_account, const std::string& p_key) {
    StoredSettings::Set(KeyOf(p_place, p_account), p_key);
    StoredSettings::Save();
}

void KnownServers::Meet(const std::string& p_place) {
    if (!CertificateOf(p_place).empty()) return;
    // For "example.org:9933" the colon is at 11, which gives the first 11 characters as host and
    // 9933 as port.
    const auto colon = std::min(p_place.rfind(':'), p_place.size() - 1);
    const std::string certificate = Visitor(p_place.substr(0, colon), FromText<int>(p_place.substr(colon + 1))).Wait();
    if (certificate.empty()) throw std::runtime_error(Text("The game server ", p_place, " does not answer."));
    Remember(p_place, certificate);
}

}  // namespace engine
