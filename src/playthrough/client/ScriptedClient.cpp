/*
 * Drives the game in a player's process on the director's orders: Run waits for a request, Answer
 * carries it out, and one reply goes back. Game time advances in RunTick, so the game stands still
 * between requests. BOOT has to come first, as it sets up time, randomness, folders and server
 * before the game starts. Each step is a coroutine kept under its id, and Resume turns its outcome
 * into an entry of the reply.
 */
#include "playthrough/client/ScriptedClient.h"

#include <signal.h>
#include <sys/prctl.h>

#include <cstdlib>
#include <filesystem>

#include "engine/Application.h"
#include "engine/data/Files.h"
#include "engine/data/Log.h"
#include "engine/data/Time.h"
#include "engine/device/CrashRecords.h"
#include "engine/gameserver/Loop.h"
#include "engine/maths/Random.h"
#include "engine/object/Background.h"
#include "engine/object/Guard.h"
#include "engine/render/Screen.h"
#include "game/core/DbLog.h"
#include "game/core/GameConfig.h"
#include "game/core/ServerConfig.h"
#include "game/data/ItemManager.h"
#include "game/net/SFSManager.h"
#include "game/ui/ItemPictures.h"
#include "playthrough/client/Visibility.h"
#include "playthrough/client/Vocabulary.h"

namespace playthrough {

void ScriptedClient::Run() {
    // The kernel kills this process when its parent dies, even if it is busy and not reading the
    // channel.
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    // Called in the middle of a request, when the game needs the server to go on. The message
    // received here is only the director's signal to continue, so its content is dropped.
    LoopRunner::letOthersRun = [this] {
        channel.Send({{"needsServer", true}});
        channel.Receive();
    };
    while (Application::isRunning()) {
        const std::optional<Table> request = channel.Receive();
        if (!request) return;
        Table reply = Answer(*request);
        // Shuts down before the errors are collected, so that those logged on the way out still
        // reach the director.
        if (!Application::isRunning()) Quit();
        reply["hasQuit"] = !Application::isRunning();
        reply["errors"] = std::exchange(errors, {});
        channel.Send(reply);
    }
}

// Takes the line by value: the coroutine first runs in Resume, when a reference to the caller's
// temporary string would dangle.
static Task RunStep(std::string p_line) { co_await Vocabulary::StartStep(SplitWords(p_line)); }

Table ScriptedClient::Answer(const Table& p_request) {
    const int id = p_request.Get("id", 0);
    Value::List progress;
    std::string text;
    switch (p_request.Get<Request>("request")) {
        case Request::BOOT: Boot(p_request); break;
        case Request::START:
            steps[id] = RunStep(p_request.Get<std::string>("line"));
            // Runs the step up to its first wait, so a step that needs no tick is reported as done
            // in this very reply.
            progress.push_back(Resume(id));
            break;
        case Request::CANCEL: steps.erase(id); break;
        case Request::TICK:
            RunTick(p_request.Get<std::int64_t>("skip"));
            // Resume erases a finished step, so the iterator moves on before the call.
            for (auto step = steps.begin(); step != steps.end();) progress.push_back(Resume(step++->first));
            break;
        case Request::EXPLAIN:
            SavePicture(p_request.Get<std::string>("file"));
            text = DescribeScreen();
            break;
        case Request::QUIT: Application::Quit(); break;
    }
    return {{"steps", std::move(progress)}, {"text", text}};
}

void ScriptedClient::Boot(const Table& p_request) {
    setenv("DBUS_SESSION_BUS_ADDRESS", "disabled:", 1);  // keeps the passwords of test players out of the machine's keyring
    Time::Simulate(p_request.Get<std::int64_t>("time"));
    Random::Seed(static_cast<std::uint64_t>(p_request.Get<int>("seed")));
    Files::dataFolder = p_request.Get<std::string>("dataFolder");
    outFolder = p_request.Get<std::string>("outFolder");
    game::ServerConfig::UseOwnServer(p_request.Get<int>("port"));
    consoleLogLevel = LogLevel::INFO;
    errorObserver = [](const std::string& p_text) { errors.emplace_back(p_text); };
    reportError = [](const std::string& p_place, const std::exception& p_error) { game::DbLog::LogError(Text(p_place, ": ", p_error.what())); };

    CrashRecords::Watch();
    Screen::OpenHidden(p_request.Get<int>("width"), p_request.Get<int>("height"));
    // The screen stays held except while SavePicture draws.
    Screen::isHeld = true;
    game::GameConfig::Initialise();
}

// Runs one tick. Background work takes no game time, and the network exactly one tick. Skipped time passes as on a device that was asleep.
void ScriptedClient::RunTick(std::int64_t p_skippedSeconds) {
    Time::Advance(TICK);
    Time::SkipTimeOfDay(std::chrono::seconds(p_skippedSeconds));
    Background::WaitForJobs(LoopRunner::letOthersRun);  // before this tick's messages are sent, which the server would answer at once
    LoopRunner::RunSimulated();
    // The skipped time passes in a single long frame, before the tick's normal frames.
    if (p_skippedSeconds > 0) Application::RunFrame(static_cast<float>(p_skippedSeconds));
    // At a target of 60 frames a second this makes two frames of 1/60 s. A target below 30 divides
    // to 0, and the maximum keeps one frame of 1/30 s.
    const int frames = std::max(1, Application::targetFrameRate / TICKS_PER_SECOND);
    for (int i = 0; i < frames; ++i) {
        // Jobs begun in one frame end before the next, so the outcome does not depend on how fast
        // the machine is.
        Background::WaitForJobs(LoopRunner::letOthersRun);
        Application::RunFrame(1.f / static_cast<float>(TICKS_PER_SECOND * frames));
    }
    LoopRunner::RunSimulated();
}

void ScriptedClient::Quit() {
    Application::End();
    game::SFSManager::Close();
}

Table ScriptedClient::Resume(int p_step) {
    // All steps share these two texts. A leftover from another step would make a busy one count as
    // waiting, and so use up its time limit.
    Vocabulary::waitingFor = Vocabulary::result = "";
    StepState state = StepState::DONE;
    try {
        // An unknown id makes at() throw, which is reported as a failed step like any other
        // exception.
        if (!steps.at(p_step).Resume()) state = Vocabulary::waitingFor.empty() ? StepState::BUSY : StepState::WAITING;
    } catch (const std::exception& error) {
        state = StepState::FAILED;
        Vocabulary::result = error.what();
    }
    // Relies on the order of StepState, where DONE and FAILED come last.
    if (state >= StepState::DONE) steps.erase(p_step);
    return {{"id", p_step}, {"state", state}, {"text", state == StepState::WAITING ? Vocabulary::waitingFor : Vocabulary::result}};
}

// Lists take one new picture of an item per frame, and a script may look at them earlier.
static void FinishItemPictures() {
    for (const Ref<game::ItemPicture>& shown : SceneObject::FindAll<game::ItemPicture>()) {
        if (const Shared<game::ItemVO> item = game::ItemManager::GetItem(shown->item)) game::ItemPictures::Of(*item);
        shown->OnFrame();
    }
}

// Lifts the hold for one drawing, then restores it before the picture is encoded and written.
void ScriptedClient::SavePicture(const std::string& p_file) {
    FinishItemPictures();
    Screen::isHeld = false;
    Screen::Draw();
    Screen::isHeld = true;
    Files::Write(std::filesystem::path(outFolder) / p_file, Screen::TakePicture().EncodePng());
}

}  // namespace playthrough
