#pragma once

#include <string>
#include <vector>

#include "game/combat/agents/AIManager.h"

namespace game {

class ModelCharacterController;

// A non-player character, such as the vendor of a food stand: a human avatar in a fixed outfit, with a speech bubble and no name.
class AINPCController : public AIManager {
    EXPOSE(AINPCController, AIManager, accessoriesVOs, avatarContainer)
public:
    const Shared<AvatarData> avatarData = std::make_shared<AvatarData>();
    Ref<ModelCharacterController> avatarModel;  // null until GenerateNPC
    std::vector<Shared<AccessoriesVO>> accessoriesVOs;
    Ref<SceneObject> avatarContainer;

    void LoadNPC();
    void GenerateNPC(const Shared<CharacterVO>& p_character);
    void ShowNPCMessage(const std::string& p_message) const;
    void AnimateCharacterWave() const;

    void OnStart() override;
};

}  // namespace game
