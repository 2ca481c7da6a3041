// Pets: hatching eggs, and naming, feeding, training and dressing pets.

#include "server/Pets.h"
#include "engine/maths/Random.h"
#include "game/pets/PetStats.h"
#include "server/Command.h"
#include "server/Goods.h"
#include "server/Minigames.h"
#include "server/Rewards.h"
#include "server/Validation.h"

namespace server {

// ---- Eggs

// Returns the start of the run of the timed egg hunt in seconds since 1970, or 0 if there is none. A run that ends during a game counts until that
// game is over.
static double FindEggHuntRun(const Call& p_call) {
    const auto played = std::chrono::duration_cast<std::chrono::milliseconds>(Time::now() - p_call.player.minigame->start);
    for (const std::int64_t time : {Now(), Now() - played.count()})
        for (const EventRun& run : p_call.zone.events.ListRuns(p_call.storage, time))
            if (run.id == "EventEggHunt" && run.start <= time) return static_cast<double>(run.start) / 1000;
    return 0;
}

// Gives a player an egg that they have found in a game. The finder and the host report it while they play. Each player gets one egg in each game, and
// another one in every run of the timed egg hunt.
static void CollectEgg(Call& p_call) {
    static const std::map<std::string, const char*> EGGS{
        {"IntroBattleGame", "Egg_Speckled"}, {"EggHuntGame", "Egg_Painted"}, {"DesertBattleGame", "Egg_Ember"}, {"ArcticBattleGame", "Egg_Star"}};
    const auto& owner = p_call.params.Get<std::string>(Key::OWNER);
    const auto egg = EGGS.find(p_call.params.Get<std::string>(Key::EVENT));
    const Room& room = p_call.InRoom();
    const auto& session = p_call.player.minigame;
    Player* finder = p_call.zone.FindPlayer(owner);
    // A host who was offline reports it late, when the finder may have gone home, or closed the game.
    const bool wasThere = (finder && room.Has(*finder)) || room.left.contains(owner);
    const bool mayReport = finder == &p_call.player || room.IsHost(p_call.player);
    if (egg == EGGS.end() || !wasThere || !mayReport) throw Refusal(SFSErrorCode::NO_PERMISSION);
    if (!session || !session->isStarted || session->game->id != egg->first) throw Refusal(SFSErrorCode::GAME_INVALID);
    Profile profile(p_call.storage, owner);
    const std::string counter = "Event|" + egg->first, lastRun = "EventRun|EggHuntGame";
    const double run = egg->first == "EggHuntGame" ? FindEggHuntRun(p_call) : 0, last = profile.GetCounter(lastRun);
    const bool isNewRun = run > last || (run > 0 && last * 1000 > static_cast<double>(Now()));  // the clock may have been ahead at the last run
    if (profile.GetCounter(counter) > 0 && !isNewRun) throw Refusal(SFSErrorCode::EGG_COLLECTED);
    if (run > 0) profile.SetCounter(lastRun, run);
    try {
        GiveRewards(p_call, profile, {Reward::Item(egg->second), Reward::Counter(counter)});
    } catch (const Refusal& refusal) {  // the refusal is for the finder, also if the host has sent the request
        if (finder) finder->Answer(SFSCommand::PET_COLLECT_EGG, {{Key::ERROR, refusal.what()}});
    }
}
COMMAND(SFSCommand::PET_COLLECT_EGG, CollectEgg, .longest = 1 << 10)

// Chooses a random pet. The first entry also gets the probability that remains if the chances add up to less than 1.
static std::string DrawPet(const std::vector<Table>& p_spawns) {
    double left = Random::Part();
    const Table* drawn = &p_spawns.at(0);
    for (const Table& spawn : p_spawns)
        if (left -= spawn.Get<double>("chance"); left < 0) {
            drawn = &spawn;
            break;
        }
    return Text("Pet_", drawn->Get<std::string>("rarity"), "_", drawn->Get<std::string>("petType"));
}

static Table OpenEgg(Call& p_call) {
    constexpr std::int64_t CLOCK_TOLERANCE = 5000;
    const auto& eggId = p_call.params.Get<std::string>(Key::UNIQUE_ID);
    Profile profile(p_call.storage, p_call.player.name);
    const UniqueItem egg = profile.GetUniqueItem(eggId);
    const auto spawns = GetPetRecord("EggVO", egg.itemId).Get<std::vector<Table>>("spawns");
    if (!IsHatched(egg, CLOCK_TOLERANCE)) throw Refusal(SFSErrorCode::TIME_NOT_REACH);

    const std::string petId = DrawPet(spawns);
    profile.RemoveUniqueItem(eggId);
    const Table pet = AddNewPet(profile, petId).ToTable();
    GiveRewards(p_call, profile, {Reward::Counter("Collect|" + petId)});
    return {{Key::UNIQUE_ID, eggId}, {Key::ITEM, pet}};
}
COMMAND(SFSCommand::PET_OPEN_EGG, OpenEgg, .longest = 1 << 10)

// ---- Care. The responses contain the pet's state.

static Table FeedPet(Call& p_call) {
    const auto &petId = p_call.params.Get<std::string>(Key::UNIQUE_ID), &foodId = p_call.params.Get<std::string>(Key::ITEM_ID);
    Profile profile(p_call.storage, p_call.player.name);
    Pet pet(profile, petId);
    const Table& food = GetPetRecord("PetFoodVO", foodId);
    if (food.Get("pet", std::string("ANIMAL")) != pet.type()) throw Refusal(SFSErrorCode::ITEM_INVALID);
    profile.TakeItem(foodId);
    pet.Add(food.Get("energy", 0.0), food.Get("affection", 0.0), food.Get("satisfaction", 0.0), food.Get("xp", 0.0));
    profile.Write();
    return {{Key::UNIQUE_ID, petId}, {Key::ITEM_ID, foodId}, {Key::DATA, pet.ToState()}};
}
COMMAND(SFSCommand::PET_FEEDING, FeedPet, .longest = 1 << 10)

static Table DoAction(Call& p_call) {
    constexpr double DRIFT = 0.5;  // the greatest difference to the energy that the client has calculated
    const auto &petId = p_call.params.Get<std::string>(Key::UNIQUE_ID), &actionId = p_call.params.Get<std::string>(Key::ITEM_ID);
    Profile profile(p_call.storage, p_call.player.name);
    Pet pet(profile, petId);
    const Table& action = GetPetRecord("PetActionVO", actionId);
    const double cost = action.Get("energyCost", 0.0);
    if (action.Get("petType", std::string("ANIMAL")) != pet.type() || pet.energy() + cost < -DRIFT) throw Refusal(SFSErrorCode::PET_ACTION_INVALID);
    pet.Add(cost, action.Get("affectionGained", 0.0), action.Get("satisfaction", 0.0), action.Get("expGained", 0.0));
    Table state = pet.ToState();
    state[Key::TRAINING_PROGRESS] = pet.Train(actionId, action.Get("trainingIncrease", 0.0));
    profile.Write();
    return {{Key::UNIQUE_ID, petId}, {Key::ITEM_ID, actionId}, {Key::DATA, state}};
}
COMMAND(SFSCommand::PET_DO_ACTION, DoAction, .longest = 1 << 10)

static Table ChangePetName(Call& p_call) {
    const auto& petId = p_call.params.Get<std::string>(Key::UNIQUE_ID);
    const std::string name = ValidateName(p_call, p_call.params.Get<std::string>(Key::NAME));
    Profile profile(p_call.storage, p_call.player.name);
    Pet(profile, petId).data()[Key::NAME] = name;
    profile.Write();
    return {{Key::UNIQUE_ID, petId}, {Key::NAME, name}};
}
COMMAND(SFSCommand::PET_CHANGE_NAME, ChangePetName, .longest = 1 << 10)

static void UpdatePet(Call& p_call) {
    const auto worn = p_call.params.Get(Key::ITEM_ID, std::vector<std::string>());
    Profile profile(p_call.storage, p_call.player.name);
    Pet pet(profile, p_call.params.Get<std::string>(Key::UNIQUE_ID));
    if (worn.size() > game::PetStats::MAX_WORN) throw Refusal(SFSErrorCode::ITEM_INVALID);
    for (const std::string& item : worn) {
        const bool isFitting = GetPetRecord("PetItemVO", item).Get("pet", std::string("ANIMAL")) == pet.type();
        if (!isFitting || profile.CountItem(item) < 1) throw Refusal(SFSErrorCode::ITEM_INVALID);
    }
    pet.data()[Key::ITEM_ID] = Value::List(worn.begin(), worn.end());
    profile.Write();
}
COMMAND(SFSCommand::PLAYER_UPDATE_PET, UpdatePet, .longest = 4 << 10)

}  // namespace server
