#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/avatar/AvatarCustomData.h"
#include "game/net/SFSVariable.h"
#include "game/net/sync/BaseDAO.h"
#include "game/pets/PetItems.h"
#include "game/ui/BasePageItem.h"

namespace game {

struct BasePetData : Record {
    std::string id;  // of the PetVO
};

// An action that a pet can learn, and its progress in training.
struct PetActionData : PageData {
    PetActionData() = default;
    PetActionData(const std::string& p_id, const std::string& p_slot, bool p_isCompleted, float p_progress);

    Shared<PetActionVO> actionVO;
    std::string id;         // of the PetActionVO
    std::string action_id;  // the action's index in the pet's list, which requests and broadcasts use
    bool isLock = false;
    bool isCompletedTraining = false;  // the pet can carry the action out
    float trainingProgress = 0;
    int currentStage = 0;  // from 1 to 5; 0 before the first training
    Callback<void()> onUpdateProgress;

    void UpdateProgress(float p_progress);
    void SetProgress(float p_progress);  // without raising events
    Table ToSFSObject() const { return {{Key::ITEM_ID, id}, {Key::TRAINING_PROGRESS, trainingProgress}}; }
    void Load(const Table& p_table);
};

// A skin and colors that differ from those of the pet's kind.
struct PetCustomData : Record {
    Shared<PetSkinVO> skin;
    std::vector<AvatarCustomPartColor> partsColor;

    Table ToSFSObject() const;
    void Load(const Table& p_table);
};

// A pet of the local player, whose state the server keeps, or a pet of another player, as its owner has sent it.
class PetData : public BasePetData {
public:
    using Removed = std::vector<Shared<PetItemVO>>;

    PetData() = default;
    PetData(const Shared<PetVO>& p_pet, const std::string& p_playerPetId, const std::string& p_owner, const std::string& p_name, int p_skinIndex,
            bool p_isIncubating);

    Signal<float> OnUpdateAffection, OnUpdateEnergy;  // with the current value as a part of the maximum

    Shared<PetVO> Pet;
    std::vector<Shared<PetItemVO>> items;  // worn, in the order in which they were put on
    std::string player_pet_id;             // a decimal number; unique among the owner's pets and eggs
    std::string Owner;                     // the login name
    std::string petUserName;               // Owner, "_" and player_pet_id: unique in the realm
    std::string name;
    float xp = 0, Energy = 0, Affection = 0, Satisfaction = 0;
    bool IsEnergyDepleted = false;  // from less than PetStats::EMPTY energy until it has PetStats::RECOVERED
    bool isIncubating = false;      // still coming out of its egg
    int SkinIndex = 0;              // index in Pet->skin
    PetEmote petEmote = PetEmote::Neutral;
    Shared<PetCustomData> customization;
    std::vector<Shared<PetActionData>> petActions;
    bool isMe = false;        // the local player's own
    double lastchecked = 0;   // real time of the last step of ComputeStats
    bool isModified = false;  // the worn items have changed since they were last sent to the server

    bool isUnnamed() const { return name.empty() || name == "..."; }
    bool isHungry() const { return Satisfaction <= Pet->hungerValue; }
    bool isExhausted() const;  // like IsEnergyDepleted, but also right for those who hear that the energy has changed
    void UpdateEnergy(float p_value);
    void UpdateAffection(float p_value);

    bool HasPetAction(const std::string& p_actionId) const;
    Shared<PetActionData> GetPetAction(const std::string& p_name) const;  // by the name of the action: "Fetch"
    Shared<PetActionData> GetPetActionBySlot(const std::string& p_slot) const;

    // Puts the item on, and takes off what occupies the same parts. Returns false when the pet wears it already. TryOnItem does not mark the record
    // as modified.
    bool AddItem(const Shared<PetItemVO>& p_item, Removed& p_removed);
    bool TryOnItem(const Shared<AccessoriesVO>& p_item, Removed& p_removed);
    bool RemoveItem(const Shared<PetItemVO>& p_item);
    bool HasItem(const Shared<AccessoriesVO>& p_item) const;
    Shared<PetItemVO> GetItemHasPart(ModelPartType p_part) const;
    Shared<PetItemVO> RemovePart(ModelPartType p_part);  // returns the item that was there

    // ---- Remote data: the user variable "pet", which is null while no pet is out.
    Table ToPetRemoteVariable() const;
    static Table ToEmptyPetVariable();
    Table ToRemoteSFSObject() const;
    Table ItemsToSFSObject(Table p_object = {}) const;
    void LoadRemoteSFSObject(const Table& p_object);  // loads another player's pet; throws a DataError when a value is invalid

    // ---- Stored data: {"i", "ii", "d"}, as the server keeps it
    void Load(const Table& p_object);
    void Load(const std::string& p_id, const std::string& p_playerPetId, const Table& p_data);
    void LoadData(const Table& p_data);
    void LoadActionProgress(const Table& p_data, const std::string& p_actionId);

private:
    void LoadStats(const Table& p_data);
};

struct EggData : Record {
    EggData() = default;
    EggData(const std::string& p_id, const std::string& p_playerEggId, float p_remainingHatchTime);

    Shared<EggVO> Egg;
    std::string id;                     // of the EggVO
    std::string player_egg_id;          // a decimal number, like player_pet_id
    float remainingHatchTime = 0;       // seconds; updated by the countdown
    double startTime = 0, endTime = 0;  // real time on this device
    bool isIncubating = false;

    float GetRemainingTimeInSeconds() const;  // negative once the egg is due
    void Load(const Table& p_object);
    void Load(const std::string& p_id, const std::string& p_playerEggId, const Table& p_data);
    void LoadData(const Table& p_data);
};

// A kind of pet food, and how many portions of it the player has.
struct PetFoodData : Record {
    PetFoodData(const Shared<PetFoodVO>& p_food, int p_amount, const std::string& p_foodId = "")
        : petFoodVO(p_food), id(p_food->id), foodId(p_foodId), amount(p_amount) {}
    Shared<PetFoodVO> petFoodVO;
    std::string id;
    std::string foodId;  // free for the code that creates the record; the food is identified by `id`
    int amount = 0;
};

struct PetItemData : Record {
    PetItemData(const Shared<PetItemVO>& p_item, const std::string& p_petItemId, int p_count)
        : petItemVO(p_item), id(p_item->id), petItemID(p_petItemId), itemCount(p_count) {}
    Shared<PetItemVO> petItemVO;
    std::string id;
    std::string petItemID;  // its index in the catalogue's list of pet items
    int itemCount = 0;
};

// The broadcast of what a player's pet does.
class PetActionDAO : public BaseDAO<PetActionDAO> {
public:
    static constexpr const char *DO_ACTION = "doaction", *CANCEL_ACTION = "cancelaction";  // data is the slot of the action
    static constexpr const char* DO_EXPRESSION = "doexpression";                           // data is the number of a PetEmote
    static constexpr const char* TAKE_TOY = "taketoy";                                     // it has reached what it fetches; without data
    static constexpr const char* EAT = "eat";                                              // data is the id of the food that its owner throws

    std::string data;
    std::string petId;  // player_pet_id

    void Set(const std::string& p_user, const std::string& p_petId, const std::string& p_action, const std::string& p_data);
    auto Fields() { return std::tie(action, data, petId); }
    void Parse(std::string_view p_text) override;  // a text with fewer fields changes nothing
};

}  // namespace game
