// How accurately and smoothly other players see a player move, over a slow connection that loses packets.
#include <gtest/gtest.h>

#include <optional>

#include "engine/maths/Random.h"
#include "engine/object/Clock.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/PlayerBaseController.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSManager.h"
#include "support/Bodies.h"

namespace game {

namespace {

constexpr float FRAME = 1 / 60.f;

// Records what a player's device would send.
class RecordedTransform : public SFSSyncPlayerTransform {
    EXPOSE(RecordedTransform, SFSSyncPlayerTransform)
public:
    struct Sent {
        double time;
        Table record;
    };
    std::vector<Sent> sent;

    void SyncData() override {
        extData = {};
        UpdateExtDataToSync();
        isDirty = false;
        lastSyncTime = Clock::time();
        sent.push_back({Clock::time(), extData});
    }
};
REGISTER(RecordedTransform)

PlayerBaseController& MakePlayer(bool p_isMe) {
    PlayerBaseController& player = *Templates::Instantiate<PlayerBaseController>("Player/Player");
    const auto user = std::make_shared<UserData>();
    user->username = "bob";
    user->isMe = p_isMe;
    player.SetUserData(user);
    const auto avatar = std::make_shared<AvatarData>();
    avatar->character = ItemManager::GetItem<CharacterVO>("CharacterHuman");
    player.LoadCharacter(avatar);
    return player;
}

// One part of a run.
struct Leg {
    float seconds;
    std::optional<float> heading;  // none: the player stands still
    bool jumps = false;
    float carried = 0;  // metres per second, as by a moving machine
};

// A run, as recorded on the player's own device.
struct Trip {
    std::vector<RecordedTransform::Sent> sent;
    std::vector<Vector3> places;  // the position in each frame

    float seconds() const { return static_cast<float>(places.size() - 1) * FRAME; }
    Vector3 PlaceAt(float p_time) const {
        const float frame = std::max(0.f, p_time / FRAME);
        const auto before = std::min(static_cast<std::size_t>(frame), places.size() - 2);
        return Lerp(places[before], places[before + 1], frame - static_cast<float>(before));
    }
};

Trip RecordTrip(const std::vector<Leg>& p_legs) {
    PlayerBaseController& player = MakePlayer(true);
    const auto sync = player.AddSyncTransform<RecordedTransform>("bob", true);
    sync->initSyncTime = -30 * 86'400;  // as if the player's game had been open for a month
    const double start = Clock::time();
    Trip trip;
    for (const auto& [seconds, heading, jumps, carried] : p_legs) {
        if (jumps) player.locomotion()->Jump();
        for (float time = 0; time < seconds; time += FRAME) {
            if (heading) {
                const Vector3 way = Quaternion::About(Vector3::UP, *heading) * Vector3::FORWARD * 100;
                player.locomotion()->SetMoveTo(player.object().position() + way, true);
                sync->SetTarget(player.locomotion()->target);
            } else {
                sync->SetNoTarget();
            }
            if (carried > 0) player.object().SetPosition(player.object().position() + Vector3{carried * FRAME, 0, 0});
            Frame::Run(FRAME);
            trip.places.push_back(player.object().position());
        }
    }
    trip.sent = sync->sent;
    for (auto& record : trip.sent) record.time -= start;
    player.object().DestroyNow();
    return trip;
}

// The quality of what another player sees: averages over all frames, and the worst of them.
struct View {
    float fromNow = 0;    // metres from the player's present position
    float fromThen = 0;   // metres from the player's position when it was sent
    float outOfStep = 0;  // the fraction of frames in which the legs stand while the body moves, or walk while it stands
    float unrest = 0;     // the change of speed per second; that of the player is 3.5 m/s
    float farthest = 0;   // the greatest distance from the player's position when it was sent
    float slid = 0;       // metres along the ground with standing legs
};

View Watch(const Trip& p_trip, float p_delay, float p_lost, float p_frame) {
    Random::Seed(1);
    PlayerBaseController& player = MakePlayer(false);
    player.locomotion()->SetRemoteCharacter(true);
    const auto sync = player.AddSyncTransform("bob", false);
    auto next = p_trip.sent.begin();
    View view;
    Vector3 place, step;
    float wait = 0;  // records arrive at irregular intervals
    int count = 0;
    for (float now = 0; now < p_trip.seconds(); now += p_frame) {
        for (; next != p_trip.sent.end() && next->time + p_delay + wait <= now; ++next, wait = Random::Float(0, 0.04f))
            if (next == p_trip.sent.begin() || !Random::Chance(p_lost)) sync->ReceivedSyncTable(nullptr, next->record);
        Frame::Run(p_frame);
        const Vector3 newPlace = player.object().position(), newStep = newPlace - place;
        if (now > 0.9f) {
            view.fromNow += Distance(newPlace, p_trip.PlaceAt(now));
            view.fromThen += Distance(newPlace, p_trip.PlaceAt(now - p_delay));
            view.farthest = std::max(view.farthest, Distance(newPlace, p_trip.PlaceAt(now - p_delay)));
            view.unrest += (newStep - step).flat().length() / (p_frame * p_frame);
            const float speed = newStep.flat().length() / p_frame;
            const bool isWalking = player.character->modelController->animator->GetFloat("inputPower") > 0;
            view.outOfStep += (speed > 3 && !isWalking) || (speed < 0.1f && isWalking) ? 1 : 0;
            if (!isWalking) view.slid += newStep.flat().length();
            ++count;
        }
        place = newPlace;
        step = newStep;
    }
    player.object().DestroyNow();
    for (float* sum : {&view.fromNow, &view.fromThen, &view.unrest, &view.outOfStep}) *sum /= static_cast<float>(count);
    return view;
}

// Expects small errors. p_roughness raises the limit for changes of speed, where the player's own motion is jerky. p_carried: metres in all.
void ExpectCloseAndSmooth(const std::vector<Leg>& p_legs, float p_roughness = 1, float p_carried = 0) {
    ItemManager::Initialise();
    PlayerManager::Initialise();
    SFSManager::Initialise();
    const Trip trip = RecordTrip(p_legs);
    for (const float delay : {0.1f, 0.4f})
        for (const float rate : {30.f, 60.f, 144.f}) {
            const View view = Watch(trip, delay, 0.05f, 1 / rate);
            EXPECT_LT(view.farthest, 1.2) << delay << " s late at " << rate;
            EXPECT_LT(view.fromThen, 0.25) << delay << " s late at " << rate;
            EXPECT_LT(view.fromNow, 0.25 + delay * 3.5) << delay << " s late at " << rate;
            EXPECT_LT(view.outOfStep, 0.05 * p_roughness) << delay << " s late at " << rate;
            EXPECT_LT(view.slid, p_carried + 1.6) << delay << " s late at " << rate;
            EXPECT_LT(view.unrest, 15 * p_roughness) << delay << " s late at " << rate;
        }
}

TEST(RemotePlayersTest, StayCloseAndMoveSmoothly) {
    MakeFloor();
    ExpectCloseAndSmooth(
        {{1, {}}, {3, 90}, {1.5f, 0, true}, {1.5f, 180, true}, {1, 135}, {1, 45}, {1.5f, {}, true}, {0.3f, 270}, {1, {}}, {3, 270}, {2, {}}});
}

TEST(RemotePlayersTest, FollowUpStepsAndDownFromThem) {
    MakeFloor();
    for (const float step : {1.f, 2.f, 3.f, 4.f}) MakeBox("Step", {2 + step * 2, step * 0.25f, 0}, {2, step * 0.5f, 4});
    ExpectCloseAndSmooth({{1, {}}, {5, 90}, {1, {}}}, 2);
}

TEST(RemotePlayersTest, FollowWhileTheyAreCarried) {
    MakeFloor();
    ExpectCloseAndSmooth({{1, {}}, {4, {}, false, 2}, {1, {}}}, 1, 4 * 2);
}

TEST(RemotePlayersTest, AppearWhereTheyArePut) {
    MakeFloor();
    ItemManager::Initialise();
    PlayerManager::Initialise();
    SFSManager::Initialise();
    PlayerBaseController& player = MakePlayer(false);
    player.locomotion()->SetRemoteCharacter(true);
    const auto sync = player.AddSyncTransform("bob", false);
    int flashes = 0;
    player.locomotion()->EventTeleport.Add({&player, [&](auto&) { ++flashes; }});
    const auto receive = [&](std::initializer_list<const char*> p_records) {
        for (const char* record : p_records) {
            sync->ReceivedSyncText(nullptr, record);
            for (int i = 0; i < 3; ++i) Frame::Run(FRAME);
        }
    };
    receive({"i:1|p:0,0,0|", "i:3|p:3.6,0,0|"});  // as after a ride, with no records on the way
    EXPECT_NEAR(player.object().position().x, 3.6f, 0.05f);
    receive({"i:3.1|p:4,0,0|t:9,0,0|", "i:4.1|p:10,0,0|t:15,0,0|"});  // a run, on a line that has stalled for a second
    EXPECT_EQ(flashes, 1);
}

TEST(RemotePlayersTest, FollowUnderLowCeilings) {
    MakeFloor();
    MakeBox("Ceiling", {8, 1.5f, 0}, {6, 0.4f, 4});
    ExpectCloseAndSmooth({{1, {}}, {2, 90}, {2, {}}, {3, 90}, {1, {}}});
}

TEST(RemotePlayersTest, FollowIntoWater) {
    MakeBox("Edge", {0, -3, 0}, {6, 6, 6});
    MakeBox("Bed", {0, -6.5f, 0}, {60, 1, 60});
    Templates::Parse("Pool", R"({ "use": "World/Water", "at": [0, -0.4, 0], "center": [0, -3, 0], "size": [60, 6, 60] })").Instantiate();
    ExpectCloseAndSmooth({{1, {}}, {5, 90}, {2, {}}, {2, 0}, {1, {}}});
}

}  // namespace

}  // namespace game
