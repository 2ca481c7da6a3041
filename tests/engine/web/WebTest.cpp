// HTTP requests to a web server on this machine.
#include <gmock/gmock.h>

#include <future>
#include <semaphore>

#include "engine/object/Register.h"
#include "engine/web/Web.h"
#include "support/Server.h"
#include "support/WebServer.h"

namespace engine {

namespace {

// Reader::Read writes its result here and the test watches it, since a routine hands nothing back
// to its caller.
std::string told;

class Reader : public Component {
    EXPOSE(Reader, Component)
public:
    // The address is taken by value because the routine outlives the call: a reference to the
    // temporary string would dangle after the first co_await.
    Routine Read(std::string p_address) {
        const Shared<WebAnswer> answer = Web::Get(p_address);
        co_await answer->Done();
        told = answer->content;
    }
};
REGISTER(Reader)

TEST(WebTest, ARoutineWaitsForAPage) {
    // The length is given because a zero byte would end the literal. This byte and 0xff show that
    // the content arrives unchanged, not treated as text.
    const std::string all = std::string("\0\xff", 2) + "text";
    const WebServer server([&all](const std::string& p_path) { return p_path == "/a?b=c" ? WebServer::Page(all) : ""; });
    setenv("http_proxy", "http://127.0.0.1:1", 1);  // some schools set a proxy that cannot reach the game server
    auto& reader = SceneObject::Make("Reader").Add<Reader>();
    reader.StartRoutine(reader.Read(server.Address("/a?b=c")));
    EXPECT_TRUE(RunUntil([] { return !told.empty(); }));
    EXPECT_EQ(told, all);
}

TEST(WebTest, SeveralAreFetchedAtOnce) {
    std::promise<void> second;
    const WebServer server([&second](const std::string& p_path) {  // the first answer waits for the second
        // The request for /1 is answered only once /2 has arrived. If requests were sent one after
        // the other, neither would finish. The promise can be set just once, so /2 may be fetched
        // only once.
        if (p_path == "/1") second.get_future().wait();
        else second.set_value();
        return WebServer::Page(p_path);
    });
    const Shared<WebAnswer> one = Web::Get(server.Address("/1")), two = Web::Get(server.Address("/2"));
    EXPECT_TRUE(RunUntil([&] { return one->isDone && two->isDone; }));
    EXPECT_EQ(one->content + two->content, "/1/2");
    EXPECT_EQ(one->progress, 1);
}

TEST(WebTest, FailuresAreReported) {
    // Starts at 0, so the answer to /slow is held back until the release at the end, which frees
    // the waiting handler.
    std::binary_semaphore isOver(0);
    const WebServer server([&isOver](const std::string& p_path) {
        if (p_path == "/large") return WebServer::Page(std::string(100000, 'x'));
        // Promises 10 bytes but sends the 5 of "short".
        if (p_path == "/cut") return std::string("HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\nshort");
        // A redirection must not open what a direct request may not, so both cases expect the same
        // error.
        if (p_path == "/file") return WebServer::Redirection("file:///etc/passwd");
        if (p_path == "/slow") isOver.acquire();
        return std::string("HTTP/1.1 404 Not Found\r\nContent-Length: 2\r\n\r\nno");
    });
    const std::pair<std::string, const char*> CASES[] = {
        {server.Address("/large"), "more than 1000 bytes came"},
        {server.Address("/cut"), "5 bytes"},
        {server.Address("/none"), "404"},
        {server.Address("/slow"), "timed out"},
        {server.Address("/file"), "Protocol \"file\""},
        {"file:///etc/passwd", "Protocol \"file\""},
        {"http://127.0.0.1:1/", "connect"},
    };
    for (const auto& [address, reason] : CASES) {
        // Only /slow gets a short limit, so the others cannot fail by running out of time on a
        // busy machine.
        const Shared<WebAnswer> answer = Web::Get(address, {.bytes = 1000, .seconds = address.ends_with("/slow") ? 0.2f : 60});
        EXPECT_TRUE(RunUntil([&answer] { return answer->isDone; }));
        EXPECT_THAT(answer->error, testing::HasSubstr(reason)) << address;
        // Nothing of a failed answer is handed on, neither the part that came from /cut nor the
        // "no" that came with the 404.
        EXPECT_EQ(answer->content, "");
    }
    isOver.release();
}

// Anybody can claim to be a server, since a self-signed certificate proves nothing.
TEST(WebTest, OnlyProvenServersAreTrusted) {
    const TestServer server;
    // The server does answer at this address, so the request has to fail because of its
    // certificate.
    const Shared<WebAnswer> answer = Web::Get(Text("https://127.0.0.1:", server.server->port(), "/config/"));
    ASSERT_TRUE(RunUntil([&answer] { return answer->isDone; }));
    // Newer versions of libcurl compare the name first.
    EXPECT_THAT(answer->error, testing::ContainsRegex("self.signed certificate|match target hostname"));
}

}  // namespace

}  // namespace engine
