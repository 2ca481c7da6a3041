/*
 * Unpacks a small archive that is embedded as hexadecimal digits, then checks that wrong names,
 * exceeded limits and damaged or shortened data end in a DataError. Archive turns the digits into
 * bytes once, and both tests read the resulting constant.
 */
#include "engine/data/Zip.h"

#include <gtest/gtest.h>

#include "engine/data/DataError.h"

namespace engine::zip_test {

// "words.txt" with 1,000 times "word ", and an empty "none.txt".
constexpr std::string_view DIGITS =
    "504b0304140000000800000021001aa8283b200000008813000009000000776f7264732e747874edc4211100000804b02a84c37387f9faa4c06d6299ed8a244992244992a4cf"
    "0e504b030414000000000000002100000000000000000000000000080000006e6f6e652e747874504b01021403140000000800000021001aa8283b2000000088130000090000"
    "000000000000000000800100000000776f7264732e747874504b0102140314000000000000002100000000000000000000000000080000000000000000000000800147000000"
    "6e6f6e652e747874504b050600000000020002006d0000006d0000000000";

// Two digits make one byte, so the loop moves in steps of two and needs an even number of digits.
std::string Archive() {
    std::string bytes;
    for (std::size_t i = 0; i < DIGITS.size(); i += 2) bytes += static_cast<char>(std::stoi(std::string(DIGITS.substr(i, 2)), nullptr, 16));
    return bytes;
}
const std::string ARCHIVE = Archive();

TEST(ZipTest, ReadsOneEntry) {
    const std::string words = Unzip(ARCHIVE, "words.txt");
    EXPECT_EQ(words.size(), 5000u);
    EXPECT_EQ(words.substr(4990), "word word ");
    // An entry that exists but is empty gives an empty string, whereas an unknown name throws, as
    // the next test shows.
    EXPECT_EQ(Unzip(ARCHIVE, "none.txt"), "");
}

TEST(ZipTest, RejectsCorruptArchives) {
    std::string damaged = ARCHIVE;
    // Flips a single bit, in a copy so that the shared archive stays intact for the other calls.
    damaged[45] ^= 1;
    EXPECT_THROW(Unzip(ARCHIVE, "other.txt"), DataError);
    // The entry has 5,000 bytes, so this limit is too small by just one.
    EXPECT_THROW(Unzip(ARCHIVE, "words.txt", 4999), DataError);
    EXPECT_THROW(Unzip(damaged, "words.txt"), DataError);
    EXPECT_THROW(Unzip("PK", "words.txt"), DataError);
    EXPECT_THROW(Unzip("", "words.txt"), DataError);
    // The limit of 100 is far above the nine characters of the text, so it is not what makes this
    // call throw.
    EXPECT_THROW(Inflate(Deflate("word word").substr(0, 9), 100), DataError);
}

}  // namespace engine::zip_test
