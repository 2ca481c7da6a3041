#pragma once

#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/object/Component.h"
#include "game/avatar/AvatarItems.h"

namespace game {

// What fills one slot of a model: its own head, or a shirt put on later. A part hides those that it covers.
struct ModelPart : Record {
    EXPOSE(ModelPart, Record, name, isHidden, type, allParts, showParts, hideParts, presses, isAllowSinglePartReplace, isIncludeSkin, renderers)
public:
    std::string name;  // of what hangs on a bone; of a body's own part, where to find it
    bool isHidden = false;
    ModelPartType type = ModelPartType::NONE;
    std::vector<ModelPartType> allParts;              // several make a group, which takes all these places
    std::vector<ModelPartType> showParts, hideParts;  // while it is worn; parts of the body only are shown
    std::vector<std::string> presses;                 // blend shapes that the rest of the model takes meanwhile: trousers go into boots
    bool isAllowSinglePartReplace = true;             // a single part may take the place of the whole group
    bool isIncludeSkin = false;                       // it shows skin
    std::vector<Ref<SceneObject>> renderers;          // what is seen of it; of BONE the first bone
    std::vector<Ref<SceneObject>> originals;          // of a worn part: what its renderers are copies of

    bool isGroupParts() const { return allParts.size() > 1; }
    bool isRendered() const { return renderers.size() == originals.size(); }  // false for a worn part that only takes its slots
};

// Describes a wearable; it is attached to that item's template (docs/avatar.md).
class ModelPartInfo : public Component {
    EXPOSE(ModelPartInfo, Component, part)
public:
    Shared<ModelPart> part;
};

// The parts of several characters that are built alike, by the names of their objects. One may lack some.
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
    Ref<SceneObject> holder;  // under which pets have their parts
    Ref<Animator> animator;
    std::vector<Shared<ModelPart>> parts;  // one of them is BONE
    Shared<ModelParts> build;              // in place of them
    Vector3 modelSize, initPosition, initScale = Vector3::ONE;
};

}  // namespace game
