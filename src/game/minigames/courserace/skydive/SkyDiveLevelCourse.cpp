/*
 * Builds a course slot by slot from records. The host draws a record with DrawSlot, fills the slot
 * with FillSlot and sends the record; CopyCoursePart passes a received record to the same
 * FillSlot, so that both sides place the same object. A record carries no slot number: its slot is
 * the number of records already in objectToCopyList, so records must come in the order in which
 * they were drawn. Clouds take the same steps, but their records are not sent.
 */
#include "game/minigames/courserace/skydive/SkyDiveLevelCourse.h"

#include <algorithm>
#include <iterator>

#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "game/core/DbLog.h"

namespace game::skydive {

REGISTER(SkyDiveCoursePart)
REGISTER(SkyDiveLevelCourse)

// ---- A part

void SkyDiveCoursePart::OnStart() {
    for (const Ref<SceneObject>& guide : testGuideObjects)
        if (guide) guide->SetActive(false);
}

ObjectToCopy SkyDiveCoursePart::DrawSlot() {
    constexpr const char* SKIPPED = "skip";
    // A skipped slot still gives a record, so that it counts as filled and the spawning loops come
    // to an end. A slot skipped here uses up no listed point or template.
    if (spawnPoints.empty() || (isRandomRate && !GetRamdomSpawnPass())) return {SKIPPED, 0, true};
    const int point = GetRandomPlanePosition();
    const TemplatePath* path = GetObjectToSpawn();
    const auto found = path ? Templates::Find(*path)->Get<SkyDiveInteractiveObjectBase>() : nullptr;
    if (!found) return {SKIPPED, 0, true};
    return {found->objectName, point, false};
}

bool SkyDiveCoursePart::GetRamdomSpawnPass() const { return spawnRate <= 1 || Random::Int(0, spawnRate) == 0; }

int SkyDiveCoursePart::GetRandomPlanePosition() {
    const int count = static_cast<int>(spawnPoints.size());
    // -1 means that no point has been drawn yet. The first draw then holds for all slots until
    // RemoveSpawnedObjects.
    if (isTakeOnePos) return singleRandomPos = singleRandomPos < 0 ? Random::Int(0, count) : singleRandomPos;
    if (!isUseListedPos) return Random::Int(0, count);
    // With 4 points this gives 0, 1, 2, 0 and so on; a single point gives 0 each time.
    if (listedPos >= count - 1) listedPos = 0;
    return listedPos++;
}

const TemplatePath* SkyDiveCoursePart::GetObjectToSpawn() {
    if (objectsToSpawn.empty()) return nullptr;
    if (!isListedObjectSpawn) return &Random::Of(objectsToSpawn);
    return &objectsToSpawn[static_cast<std::size_t>(spawnedListed++) % objectsToSpawn.size()];
}

const TemplatePath* SkyDiveCoursePart::GetObjectToSpawn_Specific(const std::string& p_name) const {
    const auto found = std::ranges::find_if(objectsToSpawn, [&](const TemplatePath& p_path) {
        const auto candidate = Templates::Find(p_path)->Get<SkyDiveInteractiveObjectBase>();
        return candidate && candidate->objectName == p_name;
    });
    return found == objectsToSpawn.end() ? nullptr : &*found;
}

Ref<SkyDiveInteractiveObjectBase> SkyDiveCoursePart::FillSlot(const ObjectToCopy& p_record) {
    const int slot = static_cast<int>(objectToCopyList.size());
    objectToCopyList.push_back(p_record);
    // The record is already counted here, so a slot that stays empty is used up too. The range
    // check keeps a bad point id away from at(), which would throw.
    const bool isPlaced = !p_record.isSkip && p_record.spawnPointID >= 0 && p_record.spawnPointID < std::ssize(spawnPoints);
    const TemplatePath* path = isPlaced ? GetObjectToSpawn_Specific(p_record.objectName) : nullptr;
    if (!path) return nullptr;
    const auto placed = Templates::Instantiate<SkyDiveInteractiveObjectBase>(*path, object());
    placed->object().SetPosition(GetSlotPosition(slot, p_record.spawnPointID));
    spawnedObjects.push_back(placed);
    return placed;
}

Vector3 SkyDiveCoursePart::GetSlotPosition(int p_slot, int p_spawnPointID) const {
    const Vector3 point = spawnPoints.at(static_cast<std::size_t>(p_spawnPointID))->position();
    const float first = startPos->position().y, last = endPos->position().y;
    // With 5 items and a coverage of 0.8, slot 2 lies 0.8 * 2 / 4 = 0.4 of the way from startPos
    // to endPos. A single item would divide by zero, so it takes 0.
    const float part = itemsInPart > 1 ? partCoverage * static_cast<float>(p_slot) / static_cast<float>(itemsInPart - 1) : 0;
    return {point.x, Lerp(first, last, isMidPartSpawn ? 0.5f : std::clamp(part, 0.f, 1.f)), point.z};
}

void SkyDiveCoursePart::RemoveSpawnedObjects() {
    for (const auto& placed : spawnedObjects)
        if (placed) placed->object().Destroy();
    spawnedObjects.clear();
    objectToCopyList.clear();
    spawnedListed = 0;
    singleRandomPos = -1;
}

// ---- The course

void SkyDiveLevelCourse::OnStart() {
    ClearCourse();
    SpawnClouds();
}

void SkyDiveLevelCourse::ClearCourse() {
    for (const Ref<SkyDiveCoursePart>& part : coursePartList) part->RemoveSpawnedObjects();
}

void SkyDiveLevelCourse::SpawnClouds() {
    while (cloudsPart && !cloudsPart->isComplete()) cloudsPart->FillSlot(cloudsPart->DrawSlot());
}

void SkyDiveLevelCourse::SpawnFullLevelCourse() {
    for (const Ref<SkyDiveCoursePart>& part : coursePartList) {
        while (!part->isComplete()) {
            const ObjectToCopy record = part->DrawSlot();
            part->FillSlot(record);
            // Skipped slots are sent too, or the receiver would put the next object one slot too
            // early.
            EventSendCoursePartCopy(part->partID, record.spawnPointID, record.objectName, record.isSkip);
        }
    }
}

void SkyDiveLevelCourse::CopyCoursePart(int p_partID, int p_spawnPointID, const std::string& p_objectName, bool p_isSkip) {
    const auto part = std::ranges::find_if(coursePartList, [&](const auto& p_part) { return p_part->partID == p_partID; });
    if (part == coursePartList.end() || (*part)->isComplete()) return DbLog::LogWarning(Text("No slot is left in course part ", p_partID));
    (*part)->FillSlot({p_objectName, p_spawnPointID, p_isSkip});
}

}  // namespace game::skydive
