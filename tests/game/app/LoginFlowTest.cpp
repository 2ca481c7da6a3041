// The login: input is checked, and each panel leads to the next one.
#include <gtest/gtest.h>

#include "engine/Application.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "engine/resources/Scenes.h"
#include "game/app/ScreenHome.h"
#include "game/app/login/ConnectionMessagePanel.h"
#include "game/avatar/editor/AvatarCustomizationPanel.h"
#include "game/core/LocalizationManager.h"
#include "game/core/StorageManager.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/minigames/framework/IntroState.h"
#include "game/net/FPS.h"
#include "game/net/handlers/SFSHandlerConnection.h"
#include "game/ui/CloudCoverLoader.h"
#include "game/world/ui/buddies/WorldSetPlayerNamePanel.h"
#include "support/Errors.h"
#include "support/Fingers.h"
#include "support/GameSession.h"

namespace game {

namespace {

// Each case changes one field of a valid form, so the error can only come from that field. The
// passwords no longer match the retyped one either, so codes other than r011 also show that the
// comparison comes last among the password checks.
TEST(AccountChecksTest, ReportTheFirstInvalidField) {
    const Registration right{"pebble12", "secret-1", "secret-1", "mira@example.org", "Mira", ""};
    const struct {
        // A pointer to a member lets a case name the field that it changes.
        std::string Registration::*field;
        const char *value, *error;
    } cases[] = {
        {&Registration::promoCode, "any", ""},
        {&Registration::userName, "", "l003"},
        {&Registration::userName, "abc", "r003"},
        {&Registration::userName, "abcdefghijklmnop", "r004"},
        {&Registration::userName, "bastard1", "r002"},
        {&Registration::password, "", "l003"},
        {&Registration::password, "secrets12", "r012"},
        {&Registration::password, "se-1", "r010"},
        {&Registration::password, "secret-123456789", "r013"},
        {&Registration::password, "secret-2", "r011"},
        {&Registration::email, "", "r023"},
        {&Registration::email, "mira@org", "r023"},
        {&Registration::email, "mira@example.org\n", "r023"},
        {&Registration::email, "a..b@example.org", "r023"},
        {&Registration::email, "A.b+c@Mail.Example.org", ""},
        {&Registration::displayName, "M", "r031"},
        {&Registration::displayName, "Mira Mira Mira M", "r032"},
        {&Registration::displayName, "Zoë Ünal", ""},
    };
    EXPECT_EQ(CheckRegistration(right), "");
    for (const auto& [field, value, error] : cases) {
        Registration form = right;
        form.*field = value;
        EXPECT_EQ(CheckRegistration(form), error) << value;
    }
    // Login is more lenient than registration: a name of two letters passes here, while "abc" is
    // too short for a new account. A password needs six characters, so "secre" fails.
    EXPECT_EQ(CheckLogin("a", "secret"), "r003");
    EXPECT_EQ(CheckLogin("ab", "secret"), "");
    EXPECT_EQ(CheckLogin("ab", "secre"), "r010");
    EXPECT_EQ(CheckLogin("bastard1", "secret"), "") << "the account may be older than the list of bad words";
}

// Begins each test on the home screen, connected to nothing yet. The helpers reach the panels
// through home, which ShowHome sets anew after each load, so a reference to a panel must not be
// kept across it.
class LoginFlowTest : public GameSession {
protected:
    LoginFlowTest() {
        LocalizationManager::Initialise();
        ShowHome();
    }
    // Runs before the destructor of GameSession, so the objects of the scene are gone before the
    // session they use is taken down.
    ~LoginFlowTest() override { SceneObject::Scene().DestroyChildren(); }

    LoginPanel& login() const { return *home->connectionPanel->loginPanel; }
    RegisterPanel& registration() const { return *home->connectionPanel->registerPanel; }
    // Returns without waiting for the server. The caller waits for the outcome with RunUntilTold.
    void LogIn(const char* p_name, const char* p_password) const {
        login().inputUsername->SetText(p_name);
        login().inputPassword->SetText(p_password);
        Touch(*login().btnLogin);
    }

    // Needs a player without an avatar who has just logged in. It goes through the editor into the
    // intro game and ends on a newly loaded home screen. A failed ASSERT leaves only this helper,
    // and the test goes on.
    void DesignAvatar() {
        ASSERT_TRUE(home->avatarCustomizationPanel);
        Frame::Run(0.02f);
        Touch(*home->avatarCustomizationPanel->playButton);
        RunFrames(22, 0.1f);  // it jumps for joy
        EXPECT_EQ(GameGateway::gameVO->id, "IntroBattleGame");
        IntroState::SetUnfinished(false);  // as when the player leaves it
        ShowHome();
    }

    void ShowHome() {
        Scenes::Load("ScreenHome");
        // Lets the new scene run two frames before its screen is looked up.
        RunFrames(2, 0.02f);
        home = SceneObject::FindFirst<ScreenHome>();
    }

    Ref<ScreenHome> home;
};

TEST_F(LoginFlowTest, WrongPasswordThenTheRightOneAndOutAgain) {
    LogIn("ann", "wrong-1");
    // The button is hidden while an answer is pending, so the same login cannot be sent twice.
    EXPECT_FALSE(login().btnLogin->isActiveSelf()) << "it waits";
    EXPECT_TRUE(RunUntilTold("SFS.LOGIN_ERROR l001"));
    EXPECT_EQ(login().lblResponse->text, LocalizationManager::GetError("l001"));

    LogIn("ann", TestServer::PASSWORD);
    EXPECT_TRUE(RunUntilTold("SFS.LOGIN complete"));
    EXPECT_FALSE(home->connectionPanel->isShow());
    DesignAvatar();
    EXPECT_TRUE(home->teleportPanel);

    SFSManager::Logout();
    EXPECT_TRUE(RunUntilTold("SFS.LOGOUT"));
    EXPECT_TRUE(login().isShow());
    Frame::Run(0.02f);
    EXPECT_FALSE(home->teleportPanel);
    // The first login has left the same line in told, and the wait below must not be satisfied by
    // it.
    told.clear();
    LogIn("ann", TestServer::PASSWORD);
    EXPECT_TRUE(RunUntilTold("SFS.LOGIN complete"));
    EXPECT_TRUE(home->teleportPanel) << "the avatar has been kept";
}

TEST_F(LoginFlowTest, ARememberedPasswordNeedsNoTypingOnTheSameServer) {
    // These are set before the first login, so that the password is stored in the test's own data
    // folder from the start.
    setenv("SECRET_BACKEND", "file", 1);  // makes the library use a file in place of the desktop's keyring
    setenv("SECRET_FILE_TEST_PATH", (Files::dataFolder + "/keyring").c_str(), 1);
    setenv("SECRET_FILE_TEST_PASSWORD", "test", 1);
    LogIn("ann", TestServer::PASSWORD);
    EXPECT_TRUE(RunUntilTold("SFS.LOGIN complete"));
    SFSManager::Logout();
    EXPECT_TRUE(RunUntilTold("SFS.LOGOUT"));
    // The password is looked up in the background, so it appears some frames after the panel.
    EXPECT_TRUE(RunUntil([this] { return login().inputPassword->text() == TestServer::PASSWORD; }));

    // Empties the field first, or the password filled in a moment ago would still stand there.
    login().inputPassword->SetText("");
    StorageManager::server = "elsewhere:9933";
    login().Show();
    // That nothing arrives cannot be awaited, so a lookup gets 0.4 s in which it could have filled
    // the field.
    RunFrames(20, 0.02f);
    EXPECT_EQ(login().inputPassword->text(), "");
}

TEST_F(LoginFlowTest, NewPlayerMakesAnAccountAndIsLoggedIn) {
    Touch(*login().btnRegister);
    RegisterPanel& panel = registration();
    EXPECT_TRUE(panel.isShow());
    // The spaces around the user name and the display name are there on purpose: the account is to
    // be called "pebble12" and "Mira".
    const std::pair<Ref<TextField>, const char*> texts[] = {
        {panel.inputUsername, "  pebble12 "},   {panel.inputPassword, "secret-1"}, {panel.inputRetypePassword, "secret-1"},
        {panel.inputEmail, "mira@example.org"}, {panel.inputDisplayName, "Mira "},
    };
    // Sent while the form is still empty, which reports the missing user name.
    Touch(*panel.btnRegister);
    EXPECT_EQ(panel.lblResponse->text, LocalizationManager::GetError("l003"));
    for (const auto& [field, text] : texts) field->SetText(text);
    Touch(*panel.btnRegister);
    EXPECT_TRUE(RunUntilTold("SFS.LOGIN complete"));
    EXPECT_EQ(SFSManager::userName(), "pebble12");
    DesignAvatar();
    home->TeleportToCentralRealm();
    // Reads the name from the player's user object in the session, not from the local profile, and
    // waits because it is set only on the way into the realm.
    EXPECT_TRUE(RunUntil([] { return SFSExtensions::GetDisplayName(*SFSManager::sfs().mySelf()) == "Mira"; })) << "for the others, too";
}

TEST_F(LoginFlowTest, MaintenanceAndOutdatedClientsAreExplained) {
    // With this flag the message is there right after the touch, without an answer from the
    // server. The flag is static and has to be reset for the login that follows.
    SFSManager::IS_SERVER_OFFLINE = true;
    LogIn("ann", TestServer::PASSWORD);
    EXPECT_EQ(login().lblResponse->text, SFSManager::SERVER_OFFLINE_MESSAGE);
    SFSManager::IS_SERVER_OFFLINE = false;
    LogIn("ann", TestServer::PASSWORD);
    EXPECT_TRUE(RunUntilTold("SFS.LOGIN complete")) << "it is back";

    DesignAvatar();
    SFSManager::Logout();
    EXPECT_TRUE(RunUntilTold("SFS.LOGOUT"));
    // Raises the error for an outdated client by hand. The notice about the new version then takes
    // the place of the login button.
    SFSManager::handlerConnection().ThrowCustomLoginError("s001");
    EXPECT_TRUE(login().containerNewVersion->isActive());
    EXPECT_FALSE(login().btnLogin->isActive());
}

TEST_F(LoginFlowTest, TestersShowTheFrameRateByTappingTheUpperCorners) {
    const Vector2 left{-930, 510}, right{930, 510};
    const auto tap = [](const Vector2& p_corner, int p_times) {
        for (int i = 0; i < p_times; ++i) TapAt(p_corner);
    };
    // Five taps on the left and five on the right are needed in this order. The single tap between
    // them voids the left ones, so the five on the right count for nothing, and both corners have
    // to be tapped again.
    tap(left, 5);
    tap({-600, 0}, 1);  // a tap elsewhere starts the count again
    tap(right, 5);
    EXPECT_FALSE(FPS::instance());
    tap(left, 5);
    tap(right, 5);
    EXPECT_TRUE(FPS::instance());
}

TEST_F(LoginFlowTest, ALostConnectionIsShownOnce) {
    ConnectionMessagePanel::Initialise();
    LogIn("ann", TestServer::PASSWORD);
    EXPECT_TRUE(RunUntilTold("SFS.LOGIN complete"));
    // Stopping the server during the session makes the client notice the loss by itself, with no
    // reason given.
    server.Stop();
    EXPECT_TRUE(RunUntilTold("SFS.CONNECTION_LOST disconnect_unknown"));
    ASSERT_TRUE(ConnectionMessagePanel::instance);
    ConnectionMessagePanel& panel = *ConnectionMessagePanel::instance;
    // The panel shows "disconnect_unknown" at first. The more precise "disconnect_idle" replaces
    // it, but the vague reason that comes afterwards does not.
    panel.UpdateNewMessage("disconnect_idle");
    panel.UpdateNewMessage("disconnect_unknown");
    EXPECT_EQ(panel.lblMessage->text, LocalizationManager::GetMessage("disconnect_idle")) << "a vague reason does not hide a better one";
    EXPECT_TRUE(panel.btnOk->isActive() && !panel.btnYes->isActive());
}

TEST_F(LoginFlowTest, PlayersChangeTheirNames) {
    LogIn("ann", TestServer::PASSWORD);
    EXPECT_TRUE(RunUntilTold("SFS.LOGIN complete"));
    auto& panel = *Templates::Instantiate<WorldSetPlayerNamePanel>("UI/Player/WorldSetPlayerNamePanel");
    std::string newName;
    panel.Show([&newName](const std::string& p_name) { newName = p_name; });
    // One letter is too short, and the name is refused with the same code as at registration.
    panel.inputName->SetText("A");
    Touch(*panel.btn_Confirm);
    EXPECT_EQ(panel.lblResponse->text, LocalizationManager::GetError("r031"));
    Touch(*panel.btn_Random);
    // Kept before confirming, so that the name which comes back can be compared with the one that
    // was drawn.
    const std::string drawn = panel.inputName->text();
    Touch(*panel.btn_Confirm);
    EXPECT_FALSE(panel.btn_Confirm->isActiveSelf()) << "it waits";
    // The callback runs once the server has accepted the name, and by then the profile has the
    // name and the panel is closed.
    EXPECT_TRUE(RunUntil([&] { return !newName.empty(); }));
    EXPECT_EQ(newName, drawn);
    EXPECT_EQ(PlayerManager::name(), drawn);
    EXPECT_FALSE(panel.isShow());
}

// A screen whose clean-up fails. OnCreate makes it the current screen, so it is the one the loader
// has to clean up when it leaves the scene.
class UntidyScreen : public ScreenBase {
    EXPOSE(UntidyScreen, ScreenBase)
public:
    void OnCreate() override { current = this; }
    void CallDestroy() override { throw std::runtime_error("cannot clean up"); }
};
REGISTER(UntidyScreen)

TEST(SceneLoaderTest, LeavesASceneThatCannotCleanUp) {
    const DataFolder folder;
    Make<UntidyScreen>(R"({ "UntidyScreen": {} })");
    const Errors errors;
    CloudCoverLoader::LoadScene("Tests/Materials", true);
    // The 12 frames make 1.2 s, enough for the clouds to close and the scene to change. The
    // exception must be reported once and must not stop the change.
    RunFrames(12, 0.1f);
    EXPECT_EQ(errors.lines.size(), 1u);
    EXPECT_EQ(Scenes::active(), "Tests/Materials");
}

TEST(SceneLoaderTest, LeavesAPausedSceneAndItsSettingsBehind) {
    // With the clock at 0, clouds that moved by scaled time would never close, and the scene would
    // never change. The other settings are set to unusual values to show that the loader puts them
    // back.
    Clock::scale = 0;
    Application::targetFrameRate = 60;
    Physics::gravity = {};
    Physics::precision = 4;
    CloudCoverLoader::LoadScene("Tests/Materials", true);
    RunFrames(12, 0.1f);
    EXPECT_EQ(Scenes::active(), "Tests/Materials");
    EXPECT_EQ(Clock::scale, 1);
    EXPECT_EQ(Application::targetFrameRate, 30);
    EXPECT_EQ(Physics::gravity, Physics::DEFAULT_GRAVITY);
    EXPECT_EQ(Physics::precision, 1);
}

TEST(SceneLoaderTest, ButtonsCanBeTappedWhileTheCloudsOpen) {
    const Ref<TouchArea> play = MakeInterface(R"({ "TouchArea": { "size": [100, 100] } })").Get<TouchArea>();
    int taps = 0;
    play->EventClick.Add({play.Get(), [&taps] { ++taps; }});
    CloudCoverLoader& clouds = CloudCoverLoader::ShowClosed();
    // The closed clouds lie over the area and catch this tap.
    TapAt({});
    EXPECT_EQ(taps, 0);
    clouds.OpenCloudAnimation();
    // The tap on the clouds counts as a first tap, and 0.6 s is a long enough pause for the next
    // one to be a tap of its own.
    RunFrames(3, 0.2f);  // no double tap
    TapAt({});
    EXPECT_EQ(taps, 1);
}

TEST(SceneLoaderTest, ClosesTheCloudsBeforeTheSceneChanges) {
    EXPECT_EQ(SceneLoader::GetScreenType("SCREENspaceShip"), 2);
    EXPECT_EQ(SceneLoader::GetScreenType("ScreenHome"), 0);
    std::string loaded;
    EventListeners events;
    events.Add(SceneLoader::EVENT_LOAD_SCREEN, [&](const std::string& p_scene, int) { loaded += p_scene + " "; });
    const Ref<SceneLoader> cover = CloudCoverLoader::LoadScene("Tests/Materials", true);
    EXPECT_EQ(cover.As<CloudCoverLoader>()->uiProgress->fill, 0);
    // The second request gets the cover that is already at work, and its scene is dropped:
    // "Tests/Water" is never loaded.
    EXPECT_EQ(CloudCoverLoader::LoadScene("Tests/Water", true), cover) << "one change at a time";
    // After 0.4 s the event has not come yet, and after 1.2 s it has come exactly once.
    RunFrames(4, 0.1f);
    EXPECT_EQ(loaded, "");
    RunFrames(8, 0.1f);
    EXPECT_EQ(loaded, "Tests/Materials ");
    EXPECT_EQ(Scenes::active(), "Tests/Materials");
    EXPECT_FALSE(SceneLoader::isLoadingScene());
}

}  // namespace

}  // namespace game
