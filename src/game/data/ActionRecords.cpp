/*
 * Turns action records into texts for the network and back, and ties each kind of record to the
 * event that announces it. A local social action is dispatched here at once and then sent, while
 * InitActionRecords maps incoming messages to the same event. The text forms start with a version,
 * which is checked along with the number of fields before anything is read.
 */
#include "game/data/ActionRecords.h"

#include "game/core/WorldEventId.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerMessage.h"
#include "game/pets/PetData.h"
#include "game/terrain/VoxelTerrainEdit.h"

namespace game {

void SocialGameActionDAO::Perform(const std::string& p_action, const std::string& p_data) {
    const auto record = GetNewDAO();
    record->Set(PlayerManager::userName(), p_action);
    record->SetData(p_data);
    // Lets handlers tell this early event from the one for the relayed action, as both use
    // SOCIAL_GAME_ACTION.
    record->isPrediction = true;
    EventManager::DispatchEvent(WorldEventId::SOCIAL_GAME_ACTION, record);
    SFSManager::handlerMessage().SendSocialGameAction(*record);
}

static constexpr const char* FORM = "0";  // the format version, which precedes the fields

// The expected number includes the version: a stroke has six values, so its text must split into 7
// parts. Throws DataError before the record is changed.
static void CheckForm(std::string_view p_text, std::size_t p_fields, const char* p_what) {
    if (Split(p_text, "|").size() != p_fields || !p_text.starts_with("0|")) throw DataError(Text("this is no ", p_what));
}

std::string BuilderActionDAO::ToString() {
    return JoinFields("|", FORM, action, handleMode, objectNetworkId, data, position, rotation, scale, colorId, textureId);
}

void BuilderActionDAO::Parse(std::string_view p_text) {
    CheckForm(p_text, 10, "change of an object");
    std::string form;
    // The order must match ToString. Each vector is a single field here, which gives nine fields
    // and the version.
    ReadFields(p_text, "|", form, action, handleMode, objectNetworkId, data, position, rotation, scale, colorId, textureId);
}

void TerraformActionDAO::Set(const std::string& p_user, const VoxelTerrainEditParams& p_params) {
    user = p_user;
    editMode = p_params.editMode;
    size = p_params.size;
    strength = p_params.strength;
    position = p_params.position;
}

std::string TerraformActionDAO::ToString() {
    // Unlike in BuilderActionDAO, the position takes three fields. The user is not part of the
    // text.
    return JoinFields("|", FORM, static_cast<int>(editMode), size, strength, position.x, position.y, position.z);
}

void TerraformActionDAO::Parse(std::string_view p_text) {
    CheckForm(p_text, 7, "stroke");
    std::string form;
    // The mode travels as a number, so it is read into an int and then cast.
    int mode = 0;
    ReadFields(p_text, "|", form, mode, size, strength, position.x, position.y, position.z);
    editMode = static_cast<VoxelTerrainEditMode>(mode);
}

void InitActionRecords() {
    SFSHandlerMessage& messages = SFSManager::handlerMessage();
    messages.MapAction<CharacterActionDAO>(SFSHandlerMessage::PREFIX_CHARACTER_ACTION, WorldEventId::COMMAND_CHARACTER_ACTION);
    messages.MapAction<TerraformActionDAO>(SFSHandlerMessage::PREFIX_TERRAFORM_ACTION, WorldEventId::REMOTE_TERRAFORM_ACTION);
    messages.MapAction<PetActionDAO>(SFSHandlerMessage::PREFIX_PET_ACTION, WorldEventId::COMMAND_PET_ACTION);
    messages.MapAction<SocialGameActionDAO>(SFSHandlerMessage::PREFIX_SOCIAL_GAME_ACTION, WorldEventId::SOCIAL_GAME_ACTION);
}

}  // namespace game
