/*
 * Seats a driver by making its body kinematic and joining it to the machine, then moves it to the
 * seat in each late frame until it is released.
 */
#include "game/world/objects/machines/WorldComponentCockpit.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(WorldComponentCockpit)

void WorldComponentCockpit::SetCharacterConnection(const Ref<RigidBody>& p_characterRigid) {
    // Frees an earlier driver first, who would otherwise stay kinematic. With no block or body
    // given, the seat is simply left empty.
    RemoveCharacterConnection();
    const auto block = mainObject.As<WorldBlockObject>();
    if (!block || !p_characterRigid) return;
    // The joint goes on the block if it has its own rigid body or no group, otherwise on the
    // group.
    const Ref<WorldObject> holder = block->rigid || !block->groupParent ? Ref<WorldObject>(block) : Ref<WorldObject>(block->groupParent);
    characterRigid = p_characterRigid;
    characterRigid->isKinematic = true;
    characterLink = &holder->object().Add<FixedJoint>();
    characterLink->carriesPartner = true;
    characterLink->connectedBody = characterRigid;
    isCharacterInsideCockpit = true;
    Audio::Play("sfx_3Dworld_entercockpit", &object());
}

void WorldComponentCockpit::RemoveCharacterConnection() {
    isCharacterInsideCockpit = false;
    if (characterLink) {
        characterLink->enabled = false;  // releases the driver at once
        characterLink->Destroy();
    }
    if (characterRigid) characterRigid->isKinematic = false;
    characterLink = nullptr;
    characterRigid = nullptr;
}

void WorldComponentCockpit::OnLateFrame() {
    if (!isCharacterInsideCockpit) return;
    // Without a body there is nobody to seat, so the joint and the flag are cleared.
    if (!characterRigid) RemoveCharacterConnection();
    else if (sitPosition) characterRigid->object().SetPlace(sitPosition->position(), sitPosition->rotation());
}

}  // namespace game
