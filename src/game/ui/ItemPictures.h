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

namespace engine {
class Camera;
}

namespace game {

class ItemVO;

// Renders thumbnails of models, for lists, shops and inventories.
class ItemPictures {
public:
    static Shared<Texture> Of(const ItemVO& p_item);  // null if it has neither a model nor a painted face; rendered at the first access
    static bool IsTaken(const ItemVO& p_item);
    static std::optional<Color> ColorOf(const ItemVO& p_item);  // the color of a paint or skin that only consists of a color

    // Renders a picture. The callback places the model in the studio, and returns the points that the picture has to contain.
    using Outline = std::vector<Vector3>;
    static Shared<Texture> Take(const Callback<Outline(SceneObject&)>& p_furnish, const Vector3& p_from = {0.35f, 0.3f, -1});
    static Outline CornersOf(const Bounds& p_box);
    static Bounds BoundsOf(const SceneObject& p_model);  // the bounds of all visible parts

    // Returns the corners of a model's triangles in world space. The model must be in its bind pose, since skinning is ignored.
    static Outline OutlineOf(const SceneObject& p_model);
    // Places the camera so that the outline fills the picture, seen in the given direction.
    static void Aim(Camera& p_camera, const Outline& p_outline, const Vector3& p_forward);
};

// Shows an item in the Picture on its object, which is hidden if the item has no model.
class ItemPicture : public Component {
    EXPOSE(ItemPicture, Component, item, model, icon)
public:
    std::string item;
    TemplatePath model;  // for models that are not items
    Ref<Sprite> icon;    // shown if the item has no model

    // Shows an item. Only one new picture is rendered per frame, so that a page with many items opens at once.
    void Show(const Shared<ItemVO>& p_item);
    void ShowModel(const TemplatePath& p_model, const Vector3& p_rotation = {});  // in degrees
    void OnStart() override;
    void OnFrame() override;

    // The same for a Picture whose template has no ItemPicture; CancelIn is for showing something else there afterwards.
    static void ShowIn(const Ref<Picture>& p_picture, const Ref<Sprite>& p_icon, const Shared<ItemVO>& p_item);
    static void CancelIn(const Ref<Picture>& p_picture);

private:
    void ShowNow(const ItemVO& p_item);
    Shared<ItemVO> awaited;
};

}  // namespace game
