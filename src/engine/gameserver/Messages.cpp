/*
 * Frames messages for the wire and counts their bytes at both ends, so that a broken session can
 * resume where it stopped. A frame is a 4-byte size, a kind byte and the packed parameters. The
 * outbox keeps frames until the peer confirms them, and the inbox cuts received bytes back into
 * messages. Link control is left out of both counts, so the count of one end's inbox is a position
 * in the other end's outbox.
 */
#include "engine/gameserver/Messages.h"

#include <atomic>
#include <utility>

#include "engine/data/Log.h"
#include "engine/data/Zip.h"

namespace engine {

static constexpr std::size_t SIZE_BYTES = 4;

static void WriteSize(std::string& p_frame) {
    std::string size;
    // The size leaves out its own 4 bytes: 10 bytes of parameters and the kind make 11, in a frame
    // of 15.
    AppendNumber(size, static_cast<std::uint32_t>(p_frame.size() - SIZE_BYTES));
    p_frame.replace(0, SIZE_BYTES, size);
}

std::string Pack(int p_kind, const Table& p_params) {
    std::string frame(SIZE_BYTES, 0);
    frame.push_back(static_cast<char>(p_kind));
    AppendBytes(frame, p_params);
    WriteSize(frame);
    return frame;
}

Packet Compress(const Packet& p_packet) {
    std::string frame(SIZE_BYTES, 0);
    frame.push_back(static_cast<char>(Message::COMPRESSED));
    frame.append(Deflate(std::string_view(*p_packet).substr(SIZE_BYTES)));
    WriteSize(frame);
    return std::make_shared<const std::string>(std::move(frame));
}

int KindOf(const Packet& p_packet) { return static_cast<unsigned char>((*p_packet)[SIZE_BYTES]); }
Table ParamsOf(const Packet& p_packet) { return ParseTable(std::string_view(*p_packet).substr(SIZE_BYTES + 1)); }

void LogDroppedRecord(std::string_view p_reason) {
    constexpr int MAX_LINES = 20;
    static std::atomic<int> lines = 0;
    if (lines >= MAX_LINES) return;
    ++lines;
    WriteLog(LogLevel::WARNING, Text("Dropped an unreadable record from the server: ", p_reason));
}

void Inbox::Add(std::string_view p_bytes) {
    bytes.erase(0, read).append(p_bytes);
    read = 0;
}

std::optional<Message> Inbox::Next() {
    const std::string_view rest = std::string_view(bytes).substr(read);
    if (rest.size() < SIZE_BYTES) return std::nullopt;
    const auto size = ReadNumber<std::uint32_t>(rest.data());
    // Checked before the rest has arrived, so that a wrong size is refused at once instead of
    // being waited for.
    if (size == 0 || size > longest) throw DataError(Text("a message cannot have ", size, " bytes"));
    if (rest.size() < SIZE_BYTES + size) return std::nullopt;
    read += SIZE_BYTES + size;
    std::string_view content = rest.substr(SIZE_BYTES, size);
    Message message;
    message.kind = static_cast<unsigned char>(content[0]);
    // Counts the frame as it was sent, still compressed, and before parsing, so that an unreadable
    // message is not requested again after a reconnect.
    if (!message.isControl()) count += static_cast<std::int64_t>(SIZE_BYTES + size);
    try {
        std::string inflated;
        if (message.kind == Message::COMPRESSED) {
            content = inflated = Inflate(content.substr(1), longest);
            if (content.empty()) throw DataError("a compressed message is empty");
            message.kind = static_cast<unsigned char>(content[0]);
        }
        message.size = content.size();
        ParseLimits left = limits;
        message.params = ParseTable(content.substr(1), left);
        message.values = limits.values - left.values;
    } catch (const DataError& error) {
        if (message.isControl()) throw;
        throw UnreadableMessage(error.message);
    }
    return message;
}

void Outbox::Add(const Packet& p_message) {
    constexpr std::size_t SHORT = 1 << 10, BATCH_SIZE = 32 << 10;
    keptBytes += p_message->size();
    if (p_message->size() > SHORT) {
        // Later short messages must not join a batch that lies ahead of this one.
        batch.reset();
        return kept.push_back(p_message);
    }
    if (!batch || batch->size() + p_message->size() > BATCH_SIZE) {
        batch = std::make_shared<std::string>();
        batch->reserve(BATCH_SIZE);
        kept.push_back(batch);
    } else if (next == kept.size()) {  // the batch has been sent up to its present end
        // Steps back into the batch to send just its new end: after 300 sent bytes, the next
        // message starts at offset 300.
        --next;
        offset = batch->size();
    }
    batch->append(*p_message);
}

// Slices are short, so that a long message to one client does not delay the others. Link control goes only between two messages.
std::string Outbox::Take(bool p_isAll) {
    constexpr std::size_t SLICE = 32 << 10;
    std::string bytes = !isMidMessage || !p_isAll ? std::exchange(controls, {}) : "";
    while (p_isAll && next < kept.size() && bytes.size() < SLICE) {
        // A message of 100 KB leaves in slices of 32, 32, 32 and 4 KB. A batch is never split,
        // since it holds no more than one slice.
        const std::string_view part = std::string_view(*kept[next]).substr(offset, SLICE);
        bytes.append(part);
        offset += part.size();
        sent += std::ssize(part);
        isMidMessage = offset < kept[next]->size();
        if (isMidMessage) break;
        ++next;
        offset = 0;
        bytes.append(std::exchange(controls, {}));
    }
    if (!p_isAll || next == kept.size()) bytes.append(std::exchange(goodbye, {}));
    return bytes;
}

void Outbox::Confirm(std::int64_t p_count) {
    if (p_count < confirmed || p_count > sent) throw DataError("more is confirmed than was sent");
    // Drops whole packets only, and none that is not fully sent. With 300 and 500 bytes sent, a
    // count of 600 drops the first and leaves confirmed at 300.
    for (; next > 0 && confirmed + std::ssize(*kept.front()) <= p_count; --next) {
        confirmed += std::ssize(*kept.front());
        keptBytes -= kept.front()->size();
        if (kept.front() == batch) batch.reset();
        kept.pop_front();
    }
}

void Outbox::ResumeFrom(std::int64_t p_count) {
    batch.reset();
    isMidMessage = false;
    next = kept.size();  // the old connection may have delivered more than it acknowledged
    // Counts everything kept as sent for the moment, so that Confirm accepts any position up to
    // the end of the queue.
    sent = confirmed + static_cast<std::int64_t>(keptBytes);
    Confirm(p_count);
    if (const auto arrived = static_cast<std::size_t>(p_count - confirmed); arrived > 0) {
        // With confirmed at 1000 and packets of 300 and 500 bytes, a count of 1500 drops the first
        // and cuts 200 bytes off the second. Packets are shared and constant, so a shorter copy
        // takes its place.
        kept.front() = std::make_shared<const std::string>(kept.front()->substr(arrived));
        keptBytes -= arrived;
    }
    confirmed = sent = p_count;
    next = offset = 0;
}

}  // namespace engine
