/*
 * Checks how texts are found by their keys and what appears when a key is unknown. The manager is
 * static, so each test calls Initialise() before it asks for texts.
 */
#include "game/core/LocalizationManager.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/ui/Label.h"
#include "game/net/SFSErrorCode.h"
#include "support/GameLog.h"

namespace game::localization_manager_test {

TEST(LocalizationManagerTest, FindsTextsByTheirPathAndByTheirLastPart) {
    LocalizationManager::Initialise();
    const std::string text = LocalizationManager::GetError(SFSErrorCode::BAD_CREDENTIALS);
    // An unknown key comes back as itself, so a result that differs from the key proves that a
    // text was found.
    EXPECT_NE(text, SFSErrorCode::BAD_CREDENTIALS);
    EXPECT_EQ(LocalizationManager::GetText("error.l001"), text);
    EXPECT_EQ(LocalizationManager::GetText("l001"), text);
    EXPECT_NE(LocalizationManager::GetMessage("login_wait"), "login_wait");
    EXPECT_EQ(LocalizationManager::GetMessage("l001"), "l001") << "an error is no message";
    EXPECT_NE(LocalizationManager::GetError(""), "") << "an error without a code has a text, too";
    EXPECT_EQ(LocalizationManager::GetText(""), "");
}

TEST(LocalizationManagerTest, UnknownKeysShowThemselves) {
    LocalizationManager::Initialise();
    Label label;
    LocalizationManager::SetText(label, "12 coins");
    EXPECT_EQ(label.text, "12 coins");
    // This key is unknown and would be shown as it is, but its colour mark must not reach the
    // label as a working one.
    LocalizationManager::SetErrorText(label, "[FF0000]red");
    EXPECT_EQ(label.text, WithoutMarks("[FF0000]red"));

    const GameLog log;
    LocalizationManager::Load("xx");
    EXPECT_THAT(log.Lines(), testing::Contains("[LOG] Locale file 'xx' not found!"));
    // The failed load leaves the earlier texts in place.
    EXPECT_NE(LocalizationManager::GetText("l001"), "l001");
}

}  // namespace game::localization_manager_test
