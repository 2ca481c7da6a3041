#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/maths/Bounds.h"
#include "engine/object/SceneObject.h"
#include "engine/render/Texture.h"
#include "engine/resources/Templates.h"
#include "engine/ui/Sprite.h"
#include "game/Engine.h"

namespace game {

class ItemVO;

// Renders thumbnails of models, for lists, shops and inventories.
class ItemPictures {
public:
    static Shared<Texture> Of(const ItemVO& p_item);  // none when it has no model; taken when it is first asked for
    static bool IsTaken(const ItemVO& p_item);
    static std::optional<Color> ColorOf(const ItemVO& p_item);  // of a paint or a skin, which is nothing but its color

    // The callback places the model in the studio, and returns the points that the picture has to contain.
    using Outline = std::vector<Vector3>;
    static Shared<Texture> Take(const Callback<Outline(SceneObject&)>& p_furnish, const Vector3& p_from = {0.35f, 0.3f, -1});
    static Outline CornersOf(const Bounds& p_box);
    static Bounds BoundsOf(const SceneObject& p_model);  // of all that is seen of it
};

// Lets the picture on its object show an item; it is seen only when that has a model.
class ItemPicture : public Component {
    EXPOSE(ItemPicture, Component, item, model, icon)
public:
    std::string item;
    TemplatePath model;  // of something that is no item, instead
    Ref<Sprite> icon;    // seen instead when the item has no model

    // New pictures are rendered one in each frame, so that a page full of them opens at once.
    void Show(const Shared<ItemVO>& p_item);
    void ShowModel(const TemplatePath& p_model, const Vector3& p_rotation = {});  // in degrees
    void OnStart() override;
    void OnFrame() override;

private:
    void ShowNow(const ItemVO& p_item);
    Shared<ItemVO> awaited;
};

}  // namespace game
