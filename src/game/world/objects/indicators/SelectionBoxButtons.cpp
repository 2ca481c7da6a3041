#include "game/world/objects/indicators/SelectionBoxButtons.h"

#include <algorithm>
#include <limits>

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/core/LayerHelper.h"
#include "game/world/objects/indicators/SelectionBoxIndicator.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(SelectionBoxButtons)

std::array<SelectionBoxButtons::Choice, 4> SelectionBoxButtons::Choices() const {
    return {{{btnScale, ObjectEditType::SCALE},
             {btnRotation, ObjectEditType::ROTATION},
             {btnMovePos, ObjectEditType::LIFT},
             {btnCloneExtend, ObjectEditType::CLONE_EXTEND}}};
}

void SelectionBoxButtons::Init(SelectionBoxIndicator& p_box) {
    selectionBox = &p_box;
    object().SetActive(false);
}

void SelectionBoxButtons::ShowButtons(bool p_show) {
    object().SetActive(p_show);
    if (!p_show) return;
    for (const Choice& choice : Choices()) choice.button->Show(selectionBox->IsAllowed(choice.type));
    const bool isExtendable = selectionBox->IsAllowed(ObjectEditType::CLONE_EXTEND);
    (isExtendable ? btnScale : btnMovePos)->object().SetIndex(0);
    (isExtendable ? btnMovePos : btnScale)->object().SetIndex(2);
    UpdateButtonsState();
    ReloadSelectionButtonPosition();
}

// The chosen button is larger, and the others are smaller meanwhile.
void SelectionBoxButtons::UpdateButtonsState() {
    constexpr float CHOSEN = 1.1f, OTHER = 0.8f;
    if (!selectionBox) return;
    const ObjectEditType current = selectionBox->editType;
    for (const Choice& choice : Choices()) {
        choice.button->scaleUnselect = current == ObjectEditType::NONE ? 1 : OTHER;
        choice.button->scaleSelected = CHOSEN;
        choice.button->SetSelected(choice.type == current, true);
    }
}

void SelectionBoxButtons::Toggle(ObjectEditType p_type) { selectionBox->ToggleActive(p_type); }

// Places the buttons under the selection box and its knobs on the screen, or above them where there is no room. They stay on the screen, and clear of
// the controls at its lower edge.
void SelectionBoxButtons::ReloadSelectionButtonPosition() {
    constexpr float LEFTMOST = 0.2f;               // of the screen
    constexpr float GAP = 130;                     // in units, to the middle of the buttons
    constexpr float LOWEST = -304, HIGHEST = 400;  // from the middle of the screen
    const bool isBuilding = WorldController::instance && WorldController::instance->isBuilding();
    const float rightmost = isBuilding ? 0.46f : 0.7f;  // clear of the panel with the blocks, and otherwise of the jump button
    const Ref<Camera> screen = Camera::Of(LayerHelper::LAYER_UI), eye = selectionBox ? selectionBox->cam : nullptr;
    if (!screen || !eye) return;
    const auto isDragged = [](const auto& p_face) { return p_face && p_face->isProcessing; };
    if (std::ranges::any_of(selectionBox->allFaces, isDragged)) return;  // it would jump from one side of the box to the other
    const SceneObject& box = selectionBox->object();
    const Vector3 center = eye->WorldToViewport(box.position());
    object().SetLocalScale(center.z > 0 ? Vector3::ONE : Vector3());
    if (center.z <= 0) return;
    float lowest = center.y, highest = center.y;
    const auto keepClearOf = [&](const Vector3& p_point) {
        const Vector3 seen = eye->WorldToViewport(p_point);
        if (seen.z <= 0) return;
        lowest = std::min(lowest, seen.y);
        highest = std::max(highest, seen.y);
    };
    for (int corner = 0; corner < 8; ++corner) {
        const Vector3 side{corner & 1 ? 1.f : -1.f, corner & 2 ? 1.f : -1.f, corner & 4 ? 1.f : -1.f};
        keepClearOf(box.ToWorld(Scale(side, selectionBox->halfSize())));
    }
    for (const SceneObject& knob : LiveList(selectionBox->allKnobs)) keepClearOf(knob.position());
    const auto place = [&](float p_height) {
        return object().parent()->ToLocal(screen->ViewportToWorld({std::clamp(center.x, LEFTMOST, rightmost), p_height, 0}));
    };
    const Vector3 below = place(lowest) - Vector3::UP * GAP;
    const float y = below.y < LOWEST ? place(highest).y + GAP : below.y;
    object().SetLocalPosition({below.x, std::clamp(y, LOWEST, HIGHEST), object().localPosition().z});
}

}  // namespace game
