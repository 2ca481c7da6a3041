/*
 * Turns a Value into bytes and back. Writer puts a one-byte tag in front of each value and calls
 * itself for the items of lists and tables; Reader takes the same layout off the front of a
 * shrinking view. Both must therefore agree on the order of the fields, and the place of each name
 * in Tag is part of the format: moving one makes stored bytes mean something else. The functions
 * at the end are thin entries to these two.
 */
#include "engine/data/Binary.h"

#include <algorithm>
#include <bit>
#include <limits>

namespace engine {

namespace {

// The outermost value has depth 0. The limit bounds the recursion of Read, so that a short input
// made of nested list tags cannot use up the stack.
constexpr int MAX_DEPTH = 100;  // of tables and lists in each other

// The type tag that a value begins with.
enum class Tag : unsigned char { ABSENT, OFF, ON, WHOLE, LONG, SINGLE, DOUBLE, TEXT, BYTES, LIST, TABLE };

// ---- Writing

struct Writer {
    std::string& bytes;

    void Write(const Value& p_value) {
        // The held type selects the overload at compile time, so a new kind of value needs its own
        // Write as well as a tag and a case in Reader::Read.
        p_value.Visit([this](const auto& p_held) { Write(p_held); });
    }
    void Write(std::monostate) { Begin(Tag::ABSENT); }
    void Write(bool p_flag) { Begin(p_flag ? Tag::ON : Tag::OFF); }
    void Write(int p_number) {
        Begin(Tag::WHOLE);
        WriteSigned(p_number);
    }
    void Write(std::int64_t p_number) {
        Begin(Tag::LONG);
        WriteSigned(p_number);
    }
    void Write(float p_number) {
        Begin(Tag::SINGLE);
        // The bits are copied, not converted, so that negative zero and infinities come back
        // exactly.
        AppendNumber(bytes, std::bit_cast<std::uint32_t>(p_number));
    }
    void Write(double p_number) {
        Begin(Tag::DOUBLE);
        AppendNumber(bytes, std::bit_cast<std::uint64_t>(p_number));
    }
    void Write(const std::string& p_text) {
        Begin(Tag::TEXT);
        WriteText(p_text);
    }
    void Write(const Value::Bytes& p_bytes) {
        Begin(Tag::BYTES);
        WriteText({reinterpret_cast<const char*>(p_bytes.data()), p_bytes.size()});
    }
    void Write(const Value::List& p_list) {
        Begin(Tag::LIST);
        WriteUnsigned(p_list.size());
        for (const Value& item : p_list) Write(item);
    }
    void Write(const Table& p_table) {
        Begin(Tag::TABLE);
        WriteUnsigned(p_table.size());
        for (const auto& [key, value] : p_table) {
            // A key is text in any case, so it has no tag.
            WriteText(key);
            Write(value);
        }
    }

private:
    void Begin(Tag p_tag) { bytes.push_back(static_cast<char>(p_tag)); }
    void WriteText(std::string_view p_text) {
        WriteUnsigned(p_text.size());
        bytes.append(p_text);
    }
    // Seven bits to a byte, the lowest first; small numbers are short.
    void WriteUnsigned(std::uint64_t p_number) {
        // The cast keeps the low eight bits, and the top one of these says that more follows. 300
        // becomes 172 (its low seven bits, 44, plus 128) and then 2.
        for (; p_number > 127; p_number >>= 7) bytes.push_back(static_cast<char>(p_number | 128));
        bytes.push_back(static_cast<char>(p_number));
    }
    // 0, -1, 1, -2, 2 ... become 0, 1, 2, 3, 4 ...
    void WriteSigned(std::int64_t p_number) { WriteUnsigned(static_cast<std::uint64_t>(p_number) << 1 ^ static_cast<std::uint64_t>(p_number >> 63)); }
};

// ---- Reading. Sizes in the input are not trusted: memory is allocated only for bytes that are really there.

class Reader {
public:
    // The limits belong to the caller and are counted down in place, so several inputs can share
    // one allowance of values.
    Reader(std::string_view p_bytes, ParseLimits& p_limits) : rest(p_bytes), limits(p_limits) {}

    Value ReadValue() { return End(Read(0)); }
    Table ReadTable() {
        // The outer tag is taken here and not in Read, so the table itself does not count against
        // the limit of values, but what it holds does.
        if (static_cast<Tag>(Take(1)[0]) != Tag::TABLE) throw DataError("this is no table");
        return End(ReadEntries(0));
    }

private:
    template <class T> T End(T p_read) {
        // The argument has been read completely by now, so whatever is left in the input is
        // surplus.
        if (!rest.empty()) throw DataError("there is more than one value");
        return p_read;
    }

    Value Read(int p_depth) {
        if (p_depth > MAX_DEPTH) throw DataError("lists and tables lie too deep in each other");
        if (limits.values == 0) throw DataError("there are too many values");
        // Lists and tables count as well as their items: a list of three numbers uses up four.
        --limits.values;
        switch (static_cast<Tag>(Take(1)[0])) {
            case Tag::ABSENT: return nullptr;
            case Tag::OFF: return false;
            case Tag::ON: return true;
            case Tag::WHOLE: return ReadWholeNumber();
            case Tag::LONG: return ReadSigned();
            // Take checks that the four bytes are there; ReadNumber itself does not check.
            case Tag::SINGLE: return std::bit_cast<float>(ReadNumber<std::uint32_t>(Take(4).data()));
            case Tag::DOUBLE: return std::bit_cast<double>(ReadNumber<std::uint64_t>(Take(8).data()));
            case Tag::TEXT: return std::string(ReadText());
            case Tag::BYTES: {
                const std::string_view bytes = ReadText();
                return Value::Bytes(bytes.begin(), bytes.end());
            }
            case Tag::LIST: return ReadList(p_depth);
            case Tag::TABLE: return ReadEntries(p_depth);
        }
        throw DataError("this is no kind of value");
    }

    // The only place where input is consumed, and so the only check against its end. The result
    // points into the input and must be copied to outlive it.
    std::string_view Take(std::uint64_t p_count) {
        if (p_count > rest.size()) throw DataError("the value breaks off");
        const std::string_view taken = rest.substr(0, p_count);
        rest.remove_prefix(p_count);
        return taken;
    }
    std::string_view ReadText() { return Take(ReadUnsigned()); }

    std::uint64_t ReadUnsigned() {
        std::uint64_t number = 0;
        // Shifts from 0 to 63 allow ten bytes, enough for 64 bits. If the tenth still announces
        // another, the number is refused.
        for (int shift = 0; shift < 64; shift += 7) {
            const auto byte = static_cast<unsigned char>(Take(1)[0]);
            number |= static_cast<std::uint64_t>(byte & 127) << shift;
            if (byte < 128) return number;
        }
        throw DataError("the number is too long");
    }
    std::int64_t ReadSigned() {
        const std::uint64_t number = ReadUnsigned();
        // Undoes the mapping of WriteSigned. The lowest bit becomes a mask of all zeros or all
        // ones: 4 gives 2, and 3 gives 1 with all bits flipped, which is -2.
        return static_cast<std::int64_t>(number >> 1 ^ (0 - (number & 1)));
    }
    int ReadWholeNumber() {
        const std::int64_t number = ReadSigned();
        // A number outside the range of int changes in the cast and is noticed by that.
        if (number != static_cast<int>(number)) throw DataError("the whole number is too large");
        return static_cast<int>(number);
    }

    template <class List> List Prepare(std::uint64_t p_count) {
        List list;
        // The count is only a claim. Beyond 16 the list grows as items are really read, and a
        // false count ends in Take when the bytes run out.
        list.reserve(std::min<std::uint64_t>(p_count, 16));
        return list;
    }
    Value ReadList(int p_depth) {
        const std::uint64_t count = ReadUnsigned();
        auto list = Prepare<Value::List>(count);
        for (std::uint64_t i = 0; i < count; ++i) list.push_back(Read(p_depth + 1));
        return list;
    }
    Table ReadEntries(int p_depth) {
        const std::uint64_t count = ReadUnsigned();
        // This holds for each table separately, while the limit of values runs down over the whole
        // input.
        if (count > limits.keys) throw DataError("a table has too many keys");
        auto entries = Prepare<std::vector<Table::Entry>>(count);
        for (std::uint64_t i = 0; i < count; ++i) {
            // The key needs a statement of its own: as arguments of one call, key and value could
            // be read in either order.
            std::string key(ReadText());
            entries.emplace_back(std::move(key), Read(p_depth + 1));
        }
        return Table(std::move(entries));
    }

    std::string_view rest;
    ParseLimits& limits;
};

}  // namespace

std::string ToBytes(const Value& p_value) {
    std::string bytes;
    AppendBytes(bytes, p_value);
    return bytes;
}

void AppendBytes(std::string& p_bytes, const Value& p_value) { Writer{p_bytes}.Write(p_value); }

Value ParseBytes(std::string_view p_bytes) {
    ParseLimits none;
    return Reader(p_bytes, none).ReadValue();
}
Table ParseTable(std::string_view p_bytes) {
    ParseLimits none;
    return ParseTable(p_bytes, none);
}
Table ParseTable(std::string_view p_bytes, ParseLimits& p_limits) { return Reader(p_bytes, p_limits).ReadTable(); }

}  // namespace engine
