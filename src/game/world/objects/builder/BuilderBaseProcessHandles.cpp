// The builders' brushes, and the handles of their selection box.
#include <algorithm>
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/object/Clock.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/core/LayerHelper.h"
#include "game/data/PlayerInventory.h"
#include "game/ui/StatusBanner.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/objects/blocks/WorldBlockObject.h"
#include "game/world/objects/builder/BuilderBaseProcess.h"
#include "game/world/objects/indicators/SelectionBoxIndicator.h"
#include "game/world/realm/WorldController.h"

namespace game {

// ---- Paint

void BuilderBaseProcess::EventUISelectPaintAction(WorldBuilderEditMode p_mode, bool p_selected, const PaintChoice& p_choice) {
    const bool isChosen = p_mode != WorldBuilderEditMode::NONE && p_selected;
    const auto* chosenPaint = std::get_if<Shared<PaintMaterialVO>>(&p_choice);
    const auto* chosenColor = std::get_if<Color>(&p_choice);
    // Null for a mere colour as well as for a deselected brush, since the variant holds just one
    // of its kinds at a time.
    const auto paint = isChosen && chosenPaint ? *chosenPaint : nullptr;
    BeginEdit(isChosen ? p_mode : WorldBuilderEditMode::NONE, paint);
    currentColor = paint && paint->isChangeColor ? paint->color : chosenColor ? *chosenColor : Color();
    // CheckAddBuildObject ignores a release up to one frame after this: noted in frame 100, the
    // first release that counts is in frame 102.
    actionFrame = Clock::frame();
    HoldPanelInput(false);
}

void BuilderBaseProcess::PaintColor(const Ref<WorldObject>& p_object, const Shared<PaintMaterialVO>& p_paint) {
    if (p_object) p_object->SetColorVO(p_paint);
}

void BuilderBaseProcess::PaintMaterial(const Ref<WorldObject>& p_object, const Shared<PaintMaterialVO>& p_paint) {
    if (p_object) p_object->SetMaterialVO(p_paint);
}

void BuilderBaseProcess::PaintClear(const Ref<WorldObject>& p_object) {
    PaintMaterial(p_object, nullptr);
    PaintColor(p_object, nullptr);
}

// A stroke paints each object once, until the finger has been on another one. It begins on an object: any other drag turns the camera.
void BuilderBaseProcess::CheckAddPaintMaterial() {
    const auto target = handlerObject->objectUnderInput.As<WorldBlockObject>();
    const bool isTouching = (inputControl->isMainTouchPress || inputControl->isMainTouchRelease) && !inputControl->isOverUI;
    // Once a block has been hit, the active object keeps the stroke going however far the finger
    // moves. A finger that has moved far before it hits an editable block can't begin one.
    const bool isStroke = inputControl->isHasActiveObject || !inputControl->isBigMovement();
    if (isTouching && isStroke && target && IsEditable(*target)) {
        inputControl->SetHasActiveObject(true);
        // Over the blocks A, A, B, A in four frames this paints A, then B, and then A again.
        if (lastPaintObject != target) PaintObject(*target);
        lastPaintObject = target;
    }
    if (!inputControl->isMainTouchRelease) return;
    // Comes after the painting, as a release can still paint. Forgetting the block lets the next
    // tap paint the same one again.
    lastPaintObject = nullptr;
    inputControl->SetHasActiveObject(false);
}

void BuilderBaseProcess::PaintObject(WorldObject& p_object) {
    const auto paint = currentItemVO.As<PaintMaterialVO>();
    switch (editMode) {
        case WorldBuilderEditMode::PAINT_CLEAR: PaintClear(&p_object); break;
        case WorldBuilderEditMode::PAINT_COLOR: PaintColor(&p_object, paint); break;
        case WorldBuilderEditMode::PAINT_TEXTURE: PaintMaterial(&p_object, paint); break;
        // Modes without a brush here, PAINT_DECAL among them, leave before anything is
        // synchronised or heard.
        default: return;
    }
    SynchPaintObject(p_object, editMode, paint);
    if (editMode != WorldBuilderEditMode::PAINT_CLEAR) PlayPaintSFX();
}

// ---- Sounds

static void PlayOnce(std::string_view p_sound) {
    if (!Audio::IsPlaying(p_sound)) Audio::Play(p_sound);
}

void BuilderBaseProcess::PlayPaintSFX() { Audio::Play("sfx_BB_block_paint"); }
void BuilderBaseProcess::PlayEditRotateSFX() { PlayOnce("sfx_BB_block_rotate_01"); }
void BuilderBaseProcess::PlayEditScaleSFX(bool p_scaleUp) { PlayOnce(p_scaleUp ? "sfx_BB_block_scaleup_01" : "sfx_BB_block_scaledown_01"); }

// ---- Handles

void BuilderBaseProcess::CheckEditTransform() {
    if (!selectionBoxIndicator || !selectionBoxIndicator->isShow()) return;
    const auto link = handlerObject->objectPress.As<WorldObjectEditTransformLink>();
    // The order of the tests matters: a link that isn't processing gets its chance to begin, and
    // true from CheckEditTransformBegin ends this frame, so the processing starts in the next one.
    // Without a press the link stays idle, and the last test leaves.
    if (!link || !link->mainObject || CheckEditTransformBegin(*link) || !link->isProcessing) return;
    CheckEditTransformProcess(*link);
    // Comes after the processing, so that a release is judged by the overlap and the limits at the
    // finger's last position.
    CheckEditTransformComplete(*link);
}

// The press is known one frame after the touch has begun.
bool BuilderBaseProcess::CheckEditTransformBegin(WorldObjectEditTransformLink& p_link) {
    if (p_link.isProcessing || !inputControl->isMainTouchPress) return false;
    BeginEdit(WorldBuilderEditMode::EDIT_TRANSFORM);
    p_link.InitProcessTransform(*worldController->mainCam->camera);
    // BuilderGlobalProcess sends this as the old position, so it has to be noted before the handle
    // moves the object.
    moveObjectOriginalPosition = p_link.mainObject->object().position();
    editedRest = GetPlacement().FindRest(*p_link.mainObject);
    // ProcessCloneExtend doesn't check the original's own place, so the results of an earlier drag
    // would otherwise decide on the success of this edit.
    isOverlap = false;
    isInLimitBounds = true;
    if (p_link.editType != ObjectEditType::CLONE_EXTEND) return true;
    selectionBoxIndicator->ShowSelectionButton(false);
    if (!PlayerInventory::instance().HasItem(p_link.mainObject->itemVO, 1)) StatusBanner::ShowNews("You have none left.");
    return true;
}

void BuilderBaseProcess::CheckEditTransformProcess(WorldObjectEditTransformLink& p_link) {
    const Ref<WorldObject> object = p_link.mainObject;
    const bool isMoved = p_link.ProccessTransform(*worldController->mainCam->camera, inputControl->position, inputControl->pressInitPosition);
    if (p_link.editType == ObjectEditType::CLONE_EXTEND) return ProcessCloneExtend(p_link);
    // Straight up, the direction has a y of 1 and counts as vertical, and the rest noted at the
    // beginning is left out. Sideways y is 0, and Settle gets that rest. A rotation keeps it too,
    // whatever its direction.
    const bool isVertical = p_link.editType != ObjectEditType::ROTATION && std::abs(p_link.worldDirection().y) > 0.5f;
    if (isMoved) object->object().SetPosition(GetPlacement().Settle(*object, object->object().position(), isVertical ? std::nullopt : editedRest));
    CheckPlace(object);
    selectionBoxIndicator->SetColor(isOverlap || !isInLimitBounds);
}

// Fills the space between the object and the finger with copies, one grid step after the other. The player's last one ends the edit.
void BuilderBaseProcess::ProcessCloneExtend(WorldObjectEditTransformLink& p_link) {
    constexpr float LONGEST = 20;  // metres
    const Ref<WorldObject> original = p_link.mainObject;
    const float distance = std::clamp(p_link.editDelta, -LONGEST, LONGEST), step = p_link.ObjectLength();
    // Starts from the first step in each frame. With a step of 2 and a distance of -7 the offsets
    // are -2, -4 and -6, and 8 is too far. With 20 as the limit, such a row gets at most ten
    // copies.
    for (int index = 1; static_cast<float>(index) * step <= std::abs(distance); ++index) {
        const Vector3 offset = p_link.worldDirection() * std::copysign(static_cast<float>(index) * step, distance);
        const Vector3 place = original->object().position() + offset;
        // A taken spot is skipped and doesn't end the row, so building goes on behind an obstacle.
        if (GetPlacement().IsCovered(*original, place) || CheckObjectOverlap(original, place)) continue;
        if (!PlayerInventory::instance().HasItem(original->itemVO, 1)) return;
        const Ref<WorldObject> copy = CloneNewActionObject(original, false);
        if (!copy) return;
        copy->object().SetPlace(place, original->object().rotation());
        // The places only get farther from here, so the first one outside the limits drops its
        // copy and ends the row for this frame.
        if (!CheckObjectInLimitBounds(copy, copy->object().position())) return ClearCurrentActionObject();
        copy->SetActive(true);
        AddCurrentActionObject();
        // Adding can leave the copy without its object or item, so both are looked at again before
        // it is remembered as the last one.
        if (!copy || !copy->itemVO) return EditTransformComplete(p_link, original, false);  // the player is asked about a machine beside it
        lastCloneObject = copy;
        if (!PlayerInventory::instance().HasItem(original->itemVO, 1)) return StopBuilderEditMode();
    }
}

bool BuilderBaseProcess::CheckEditTransformComplete(WorldObjectEditTransformLink& p_link) {
    if (!inputControl->isMainTouchRelease) return false;
    const ObjectEditType type = p_link.editType;
    const float delta = p_link.editDelta, before = p_link.editDeltaScale;
    EditTransformComplete(p_link, p_link.mainObject, !isOverlap && isInLimitBounds);
    if (type == ObjectEditType::ROTATION) PlayEditRotateSFX();
    else if (type != ObjectEditType::SCALE) PlayOnce("sfx_BB_block_join_01");
    else if (delta != 0) PlayEditScaleSFX(before < delta);
    return true;
}

// The object comes by value: it stays known even if ending the process changes the link's own
// reference.
void BuilderBaseProcess::EditTransformComplete(WorldObjectEditTransformLink& p_link, Ref<WorldObject> p_object, bool p_success) {
    editMode = WorldBuilderEditMode::NONE;
    p_link.EndProcessTransform(!p_success);
    selectionBoxIndicator->SwitchLayer(LayerHelper::LAYER_WATER);
    selectionBoxIndicator->SetColor(false);
    handlerObject->CleanUpObjects();
    if (p_link.editType == ObjectEditType::CLONE_EXTEND) {
        ClearCurrentActionObject();
        if (const Ref<WorldObject> last = std::exchange(lastCloneObject, nullptr)) handlerObject->SelectObject(last, true);
        else selectionBoxIndicator->SetObject(selectedObject, true);  // shows the buttons again
    } else if (p_success && p_object && p_link.editDelta != 0) {
        // A handle that was let go where it began has a delta of 0 and takes the other way, so no
        // change is sent for it.
        SynchEditObjectTransform(*p_object, p_link);
    } else if (p_object) {
        PutBack(*p_object);
    }
}

}  // namespace game
