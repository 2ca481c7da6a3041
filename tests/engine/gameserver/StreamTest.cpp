/*
 * Provokes a rare coincidence in the network loop: one connection is closed from within a callback
 * while its own data is waiting and a new client is being accepted. Raw client handles send single
 * bytes, Visitors on the server's side count them, and the count decides what happens next. The
 * test passes if the new client is still heard.
 */
#include <gtest/gtest.h>

#include <functional>
#include <vector>

#include "engine/gameserver/Network.h"
#include "engine/gameserver/Secrets.h"
#include "support/LetTimePass.h"
#include "support/Wire.h"

namespace engine::stream_test {

// The server's end of an unencrypted connection.
class Visitor : private Stream::User {
public:
    Visitor(std::unique_ptr<Stream> p_stream, std::function<void()> p_onHeard) : stream(std::move(p_stream)), onHeard(std::move(p_onHeard)) {
        stream->SetUser(*this);
    }

private:
    void OnOpen() override {}
    void OnReceive(std::string_view) override { onHeard(); }
    void OnSent() override {}
    void OnBroken(const std::string&) override {}

    const std::unique_ptr<Stream> stream;
    const std::function<void()> onHeard;
};

// The third client connects at the moment when the second one is disconnected while it is sending.
TEST(StreamTest, AcceptSurvivesASimultaneousClose) {
    using namespace std::chrono_literals;
    LoopThread network;
    Loop& loop = network.loop;
    std::vector<std::unique_ptr<Visitor>> visitors;
    int first = 0, second = 0, third = 0, heard = 0;
    const auto say = [](int p_handle) { EXPECT_EQ(send(p_handle, "x", 1, MSG_NOSIGNAL), 1); };
    // Still empty here, but each Visitor gets a copy when it is accepted. It must therefore be
    // filled before the first client dials.
    std::function<void()> onHeard;
    const Listener listener(loop, 0, false, MakeCertificate(), [&](std::unique_ptr<Stream> p_stream) {
        visitors.push_back(std::make_unique<Visitor>(std::move(p_stream), onHeard));
        // A visitor that was reset keeps its place in the list, so the size still reaches 3 with
        // the third client.
        if (visitors.size() == 3) loop.After(20ms, [&] { say(third); });
    });
    // Posted as one task, so that the loop finds all three events waiting when it looks at the
    // network again.
    const auto everythingAtOnce = [&] {
        say(first);
        third = Wire::Dial(listener.port());
        say(second);
    };
    // The first two bytes bring the count to 2 and trigger the coincidence. The next byte deletes
    // the second visitor, whose own byte then goes unheard, so the fourth must come from the third
    // client.
    onHeard = [&] {
        ++heard;
        if (heard == 2) loop.Post(everythingAtOnce);
        if (heard == 3) visitors[1].reset();
    };
    first = Wire::Dial(listener.port());
    second = Wire::Dial(listener.port());
    say(first);
    say(second);
    for (int i = 0; i < 1000 && heard < 4; ++i) LetTimePass(1ms);
    EXPECT_EQ(heard, 4) << "the last one is the third";
    for (const int handle : {first, second, third}) close(handle);
}

}  // namespace engine::stream_test
