/*
 * Turns the command line into options, finds or starts a game server, and runs the game in a
 * window, or hidden for a picture. Playthroughs branch off early and do not use the set-up below.
 * Problems are thrown as exceptions and end up in main, which logs them and also shows them in a
 * message box when the game was meant to have a window.
 */
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>

#include "engine/Application.h"
#include "engine/audio/Speakers.h"
#include "engine/data/Files.h"
#include "engine/data/FolderLock.h"
#include "engine/data/Log.h"
#include "engine/data/StoredSettings.h"
#include "engine/data/Text.h"
#include "engine/device/CrashRecords.h"
#include "engine/gameserver/KnownServers.h"
#include "engine/input/Window.h"
#include "engine/object/Guard.h"
#include "engine/render/Screen.h"
#include "engine/resources/Scenes.h"
#include "game/core/DbLog.h"
#include "game/core/GameConfig.h"
#include "game/core/ServerConfig.h"
#include "game/core/StorageManager.h"
#include "game/net/SFSManager.h"
#include "playthrough/Playthrough.h"
#include "server/GameServer.h"

using namespace engine;

// The defaults named here are set in Options and in the playthrough's own options, so a change
// there needs one here.
static constexpr const char* HELP = R"(Plays the game.

  --scene NAME      starts in that scene instead of the first one
  --data DIR        keeps settings and files in that folder; two games at once need one each
  --server ADDRESS  plays on that game server instead of one of its own on this machine
  --trust ADDRESS   the same, for a server whose host says that its certificate has changed
  --picture FILE    needs no display: plays for some seconds and writes what a player would see then, as PNG
  --seconds N       how many; 5 without it
  --script FILE     needs no display: plays that playthrough as fast as it can; docs/playthroughs.md tells how to write one
  --out DIR         where its pictures and logs go; below build/playthroughs without it
  --seed N          for all that is left to chance in it; 1 without it
  --size WxH        of the picture or the window, in pixels; 1920x1080 without it, and 1280x720 in a playthrough.
                    A window whose size the player has changed opens with that again
  --help            shows this
)";

struct Options {
    std::string scene = "ScreenInit", picture, server;
    playthrough::Options playthrough;
    bool acceptsNewCertificate = false;
    float seconds = 5;
    int width = 1920, height = 1080;
    bool hasSize = false;  // whether the command line names it

    // A picture or a playthrough is made without a display, so either option rules out the window.
    bool hasWindow() const { return picture.empty() && playthrough.script.empty(); }
};

// Makes a path absolute. The player names files relative to the working directory, which main then changes to the folder of the game's content.
static std::string FileOf(const std::string& p_name) { return std::filesystem::absolute(p_name); }

static void ReadSize(const std::string& p_text, Options& p_options) {
    constexpr int SMALLEST = 16, LARGEST = 8192;
    int width = 0, height = 0;
    char rest = 0;
    // The third item catches trailing text: "1280x720" fills two items and is accepted,
    // "1280x720p" fills three and "1280" only one. At most five characters are read for each
    // number, so neither can overflow, and a negative one fails the test for the smallest size.
    if (std::sscanf(p_text.c_str(), "%5dx%5d%c", &width, &height, &rest) != 2 || std::min(width, height) < SMALLEST ||
        std::max(width, height) > LARGEST)
        throw std::invalid_argument(Text("--size needs a width and a height from ", SMALLEST, " to ", LARGEST, ", such as 1280x720"));
    // Stored for both kinds of run, because --script may still follow on the command line.
    p_options.width = p_options.playthrough.width = width;
    p_options.height = p_options.playthrough.height = height;
    p_options.hasSize = true;
}

// Reads the options of the command line. Returns none when the player has only asked for help.
static std::optional<Options> Read(int p_count, char** p_words) {
    Options options;
    // Set before the loop, so that --data can replace it.
    Files::dataFolder = Files::UserDataFolder();
    for (int i = 1; i < p_count; ++i) {
        const std::string name = p_words[i];
        // Tested before the check for a value, as it is the only option without one. Words are
        // read from left to right, so a mistake before it is reported instead of the help.
        if (name == "--help") {
            std::fputs(HELP, stdout);
            return std::nullopt;
        }
        // This is also where an unknown word at the end arrives, hence the wording of the message.
        if (i + 1 == p_count) throw std::invalid_argument(name + " is unknown or needs a value; see --help");
        const std::string value = p_words[++i];
        if (name == "--scene") options.scene = value;
        else if (name == "--data") Files::dataFolder = FileOf(value);
        else if (name == "--server") options.server = value;
        else if (name == "--trust") options.server = value, options.acceptsNewCertificate = true;
        else if (name == "--picture") options.picture = FileOf(value);
        else if (name == "--script") options.playthrough.script = FileOf(value);
        else if (name == "--out") options.playthrough.outFolder = FileOf(value);
        else if (name == "--seed") options.playthrough.seed = FromText<int>(value);
        else if (name == "--seconds") options.seconds = FromText<float>(value);
        else if (name == "--size") ReadSize(value, options);
        else throw std::invalid_argument(name + " is unknown; see --help");
    }
    return options;
}

// The port at which the player runs their own server for others, or 0.
static int HostedPort() { return server::GameServer::PortOfRunning(game::ServerConfig::OwnServerFolder()); }

// Makes the game connect to the server at an address such as "example.org:9934".
static void UseServerAt(const std::string& p_address, bool p_acceptsNewCertificate) {
    // "::1" has two colons and is refused, while "[::1]" and "example.org:9934" pass. The address
    // must not be empty, which Play makes sure of.
    if (p_address.front() != '[' && std::ranges::count(p_address, ':') > 1)  // an IPv6 address without brackets: its last part might be a port
        throw std::invalid_argument("Please put the server's IPv6 address in brackets, as in [::1]:9944.");
    // "example.org:" is treated as "example.org" and gets the default port. The test of the size
    // keeps a lone colon from becoming an empty address.
    if (p_address.size() > 1 && p_address.ends_with(':')) return UseServerAt(p_address.substr(0, p_address.size() - 1), p_acceptsNewCertificate);
    // Without a bracket, find returns npos, and adding 1 wraps it to 0, so the search covers the
    // whole text. For "[::1]" it starts behind the bracket and finds no port, which gives
    // "[::1]:9933".
    const bool hasPort = p_address.find(':', p_address.find(']') + 1) != p_address.npos;  // also after an address in brackets, such as [::1]
    const std::string place = hasPort ? p_address : p_address + ":9933";
    // If the port is that of the server which the player hosts on this machine, the game joins it
    // as its own server and skips the certificate steps below.
    if (place.starts_with("localhost:"))
        if (const int port = HostedPort(); place == Text("localhost:", port)) return game::ServerConfig::UseOwnServer(port);
    // Asked before Forget and Meet, which may change the record, so a known server whose
    // certificate is renewed does not count as new.
    const bool isNew = KnownServers::CertificateOf(place).empty();
    if (p_acceptsNewCertificate) KnownServers::Forget(place);
    KnownServers::Meet(place);
    if (isNew && KnownServers::OriginOf(place) == place) game::StorageManager::UseNewServer(place);
    // Comes last, so an exception from the steps above leaves the choice of server unchanged.
    game::ServerConfig::UseServer(place);
}

// Starts a server of the game's own, which only this machine can reach and which ends with the game. Players who run it for others join it there.
static std::unique_ptr<server::GameServer> StartOwnServer() {
    // Zero means that no hosted server is running. Otherwise the result is null, and there is
    // nothing for the caller to keep alive.
    const int hostedPort = HostedPort();
    auto own = hostedPort ? nullptr : std::make_unique<server::GameServer>(server::ServerOptions{.folder = game::ServerConfig::OwnServerFolder()});
    game::ServerConfig::UseOwnServer(own ? own->port() : hostedPort);
    return own;
}

static void Play(const Options& p_options) {
    // Goes two levels up from the program: "/games/oru/bin/game" gives "/games/oru". Relative
    // paths of the game's content depend on this, so it comes before anything is loaded.
    std::filesystem::current_path(std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path());
    // Returns before the lock is taken and before a server is started.
    if (!p_options.playthrough.script.empty()) return playthrough::Play(p_options.playthrough);
    // Two running games would overwrite each other's settings.
    const FolderLock lock(Files::dataFolder, "Oru is already open. Please close the other window first.");
    // Held until the end of this function, so the server outlives the game's connection to it.
    // Locals are destroyed in reverse order, so it also ends before the folder is unlocked.
    const auto ownServer = p_options.server.empty() ? StartOwnServer() : nullptr;
    if (!p_options.server.empty()) UseServerAt(p_options.server, p_options.acceptsNewCertificate);
    // The stored size counts only for a window and only without --size; the defaults fill in when
    // nothing is stored.
    if (p_options.hasWindow() && !p_options.hasSize)
        Screen::SetSize(StoredSettings::GetInt(Window::WIDTH, p_options.width), StoredSettings::GetInt(Window::HEIGHT, p_options.height));
    else Screen::SetSize(p_options.width, p_options.height);
    CrashRecords::Watch(game::StorageManager::server);
    if (p_options.hasWindow()) {
        Screen::OpenWindow("Oru");
        Speakers::Open();
    } else {
        Screen::OpenHidden(p_options.width, p_options.height);
    }
    // Set before the managers start, so that errors reported during their start reach the log as
    // well.
    reportError = [](const std::string& p_place, const std::exception& p_error) { game::DbLog::LogError(Text(p_place, ": ", p_error.what())); };
    game::GameConfig::Initialise();
    Scenes::Load(p_options.scene);
    if (p_options.hasWindow()) Application::Run();
    else Application::RunFor(p_options.seconds);
    // Closes the connection while a server of the game's own is still running.
    game::SFSManager::Close();
    // Playthroughs have returned above, so a run without a window is here for a picture, and the
    // file name is not empty.
    if (!p_options.hasWindow()) Files::Write(p_options.picture, Screen::TakePicture().EncodePng());
}

int main(int p_count, char** p_words) {
    // Declared outside the try block because the handler asks whether a window was wanted. It is
    // still empty if Read has thrown, so a mistake on the command line is only logged.
    std::optional<Options> options;
    try {
        // A playthrough starts further processes with this single option. It is tested first,
        // because Read would reject it for lack of a value.
        if (p_count == 2 && p_words[1] == playthrough::PLAYER_OPTION) playthrough::RunPlayerProcess();
        else if ((options = Read(p_count, p_words))) Play(*options);
    } catch (const std::exception& error) {
        WriteLog(LogLevel::ERROR, error.what());
        if (options && options->hasWindow()) Window::ShowMessage("Oru", error.what());  // the player may have started the game without a terminal
    }
    // Errors logged during the game count too, so a script can notice them even when nothing was
    // thrown. After --help the result is 0.
    return countLoggedErrors() == 0 ? 0 : 1;
}
