#pragma once

#include <string>
#include <string_view>

#include "engine/maths/Vector.h"
#include "game/net/sync/BaseDAO.h"

namespace game {

// Actions of a player in a realm that are broadcast to everybody there. Each type has its own event (InitActionRecords); the record is valid only
// while the event is dispatched.

// An action with one text of additional data.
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
    static constexpr const char* DO_EXPRESSION = "doexpression";  // data: the number of the expression
    static constexpr const char* TERRAFORM = "terraform";         // data: "1" when the character gets ready to terraform
    static constexpr const char* PARACHUTE = "parachute";         // data: "1" when a diver opens it, "0" after the landing
};

class SocialGameActionDAO : public ActionWithData<SocialGameActionDAO> {
public:
    static constexpr const char *PICKUP_SNOWBALL = "picksnow", *THROW_SNOWBALL = "throwsnow", *MAKE_SNOWANGEL = "snowangel";
    static constexpr const char *HOST_BASEBALL = "startbs", *LEAVE_BASEBALL = "leavebs";
    static constexpr const char* PICKUP_BASEBALL = "pickupball";  // data: the login name of whoever had the ball last; older clients send none
    static constexpr const char* THROW_BASEBALL = "throwball";    // data: the receiver's login name
    static constexpr const char* JOIN_BASEBALL = "joinbs";        // data: the host's login name
    // The server's order settles who has the ball, so whoever sends one of these receives it, too.
    static constexpr const char* IN_SERVER_ORDER[] = {PICKUP_BASEBALL, THROW_BASEBALL};
    static constexpr const char* FLASHDANCE = "flashdance";
    // Data: the seconds since the first rider boarded.
    static constexpr const char *RIDE_FERRISWHEEL = "rideferriswheel", *RIDE_PIRATESHIP = "ridepirateship", *RIDE_OCTOPUS = "rideoctopus";
    static constexpr const char *SHOOTER_MODE_ENABLE = "shootOn", *SHOOTER_MODE_DISABLE = "shootOff", *SHOOTER_TAKE_DAMAGE = "shootTakeDamage";
    static constexpr const char* SHOOTER_CHANGE_WEAPON = "shootChangeWeapon";  // data: the id of the weapon

    bool isPrediction = false;  // the local player's own action, before the server relays it

    static void Perform(const std::string& p_action, const std::string& p_data = "");  // for the local player, here and in the room
};

// What a shooting player does. Nothing sends it.
class ShooterActionDAO : public ActionWithData<ShooterActionDAO> {
public:
    static constexpr const char *AIM = "aim", *CROUCH = "crouch", *HIT = "hit", *HIT_ENEMY = "hitEnemy", *DIE = "die",
                                *CHANGE_WEAPON = "changeWeapon";
};

// A change to an object of the realm. Nothing sends it, since the server relays a BlockDAO.
class BuilderActionDAO : public BaseDAO<BuilderActionDAO> {
public:
    static constexpr const char *ADD = "add", *UPDATE = "upd", *REMOVE = "rem", *MODIFY_ADDED = "mad";
    static constexpr const char* NO_PAINT = "x";

    int handleMode = 0;
    std::string objectNetworkId, data;
    Vector3 position, rotation, scale;  // the rotation is in degrees
    std::string colorId, textureId;     // empty: unchanged; NO_PAINT: cleared

    std::string ToString() override;
    void Parse(std::string_view p_text) override;
};

enum class VoxelTerrainEditMode;
struct VoxelTerrainEditParams;

// A terraforming stroke.
class TerraformActionDAO : public BaseDAO<TerraformActionDAO> {
public:
    VoxelTerrainEditMode editMode{};
    float size = 0, strength = 0;
    Vector3 position;
    int number = 0;  // its sequence number from the server; set by the receiver

    void Set(const std::string& p_user, const VoxelTerrainEditParams& p_params);
    std::string ToString() override;
    void Parse(std::string_view p_text) override;
};

void InitActionRecords();  // called after the network has been initialised

}  // namespace game
