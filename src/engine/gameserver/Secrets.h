#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

struct ssl_st;
struct ssl_ctx_st;

namespace engine {

std::string MakeKey(std::size_t p_size);  // cryptographically random bytes
std::string ToHex(std::string_view p_bytes);

// Passwords are stored only as salted scrypt hashes, which take about 100 ms and 32 MB. Each step of cost doubles that.
std::string HashPassword(std::string_view p_password, int p_cost = 15);
bool IsPassword(std::string_view p_password, std::string_view p_hash);

// A self-signed certificate with its private key, as PEM.
std::string MakeCertificate(long p_start = -24 * 3600);  // when it becomes valid, in seconds from now
std::string CertificateOf(ssl_st* p_connection);         // the certificate that the peer has shown
void IgnoreDates(ssl_ctx_st* p_context);                 // accepts expired certificates: the clocks of players and hosts may be years apart

// Authenticated encryption (AES-GCM) of datagrams with a shared key. Forged, damaged and replayed ones are rejected.
class DatagramCipher {
public:
    static constexpr std::size_t KEY_SIZE = 32, EXTRA_SIZE = 8 + 16;  // how much longer a sealed text is

    DatagramCipher(const std::string& p_key, bool p_isServer);
    ~DatagramCipher();

    std::string Close(std::string_view p_text);
    std::optional<std::string> Open(std::string_view p_sealed);

private:
    bool IsNew(std::uint64_t p_number) const;
    void Remember(std::uint64_t p_number);

    struct Cipher;
    const std::unique_ptr<Cipher> closing, opening;
    std::uint64_t sent = 0;
    std::uint64_t latest = 0;  // the highest number received, and a bit mask of the 64 numbers up to it that have been received
    std::uint64_t seen = 0;
};

}  // namespace engine
