/*
 * Creates world objects from item templates, copies and destroys them, paints their renderers and
 * passes input events on to their actions. Init collects the rigid body, the bound info and the
 * action list once, and the event handlers then walk that list. The handlers also keep the
 * focused, pressed, selected and moving flags, so that a repeated focus, press or drag start is
 * announced once. CallDestroy ends the actions first and the scene object last.
 */
#include "game/world/objects/WorldObject.h"

#include <utility>

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/render/Renderer.h"
#include "game/data/ItemKinds.h"
#include "game/world/objects/DragItemData.h"

namespace game {

REGISTER(WorldObject)

// ---- Creation and teardown

Ref<WorldObject> WorldObject::GenerateObject(const Shared<ItemVO>& p_item, const std::string& p_owner) {
    // A null item and an item without a template both end in a null result, which CloneObject
    // takes as its cue to copy the source.
    const Ref<SceneObject> model = p_item ? p_item->modelTemplate() : nullptr;
    if (!model) return nullptr;
    WorldObject& made = model->Instantiate().GetOrAdd<WorldObject>();
    // The actions are initialised here, before the item and the owner are assigned below, so their
    // Init cannot count on either.
    made.Init();
    made.itemVO = p_item;
    made.SetOwner(p_owner);
    return &made;
}

Ref<WorldObject> WorldObject::CloneObject(const Ref<WorldObject>& p_source, const std::string& p_owner) {
    if (!p_source) return nullptr;
    const SceneObject& source = p_source->object();
    Ref<WorldObject> made = GenerateObject(p_source->itemVO, p_owner);  // from the template, since the source may be moving, like an open door
    // Without a template the source itself is copied, in whatever pose it has at that moment.
    if (!made) made = source.Instantiate().Get<WorldObject>();
    made->nId = p_source->nId;
    // Needed for the copy made from the source. GenerateObject has already set the owner on its
    // own result.
    made->SetOwner(p_owner);
    SceneObject& copy = made->object();
    copy.name = source.name;
    copy.SetParent(source.parent());
    // Follows SetParent, because these values are relative to the parent and would mean another
    // place under a different one.
    copy.SetLocalPlace(source.localPosition(), source.localRotation(), source.localScale());
    return made;
}

void WorldObject::Init() {
    // The flag is set before InitParts runs, so an action that calls Init again from its own Init
    // returns at once instead of recursing.
    if (!std::exchange(isInited, true)) InitParts();
}

void WorldObject::InitParts() {
    if (!rigid) rigid = object().Get<RigidBody>();
    if (!boundInfo) boundInfo = object().Get<WorldObjectBoundInfo>();
    // The bounds come before the actions, so that an action can already read the scaled sizes in
    // its Init.
    if (boundInfo) boundInfo->Init(this);
    LoadCurrentActions();
    for (WorldObjectAction& action : LiveList(allActions)) action.Init(this);
}

void WorldObject::CallDestroy() {
    // Actions go first, while the item and the bounds are still set and can be read during their
    // cleanup.
    for (WorldObjectAction& action : LiveList(allActions)) action.CallDestroy();
    allActions.clear();
    itemVO = nullptr;
    dragItemData = nullptr;
    boundInfo = nullptr;
    object().Destroy();
}

// ---- Actions

void WorldObject::LoadCurrentActions() {
    // A list that already has entries is kept, so a second call does not pick up components added
    // since.
    if (allActions.empty()) allActions = OwnComponents<WorldObjectAction>();
}

bool WorldObject::RemoveAction(const Ref<WorldObjectAction>& p_action) {
    const Ref<WorldObjectAction> action = p_action;  // a copy, since p_action may refer to the list entry that is erased
    if (!action) return false;
    // Erases each matching entry, duplicates included, before the action is destroyed. An action
    // that was not listed is still destroyed, but the result is false.
    const bool wasListed = std::erase(allActions, action) > 0;
    action->CallDestroy();
    return wasListed;
}

// ---- Bounds and physics

WorldObjectBoundInfo& WorldObject::AddBound() {
    if (boundInfo) return *boundInfo;
    boundInfo = &object().GetOrAdd<WorldObjectBoundInfo>();
    // Gives the component its main object and computes its scaled sizes, so the caller can use it
    // right away.
    boundInfo->Init(this);
    return *boundInfo;
}

RigidBody& WorldObject::AddRigid() {
    if (rigid) return *rigid;
    rigid = &object().Add<RigidBody>();
    // A new body starts kinematic, so physics does not move the object until EnablePhysics(true).
    rigid->isKinematic = true;
    return *rigid;
}

void WorldObject::RemoveRigid() {
    if (rigid) rigid->Destroy();
    rigid = nullptr;
}

void WorldObject::EnablePhysics(bool p_enable) {
    if (!rigid) return;
    rigid->isKinematic = !p_enable;
    // Drops the remaining motion, so that the object does not resume it when physics is turned on
    // again.
    if (!p_enable) rigid->velocity = rigid->angularVelocity = {};
}

bool WorldObject::IsNeighborBlock(const Ref<WorldObject>& p_neighbor, float p_allowError) const {
    // The tolerance widens the neighbor's box, not this one. An object is not its own neighbor,
    // and without bounds it has none.
    return boundInfo && p_neighbor.Get() != this && boundInfo->IsNeighbor(p_neighbor, p_allowError);
}

// ---- Paint

std::vector<Ref<SurfaceRenderer>> WorldObject::paintedRenderers() const { return object().GetAllInChildren<SurfaceRenderer>(); }

// No paint becomes the default color, which SetColor treats as white and so restores the original
// look.
void WorldObject::SetColorVO(const Shared<PaintMaterialVO>& p_paint) { SetColor(p_paint ? p_paint->color : Color()); }

void WorldObject::SetMaterialVO(const Shared<PaintMaterialVO>& p_paint) {
    if (p_paint && !p_paint->texture.empty()) SetTexture(Texture::Find(p_paint->texture));
}

// White takes the paint off.
void WorldObject::SetColor(const Color& p_color) {
    const auto renderers = paintedRenderers();
    const bool isPaint = p_color != Color();
    for (std::size_t i = 0; i < renderers.size(); ++i) {
        if (!renderers[i]) continue;
        Material& material = renderers[i]->OwnMaterial();
        // Saves the renderer's own color the first time it is reached, before the next lines
        // overwrite it. Slots are matched by index, so the renderers must keep their order between
        // calls.
        if (i >= ownColors.size()) ownColors.resize(i + 1, material.color);
        const Color& own = ownColors[i];
        // Alpha stays the renderer's own: a pane with alpha 0.3 painted red becomes red at 0.3,
        // and white gives back its saved color.
        material.color = isPaint ? Color{p_color.r, p_color.g, p_color.b, own.a} : own;
        // Glass has no hues to cover, and panes that differ only in colors are drawn at once.
        if (own.a == 1) material.SetFloat("_Painted", isPaint ? 1.f : 0.f);
    }
}

void WorldObject::SetTexture(const Shared<Texture>& p_texture) {
    if (!p_texture) return;
    const auto renderers = paintedRenderers();
    for (SurfaceRenderer& renderer : LiveList(renderers)) renderer.OwnMaterial().texture = p_texture;
}

// ---- Input

template <class... Arguments> void WorldObject::NotifyActions(void (IWorldObjectAction::*p_reaction)(Arguments...), Arguments... p_arguments) {
    for (WorldObjectAction& action : LiveList(allActions)) (action.*p_reaction)(p_arguments...);
}

void WorldObject::EventOnOver() { NotifyActions(&IWorldObjectAction::EventOnOver); }
void WorldObject::EventOnOut() { NotifyActions(&IWorldObjectAction::EventOnOut); }

void WorldObject::EventOnFocus() {
    if (!std::exchange(isFocused, true)) NotifyActions(&IWorldObjectAction::EventOnFocus);
}

void WorldObject::EventOnLostFocus() {
    if (std::exchange(isFocused, false)) NotifyActions(&IWorldObjectAction::EventOnLostFocus);
}

void WorldObject::EventOnPress() {
    if (!std::exchange(isPressed, true)) NotifyActions(&IWorldObjectAction::EventOnPress);
}

void WorldObject::EventOnRelease(bool p_inside) {
    // The flag is cleared only afterwards, so actions can tell a release that follows a press from
    // one that does not.
    NotifyActions(&IWorldObjectAction::EventOnRelease, isPressed, p_inside);
    isPressed = false;
}

void WorldObject::EventOnSelect(int p_selectAgain) {
    // Not guarded by the flag, so selecting again notifies again. During the call isSelected still
    // holds the earlier state.
    NotifyActions(&IWorldObjectAction::EventOnSelect, p_selectAgain);
    isSelected = true;
}

void WorldObject::EventOnDeselect() {
    NotifyActions(&IWorldObjectAction::EventOnDeselect);
    isSelected = false;
}

void WorldObject::EventOnStartDrag() {
    if (!std::exchange(isMoving, true)) NotifyActions(&IWorldObjectAction::EventOnStartDrag);
}

void WorldObject::EventOnUpdateDrag() { NotifyActions(&IWorldObjectAction::EventOnUpdateDrag); }

void WorldObject::EventOnEndDrag() {
    // An end without a started drag is dropped, and so is a second end.
    if (std::exchange(isMoving, false)) NotifyActions(&IWorldObjectAction::EventOnEndDrag);
}

}  // namespace game
