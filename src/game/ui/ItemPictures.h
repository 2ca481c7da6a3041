#pragma once

#include <string>
#include <vector>

#include "engine/maths/Bounds.h"
#include "engine/object/SceneObject.h"
#include "engine/render/Texture.h"
#include "game/Engine.h"

namespace game {

class ItemVO;

// Renders thumbnails of models, for lists, shops and inventories.
class ItemPictures {
public:
    static Shared<Texture> Of(const ItemVO& p_item);  // none when it has no model; taken when it is first asked for

    // Whoever furnishes the studio puts there what is to be seen, and answers the points that the picture has to show, from that side.
    using Outline = std::vector<Vector3>;
    static Shared<Texture> Take(const Callback<Outline(SceneObject&)>& p_furnish, const Vector3& p_from = {0.35f, 0.3f, -1});
    static Outline CornersOf(const Bounds& p_box);
    static Bounds BoundsOf(const SceneObject& p_model);  // of all that is seen of it
};

// Lets the picture on its object show an item; it is seen only when that has a model.
class ItemPicture : public Component {
    EXPOSE(ItemPicture, Component, item)
public:
    std::string item;
    void OnStart() override;
};

}  // namespace game
