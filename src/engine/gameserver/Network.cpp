/*
 * Runs TCP streams, a TCP listener and UDP sockets on the event loop with asio. The public objects
 * are handles to a shared State, which pending handlers also hold, so it outlives its handle until
 * they have run and found it closed. An outgoing stream is resolved, connected and encrypted; an
 * accepted one first waits for a byte that decides about encryption. Both end in Open, after which
 * one read follows another and the user sends one buffer at a time. UDP sockets wait until they
 * are readable and then drain what has arrived.
 */
#include "engine/gameserver/Network.h"

#include <netinet/tcp.h>
#include <openssl/ssl.h>

#include <array>
#include <asio/ssl.hpp>
#include <optional>

#include "engine/data/Text.h"
#include "engine/gameserver/LoopState.h"
#include "engine/gameserver/Secrets.h"

namespace engine {

using asio::ip::tcp;
using asio::ip::udp;
using Error = asio::error_code;

// Host names are looked up on a thread of the library's own. An address needs no lookup, which keeps it in step with simulated time.
template <class Resolver, class Handler> static void Resolve(Resolver& p_resolver, const std::string& p_host, int p_port, Handler p_handler) {
    Error error;
    const std::string host = p_host.starts_with('[') ? p_host.substr(1, p_host.size() - 2) : p_host;  // "[::1]", as in web addresses
    // The numeric flags make this call fail at once for a name, instead of blocking the loop with
    // a lookup.
    const auto places = p_resolver.resolve(host, ToText(p_port), Resolver::numeric_host | Resolver::numeric_service, error);
    // The result for an address is posted, so that the handler never runs inside this call.
    if (error) p_resolver.async_resolve(host, ToText(p_port), std::move(p_handler));
    else asio::post(p_resolver.get_executor(), [places, handler = std::move(p_handler)] { handler(Error(), places); });
}

// ---- Encryption

namespace {

using Encryption = asio::ssl::context;

std::shared_ptr<Encryption> MakeEncryption(Encryption::method p_method) {
    const auto encryption = std::make_shared<Encryption>(p_method);
    SSL_CTX_set_min_proto_version(encryption->native_handle(), TLS1_3_VERSION);
    SSL_CTX_set_mode(encryption->native_handle(), SSL_MODE_RELEASE_BUFFERS);
    // Without session tickets, a client that comes back makes a full handshake.
    SSL_CTX_set_num_tickets(encryption->native_handle(), 0);
    SSL_CTX_set1_groups_list(encryption->native_handle(), "X25519:P-256");  // other key exchanges take the server several times as long
    return encryption;
}

// Accepts any certificate: the user of the stream checks it (KnownServers).
const std::shared_ptr<Encryption>& EncryptionOfClients() {
    static const auto encryption = MakeEncryption(Encryption::tls_client);
    return encryption;
}

std::shared_ptr<Encryption> EncryptionOfServer(const std::string& p_certificate) {
    const auto encryption = MakeEncryption(Encryption::tls_server);
    // The same PEM text holds the certificate and the private key, and each call picks its own
    // part.
    encryption->use_certificate_chain(asio::buffer(p_certificate));
    encryption->use_private_key(asio::buffer(p_certificate), Encryption::pem);
    return encryption;
}

}  // namespace

// ---- Streams

// A connection. Pending operations keep it alive after its Stream has closed it.
struct Stream::State : std::enable_shared_from_this<State> {
    State(asio::io_context& p_context, std::shared_ptr<Encryption> p_encryption)
        : resolver(p_context), socket(p_context), encryption(std::move(p_encryption)) {}

    tcp::resolver resolver;
    // Declared before the TLS stream, which refers to it and so has to be destroyed first.
    tcp::socket socket;
    std::shared_ptr<Encryption> encryption;
    std::optional<asio::ssl::stream<tcp::socket&>> tls;  // none while the connection is unencrypted
    // Not owned. Null in an accepted stream until SetUser, which has to come before the first
    // callback.
    User* user = nullptr;
    bool isClosed = false, isPaused = false, isReading = false;
    // Lent to OnReceive as a view; the next read overwrites it.
    std::array<char, 8192> received;
    // asio does not copy what it writes, so the bytes have to stay here until OnSent.
    std::string sending;

    // Wraps a completion handler, which runs only if the stream has not been closed or broken meanwhile.
    template <class Next> auto Then(Next p_next) {
        // Closing cancels pending operations, which then complete with an error. The test of
        // isClosed comes first, so that the user hears nothing of a stream that it has closed
        // itself.
        return [self = shared_from_this(), p_next](const Error& p_error, const auto&... p_results) -> void {
            if (self->isClosed) return;
            if (p_error) self->Break(p_error);
            else std::invoke(p_next, *self, p_results...);
        };
    }
    // Calls a function with the TLS stream, or with the plain socket when the connection is unencrypted.
    template <class Function> void WithLayer(Function p_function) {
        if (tls) p_function(*tls);
        else p_function(socket);
    }

    void Connect(const std::string& p_host, int p_port) { Resolve(resolver, p_host, p_port, Then(&State::OnFound)); }
    void OnFound(const tcp::resolver::results_type& p_places) { asio::async_connect(socket, p_places, Then(&State::OnConnected)); }
    void OnConnected(const tcp::endpoint&) { Encrypt(asio::ssl::stream_base::client); }

    // The first byte tells whether the peer wants to use TLS.
    void Answer() { socket.async_wait(tcp::socket::wait_read, Then(&State::OnFirstByte)); }
    // Peeking leaves the byte in the socket, where the handshake or the first read finds it again.
    // The socket is non-blocking, because a wake-up without data would otherwise stall the loop. A
    // plain HTTP request that begins with 'G', which is 71, goes straight to Open.
    void OnFirstByte() {
        constexpr char HANDSHAKE = 22;
        char first = 0;
        Error error;
        socket.non_blocking(true);
        socket.receive(asio::buffer(&first, 1), tcp::socket::message_peek, error);
        if (error == asio::error::would_block) Answer();  // a spurious wake-up
        else if (error) Break(error);
        else if (first == HANDSHAKE) Encrypt(asio::ssl::stream_base::server);
        else Open();
    }

    void Encrypt(asio::ssl::stream_base::handshake_type p_role) {
        tls.emplace(socket, *encryption);
        tls->async_handshake(p_role, Then(&State::Open));
    }
    void Open() {
        Error ignored;
        // Small messages leave at once instead of waiting to be joined with later ones.
        socket.set_option(tcp::no_delay(true), ignored);
        // Bytes that the line cannot carry yet stay with the Link: those in the buffer of the system would delay all that is sent after them.
        constexpr int MAX_UNSENT = 8 << 10;
        setsockopt(socket.native_handle(), IPPROTO_TCP, TCP_NOTSENT_LOWAT, &MAX_UNSENT, sizeof(MAX_UNSENT));
        // The user may close or pause the stream in here, which Read then notices.
        user->OnOpen();
        Read();
    }

    void Read() {
        // The order matters: isReading is set only if a read really starts. Set for a paused
        // stream, it would keep SetPaused from ever resuming.
        if (isClosed || isPaused || std::exchange(isReading, true)) return;
        WithLayer([this](auto& p_layer) { p_layer.async_read_some(asio::buffer(received), Then(&State::OnReceived)); });
    }
    void OnReceived(std::size_t p_count) {
        user->OnReceive({received.data(), p_count});
        // Cleared only after OnReceive, so that unpausing in that callback cannot start a read
        // into the buffer that the user is still looking at.
        isReading = false;
        Read();
    }

    void Send(std::string p_bytes) {
        sending = std::move(p_bytes);
        WithLayer([this](auto& p_layer) { asio::async_write(p_layer, asio::buffer(sending), Then(&State::OnSent)); });
    }
    void OnSent(std::size_t) {
        // Emptied before the callback, which may call Send and fill it again.
        sending = {};
        user->OnSent();
    }

    void Break(const Error& p_error) {
        // Closing first silences the other pending handlers, so OnBroken comes at most once.
        Close();
        user->OnBroken(p_error.message());
    }

    void Close() {
        // May run twice, from Break and then from the destructor. A host lookup is not cancelled
        // here; its handler stops at this flag.
        isClosed = true;
        Error ignored;
        socket.close(ignored);
    }
};

Stream::Stream(Loop& p_loop, const std::string& p_host, int p_port, User& p_user)
    : state(std::make_shared<State>(p_loop.state->context, EncryptionOfClients())) {
    SetUser(p_user);
    state->Connect(p_host, p_port);
}

Stream::Stream(std::shared_ptr<State> p_state) : state(std::move(p_state)) {}
Stream::~Stream() { state->Close(); }

void Stream::SetUser(User& p_user) { state->user = &p_user; }
void Stream::Send(std::string p_bytes) { state->Send(std::move(p_bytes)); }
bool Stream::isEncrypted() const { return state->tls.has_value(); }

void Stream::SetPaused(bool p_isPaused) {
    // Pausing lets a read in progress finish, so one more OnReceive of up to 8192 bytes can
    // follow. If the stream stays paused, Read does nothing.
    if (std::exchange(state->isPaused, p_isPaused)) state->Read();
}

// A socket for both IP versions shows IPv4 peers as mapped IPv6 addresses. Turned back, they can
// be recognised as loopback and do not all fall into one /64 network.
static asio::ip::address Unmapped(const asio::ip::address& p_address) {
    const bool isMapped = p_address.is_v6() && p_address.to_v6().is_v4_mapped();
    return isMapped ? asio::ip::make_address_v4(asio::ip::v4_mapped, p_address.to_v6()) : p_address;
}

static asio::ip::address PeerOf(const tcp::socket& p_socket) {
    // If the peer has gone, the result is the address of an empty endpoint, which is not loopback.
    Error gone;
    return Unmapped(p_socket.remote_endpoint(gone).address());
}

static std::string NetworkOf(const asio::ip::address& p_address) {
    // canonical() clears the last 64 bits, so that all addresses of one IPv6 network give the same
    // text.
    return p_address.is_v4() ? p_address.to_string() : asio::ip::make_network_v6(p_address.to_v6(), 64).canonical().to_string();
}

bool Stream::isWithinThisMachine() const { return PeerOf(state->socket).is_loopback(); }
std::string Stream::network() const { return NetworkOf(PeerOf(state->socket)); }

std::string Stream::certificate() const { return state->tls ? CertificateOf(state->tls->native_handle()) : ""; }

// ---- Accepting connections

namespace {

// Binds a socket to all network interfaces, or to the loopback interface only.
template <class Protocol, class Socket> void Bind(Socket& p_socket, int p_port, bool p_isForOthers) {
    // If IPv6 cannot be opened, the socket falls back to IPv4. For this machine only, it is IPv4
    // from the start.
    Error noVersion6;
    if (p_isForOthers) p_socket.open(Protocol::v6(), noVersion6);
    const bool isVersion6 = p_isForOthers && !noVersion6;
    if (isVersion6) p_socket.set_option(asio::ip::v6_only(false));
    else p_socket.open(Protocol::v4());
    // Lets a restarted server take its port again while old TCP connections linger in the system.
    // UDP has no such connections.
    if constexpr (std::is_same_v<Protocol, tcp>) p_socket.set_option(tcp::acceptor::reuse_address(true));

    asio::ip::address address = asio::ip::address_v4::loopback();
    if (isVersion6) address = asio::ip::address_v6::any();
    else if (p_isForOthers) address = asio::ip::address_v4::any();
    Error error;
    p_socket.bind({address, static_cast<asio::ip::port_type>(p_port)}, error);
    if (error) throw std::system_error(error, Text("port ", p_port, " cannot be used"));
}

}  // namespace

struct Listener::State : std::enable_shared_from_this<State> {
    State(Loop& p_loop, const std::string& p_certificate, Taker p_taker)
        : loop(p_loop), acceptor(p_loop.state->context), encryption(EncryptionOfServer(p_certificate)), taker(std::move(p_taker)) {}

    Loop& loop;
    tcp::acceptor acceptor;
    std::shared_ptr<Encryption> encryption;
    Taker taker;

    void Accept() {
        const auto stream = std::make_shared<Stream::State>(loop.state->context, encryption);
        acceptor.async_accept(stream->socket, [self = shared_from_this(), stream](const Error& p_error) {
            // The destructor of Listener closes the acceptor, which ends the chain here. A retry
            // that is still waiting then fails in Accept and ends here too.
            if (!self->acceptor.is_open()) return;
            if (p_error) return self->loop.After(std::chrono::milliseconds(100), [self] { self->Accept(); });  // too many open sockets
            // The taker has to call SetUser or drop the stream, which closes it: the steps after
            // Answer use the user without a test for null.
            self->taker(std::unique_ptr<Stream>(new Stream(stream)));
            if (!stream->isClosed) stream->Answer();
            self->Accept();
        });
    }
};

Listener::Listener(Loop& p_loop, int p_port, bool p_isForOthers, const std::string& p_certificate, Taker p_taker)
    : state(std::make_shared<State>(p_loop, p_certificate, std::move(p_taker))) {
    Bind<tcp>(state->acceptor, p_port, p_isForOthers);
    state->acceptor.listen();
    // Not part of the constructor of State, because shared_from_this works only once a shared_ptr
    // owns the object.
    state->Accept();
}

Listener::~Listener() { state->acceptor.close(); }
int Listener::port() const { return state->acceptor.local_endpoint().port(); }

// ---- Datagrams

struct Datagrams::State : std::enable_shared_from_this<State> {
    State(asio::io_context& p_context, Receiver p_receiver) : socket(p_context), receiver(std::move(p_receiver)) {}

    udp::socket socket;
    Receiver receiver;
    bool isClosed = false;
    // The peer of a client. It stays empty in a server.
    udp::endpoint partner;
    // More than MAX_SIZE, which is 1200. The system cuts off what does not fit.
    std::array<char, 2048> received;

    void Connect(const std::string& p_host, int p_port) {
        // Held by the handler, since destroying a resolver cancels its lookup.
        const auto resolver = std::make_shared<udp::resolver>(socket.get_executor());
        Resolve(*resolver, p_host, p_port, [self = shared_from_this(), resolver](const Error& p_error, const auto& p_places) {
            if (self->isClosed || p_error) return;
            Error error;
            self->partner = *p_places.begin();
            // Opened only now, as the address decides between IPv4 and IPv6. Until then Send drops
            // its datagrams.
            self->socket.open(self->partner.protocol(), error);
            if (!error) self->Receive();
        });
    }

    void Receive() {
        // On a non-blocking socket, ReceiveSome stops when nothing is left instead of waiting.
        socket.non_blocking(true);
        socket.async_wait(udp::socket::wait_read, [self = shared_from_this()](const Error& p_error) {
            if (self->isClosed || p_error) return;
            self->ReceiveSome();
            if (!self->isClosed) self->Receive();
        });
    }

    // Receives the datagrams that have arrived, up to a limit, so that other tasks of the loop do not wait.
    void ReceiveSome() {
        // With 100 datagrams waiting, 64 are handled now and 36 when Receive finds the socket
        // readable again. isClosed is tested each time, since the receiver may destroy the
        // Datagrams.
        for (int i = 0; i < 64 && !isClosed; ++i) {
            udp::endpoint from;
            Error error;
            const std::size_t count = socket.receive_from(asio::buffer(received), from, 0, error);
            if (error) return;
            // A client's socket is not connected in the system, so datagrams from strangers arrive
            // too and are dropped here.
            if (partner == udp::endpoint() || from == partner)
                receiver({reinterpret_cast<const char*>(from.data()), from.size()}, {received.data(), count});
        }
    }
};

Datagrams::Datagrams(Loop& p_loop, int p_port, bool p_isForOthers, Receiver p_receiver)
    : state(std::make_shared<State>(p_loop.state->context, std::move(p_receiver))) {
    Bind<udp>(state->socket, p_port, p_isForOthers);
    state->Receive();
}

Datagrams::Datagrams(Loop& p_loop, const std::string& p_host, int p_port, Receiver p_receiver)
    : state(std::make_shared<State>(p_loop.state->context, std::move(p_receiver))) {
    state->Connect(p_host, p_port);
}

Datagrams::~Datagrams() {
    state->isClosed = true;
    Error ignored;
    state->socket.close(ignored);
}

static udp::endpoint EndpointOf(const std::string& p_address) {
    udp::endpoint endpoint;
    // The address is the raw socket address that the receiver was given, not readable text. The
    // copy is bounded by the room in the endpoint, and resize throws if the address is longer.
    std::memcpy(endpoint.data(), p_address.data(), std::min(p_address.size(), endpoint.capacity()));
    endpoint.resize(p_address.size());
    return endpoint;
}

void Datagrams::Send(std::string_view p_bytes, const std::string& p_address) {
    const udp::endpoint to = p_address.empty() ? state->partner : EndpointOf(p_address);
    Error lost;
    // An error counts as a lost datagram, which users of UDP have to expect anyway.
    if (state->socket.is_open()) state->socket.send_to(asio::buffer(p_bytes), to, 0, lost);
}

std::string Datagrams::NetworkOf(const std::string& p_address) { return engine::NetworkOf(Unmapped(EndpointOf(p_address).address())); }

}  // namespace engine
