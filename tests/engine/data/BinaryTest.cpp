/*
 * Turns values into bytes and back, and compares what comes out. One table with all kinds serves
 * all the tests: it is read back whole, cut short at every length, and damaged at random. Bad
 * input has to end in a DataError, as any other exception or a crash fails the test.
 */
#include "engine/data/Binary.h"

#include <gtest/gtest.h>

#include <limits>

#include "engine/data/Json.h"
#include "engine/maths/Random.h"

namespace engine::binary_test {

// The numbers are at the limits of their types, and the text is given its length because it
// contains a zero byte.
const Table ALL_KINDS{{"absent", nullptr},
                      {"flag", true},
                      {"whole", std::numeric_limits<int>::min()},
                      {"long", std::numeric_limits<std::int64_t>::max()},
                      {"single", 0.1f},
                      {"double", 0.1},
                      {"text", std::string("a\0b", 3)},
                      {"bytes", Value::Bytes{0, 255}},
                      {"list", Value::List{1, "two", Value::List{}}},
                      {"table", Table{{"", -1}}}};

TEST(BinaryTest, EveryKindIsReadBackAsItself) {
    const Table read = ParseTable(ToBytes(ALL_KINDS));
    EXPECT_EQ(ToBytes(read), ToBytes(ALL_KINDS));
    EXPECT_EQ(ToJson(read), ToJson(ALL_KINDS));
    // Equal JSON does not prove equal types, so the kinds of numbers that could be mixed up are
    // asked for directly.
    EXPECT_TRUE(read.Find("whole").Is<int>() && read.Find("long").Is<std::int64_t>());
    EXPECT_TRUE(read.Find("single").Is<float>() && read.Find("double").Is<double>());
    EXPECT_EQ(read.Get<std::int64_t>("long"), std::numeric_limits<std::int64_t>::max());
    EXPECT_EQ(read.Get<Value::Bytes>("bytes"), (Value::Bytes{0, 255}));
}

TEST(BinaryTest, RejectsMalformedInput) {
    const std::string whole = ToBytes(ALL_KINDS);
    // No beginning of a message may pass for a whole one.
    for (std::size_t size = 0; size < whole.size(); ++size) EXPECT_THROW(ParseBytes(whole.substr(0, size)), DataError) << size;
    const struct {
        const char* what;
        std::string bytes;
    } cases[] = {{"more than one value", whole + '\0'},
                 {"no kind", "\x0b"},
                 {"a list that claims to be endless", "\x09\xff\xff\xff\xff\xff\xff\xff\xff\x7f"},
                 {"a text longer than all memory", "\x07\xff\xff\xff\xff\xff\xff\xff\xff\x7f"},
                 {"a number without end", std::string(1, 4) + std::string(20, '\xff')},
                 {"a whole number of 40 bits", "\x03\xff\xff\xff\xff\xff\x01"},
                 {"lists in lists without end", [] {
                      std::string bytes;
                      for (int i = 0; i < 100'000; ++i) bytes += "\x09\x01";
                      return bytes;
                  }()}};
    for (const auto& [what, bytes] : cases) EXPECT_THROW(ParseBytes(bytes), DataError) << what;
    // These bytes are well formed, but their outermost value is no table.
    EXPECT_THROW(ParseTable(ToBytes(Value::List{})), DataError);
}

// A message with damaged bytes is refused, or read as another valid message.
TEST(BinaryTest, DamagedBytesDoNoHarm) {
    const std::string whole = ToBytes(ALL_KINDS);
    for (int i = 0; i < 20'000; ++i) {
        std::string damaged = whole;
        for (int j = Random::Int(1, 4); j > 0; --j)
            damaged[static_cast<std::size_t>(Random::Int(0, static_cast<int>(damaged.size())))] = static_cast<char>(Random::Int(0, 256));
        try {
            const Value read = ParseBytes(damaged);
            // What is accepted has to stay the same when written and read again. It is not
            // compared with the damaged bytes, which may spell the same value differently.
            EXPECT_EQ(ToBytes(ParseBytes(ToBytes(read))), ToBytes(read));
        } catch (const DataError&) {}
    }
}

}  // namespace engine::binary_test
