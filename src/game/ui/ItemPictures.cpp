#include "game/ui/ItemPictures.h"

#include <algorithm>
#include <map>
#include <optional>

#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Sprite.h"
#include "game/avatar/ModelPart.h"
#include "game/data/ItemManager.h"

namespace game {

REGISTER(ItemPicture)

constexpr int PICTURE_SIZE = 256;
constexpr float FIELD_OF_VIEW = 20;
constexpr Vector3 STUDIO{0, -8000, 0};  // where nobody else is

Bounds ItemPictures::BoundsOf(const SceneObject& p_model) {
    std::optional<Bounds> all;
    for (const Ref<Renderer>& renderer : p_model.GetAllInChildren<Renderer>()) {
        if (!renderer->isOn()) continue;
        if (all) all->Include(renderer->bounds());
        else all = renderer->bounds();
    }
    return all.value_or(Bounds::Around(p_model.position(), Vector3::ONE / 2));
}

Shared<Texture> ItemPictures::Take(const Callback<Bounds(SceneObject&)>& p_furnish, const Vector3& p_from) {
    SceneObject& studio = SceneObject::Make("Studio");
    studio.SetPosition(STUDIO);
    SceneObject& stand = SceneObject::Make("Stand", studio);
    stand.SetRotation(Quaternion::About(Vector3::UP, 180));  // things look at the camera, and the camera to where the light goes
    const Bounds frame = p_furnish(stand);
    studio.SetLayer(FindLayer("Preview"), SceneObject::Below::ALL);

    SceneObject& eye = SceneObject::Make("Eye", studio);
    const float reach = std::max({frame.size().x, frame.size().y, frame.size().z * 0.5f}) * 0.56f;
    const Vector3 way = p_from.normalized();
    eye.SetPosition(frame.center() + way * (reach / std::tan(FIELD_OF_VIEW / 2 / DEGREES) + frame.size().z / 2));
    eye.SetForward(-way);
    Camera& camera = eye.Add<Camera>();
    camera.layers = {FindLayer("Preview")};
    camera.clear = Camera::Clear::COLOR;
    camera.background = {0, 0, 0, 0};
    camera.fieldOfView = FIELD_OF_VIEW;
    camera.target = std::make_shared<Texture>(Image(PICTURE_SIZE, PICTURE_SIZE));
    camera.Draw();
    const Shared<Texture> picture = camera.target;
    studio.DestroyNow();
    return picture;
}

// Packs, tails and capes, and pads for the elbows.
static bool IsSeenFromBehind(ModelPartType p_place, const SceneObject& p_model) {
    using enum ModelPartType;
    if (p_place == JETPACK || p_place == ARMOR_ARMS) return true;
    return (p_place == BELT || p_place == CHEST_ACCESSORY) && p_model.ToLocal(ItemPictures::BoundsOf(p_model).center()).z < -0.04f;
}

// Of a whole outfit only what belongs to the item.
static SceneObject& PutUp(const SceneObject& p_template, SceneObject& p_stand) {
    SceneObject& model = p_template.Instantiate(p_stand);
    const Ref<ModelPartInfo> info = model.Get<ModelPartInfo>();
    if (info && IsSeenFromBehind(info->part->type, model)) model.SetLocalRotation(Quaternion::About(Vector3::UP, 180));
    if (!info || info->part->renderers.empty()) return model;
    for (const Ref<Renderer>& renderer : model.GetAllInChildren<Renderer>()) {
        const auto isPart = [&](const Ref<SceneObject>& p_part) { return p_part && renderer->object().IsBelow(*p_part); };
        if (std::none_of(info->part->renderers.begin(), info->part->renderers.end(), isPart)) renderer->enabled = false;
    }
    return model;
}

Shared<Texture> ItemPictures::Of(const ItemVO& p_item) {
    static std::map<std::string, Shared<Texture>> pictures;
    const auto [place, isNew] = pictures.try_emplace(p_item.id);
    if (!isNew) return place->second;
    if (const Ref<SceneObject> model = p_item.modelTemplate())
        place->second = Take([&model](SceneObject& p_stand) { return BoundsOf(PutUp(*model, p_stand)); });
    return place->second;
}

void ItemPicture::OnStart() {
    Picture& picture = *object().Get<Picture>();
    const Shared<ItemVO> shown = ItemManager::GetItem(item);
    picture.texture = shown ? ItemPictures::Of(*shown) : nullptr;
    picture.enabled = picture.texture != nullptr;
}

}  // namespace game
