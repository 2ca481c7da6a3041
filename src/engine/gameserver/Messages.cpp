#include "engine/gameserver/Messages.h"

#include "engine/data/Binary.h"

namespace engine {

static constexpr std::size_t SIZE_BYTES = 4;

std::string Pack(int p_kind, const Table& p_params) {
    std::string bytes(SIZE_BYTES, 0);
    bytes.push_back(static_cast<char>(p_kind));
    AppendBytes(bytes, p_params);
    std::string size;
    AppendNumber(size, static_cast<std::uint32_t>(bytes.size() - SIZE_BYTES));
    return bytes.replace(0, SIZE_BYTES, size);
}

void Inbox::Add(std::string_view p_bytes) {
    bytes.erase(0, read).append(p_bytes);
    read = 0;
}

std::optional<Message> Inbox::Next() {
    const std::string_view rest = std::string_view(bytes).substr(read);
    if (rest.size() < SIZE_BYTES) return std::nullopt;
    const auto size = ReadNumber<std::uint32_t>(rest.data());
    if (size == 0 || size > longest) throw DataError(Text("a message cannot have ", size, " bytes"));
    if (rest.size() < SIZE_BYTES + size) return std::nullopt;
    read += SIZE_BYTES + size;
    Message message;
    message.kind = static_cast<unsigned char>(rest[SIZE_BYTES]);
    message.size = size;
    message.params = ParseTable(rest.substr(SIZE_BYTES + 1, size - 1));
    if (!message.isOfLinks()) count += static_cast<std::int64_t>(SIZE_BYTES + size);
    return message;
}

std::string Outbox::Take(bool p_isAll) {
    std::string bytes = std::move(ofLinks);
    ofLinks.clear();
    if (p_isAll) {
        bytes.append(kept, taken);
        taken = kept.size();
    }
    bytes.append(std::exchange(goodbye, {}));
    return bytes;
}

void Outbox::Confirm(std::int64_t p_count) {
    const std::int64_t count = p_count - confirmed;
    if (count < 0 || count > static_cast<std::int64_t>(taken)) throw DataError("more is confirmed than was sent");
    kept.erase(0, static_cast<std::size_t>(count));
    taken -= static_cast<std::size_t>(count);
    confirmed = p_count;
}

void Outbox::GoOnFrom(std::int64_t p_count) {
    ofLinks.clear();
    taken = kept.size();  // some of it may have arrived although the old connection never said so
    Confirm(p_count);
    taken = 0;
}

}  // namespace engine
