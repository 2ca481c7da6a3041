/*
 * Passes numbered messages from an Outbox to an Inbox over a simulated connection that loses the
 * end of what was sent. After a break the Inbox tells by its count where the Outbox must resume,
 * and the numbers show whether anything was lost, repeated or swapped.
 */
#include <gtest/gtest.h>

#include "engine/gameserver/Messages.h"
#include "engine/maths/Random.h"

namespace engine::outbox_test {

// Connections break at random bytes, in the middle of long messages and of batches, with link control in between.
TEST(OutboxTest, EveryMessageArrivesOnceAndInOrderAcrossBreaks) {
    constexpr int COUNT = 600;
    Outbox outbox;
    Inbox inbox(1 << 20);
    int queued = 0, received = 0;
    // The bound of 60,000 rounds makes a lost message fail the test instead of running for ever.
    for (int round = 0; received < COUNT && round < 100 * COUNT; ++round) {
        for (int i = 0; i < 3 && queued < COUNT; ++i)
            outbox.Add(MakePacket(Message::REQUEST, {{"n", queued++}, {"pad", Value::Bytes(Random::Chance(0.1f) ? 70'000 : 20)}}));
        if (Random::Chance(0.1f) && queued < COUNT) outbox.Add(Compress(MakePacket(Message::REQUEST, {{"n", queued++}})));
        outbox.AddControl(Pack(Message::PING, {}));
        const bool breaks = Random::Chance(0.1f);
        const std::string slice = outbox.Take(true);
        // The upper bound is excluded, so a break loses at least the last byte of a slice that is
        // not empty.
        inbox.Add(breaks ? slice.substr(0, static_cast<std::size_t>(Random::Int(0, static_cast<int>(slice.size())))) : slice);
        while (const std::optional<Message> message = inbox.Next()) {
            if (message->isControl()) continue;
            ASSERT_EQ(message->params.Get<int>("n"), received++);
        }
        if (breaks) {
            // Both ends start afresh before the Outbox resumes from the number of messages that
            // the Inbox has counted.
            inbox.Restart();
            outbox.Restart();
            outbox.ResumeFrom(inbox.count);
        } else if (Random::Chance(0.3f)) {
            // Confirmations come only now and then, so the Outbox has to keep messages that have
            // already arrived.
            outbox.Confirm(inbox.count);
        }
    }
    outbox.Confirm(inbox.count);
    EXPECT_EQ(received, COUNT);
    EXPECT_EQ(outbox.size(), 0u);
}

}  // namespace engine::outbox_test
