#pragma once

#include <string>
#include <string_view>

#include "engine/maths/Vector.h"
#include "game/net/sync/BaseDAO.h"

namespace game {

// What one player does in a realm and all others there see at once. Each kind has an event of its own (InitActionRecords); the record
// is valid while the event is dispatched.

// An action, and one text that tells more of it.
template <class T> class ActionWithData : public BaseDAO<T> {
public:
    std::string data;

    void Set(const std::string& p_user, const std::string& p_action) {
        this->user = p_user;
        this->action = p_action;
    }
    void SetData(const std::string& p_data) { data = p_data; }
    auto Fields() { return std::tie(this->action, data); }
};

class CharacterActionDAO : public ActionWithData<CharacterActionDAO> {
public:
    static constexpr const char* DO_EXPRESSION = "doexpression";  // the data are its number
    static constexpr const char* TERRAFORM = "terraform";         // "1" when the character gets ready to shape the ground
};

class SocialGameActionDAO : public ActionWithData<SocialGameActionDAO> {
public:
    static constexpr const char *PICKUP_SNOWBALL = "picksnow", *THROW_SNOWBALL = "throwsnow", *MAKE_SNOWANGEL = "snowangel";
    static constexpr const char *HOST_BASEBALL = "startbs", *LEAVE_BASEBALL = "leavebs", *PICKUP_BASEBALL = "pickupball",
                                *THROW_BASEBALL = "throwball";
    static constexpr const char* JOIN_BASEBALL = "joinbs";  // the data are the host's login name
    static constexpr const char* FLASHDANCE = "flashdance";
    static constexpr const char *RIDE_FERRISWHEEL = "rideferriswheel", *RIDE_PIRATESHIP = "ridepirateship", *RIDE_OCTOPUS = "rideoctopus";
    static constexpr const char *SHOOTER_MODE_ENABLE = "shootOn", *SHOOTER_MODE_DISABLE = "shootOff", *SHOOTER_TAKE_DAMAGE = "shootTakeDamage";
    static constexpr const char* SHOOTER_CHANGE_WEAPON = "shootChangeWeapon";  // the data are the id of the weapon

    static void Perform(const std::string& p_action, const std::string& p_data = "");  // as the local player: here, and then for the room
};

enum class VoxelTerrainEditMode;
struct VoxelTerrainEditParams;

// A stroke that shapes the ground.
class TerraformActionDAO : public BaseDAO<TerraformActionDAO> {
public:
    VoxelTerrainEditMode editMode{};
    float size = 0, strength = 0;
    Vector3 position;
    int number = 0;  // where the server has put it among all strokes; the receiver fills it in

    void Set(const std::string& p_user, const VoxelTerrainEditParams& p_params);
    std::string ToString() override;
    void Parse(std::string_view p_text) override;
};

void InitActionRecords();  // after the network

}  // namespace game
