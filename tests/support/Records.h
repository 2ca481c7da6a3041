#pragma once

#include <gtest/gtest.h>

#include "engine/data/DataError.h"
#include "game/Engine.h"

namespace game {

// Expects that a record from a peer is refused, or is read and written back as the same text.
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
