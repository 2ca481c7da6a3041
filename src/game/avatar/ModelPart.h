#pragma once

#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/object/Component.h"
#include "game/avatar/AvatarItems.h"

namespace game {

// What fills one slot of a model: a part of the body, such as its head, or a worn item, such as a shirt. A part hides those that it covers.
struct ModelPart : Record {
    EXPOSE(ModelPart, Record, name, isHidden, type, allParts, showParts, hideParts, presses, isAllowSinglePartReplace, isIncludeSkin, renderers)
public:
    std::string name;  // for a part on a bone: the name that its copy gets; for a part of the body: where to find its object
    bool isHidden = false;
    ModelPartType type = ModelPartType::NONE;
    std::vector<ModelPartType> allParts;              // several make it a group, which occupies all these slots
    std::vector<ModelPartType> showParts, hideParts;  // shown or hidden while this part is worn; only parts of the body can be shown
    std::vector<std::string> presses;  // blend shapes that the rest of the model takes while this part is worn, such as narrower trousers under boots
    bool isAllowSinglePartReplace = true;     // a single part may replace the whole group
    bool isIncludeSkin = false;               // it contains visible skin, which takes the skin color
    std::vector<Ref<SceneObject>> renderers;  // the objects that are rendered; for BONE the first bone
    std::vector<Ref<SceneObject>> originals;  // for a worn part: the template objects that its renderers were copied from

    bool isGroupParts() const { return allParts.size() > 1; }
    bool isRendered() const { return renderers.size() == originals.size(); }  // false for a worn part that occupies its slots but is not shown
};

// Describes a wearable; it is attached to that item's template (docs/avatar.md).
class ModelPartInfo : public Component {
    EXPOSE(ModelPartInfo, Component, part)
public:
    Shared<ModelPart> part;
};

// A list of parts that characters of the same build share, found by the names of their objects. A character may lack some of them.
struct ModelParts : Asset {
    EXPOSE(ModelParts, Asset, parts)
public:
    std::vector<Shared<ModelPart>> parts;

    std::vector<Shared<ModelPart>> FindIn(SceneObject& p_model) const;
};

// Lists the parts and bones of a character or pet; it is attached to its template.
class ModelInfo : public Component {
    EXPOSE(ModelInfo, Component, holder, animator, parts, build, modelSize, initPosition, initScale)
public:
    Ref<SceneObject> holder;  // for pets: the object that holds their parts
    Ref<Animator> animator;
    std::vector<Shared<ModelPart>> parts;  // one of them is BONE
    Shared<ModelParts> build;              // replaces parts when it is set
    Vector3 modelSize, initPosition, initScale = Vector3::ONE;
};

}  // namespace game
