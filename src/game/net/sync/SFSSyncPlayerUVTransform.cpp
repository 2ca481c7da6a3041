/*
 * Synchronises transforms through user variables, one for each part of the transform, the target
 * and the time. Receivers are listed by owner in a map that all of them share, and a single
 * listener passes each user's changes to the receivers under that name. The time has to be
 * processed before the parts it belongs to, and FinishReceiving follows once they are done.
 * Sub-players use variable names with their own prefix, and pets also even out their travel.
 */
#include "game/net/sync/SFSSyncPlayerUVTransform.h"

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerUser.h"

namespace game {

REGISTER(SFSSyncPlayerUVTransform)
REGISTER(SFSSyncSubPlayerUVTransform)
REGISTER(SFSSyncPetUVTransform)

float TravelTime(float p_interval) {
    constexpr float LONGEST_USUAL = 0.3f, LONGEST_IN_CROWD = 0.7f;  // seconds; whoever stands still sends records less often
    constexpr float LATE = 1.1f;                                    // the next record may be late
    // Both bounds are exclusive. An interval of 0.5 seconds gives 0.55, while 0.2 and 0.7 give 0,
    // which means no even travel.
    return p_interval > LONGEST_USUAL && p_interval < LONGEST_IN_CROWD ? p_interval * LATE : 0;
}

SFSSyncPlayerUVTransform::Receivers& SFSSyncPlayerUVTransform::receivers() {
    static Receivers& all = *new Receivers;  // never destroyed, since components may be destroyed while the program ends
    return all;
}

void SFSSyncPlayerUVTransform::AddEvents() {
    // Drops an earlier entry first, so the method can be called again after the owner or the role
    // has changed without listing the object twice.
    RemoveEvents();
    if (!isReceiver) return;
    // The first receiver in the map adds the shared listener, so this check must come before the
    // object is listed.
    if (receivers().empty())
        EventManager::AddListener(SFSEventId::USER_VARIABLES_UPDATE, Call<&SFSSyncPlayerUVTransform::EventUserVariablesUpdate>());
    // Remembers the name used as the key, so that the entry can be found again even if ownerName
    // gives something else later.
    listedOwner = ownerName();
    receivers()[*listedOwner].push_back(this);
    LoadReceiverData();
}

void SFSSyncPlayerUVTransform::RemoveEvents() {
    if (!listedOwner) return;
    // Clearing listedOwner here makes a second call return early, for example the one from
    // OnDestroy.
    const auto owner = receivers().find(*std::exchange(listedOwner, std::nullopt));
    std::erase(owner->second, this);
    // Empty lists have to go, because an empty map is the sign that the shared listener is no
    // longer needed.
    if (owner->second.empty()) receivers().erase(owner);
    if (receivers().empty())
        EventManager::RemoveListener(SFSEventId::USER_VARIABLES_UPDATE, Call<&SFSSyncPlayerUVTransform::EventUserVariablesUpdate>());
}

void SFSSyncPlayerUVTransform::OnDestroy() {
    // The map holds plain pointers, so the object must leave it before it is gone.
    RemoveEvents();
    SFSSyncPlayerTransform::OnDestroy();
}

// Sends the changed variables. The time comes first, since receivers apply it to the variables that follow.
void SFSSyncPlayerUVTransform::SyncData() {
    if (!std::exchange(isDirty, false)) return;
    Table variables{{variableTime, Clock::time() - initSyncTime}};
    if (std::exchange(isChangePos, false)) variables[variablePosition] = lastPos;
    if (std::exchange(isChangeRot, false)) variables[variableRotation] = lastRot;
    if (std::exchange(isChangeScale, false)) variables[variableScale] = lastScale;
    // An empty text stands for no target; the variable itself isn't removed.
    if (std::exchange(isChangeTarget, false)) variables[variableTarget] = isLastHasTarget ? ToText(lastTarget) : "";
    lastSyncTime = Clock::time();
    SFSManager::handlerUser().UpdateUserVariables(variables);
}

float SFSSyncPlayerUVTransform::latency() const { return SFSManager::LatencyFrom(SFSManager::sfs().FindUser(ownerName())); }

void SFSSyncPlayerUVTransform::LoadReceiverData() {
    const Shared<ServerUser> user = id.empty() || ownerName().empty() ? nullptr : SFSManager::sfs().FindUser(ownerName());
    if (!user) return;
    // Applies what the owner's variables hold now, without waiting for a change. The time isn't
    // among the parts, so newSyncTime stays as it was.
    const struct {
        bool isSynced;
        const std::string& name;
    } parts[] = {{isSyncPos, variablePosition}, {isSyncRot, variableRotation}, {isSyncScale, variableScale}, {isSyncTarget, variableTarget}};
    isHasTarget = isSyncTarget && user->variables.Has(variableTarget);
    std::vector<std::string> names;
    for (const auto& [isSynced, name] : parts)
        if (isSynced && user->variables.Has(name)) names.push_back(name);
    ProcessVariablesUpdate(*user, names);
}

void SFSSyncPlayerUVTransform::EventUserVariablesUpdate(const Shared<ServerUser>& p_user, const std::vector<std::string>& p_names) {
    // The player's own changes come back as updates too and are skipped.
    if (p_names.empty() || p_user->isItMe) return;
    const auto owner = receivers().find(p_user->name);
    if (owner == receivers().end()) return;
    for (SFSSyncPlayerUVTransform* receiver : owner->second) {
        receiver->ProcessVariablesUpdate(*p_user, p_names);
        receiver->FinishReceiving();
    }
}

void SFSSyncPlayerUVTransform::ProcessVariablesUpdate(const ServerUser& p_user, const std::vector<std::string>& p_names) {
    // A faulty variable ends the loop: those before it stay applied, those after it are skipped.
    // The error is logged here, so the owner's other receivers still get the update.
    try {
        for (const std::string& name : p_names) ProcessVariableUpdate(p_user, name);
    } catch (const DataError& error) {
        SFSManager::LogFault(Text(p_user.name, " ", id), Text("Faulty place of ", id, ": ", error.what()));
    }
}

void SFSSyncPlayerUVTransform::ProcessVariableUpdate(const ServerUser& p_user, const std::string& p_name) {
    const Value& value = p_user.variables.Find(p_name);
    // A removed variable can be among the changed names; the last value is then kept.
    if (value.isAbsent()) return;
    // Names that match none of the five are ignored, since a user's update may also contain other
    // variables, such as those of a sub-player.
    if (p_name == variableTime) newSyncTime = value.As<double>();
    else if (p_name == variablePosition) ReceivedSyncPosition(value.As<Vector3>());
    else if (p_name == variableRotation) ReceivedSyncRotation(value.As<Quaternion>());
    else if (p_name == variableScale) ReceivedSyncScale(value.As<Vector3>());
    else if (p_name == variableTarget) ReceivedSyncTarget(!value.As<std::string>().empty(), value.As<Vector3>());
}

// With the ids "ann" and "cat", the sync id becomes "ann_cat" and the variables "cat_i", "cat_p"
// and so on. AddEvents has to come last, because it loads the present variables by these names.
void SFSSyncSubPlayerUVTransform::SetId(const std::string& p_mainId, const std::string& p_subId) {
    mainId = p_mainId;
    subId = p_subId;
    id = Text(mainId, "_", subId);
    variableTime = subId + "_i";
    variablePosition = subId + "_p";
    variableRotation = subId + "_r";
    variableScale = subId + "_s";
    variableTarget = subId + "_t";
    AddEvents();
}

void SFSSyncPetUVTransform::ReceivedSyncPosition(Vector3 p_position) {
    // The interval is the difference between the senders' times, not the times of arrival here.
    // After 0.5 seconds the pet gets 0.55 to arrive; after 0.2 the arrival is now, and OnFrame
    // leaves the interpolation alone.
    if (isNewer()) arrival = Clock::time() + TravelTime(newSyncTime - lastSyncTime);
    SFSSyncSubPlayerUVTransform::ReceivedSyncPosition(p_position);
}

// Until the arrival, the pet travels evenly instead of being interpolated.
void SFSSyncPetUVTransform::OnFrame() {
    // Read before the base class moves the object, since the even step starts from here and
    // replaces that move.
    const Vector3 before = PositionOf(object(), isLocalPosition);
    SFSSyncSubPlayerUVTransform::OnFrame();
    const float left = arrival - Clock::time();
    // The time left at the start of the frame is left plus delta. With 0.4 left and a delta of
    // 0.1, the pet covers a fifth of the way, then a quarter of the rest, so 5 units shrink to 4
    // and then to 3 in equal steps.
    if (isChangePos && left > 0) SetPositionOf(object(), isLocalPosition, Lerp(before, lastPos, Clock::delta() / (left + Clock::delta())));
}

}  // namespace game
