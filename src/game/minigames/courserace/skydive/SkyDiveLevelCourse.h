#pragma once

#include <string>
#include <vector>

#include "game/minigames/courserace/skydive/SkyDiveObjects.h"

namespace game::skydive {

// What the host has put into one slot of a part.
struct ObjectToCopy {
    std::string objectName;
    int spawnPointID = 0;
    bool isSkip = false;  // it has left the slot empty
};

// A horizontal band of the course with a fixed number of slots, one below the other. Each takes one of the templates, above one of the points.
class SkyDiveCoursePart : public Component {
    EXPOSE(SkyDiveCoursePart, Component, partID, itemsInPart, partCoverage, isListedObjectSpawn, isRandomRate, spawnRate, isTakeOnePos,
           isMidPartSpawn, isUseListedPos, objectsToSpawn, startPos, endPos, spawnPoints, testGuideObjects)
public:
    int partID = 0;  // by which the host names it; unique within a course
    int itemsInPart = 5;
    float partCoverage = 1;            // the part of its height over which the slots are spread
    bool isListedObjectSpawn = false;  // templates in order, not at random
    bool isRandomRate = false;         // a slot is filled only once in spawnRate times
    int spawnRate = 1;
    bool isTakeOnePos = false;    // all slots above one point
    bool isMidPartSpawn = false;  // all of them half-way down
    bool isUseListedPos = false;  // points in order, without the last one
    std::vector<TemplatePath> objectsToSpawn;
    Ref<SceneObject> startPos, endPos;  // their heights count
    std::vector<Ref<SceneObject>> spawnPoints;
    std::vector<Ref<SceneObject>> testGuideObjects;  // help to lay out a course, and are hidden in play

    std::vector<Ref<SkyDiveInteractiveObjectBase>> spawnedObjects;
    std::vector<ObjectToCopy> records;  // of the slots filled so far, by the host or after it
    bool isComplete() const { return static_cast<int>(records.size()) >= itemsInPart; }

    // ---- The draws of the host
    ObjectToCopy DrawSlot();
    bool GetRamdomSpawnPass() const;
    int GetRandomPlanePosition();
    const TemplatePath* GetObjectToSpawn();  // none without templates

    // Fills the next slot. What a part does not have leaves it empty.
    Ref<SkyDiveInteractiveObjectBase> FillSlot(const ObjectToCopy& p_record);
    Vector3 GetSlotPosition(int p_slot, int p_spawnPointID) const;
    const TemplatePath* GetObjectToSpawn_Specific(const std::string& p_name) const;
    void RemoveSpawnedObjects();

    void OnStart() override;

private:
    int spawnedListed = 0, listedPos = 0, singleRandomPos = -1;
};

// The air between the platform and the ground. The host draws what is where and sends it, slot by slot; the others fill their slots as the records
// come. Clouds are each client's own.
class SkyDiveLevelCourse : public Component {
    EXPOSE(SkyDiveLevelCourse, Component, coursePartList, cloudsPart, courseEndPos)
public:
    Callback<void(int, int, const std::string&, bool)> EventSendCoursePartCopy;  // part, point, object, whether it is left empty

    std::vector<Ref<SkyDiveCoursePart>> coursePartList;
    Ref<SkyDiveCoursePart> cloudsPart;
    Ref<SceneObject> courseEndPos;  // where the dive is over, for everybody's progress

    void ClearCourse();
    void SpawnClouds();
    void SpawnFullLevelCourse();  // by the host; a new one completes what the last one has begun
    void CopyCoursePart(int p_partID, int p_spawnPointID, const std::string& p_objectName, bool p_isSkip);

    void OnStart() override;
};

}  // namespace game::skydive
