/*
 * Renders items with an offscreen camera into textures, keeps these by item id, and shows them in
 * Picture components. Of returns a kept texture or lets Take build a studio far below the scenes:
 * a callback puts the model there and returns its outline, Aim fits the camera to it, and the
 * drawn pixels are corrected before the studio is destroyed. ItemPicture shows kept pictures and
 * plain colors at once, others from OnFrame, where a frame number shared by its instances spreads
 * the rendering over several frames.
 */
#include "game/ui/ItemPictures.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <utility>

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "game/avatar/AvatarItems.h"
#include "game/avatar/ModelBaseController.h"
#include "game/avatar/ModelPart.h"
#include "game/data/ItemManager.h"

namespace game {

REGISTER(ItemPicture)

constexpr int PICTURE_SIZE = 256;
constexpr float FIELD_OF_VIEW = 20;
constexpr Vector3 STUDIO{0, -1000, 0};  // away from all scenes, but near enough to the origin for exact shadows on small objects

Bounds ItemPictures::BoundsOf(const SceneObject& p_model) {
    std::optional<Bounds> all;
    for (const Ref<Renderer>& renderer : p_model.GetAllInChildren<Renderer>()) {
        if (!renderer->isOn()) continue;
        if (all) all->Include(renderer->bounds());
        else all = renderer->bounds();
    }
    return all.value_or(Bounds::Around(p_model.position(), Vector3::ONE / 2));
}

ItemPictures::Outline ItemPictures::CornersOf(const Bounds& p_box) {
    Outline corners;
    for (const float x : {p_box.min.x, p_box.max.x})
        for (const float y : {p_box.min.y, p_box.max.y})
            for (const float z : {p_box.min.z, p_box.max.z}) corners.push_back({x, y, z});
    return corners;
}

ItemPictures::Outline ItemPictures::OutlineOf(const SceneObject& p_model) {
    Outline outline;
    const auto include = [&outline](const auto& p_surface) {
        if (!p_surface || !p_surface->isOn() || !p_surface->mesh) return;
        const Mesh& mesh = *p_surface->mesh;
        // Follows the triangles instead of the vertex list, so that every three successive points
        // form a triangle, as OneOfPair expects. Vertices that several triangles share are
        // repeated.
        for (const int corner : mesh.triangles) outline.push_back(p_surface->object().ToWorld(mesh.vertices[static_cast<std::size_t>(corner)]));
    };
    for (const Ref<Renderer>& renderer : p_model.GetAllInChildren<Renderer>()) {
        include(renderer.As<MeshRenderer>());
        include(renderer.As<SkinnedRenderer>());
    }
    return outline.empty() ? CornersOf(BoundsOf(p_model)) : outline;
}

void ItemPictures::Aim(Camera& p_camera, const Outline& p_outline, const Vector3& p_forward) {
    SceneObject& eye = p_camera.object();
    eye.SetForward(p_forward);
    // The outline must not be empty, as its first point starts the box. The box is in the eye's
    // own axes, so the eye has to be turned before this and moved only afterwards.
    Bounds seen{eye.ToLocal(p_outline.front()), eye.ToLocal(p_outline.front())};
    for (const Vector3& point : p_outline) seen.Include(eye.ToLocal(point));
    const float reach = std::max(seen.size().x, seen.size().y) * 0.52f;
    // Half of the larger side plus a margin of 4 % must fit into half the field of view at the
    // front of the box, so half its depth is added. A box of 1 x 0.5 x 0.4 gives reach 0.52 and
    // distance 0.52 / tan 10° + 0.2, about 3.15; nearest becomes 1.47 and farthest 6.3, while the
    // box lies between 2.95 and 3.35.
    const float distance = reach / std::tan(FIELD_OF_VIEW / 2 / DEGREES) + seen.size().z / 2;
    eye.SetPosition(eye.ToWorld(seen.center() - Vector3::FORWARD * distance));
    p_camera.fieldOfView = FIELD_OF_VIEW;
    p_camera.nearest = (distance - seen.size().z / 2) / 2;  // as far as possible, for the depth precision of thin layers
    p_camera.farthest = distance * 2;
}

// Blending over a transparent background multiplies colors by their alpha, which would darken glass and soft edges when the picture is drawn.
static void DivideByAlpha(Texture& p_picture) {
    // A channel of 64 at alpha 128 becomes 64 * 255 / 128 = 127. Pixels with alpha 0 are left
    // alone, which avoids a division by zero, and the limit of 255 catches channels greater than
    // their alpha.
    Image image = p_picture.image();
    for (std::size_t i = 0; i < image.pixels.size(); i += 4)
        for (std::size_t channel = i; channel < i + 3; ++channel)
            if (const int alpha = image.pixels[i + 3]; alpha > 0)
                image.pixels[channel] = static_cast<std::uint8_t>(std::min(image.pixels[channel] * 255 / alpha, 255));
    p_picture.Write(0, 0, image);
}

Shared<Texture> ItemPictures::Take(const Callback<Outline(SceneObject&)>& p_furnish, const Vector3& p_from) {
    SceneObject& studio = SceneObject::Make("Studio");
    studio.SetPosition(STUDIO);
    SceneObject& stand = SceneObject::Make("Stand", studio);
    stand.SetRotation(Quaternion::About(Vector3::UP, 180));  // the model faces the camera, which looks in the direction of the light
    const Outline outline = p_furnish(stand);
    // Set after the callback, so that the model it has placed gets the layer too; the camera draws
    // no other layer.
    studio.SetLayer(FindLayer("Preview"), SceneObject::Below::ALL);

    Camera& camera = SceneObject::Make("Eye", studio).Add<Camera>();
    Aim(camera, outline, -p_from);
    camera.layers = {FindLayer("Preview")};
    camera.clear = Camera::Clear::COLOR;
    camera.background = {0, 0, 0, 0};
    camera.target = std::make_shared<Texture>(Image(PICTURE_SIZE, PICTURE_SIZE));
    camera.Draw();
    // This reference keeps the texture when the studio is destroyed with the camera in it. That
    // happens at once, because the next Take uses the same place and layer and would draw this
    // model as well.
    const Shared<Texture> picture = camera.target;
    picture->FinishDrawing();
    DivideByAlpha(*picture);
    studio.DestroyNow();
    return picture;
}

// Returns whether an item is best seen from behind, such as packs, tails, capes and elbow pads.
static bool IsSeenFromBehind(ModelPartType p_place, const SceneObject& p_model) {
    using enum ModelPartType;
    if (p_place == JETPACK || p_place == ARMOR_ARMS) return true;
    // Models face their local +z, so a belt or chest accessory counts as worn behind if its center
    // is clearly behind the origin: at z = -0.1 it does, at -0.02 not. PutUp asks before it hides
    // other parts, so these affect the center too.
    return (p_place == BELT || p_place == CHEST_ACCESSORY) && p_model.ToLocal(ItemPictures::BoundsOf(p_model).center()).z < -0.04f;
}

// Returns the right half of the outline if there is a gap in the middle. So only one glove or pad of a pair is shown, and larger.
static ItemPictures::Outline OneOfPair(const ItemPictures::Outline& p_outline, float p_middle) {
    constexpr float GAP = 0.08f;  // on each side of the middle of the body
    ItemPictures::Outline one;
    for (std::size_t i = 0; i < p_outline.size(); ++i) {
        // The next corner within the same triple: 3, 4, 5 lead to 4, 5, 3. The eight corners of a
        // box are no triples, so the last index, 7, is limited to itself.
        const std::size_t next = i % 3 == 2 ? i - 2 : std::min(i + 1, p_outline.size() - 1);  // corner of the triangle
        const float side = p_outline[i].x - p_middle;
        // A corner near the middle, or an edge that crosses it, means that the item is in one
        // piece. Two gloves at 0.3 to 0.4 on either side pass, and only the points on the positive
        // side are kept; nothing is hidden, the camera just aims at them.
        if (std::abs(side) < GAP || side * (p_outline[next].x - p_middle) < 0) return p_outline;
        if (side > 0) one.push_back(p_outline[i]);
    }
    return one.empty() ? p_outline : one;
}

// Instantiates the model and shows only the parts of the item itself, since a template may contain a whole outfit.
static SceneObject& PutUp(const SceneObject& p_template, SceneObject& p_stand) {
    SceneObject& model = p_template.Instantiate(p_stand);
    const Ref<ModelPartInfo> info = model.Get<ModelPartInfo>();
    if (info && IsSeenFromBehind(info->part->type, model)) model.SetLocalRotation(Quaternion::About(Vector3::UP, 180));
    if (!info || info->part->renderers.empty()) return model;
    for (const Ref<Renderer>& renderer : model.GetAllInChildren<Renderer>()) {
        // The list may contain null. BoundsOf and OutlineOf skip renderers that are off, so the
        // camera aims at the item alone.
        const auto isPart = [&](const Ref<SceneObject>& p_part) { return p_part && renderer->object().IsBelow(*p_part); };
        if (std::ranges::none_of(info->part->renderers, isPart)) renderer->enabled = false;
    }
    return model;
}

static Shared<Texture> TakePaintedFace(const Shared<AvatarSkinVO>& p_paint) {
    constexpr float HEIGHT = 1.54f, REACH = 0.17f;  // HEIGHT: the middle of the face; REACH: from there to the edges of the picture
    constexpr float FRONT = -0.165f;                // the front of the face, which looks at the camera
    const Shared<CharacterVO> human = ItemManager::GetItem<CharacterVO>("CharacterHuman");
    if (!human) return nullptr;
    const auto showFace = [&](SceneObject& p_stand) {
        ModelBaseController::LoadCharacter(p_stand, human)->UpdateFacePaint(p_paint);
        const Vector3 middle = p_stand.position() + Vector3{0, HEIGHT, FRONT};
        return ItemPictures::CornersOf(Bounds::Around(middle, {REACH, REACH, 0}));
    };
    return ItemPictures::Take(showFace, {0, 0, -1});
}

static std::map<std::string, Shared<Texture>> pictures;

bool ItemPictures::IsTaken(const ItemVO& p_item) { return pictures.contains(p_item.id); }

Shared<Texture> ItemPictures::Of(const ItemVO& p_item) {
    constexpr std::size_t MAX_KEPT = 100;  // besides the pictures that are in use
    // A count of 1 means that only the map holds the texture. Null has a count of 0, so items
    // without a picture stay recorded and are not tried again.
    if (pictures.size() > MAX_KEPT) std::erase_if(pictures, [](const auto& p_taken) { return p_taken.second.use_count() == 1; });
    const auto [place, isNew] = pictures.try_emplace(p_item.id);
    if (!isNew) return place->second;
    const auto skin = ItemManager::GetItem<AvatarSkinVO>(p_item.id);
    if (skin && skin->partType == AccessoriesType::HEAD_WARPAINT) place->second = TakePaintedFace(skin);
    else if (const Ref<SceneObject> model = p_item.modelTemplate())
        place->second = Take([&](SceneObject& p_stand) {
            SceneObject& shown = PutUp(*model, p_stand);
            // Multiplied from the left, the offset turns the model about the axes of the stand, on
            // top of the half turn that PutUp may have made.
            shown.SetLocalRotation(Quaternion::FromEuler(p_item.previewTransform.rotationOffset) * shown.localRotation());
            return shown.Get<ModelPartInfo>() ? OneOfPair(OutlineOf(shown), p_stand.position().x) : OutlineOf(shown);
        });
    return place->second;
}

std::optional<Color> ItemPictures::ColorOf(const ItemVO& p_item) {
    const auto* paint = dynamic_cast<const PaintMaterialVO*>(&p_item);
    const auto* skin = dynamic_cast<const AvatarSkinVO*>(&p_item);
    if (paint && paint->isChangeColor) return paint->color;
    if (skin && skin->partType != AccessoriesType::HEAD_WARPAINT && skin->isChangeColor()) return skin->color();
    return std::nullopt;
}

void ItemPicture::OnStart() {
    if (!model.empty()) ShowModel(model);
    else if (const Shared<ItemVO> shown = ItemManager::GetItem(item)) Show(shown);
}

void ItemPicture::ShowModel(const TemplatePath& p_model, const Vector3& p_rotation) {
    const auto shown = std::make_shared<ItemVO>();
    shown->id = shown->modelTemplatePath = p_model;
    shown->previewTransform.rotationOffset = p_rotation;
    Show(shown);
}

void ItemPicture::Show(const Shared<ItemVO>& p_item) {
    item = p_item->id;
    // Drops an item that is still waiting, which would otherwise replace this one in a later
    // frame.
    awaited = nullptr;
    if (ItemPictures::IsTaken(*p_item) || ItemPictures::ColorOf(*p_item)) return ShowNow(*p_item);
    awaited = p_item;
    object().Get<Picture>()->enabled = false;
    if (icon) icon->enabled = false;
}

void ItemPicture::CancelIn(const Ref<Picture>& p_picture) {
    const Ref<ItemPicture> shown = p_picture->object().Get<ItemPicture>();
    if (!shown) return;
    shown->item.clear();
    shown->awaited = nullptr;
}

void ItemPicture::ShowIn(const Ref<Picture>& p_picture, const Ref<Sprite>& p_icon, const Shared<ItemVO>& p_item) {
    ItemPicture& shown = p_picture->object().GetOrAdd<ItemPicture>();
    shown.icon = p_icon;
    shown.Show(p_item);
}

void ItemPicture::OnFrame() {
    static int lastFrame = 0;
    // The first waiting instance in a frame renders and the others wait, so 20 new items take 20
    // frames. An item whose picture has been taken meanwhile does not have to wait.
    if (!awaited || (lastFrame == Clock::frame() && !ItemPictures::IsTaken(*awaited))) return;
    lastFrame = Clock::frame();
    ShowNow(*std::exchange(awaited, nullptr));
}

void ItemPicture::ShowNow(const ItemVO& p_item) {
    Picture& picture = *object().Get<Picture>();
    picture.texture = ItemPictures::Of(p_item);
    picture.enabled = picture.texture != nullptr;
    if (!icon) return;
    icon->enabled = !picture.enabled;
    if (const auto color = ItemPictures::ColorOf(p_item)) icon->color = *color;
}

}  // namespace game
