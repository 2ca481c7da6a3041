#pragma once

#include <string>
#include <vector>

#include "game/minigames/courserace/skydive/SkyDiveObjects.h"

namespace game::skydive {

// The object that the host has put into one slot of a part.
struct ObjectToCopy {
    std::string objectName;
    int spawnPointID = 0;
    bool isSkip = false;  // the host has left the slot empty
};

// A horizontal band of the course with a fixed number of slots, one below the other. Each slot takes one of the templates, above one of the points.
class SkyDiveCoursePart : public Component {
    EXPOSE(SkyDiveCoursePart, Component, partID, itemsInPart, partCoverage, isListedObjectSpawn, isRandomRate, spawnRate, isTakeOnePos,
           isMidPartSpawn, isUseListedPos, objectsToSpawn, startPos, endPos, spawnPoints, testGuideObjects)
public:
    int partID = 0;  // the id in the host's messages; unique within a course
    int itemsInPart = 5;
    float partCoverage = 1;            // the part of its height over which the slots are spread
    bool isListedObjectSpawn = false;  // uses the templates in order, and not at random
    bool isRandomRate = false;         // fills a slot only once in spawnRate times
    int spawnRate = 1;
    bool isTakeOnePos = false;    // puts all slots above one point
    bool isMidPartSpawn = false;  // puts all slots half-way down
    bool isUseListedPos = false;  // uses the points in order, except for the last one
    std::vector<TemplatePath> objectsToSpawn;
    Ref<SceneObject> startPos, endPos;  // only their heights count
    std::vector<Ref<SceneObject>> spawnPoints;
    std::vector<Ref<SceneObject>> testGuideObjects;  // help to lay out a course, and are hidden in play

    std::vector<Ref<SkyDiveInteractiveObjectBase>> spawnedObjects;
    std::vector<ObjectToCopy> objectToCopyList;  // of the slots that have been filled so far
    bool isComplete() const { return static_cast<int>(objectToCopyList.size()) >= itemsInPart; }

    // ---- Random choices of the host
    ObjectToCopy DrawSlot();
    bool GetRamdomSpawnPass() const;
    int GetRandomPlanePosition();
    const TemplatePath* GetObjectToSpawn();  // null without templates

    // Fills the next slot. The slot stays empty if the record names an object that the part does not have.
    Ref<SkyDiveInteractiveObjectBase> FillSlot(const ObjectToCopy& p_record);
    Vector3 GetSlotPosition(int p_slot, int p_spawnPointID) const;
    const TemplatePath* GetObjectToSpawn_Specific(const std::string& p_name) const;
    void RemoveSpawnedObjects();

    void OnStart() override;

private:
    int spawnedListed = 0, listedPos = 0, singleRandomPos = -1;
};

// The air between the platform and the ground. The host chooses the objects and their places at random and sends them, slot by slot; the other
// clients fill their slots from these records. Clouds differ between clients.
class SkyDiveLevelCourse : public Component {
    EXPOSE(SkyDiveLevelCourse, Component, coursePartList, cloudsPart, courseEndPos)
public:
    Callback<void(int, int, const std::string&, bool)> EventSendCoursePartCopy;  // part, point, object, whether it is left empty

    std::vector<Ref<SkyDiveCoursePart>> coursePartList;
    Ref<SkyDiveCoursePart> cloudsPart;
    Ref<SceneObject> courseEndPos;  // the end of the dive, where the progress of all divers is complete

    void ClearCourse();
    void SpawnClouds();
    void SpawnFullLevelCourse();  // called on the host; a new host completes the course that the last one has begun
    void CopyCoursePart(int p_partID, int p_spawnPointID, const std::string& p_objectName, bool p_isSkip);

    void OnStart() override;
};

}  // namespace game::skydive
