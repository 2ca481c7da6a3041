// The cost of a frame of each minigame at its busiest, without drawing. The budget is 11 ms, a third of a frame at 30 Hz.
#include <benchmark/benchmark.h>

#include <cmath>
#include <stdexcept>

#include "engine/Frame.h"
#include "engine/maths/Random.h"
#include "engine/physics2d/Collider2D.h"
#include "game/core/GameConfig.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/arcade/dizavurod/ZODGameController.h"
#include "game/minigames/arcade/hoverrunner/RiderIvuduGameController.h"
#include "game/minigames/arcade/invaders/RiduVuzevodiGamePlayManager.h"
#include "game/minigames/arcade/spacefighter/SpaceFighterGameController.h"
#include "game/minigames/arcade/spacehunter/RurarAvovurGameController.h"
#include "game/minigames/arcade/splineshooter/QuorvexGameController.h"
#include "game/minigames/arcade/templerunner/ZidaraZavidoGameController.h"
#include "game/minigames/battle/arena/BattleArenaGameController.h"
#include "game/minigames/battle/hunts/HuntGameController.h"
#include "game/minigames/blockout/BlockOutGameController.h"
#include "game/minigames/clawmachine/ClawMachineGameController.h"
#include "game/minigames/courserace/dronerace/DroneRaceGameController.h"
#include "game/minigames/courserace/skydive/SkyDiveGameController.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/minigames/goalmatch/airhockey/HockeyGameController.h"
#include "game/minigames/goalmatch/soccer/HUDPanel.h"
#include "game/minigames/goalmatch/soccer/SoccerGameController.h"
#include "game/minigames/goalmatch/waterslide/WaterParkGameController.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"
#include "game/minigames/rhythm/band/BandGameController.h"
#include "game/minigames/rhythm/dj/DJGameController.h"
#include "game/minigames/samples/multiplayer/SampleMultiplayerGameController.h"
#include "game/minigames/samples/singleplayer/SampleSingleplayerGameController.h"

namespace game {

namespace {

constexpr float FRAME_SECONDS = 1.0f / 30;

// Starts a game in a room full of simulated players, without a server.
template <class Controller> Controller& StartFullMatch(const char* p_gameId, const Callback<void(Controller&)>& p_prepare = nullptr) {
    GameConfig::Initialise();
    PlayerManager::InitQuickTestPlayer();
    const Shared<MinigameVO> record = GameGateway::GetGame(p_gameId);
    GameGatewayHandler& gateway = *record->LoadGameTemplate()->Instantiate().Get<GameGatewayHandler>();
    gateway.Init(record);
    gateway.allPlayerSlots = {PlayerManager::playerData()};
    while (std::ssize(gateway.allPlayerSlots) < record->maxPlayer) {
        gateway.allPlayerSlots.push_back(PlayerManager::GenerateRandomBotUser());
        gateway.allPlayerSlots.back()->sfsUser = std::make_shared<ServerUser>();
    }
    for (int id = 0; const Shared<UserData>& user : gateway.allPlayerSlots) user->playId = ++id;
    p_prepare(*gateway.gameController.As<Controller>());
    gateway.gameController->SetUpMatch();
    gateway.gameController->StartMatch();
    for (int frame = 0; frame < 210; ++frame) Frame::Run(FRAME_SECONDS);  // the longest countdown
    return *gateway.gameController.As<Controller>();
}

// Measures frames. Before each one, p_play simulates the players' input.
template <class Play> void MeasureFrames(benchmark::State& p_state, const Play& p_play) {
    int frame = 0;
    for (auto _ : p_state) {
        p_play(frame++);
        Frame::Run(FRAME_SECONDS);
    }
    GameGateway::gameHandler->CallDestroy();
    Frame::Run(0);
}

// Six players run about, and between them throw thirty balloons a second.
void MinigameSplashTag(benchmark::State& p_state) {
    auto& game = StartFullMatch<sample_multiplayer::SampleMultiplayerGameController>("SampleSquadGame");
    auto players = game.remotePlayers;
    players.push_back(game.mainPlayer);
    MeasureFrames(p_state, [&](int p_frame) {
        const auto& player = players[static_cast<std::size_t>(p_frame) % players.size()];
        player->WalkTo({Random::Float(-7, 7), 0, Random::Float(-4, 7)});
        player->health = 100;
        game.syncGameAction->SendShoot(player->userData->username);
    });
}
BENCHMARK(MinigameSplashTag)->Unit(benchmark::kMillisecond);

void MinigameBalloonPop(benchmark::State& p_state) {
    StartFullMatch<sample_singleplayer::SampleSingleplayerGameController>("SampleSingleplayerGame");
    MeasureFrames(p_state, [](int) {});
}
BENCHMARK(MinigameBalloonPop)->Unit(benchmark::kMillisecond);

// The claw sweeps to and fro through the prizes.
void MinigameClawCrane(benchmark::State& p_state) {
    auto& crane = *StartFullMatch<claw_machine::ClawMachineGameController>("ClawMachineGame").clawMovement;
    crane.Init();
    crane.clawHolder->SetPosition({0.3f, crane.LimitY, 0});
    MeasureFrames(p_state, [&](int p_frame) { crane.Steer(static_cast<float>(p_frame * 6 % 360 - 180)); });
}
BENCHMARK(MinigameClawCrane)->Unit(benchmark::kMillisecond);

// Ten players in the arena, all of whom fire without a pause.
void MinigameBattleArena(benchmark::State& p_state) {
    auto& arena = StartFullMatch<battle::BattleArenaGameController>("BattleArenaGame", [](battle::BattleArenaGameController& p_arena) {
        p_arena.currentGameMode = p_arena.gameModeList.front();
        p_arena.SetModeStage(nullptr);
    });
    MeasureFrames(p_state, [&](int) {
        for (const auto& player : arena.allPlayers()) {
            player->currentHealth = player->maxHealth;
            if (const auto shooter = player.As<battle::BattlePlayerController>(); shooter->weapon) shooter->weapon->CheckAndShoot();
        }
    });
}
BENCHMARK(MinigameBattleArena)->Unit(benchmark::kMillisecond);

// Four players empty their magazines among the spiders of the desert.
void MinigameEggHunt(benchmark::State& p_state) {
    auto& hunt = StartFullMatch<battle::DesertBattleGameController>("DesertBattleGame");
    if (hunt.level->enemyHandler->enemies.empty()) throw std::runtime_error("there are no spiders");
    MeasureFrames(p_state, [&](int) {
        for (const auto& player : hunt.allPlayers())
            if (const auto weapon = player.As<battle::HuntPlayerController>()->weapon) weapon->CheckAndShoot();
    });
}
BENCHMARK(MinigameEggHunt)->Unit(benchmark::kMillisecond);

// Ten players shoot, slide and cast their skills before the whole crowd.
void MinigameSoccer(benchmark::State& p_state) {
    auto& match = StartFullMatch<goalmatch::SoccerGameController>("SoccerGame");
    MeasureFrames(p_state, [&](int p_frame) {
        const auto players = match.allPlayers();
        const auto& player = players[static_cast<std::size_t>(p_frame) % players.size()];
        if (p_frame % 3 == 0) player->Tackle();
        else player->CastSkill(1 + p_frame % 5);
        match.ballscript->rb->velocity = player->object().forward() * 15;
    });
}
BENCHMARK(MinigameSoccer)->Unit(benchmark::kMillisecond);

void MinigameAirHockey(benchmark::State& p_state) {
    auto& match = StartFullMatch<goalmatch::HockeyGameController>("AirHockeyGame");
    MeasureFrames(p_state, [&](int p_frame) {
        for (const auto& player : match.allPlayers()) player->ActivatePower(static_cast<goalmatch::POWERUPS>(1 + p_frame % 3));
        match.puckScript->rb->velocity = {p_frame % 2 ? 3.f : -3.f, 0, 1};
    });
}
BENCHMARK(MinigameAirHockey)->Unit(benchmark::kMillisecond);

// Ten racers on the slide, the nine others as their clients would have them move.
void MinigameWaterSlide(benchmark::State& p_state) {
    auto& race = StartFullMatch<waterslide::WaterParkGameController>("WaterParkGame");
    if (!race.isRacing()) throw std::runtime_error("the race has not begun");
    const Spline& track = *race.levelGenerator->spline;
    MeasureFrames(p_state, [&](int p_frame) {
        double percent = p_frame % 1000 / 1000.0;
        for (const auto& racer : race.remotePlayers) {
            const Spline::Place place = track.At(percent += 0.003);
            racer->object().SetPlace(place.position - place.rotation * Vector3{0, 4, 0}, place.rotation);
        }
    });
}
BENCHMARK(MinigameWaterSlide)->Unit(benchmark::kMillisecond);

// Eight drones side by side, and each frame somebody fires a rocket.
void MinigameDroneRace(benchmark::State& p_state) {
    using dronerace::PowerUp_Name;
    auto& race = StartFullMatch<dronerace::DroneRaceGameController>("DroneRaceGame");
    if (!race.mainPlayer->drone_locomotion()->isAllowMove) throw std::runtime_error("the race has not begun");
    const dronerace::WaypointCircuit& circuit = *race.currentTrackController->waypointCircuit;
    MeasureFrames(p_state, [&](int p_frame) {
        race.mainPlayer->drone_locomotion()->inputY = 1;
        float distance = static_cast<float>(p_frame);
        for (const auto& racer : race.remotePlayers) {
            const auto place = circuit.GetRoutePoint(distance += 9);
            racer->object().SetPlace(place.position + Vector3::UP * 2.2f, Quaternion::Looking(place.direction));
        }
        const auto& user = race.remotePlayers[static_cast<std::size_t>(p_frame) % race.remotePlayers.size()];
        user->powerUpController->TryUsePowerUp(p_frame % 2 ? PowerUp_Name::ROCKET : PowerUp_Name::ELECTRIC_NET);
    });
}
BENCHMARK(MinigameDroneRace)->Unit(benchmark::kMillisecond);

// Four players on the stage, in the middle of a song. Each frame somebody's instrument falls silent or is heard again.
void MinigameBand(benchmark::State& p_state) {
    auto& band = StartFullMatch<rhythm::BandGameController>("BandGame");
    for (int frame = 0; frame < 300; ++frame) Frame::Run(FRAME_SECONDS);  // the first notes
    if (band.mainPlayer->playerStats.total_miss == 0) throw std::runtime_error("there are no notes");
    const auto players = band.allPlayers();
    MeasureFrames(p_state, [&](int p_frame) {
        const int instrument = p_frame % 4;
        band.syncGameAction->SendNoteHit(players[static_cast<std::size_t>(instrument)]->user()->username, instrument);
    });
}
BENCHMARK(MinigameBand)->Unit(benchmark::kMillisecond)->Iterations(2400);  // as long as the song lasts

// Eight divers in the thick of the course, the seven others as their clients would have them fall. Each frame somebody catches something.
void MinigameSkyDive(benchmark::State& p_state) {
    auto& jump = StartFullMatch<skydive::SkyDiveGameController>("OrbitalJumpGame");
    jump.currentCourse->SpawnFullLevelCourse();
    while (jump.mainPlayer->playerState != Player_State::FREE_FALLING) Frame::Run(FRAME_SECONDS);
    for (int frame = 0; frame < 300; ++frame) Frame::Run(FRAME_SECONDS);
    if (jump.mainPlayer->totalScore == 0) throw std::runtime_error("there are no rings");
    MeasureFrames(p_state, [&](int p_frame) {
        constexpr float TOP = 1400, DEPTH = 1000, SPEED = 1;
        const float height = TOP - std::fmod(static_cast<float>(p_frame) * SPEED, DEPTH);
        for (float aside = -14; const auto& diver : jump.allPlayers()) diver->object().SetPosition({aside += 3, height, 6});
        jump.allPlayers()[static_cast<std::size_t>(p_frame) % 8]->Activate_PowerUp(static_cast<skydive::PowerUp_Name>(1 + p_frame % 3));
    });
}
BENCHMARK(MinigameSkyDive)->Unit(benchmark::kMillisecond);

void MinigameDJ(benchmark::State& p_state) {
    StartFullMatch<rhythm::DJGameController>("DJGame");
    for (int frame = 0; frame < 300; ++frame) Frame::Run(FRAME_SECONDS);
    MeasureFrames(p_state, [](int) {});
}
BENCHMARK(MinigameDJ)->Unit(benchmark::kMillisecond)->Iterations(2400);

// Three minutes into a round in which nobody has shot anything down.
void MinigameSpaceFighter(benchmark::State& p_state) {
    auto& fighter = StartFullMatch<arcade::spacefighter::SpaceFighterGameController>("SpaceFighterGame");
    fighter.viewControl->OnUIClickReplayGame();
    fighter.player->OnGameOver = nullptr;
    fighter.player->playerHealth = fighter.player->currentHealth = 1e9f;
    fighter.player->bulletPrefab->Get<Collider2D>()->enabled = false;
    for (int frame = 0; frame < 180 * 30; ++frame) Frame::Run(FRAME_SECONDS);
    MeasureFrames(p_state, [](int) {});
}
BENCHMARK(MinigameSpaceFighter)->Unit(benchmark::kMillisecond);

// A whole formation marches and fires, with ten shots in the air.
void MinigameInvaders(benchmark::State& p_state) {
    auto& invaders = StartFullMatch<arcade::invaders::RiduVuzevodiGameController>("RiduVuzevodiGame");
    const auto play = invaders.object().GetInChildren<arcade::invaders::RiduVuzevodiGamePlayManager>();
    invaders.viewControl->OnUIClickStartGame();
    play->Player->object().SetPosition({0, -20, 0});  // where nothing hits it
    play->EnemyFireChance = 100;
    play->EnemyFireDelay = 0;
    MeasureFrames(p_state, [&](int) {
        for (const auto& enemy : play->enemiesList) enemy->object().SetLocalPosition({enemy->object().localPosition().x, 4, 0});
    });
}
BENCHMARK(MinigameInvaders)->Unit(benchmark::kMillisecond);

// Half of a formation is on its way, and all enemies fire as fast as they can.
void MinigameSplineShooter(benchmark::State& p_state) {
    auto& shooter = StartFullMatch<arcade::splineshooter::QuorvexGameController>("QuorVexGame");
    const auto& play = shooter.gamePlayLogic;
    shooter.viewControl->EventStartGame();
    play->GodMode = true;
    for (int frame = 0; frame < 15 * 30; ++frame) Frame::Run(FRAME_SECONDS);
    for (const auto& enemy : play->EnemiesContainerLogic->object().GetAllInChildren<arcade::splineshooter::EnemyLogicController>())
        enemy->FireDelay = 0;
    if (!play->IsWaveActive()) throw std::runtime_error("no enemies have come");
    MeasureFrames(p_state, [](int) {});
}
BENCHMARK(MinigameSplineShooter)->Unit(benchmark::kMillisecond);

// The ship races through everything with its laser on and the magnet pulling.
void MinigameHoverRunner(benchmark::State& p_state) {
    auto& runner = StartFullMatch<arcade::hoverrunner::RiderIvuduGameController>("RiderIvuduGame");
    auto& ship = *runner.levelManager->playerController;
    runner.viewControl->OnUIClickStartGame();
    ship.laserModeTime = ship.magnetModeTime = 1e6f;
    MeasureFrames(p_state, [&](int) {
        if (!ship.isMoveOk) runner.viewControl->OnUIClickReplayGame();  // after a crash
        if (ship.inLaserMode()) return;
        ship.ActivateLaserMode();
        ship.ActivateMagnetMode();
    });
}
BENCHMARK(MinigameHoverRunner)->Unit(benchmark::kMillisecond);

// Forty enemies stand about the robot, which fires in all directions. For each new one another falls apart.
void MinigameRobotRush(benchmark::State& p_state) {
    constexpr std::size_t CROWD = 40;
    auto& game = StartFullMatch<arcade::ArcadeGameController>("RobotStormGame");
    auto& field = *game.object().GetInChildren<arcade::dizavurod::ZODGameController>();
    field.rounds = {{.enemyCount = 1'000'000, .enemySpeed = 0, .spawnDelay = 0.1f}};
    field.enemyCount = 1'000'000;
    field.playerObject->fireRate = 0;
    const auto enemies = [&] { return field.object().GetAllInChildren<arcade::dizavurod::ZODEnemy>(); };
    while (enemies().size() < CROWD) Frame::Run(FRAME_SECONDS);
    MeasureFrames(p_state, [&](int p_frame) {
        const float angle = static_cast<float>(p_frame);
        field.playerObject->SetTarget({std::sin(angle), 0, std::cos(angle)});
        field.playerObject->ShootWhenTurned();
        if (enemies().size() > CROWD) enemies().front()->Die();
    });
}
BENCHMARK(MinigameRobotRush)->Unit(benchmark::kMillisecond);

// The last kind of wave, with eight enemies around the ship, all guns firing and hundreds of coins on the way.
void MinigameSpaceHunter(benchmark::State& p_state) {
    auto& run = *StartFullMatch<arcade::spacehunter::RurarAvovurGameController>("SpaceHunterGame").gameController;
    run.testingLevel = 16;
    run.player->tripleBulletsModeTime = run.player->magnetModeTime = 1e6f;
    run.PlayGame();
    run.player->EnableMultipleBulletsMode(3);
    for (int coin = 0; coin < 300; ++coin) run.pools->Spawn(run.items.front()->object(), {Random::Float(-140, 140), 0, Random::Float(60, 140)});
    MeasureFrames(p_state, [&](int) {
        run.player->PlayerLiving();
        run.player->FireBullets();
    });
}
BENCHMARK(MinigameSpaceHunter)->Unit(benchmark::kMillisecond);

// The path is laid at six times the runner's speed, with everything that can be on it.
void MinigameTempleRunner(benchmark::State& p_state) {
    auto& runner = StartFullMatch<arcade::templerunner::ZidaraZavidoGameController>("PlanetEscapeGame");
    auto& path = *runner.gameManager->path;
    path.trapFrequency = path.obstacleFrequency = path.coinFrequency = 0.4f;
    runner.gameManager->scoreManager->AddScore(60);
    MeasureFrames(p_state, [&](int p_frame) { path.TakeUpBehind({0, 0, static_cast<float>(p_frame)}); });
}
BENCHMARK(MinigameTempleRunner)->Unit(benchmark::kMillisecond);

// Seven boards with twelve rows each beside the player's own. In every frame one of them clears its lowest row and gets a new one on top.
void MinigameBlockOut(benchmark::State& p_state) {
    auto& match = StartFullMatch<blockout::BlockOutGameController>("BlockOutGame");
    const auto put = [](blockout::BlockOutPlayerController& p_board, int p_column, int p_row, const char* p_rows) {
        p_board.SpawnBlock(0, 0);
        p_board.SetBlockToBoard(4 + p_column, p_row + 3, p_rows);
    };
    for (const auto& board : match.remotePlayers) {
        board->SetGoalLines(1e9f);
        for (const int row : {1, 5, 9})
            for (const int column : {0, 4}) put(*board, column, row, "1111,1111,1111,1111");
    }
    const auto playOn = [&](int p_frame) {
        auto& board = *match.remotePlayers[static_cast<std::size_t>(p_frame) % match.remotePlayers.size()];
        put(board, 8, 1, "0000,0000,0000,1100");
        for (const int column : {0, 4}) put(board, column, 12, "0000,0000,0000,1111");
    };
    playOn(0);
    if (match.remotePlayers.size() != 7 || match.remotePlayers[0]->spawnedCubes.size() != 96) throw std::runtime_error("the boards are not full");
    MeasureFrames(p_state, playOn);
}
BENCHMARK(MinigameBlockOut)->Unit(benchmark::kMillisecond);

// A kitchen in which 120 pieces of salmon lie about. A cook takes one after the other in hand and drops it again.
void MinigameSushi(benchmark::State& p_state) {
    auto& kitchen = *StartFullMatch<restaurant::RestaurantGameController>("SushiGame").receipeController;
    const std::string cook = kitchen.gameController->userName();
    kitchen.MaxLooseItems = 120;
    for (int i = 0; i < 120; ++i) {
        restaurant::ItemActionDAO piece;
        piece.user = cook;
        piece.fname = "Salmon";
        piece.id = kitchen.GenId("Salmon");
        piece.xpos = -6 + 0.1f * static_cast<float>(i);
        piece.ypos = 1.3f;
        piece.zpos = 4;
        kitchen.SpawnItem(piece);
        kitchen.OffDrag();
    }
    if (kitchen.trackingObjects.size() != 120) throw std::runtime_error("the food is missing");
    MeasureFrames(p_state, [&](int p_frame) {
        kitchen.OffDrag();
        kitchen.StartDragObject(*kitchen.trackingObjects[static_cast<std::size_t>(p_frame) % 120]);
    });
}
BENCHMARK(MinigameSushi)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace game
