/*
 * Wraps OpenSSL for random keys, password hashes, the server's certificate and the encryption of
 * datagrams. Owned frees OpenSSL's objects, also when Check throws because a call has failed.
 * Passwords go through the same Hash function when they are stored and when they are checked. The
 * sender of datagrams numbers them, and the number serves as nonce; the receiver tests the number,
 * then the tag, and only then marks the number as used.
 */
#include "engine/gameserver/Secrets.h"

#include <openssl/err.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/rand.h>
#include <openssl/ssl.h>
#include <openssl/x509.h>

#include <array>
#include <stdexcept>

#include "engine/data/Binary.h"

namespace engine {

namespace {

template <auto Function> struct Free {
    template <class T> void operator()(T* p_thing) const { Function(p_thing); }
};
template <class T, auto Function> using Owned = std::unique_ptr<T, Free<Function>>;

// Returns what an OpenSSL function has returned, unless that means failure: a null pointer, or no positive number.
template <class T> T Check(T p_result) {
    if (p_result > T()) return p_result;
    throw std::runtime_error("encryption has failed");
}

unsigned char* Raw(std::string& p_bytes) { return reinterpret_cast<unsigned char*>(p_bytes.data()); }
const unsigned char* Raw(std::string_view p_bytes) { return reinterpret_cast<const unsigned char*>(p_bytes.data()); }

}  // namespace

std::string MakeKey(std::size_t p_size) {
    std::string key(p_size, 0);
    Check(RAND_bytes(Raw(key), static_cast<int>(p_size)));
    return key;
}

std::string ToHex(std::string_view p_bytes) {
    std::string text;
    // Unsigned, because a negative char would give a negative index. Byte 47 gives 2 and 15, thus
    // "2f".
    for (const unsigned char byte : p_bytes)
        for (const int half : {byte >> 4, byte & 15}) text.push_back("0123456789abcdef"[half]);
    return text;
}

// ---- Passwords

namespace {

constexpr std::size_t SALT_SIZE = 16, HASH_SIZE = 32;

// A hash is the logarithm of its cost, its salt and the result, so that the cost can rise for new ones.
std::string Hash(std::string_view p_password, std::string_view p_salt, int p_cost) {
    std::string result(HASH_SIZE, 0);
    // Cost 15 means 1 << 15 = 32768 blocks of 8 * 128 bytes, which makes 32 MB. UINT64_MAX lifts
    // OpenSSL's own memory limit, which would refuse higher costs.
    Check(EVP_PBE_scrypt(p_password.data(), p_password.size(), Raw(p_salt), p_salt.size(), std::uint64_t{1} << p_cost, 8, 1, UINT64_MAX, Raw(result),
                         result.size()));
    return std::string(1, static_cast<char>(p_cost)).append(p_salt).append(result);
}

}  // namespace

std::string HashPassword(std::string_view p_password, int p_cost) { return Hash(p_password, MakeKey(SALT_SIZE), p_cost); }

bool IsPassword(std::string_view p_password, std::string_view p_hash) {
    // 1 + 16 + 32 = 49 bytes. Any other length is no match and skips the slow hashing.
    if (p_hash.size() != 1 + SALT_SIZE + HASH_SIZE) return false;
    // Cost and salt come from the stored hash, so hashes made with another cost still match.
    const std::string hash = Hash(p_password, p_hash.substr(1, SALT_SIZE), p_hash[0]);
    // Takes the same time wherever the hashes differ, so that timing tells nothing about them.
    return CRYPTO_memcmp(hash.data(), p_hash.data(), hash.size()) == 0;
}

// ---- The certificate

template <class Write> static std::string ToPem(Write p_write) {
    const Owned<BIO, BIO_free> text(Check(BIO_new(BIO_s_mem())));
    Check(p_write(text.get()));
    char* content = nullptr;
    const long size = BIO_get_mem_data(text.get(), &content);
    // Copies the content, which belongs to the BIO and is freed when this function returns.
    return {content, static_cast<std::size_t>(size)};
}

std::string MakeCertificate(long p_start) {
    constexpr long YEARS = 50L * 365 * 24 * 3600;  // validity in seconds; players' devices remember the certificate
    const Owned<EVP_PKEY, EVP_PKEY_free> key(Check(EVP_EC_gen("P-256")));
    const Owned<X509, X509_free> certificate(Check(X509_new()));
    ASN1_INTEGER_set(X509_get_serialNumber(certificate.get()), 1);
    // Both dates count from now, not from each other. The default start, a day ago, leaves room
    // for clocks that are behind.
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), p_start);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), YEARS);
    Check(X509_set_pubkey(certificate.get(), key.get()));
    X509_NAME* name = X509_get_subject_name(certificate.get());
    Check(X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, Raw("game server"), -1, -1, 0));
    Check(X509_set_issuer_name(certificate.get(), name));
    // The signature covers the fields above, so it has to come after them.
    Check(X509_sign(certificate.get(), key.get(), EVP_sha256()));

    // EncryptionOfServer reads both parts from this one text. The key in it is not encrypted, so
    // the text has to be kept secret.
    return ToPem([&](BIO* p_text) { return PEM_write_bio_X509(p_text, certificate.get()); }) +
           ToPem([&](BIO* p_text) { return PEM_write_bio_PrivateKey(p_text, key.get(), nullptr, nullptr, 0, nullptr, nullptr); });
}

std::string CertificateOf(ssl_st* p_connection) {
    // The call hands over a reference of its own, which Owned releases, or null if the peer has
    // shown no certificate.
    const Owned<X509, X509_free> certificate(SSL_get1_peer_certificate(p_connection));
    return certificate ? ToPem([&](BIO* p_text) { return PEM_write_bio_X509(p_text, certificate.get()); }) : "";
}

void IgnoreDates(ssl_ctx_st* p_context) { X509_VERIFY_PARAM_set_flags(SSL_CTX_get0_param(p_context), X509_V_FLAG_NO_CHECK_TIME); }

// ---- Datagrams: their number, the text in AES-GCM, and its tag. Each direction has a half of the key.

struct DatagramCipher::Cipher {
    static constexpr int TAG_SIZE = 16;
    const Owned<EVP_CIPHER_CTX, EVP_CIPHER_CTX_free> context{Check(EVP_CIPHER_CTX_new())};
    const bool isClosing;

    Cipher(std::string_view p_key, bool p_isClosing) : isClosing(p_isClosing) {
        // Algorithm and key are set once; Run then changes only the nonce.
        Check(EVP_CipherInit_ex(context.get(), EVP_aes_128_gcm(), nullptr, Raw(p_key), nullptr, isClosing));
    }
    // The tag is written when closing, and compared when opening.
    bool Run(std::uint64_t p_number, std::string_view p_text, std::string& p_result, unsigned char* p_tag) {
        // GCM takes 12 bytes here: 4 zeros and the 8 of the number. A nonce must not repeat under
        // one key, so a number must not be used twice for closing.
        std::string nonce(4, 0);
        AppendNumber(nonce, p_number);
        int size = 0;
        Check(EVP_CipherInit_ex(context.get(), nullptr, nullptr, nullptr, Raw(nonce), isClosing));
        p_result.resize(p_text.size());
        Check(EVP_CipherUpdate(context.get(), Raw(p_result), &size, Raw(p_text), static_cast<int>(p_text.size())));
        // The expected tag has to be set before the final call, which compares it. If that fails,
        // p_result holds unverified text that must not be used.
        if (!isClosing) EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, TAG_SIZE, p_tag);
        if (EVP_CipherFinal_ex(context.get(), Raw(p_result) + size, &size) != 1) return false;
        if (isClosing) Check(EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, TAG_SIZE, p_tag));
        return true;
    }
};

// The server closes with the first 16 bytes and opens with the last 16, the client the other way
// round. Both can therefore count from 1 without sharing a nonce under one key.
DatagramCipher::DatagramCipher(const std::string& p_key, bool p_isServer)
    : closing(new Cipher(std::string_view(p_key).substr(p_isServer ? 0 : KEY_SIZE / 2, KEY_SIZE / 2), true)),
      opening(new Cipher(std::string_view(p_key).substr(p_isServer ? KEY_SIZE / 2 : 0, KEY_SIZE / 2), false)) {}
DatagramCipher::~DatagramCipher() = default;

std::string DatagramCipher::Close(std::string_view p_text) {
    std::string sealed, text;
    // The result is number, text and tag: 100 bytes of text become 8 + 100 + 16 = 124.
    AppendNumber(sealed, ++sent);
    std::array<unsigned char, Cipher::TAG_SIZE> tag;
    closing->Run(sent, p_text, text, tag.data());
    return sealed.append(text).append(tag.begin(), tag.end());
}

std::optional<std::string> DatagramCipher::Open(std::string_view p_sealed) {
    // Also keeps the subtractions below from wrapping around.
    if (p_sealed.size() < EXTRA_SIZE) return std::nullopt;
    const auto number = ReadNumber<std::uint64_t>(p_sealed.data());
    if (!IsNew(number)) return std::nullopt;
    std::array<unsigned char, Cipher::TAG_SIZE> tag;
    p_sealed.copy(reinterpret_cast<char*>(tag.data()), tag.size(), p_sealed.size() - tag.size());
    std::string text;
    if (!opening->Run(number, p_sealed.substr(8, p_sealed.size() - EXTRA_SIZE), text, tag.data())) return std::nullopt;
    // Only after the tag has matched: otherwise a forged datagram with a high number would shut
    // out the genuine ones.
    Remember(number);
    return text;
}

bool DatagramCipher::IsNew(std::uint64_t p_number) const {
    if (p_number > latest) return true;
    // With latest at 100, numbers 37 to 100 are looked up in the mask, and 36 is refused as too
    // old.
    return latest - p_number < 64 && !(seen >> (latest - p_number) & 1);
}

void DatagramCipher::Remember(std::uint64_t p_number) {
    if (p_number > latest) {
        // Bit 0 stands for latest. From 10 to 13 the mask shifts by 3, so 10 moves to bit 3. A
        // shift by 64 or more is undefined, hence the 0.
        seen = p_number - latest < 64 ? seen << (p_number - latest) : 0;
        latest = p_number;
    }
    // Needs a number that IsNew has accepted, so that the distance is below 64.
    seen |= std::uint64_t{1} << (latest - p_number);
}

}  // namespace engine
