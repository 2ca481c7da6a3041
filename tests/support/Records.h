#pragma once

#include <gtest/gtest.h>

#include "engine/data/DataError.h"
#include "game/Engine.h"

namespace game {

// What a peer has sent is refused, or else read so that it would be written in the same way.
template <class Record> void ExpectRecord(const char* p_text, bool p_isGood) {
    const Shared<Record> record = Record::GetNewDAO();
    const auto read = [&] {
        record->Parse(p_text);
        record->Validate();
    };
    if (!p_isGood) {
        EXPECT_THROW(read(), DataError) << p_text;
        return;
    }
    EXPECT_NO_THROW(read()) << p_text;
    EXPECT_EQ(record->ToString(), p_text);
}

}  // namespace game
