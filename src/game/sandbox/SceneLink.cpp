#include "engine/object/Register.h"
#include "engine/resources/Scenes.h"
#include "game/Engine.h"

namespace game {

// Lets a button of a test scene open another one.
class SceneLink : public Component {
    EXPOSE(SceneLink, Component, scene, Open)
public:
    std::string scene;

    void Open() { Scenes::Load(scene); }
};
REGISTER(SceneLink)

}  // namespace game
