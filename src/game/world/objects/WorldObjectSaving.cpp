// The saved form of a world object. Machines travel between players in it, so nothing that is read here is trusted.
#include "engine/data/Json.h"
#include "game/core/DbLog.h"
#include "game/data/ItemManager.h"
#include "game/net/SFSVariable.h"
#include "game/world/WorldHelper.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/objects/WorldObject.h"

namespace game {

static constexpr std::size_t MAX_SAVED_ID_LENGTH = 100;
static constexpr float MAX_SAVED_DISTANCE = 10000;  // metres along each axis
static constexpr float MIN_SAVED_SCALE = 0.001f, MAX_SAVED_SCALE = 100;

static Vector3 ReadSavedVector(const Table& p_data, std::string_view p_key, const Vector3& p_default, float p_min, float p_max) {
    // Rounding comes before the range check, so the checked vector is the one that is returned.
    // The limits hold for each axis: with -10000 and 10000, a position of (0, 10001, 0) is
    // refused.
    const Vector3 vector = WorldHelper::RoundVector3(p_data.Get<Vector3>(p_key, p_default));
    if (!Bounds{Vector3::ONE * p_min, Vector3::ONE * p_max}.Contains(vector)) throw DataError(Text(p_key, " is out of range"));
    return vector;
}

// The scale may come from another client, and must not exceed what the template allows. A group has no template, and is never enlarged.
static Vector3 LimitSavedScale(const Vector3& p_scale, const Ref<WorldObjectBoundInfo>& p_bounds) {
    // The ceiling is the larger of the two template scales, so an object may be loaded at its
    // default scale even if that exceeds maxScale.
    return Min(p_scale, p_bounds ? Max(p_bounds->maxScale, p_bounds->defaultScale) : Vector3::ONE);
}

static Quaternion ReadSavedRotation(const Table& p_data) {
    const auto rotation = p_data.Get<Quaternion>(Key::ROTATION, {});
    // A squared length between 0.5 and 2 is a length of about 0.71 to 1.41, which leaves room for
    // imprecise numbers before normalizing. The test is negated so that NaN fails it as well, and
    // an all-zero quaternion never reaches normalized().
    const float squaredLength = rotation.Dot(rotation);
    if (!(squaredLength > 0.5f && squaredLength < 2)) throw DataError("r is no rotation");
    return rotation.normalized();
}

Table WorldObject::Save() const {
    const SceneObject& own = object();
    Table data{{Key::ID, nId.empty() ? Value() : Value(nId)}};
    if (itemVO) data[Key::ITEM_ID] = itemVO->id;
    // Position, rotation and scale are left out when they equal the defaults that Load fills in. A
    // default changed on one side must be changed on the other, or objects come back in another
    // place or size.
    if (own.localPosition() != Vector3()) data[Key::POSITION] = WorldHelper::RoundVector3(own.localPosition());
    if (own.localRotation() != Quaternion()) data[Key::ROTATION] = own.localRotation();
    if (own.localScale() != Vector3::ONE) data[Key::SCALE] = WorldHelper::RoundVector3(own.localScale());
    return data;
}

std::string WorldObject::SaveToString() const { return ToJson(Save()); }

void WorldObject::Load(const Table& p_data) {
    const std::string& id = p_data.Get<std::string>(Key::ID);
    if (id.size() > MAX_SAVED_ID_LENGTH) throw DataError("id is too long");
    // All three are read and checked before the first member is assigned, so a DataError from them
    // leaves the id and place of the object as they were.
    const Vector3 position = ReadSavedVector(p_data, Key::POSITION, {}, -MAX_SAVED_DISTANCE, MAX_SAVED_DISTANCE);
    const Vector3 scale = ReadSavedVector(p_data, Key::SCALE, Vector3::ONE, MIN_SAVED_SCALE, MAX_SAVED_SCALE);
    const Quaternion rotation = ReadSavedRotation(p_data);

    nId = id;
    if (p_data.Has(Key::ITEM_ID)) itemVO = ItemManager::GetItem(p_data.Get<std::string>(Key::ITEM_ID));
    object().SetLocalPlace(position, rotation, LimitSavedScale(scale, boundInfo));
    // Follows SetLocalPlace, so that the bound is reloaded with the new scale.
    if (boundInfo) boundInfo->ReloadBound();
}

// Turns a DataError from p_load into false. The object is then already inactive and CallDestroy
// has run, so the caller must drop it. Other exceptions pass through.
bool WorldObject::TryLoad(const Callback<void()>& p_load) {
    try {
        p_load();
        return true;
    } catch (const DataError& error) {
        DbLog::LogWarning(Text("Discarded the saved object ", object().name, ": ", error.what()));
        SetActive(false);
        CallDestroy();
        return false;
    }
}

Ref<WorldObject> WorldObject::GenerateObject(const Table& p_data, const std::string& p_owner, const Ref<SceneObject>& p_parent) {
    if (!p_data.Find(Key::ITEM_ID).Is<std::string>()) return nullptr;
    const Shared<ItemVO> item = ItemManager::GetItem(p_data.Get<std::string>(Key::ITEM_ID));
    const Ref<WorldHandlerObject> registry = WorldHandlerObject::current();
    const Ref<WorldObject> made = registry ? registry->GenerateObject(item, p_owner) : GenerateObject(item, p_owner);
    if (!made) return nullptr;
    // The parent comes first, because Load sets a local position, rotation and scale, which count
    // from the parent.
    if (p_parent) made->object().SetParent(p_parent);
    if (!made->TryLoad([&] { made->Load(p_data); })) return nullptr;
    // Runs after Load, which has given the object its saved nId.
    if (registry) registry->RenameSeats(*made);
    return made;
}

}  // namespace game
