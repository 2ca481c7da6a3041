/*
 * Hashes a password at a low and a high cost; IsPassword gets no cost, so the hash must suffice.
 */
#include "engine/gameserver/Secrets.h"

#include <gtest/gtest.h>

namespace engine::secrets_test {

TEST(SecretsTest, PasswordsAreCheckedWhateverTheirHashHasCost) {
    for (const int cost : {4, 16}) {
        const std::string hash = HashPassword("secret-1", cost);
        EXPECT_TRUE(IsPassword("secret-1", hash)) << cost;
        EXPECT_FALSE(IsPassword("secret-2", hash)) << cost;
    }
}

}  // namespace engine::secrets_test
