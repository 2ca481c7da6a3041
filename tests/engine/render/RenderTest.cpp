// What cameras draw of objects in the world.
#include <gtest/gtest.h>

#include "engine/object/Register.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Blur.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/Shapes.h"
#include "engine/ui/Overlay.h"
#include "engine/ui/Sprite.h"
#include "support/Pictures.h"

namespace engine {

namespace {

const Color BLACK{0, 0, 0, 1}, WHITE, RED{1, 0, 0, 1}, GREEN{0, 1, 0, 1}, BLUE{0, 0, 1, 1};

// Creates a camera that sees 10 by 10 metres around the origin, in plain colors on black. A metre is 10 pixels.
Camera& MakeCamera() {
    auto& camera = MakeAt("Camera", {0, 0, -10}).Add<Camera>();
    camera.isOrthographic = true;
    camera.clear = Camera::Clear::COLOR;
    return camera;
}

// At relies on this size: the origin is at pixel (50, 50), and (-3, 2) is at (20, 70).
Image Draw(const std::string& p_name) { return TakePicture(p_name, 100, 100); }

// Returns the color at a place in metres.
Color At(const Image& p_picture, float p_x, float p_y) { return p_picture.At(50 + Truncate(p_x * 10), 50 + Truncate(p_y * 10)); }

// Each call makes a new material, so a test can change that of one cube without touching the
// others.
Shared<Material> MakeUnlit(const Color& p_color) {
    auto material = std::make_shared<Material>();
    material->shader = "Unlit";
    material->color = p_color;
    return material;
}

// The cube gets a mesh and a material of its own. Tests change both through the returned renderer.
MeshRenderer& MakeCube(const Vector3& p_position, const Color& p_color, const Vector3& p_size = Vector3::ONE) {
    auto& cube = MakeAt("Cube", p_position).Add<MeshRenderer>();
    cube.mesh = std::make_shared<Mesh>(Shapes::Box(p_size));
    cube.materials = {MakeUnlit(p_color)};
    return cube;
}

// A macro, so that a failure names the line of the test. It ends within a stream, to which callers
// can add their own words. Colors written with braces need parentheses around them, since their
// commas would split the argument.
#define EXPECT_COLOR(picture, x, y, color) EXPECT_LT(Difference(At(picture, x, y), color), 0.02f) << "at " << (x) << ", " << (y)

TEST(RenderTest, SignsStaySharpAndOccludedOverAnUpscaledWorld) {
    MakeCamera();
    auto& sign = MakeAt("Sign", {0, 0, 0}).Add<Sprite>();
    sign.object().layer = LAYER_DEFAULT;
    sign.spriteName = "square";
    // At 10 pixels per metre this is 62 pixels around the middle, from 19 up to 81. So pixel 80 is
    // the last one inside, and 81 the first outside.
    sign.size = {6.2f, 6.2f};
    auto& plate = SceneObject::Make("Plate", sign.object()).Add<Sprite>();
    plate.object().layer = LAYER_DEFAULT;
    plate.spriteName = "square";
    plate.size = {2, 2};
    plate.color = BLUE;
    // Plate and sign are at the same place, so depth alone decides that the plate lies beneath and
    // the middle stays white.
    plate.depth = -1;
    // The cube is 2 metres nearer to the camera than the sign, which reaches from -3.1 to 3.1 and
    // would cover it if distance were ignored.
    MakeCube({-2, 0, -2}, RED);
    Draw("sign");
    Screen::quality = 0;
    const Image picture = Draw("sign_upscaled");
    EXPECT_LT(Difference(picture.At(80, 50), WHITE), 0.02f) << "the last pixel within its edge";
    EXPECT_LT(Difference(picture.At(81, 50), BLACK), 0.02f) << "and the first one beyond";
    EXPECT_COLOR(picture, -2, 0, RED);
    EXPECT_COLOR(picture, 0, 0, WHITE) << ": its parts keep their order";
}

TEST(RenderTest, SkinnedMeshesFollowBonesThatChange) {
    MakeCamera();
    auto& snake = SceneObject::Make("Snake").Add<SkinnedRenderer>();
    auto mesh = std::make_shared<Mesh>(Shapes::Box({4, 1, 1}));
    // The right half of the box hangs on bone 1, the head, and the rest on bone 0, the tail, each
    // vertex with its full weight.
    for (const Vector3& vertex : mesh->vertices) mesh->skins.push_back({{static_cast<std::uint8_t>(vertex.x > 0 ? 1 : 0)}, {1}});
    // A bind pose undoes the place of its bone at rest. A vertex at x = -2 becomes -1 for the
    // tail, which stands at -1 and brings it back to -2. So the mesh looks unchanged until a bone
    // moves.
    mesh->bindPoses = {Matrix::Of({1, 0, 0}, {}), Matrix::Of({-1, 0, 0}, {})};
    // A box with sharp edges has 24 vertices, four for each of its six sides, and a shape needs
    // one move for each.
    mesh->blendShapes = {{"Flat", {}}, {"Tall", std::vector<Vector3>(24)}};
    // At full strength a vertex at 0.5 moves up by 1 to 1.5, which makes the snake three times as
    // high.
    for (std::size_t i = 0; i < 24; ++i) mesh->blendShapes[1].moves[i].y = mesh->vertices[i].y * 2;
    snake.mesh = mesh;
    snake.materials = {MakeUnlit(RED)};
    SceneObject &tail = MakeAt("Tail", {-1, 0, 0}), &head = MakeAt("Head", {1, 0, 0});
    snake.bones = {&tail, &head};
    Image picture = Draw("skinned");
    EXPECT_COLOR(picture, -1.8f, 0.3f, RED);
    EXPECT_COLOR(picture, 1.8f, -0.3f, RED);

    // With the shape applied, the right half now covers heights from 1.5 to 4.5 and leaves its old
    // place black, while the left half reaches from -1.5 to 1.5.
    head.SetPosition({1, 3, 0});
    snake.SetBlendShape("Tall", 100);
    picture = Draw("skinned_bent");
    EXPECT_COLOR(picture, 1.8f, 1.6f, RED);
    EXPECT_COLOR(picture, 1.8f, -0.3f, BLACK);
    EXPECT_COLOR(picture, -1.8f, 1.3f, RED);

    const SceneObject& copy = snake.object().Instantiate();
    EXPECT_EQ(copy.Get<SkinnedRenderer>()->mesh, snake.mesh);
    EXPECT_EQ(copy.Get<SkinnedRenderer>()->GetBlendShape(1), 100);
    // The copy would be drawn too and could hide what the next picture is to show.
    copy.Get<SkinnedRenderer>()->enabled = false;

    snake.bones[1] = nullptr;  // its vertices stay where the mesh has them
    picture = Draw("skinned_loose");
    EXPECT_COLOR(picture, 1.8f, -0.3f, RED);
}

TEST(RenderTest, NearerThingsHideOthersAlsoMirroredOnes) {
    MakeCamera();
    // Its front is at z = 0.5. The green cube, 2 metres deep by its scale, begins at z = -1 and so
    // lies before it, though it was made later.
    MakeCube({0, 0, 1}, RED, {4, 4, 1});
    MakeCube({0, 0, 0}, GREEN).object().SetLocalScale({-1, 1, -2});
    // The farthest of the three shows just where the red one ends, beyond x = 2, and no higher
    // than 0.5, so (3, 1) is black.
    MakeCube({0, 0, 3}, BLUE, {8, 1, 1});
    const Image picture = Draw("hidden");
    EXPECT_COLOR(picture, 0, 0, GREEN);
    EXPECT_COLOR(picture, 1, 0, RED);
    EXPECT_COLOR(picture, 3, 0, BLUE);
    EXPECT_COLOR(picture, 3, 1, BLACK);
}

// Leaves cover a red cube, which the camera keeps in sight. Their collider is as high as they are.
TEST(RenderTest, SceneryIsOpenBeforeWhatTheCameraFollowsUnlessItIsSolid) {
    Camera& camera = MakeCamera();
    camera.isOrthographic = false;
    camera.seeThrough = {LAYER_DEFAULT};
    camera.hole.radius = 1;
    MakeCube({0, 0, 0}, RED);
    SceneObject& leaves = MakeCube({0, 0, -3}, GREEN, {6, 6, 0.1f}).object();
    auto& collider = leaves.Add<BoxCollider>();
    // The colors are those expected at x = 0, 0.3 and 2.5. A slim collider, like a trunk, stays
    // visible while the leaves beside it open up. A wide one keeps everything closed, and so does
    // a bush right before the cube. Very near to the camera the leaves vanish as a whole, even at
    // 2.5.
    const struct {
        const char* name;
        float distance, width;  // of the leaves from the camera, and of their collider
        Color middle, beside, farther;
    } cases[] = {{"tree", 7, 0.2f, GREEN, RED, GREEN},
                 {"wall", 7, 5, GREEN, GREEN, GREEN},
                 {"bush", 9.4f, 0.2f, GREEN, GREEN, GREEN},
                 {"tree nearer to the camera", 3, 0.2f, RED, RED, BLACK}};
    for (const auto& [name, distance, width, middle, beside, farther] : cases) {
        // The camera stands at z = -10, so a distance of 7 means z = -3.
        leaves.SetPosition({0, 0, distance - 10});
        collider.size = Vector3{width, 6, width};
        Frame::Run(1);  // fading takes a moment
        const Image picture = Draw(Text("hole_", name));
        EXPECT_COLOR(picture, 0, 0, middle) << name;
        EXPECT_COLOR(picture, 0.3f, 0, beside) << name;
        EXPECT_COLOR(picture, 2.5f, 0, farther) << name;
    }
    // The last case left the leaves faded near the camera. They go back and get two seconds to
    // return, so that the next pictures show the effect of their shape alone.
    leaves.SetPosition({0, 0, -3});
    Frame::Run(2);
    // The leaves become 0.48 metres wide, but their collider, still 0.2 from the last case, just
    // 0.016. The place at 0.1 is outside the collider, and has to stay green all the same.
    leaves.SetLocalScale({0.08f, 1, 1});  // a pole, with a collider that is slimmer still
    EXPECT_COLOR(Draw("hole_pole"), 0.1f, 0, GREEN);
    leaves.SetLocalScale(Vector3::ONE);
    leaves.SetLocalRotation(Quaternion::FromEuler({60, 0, 0}));  // sloping twigs at the trunk, which would float before the cube
    collider.size = {0.2f, 6, 0.2f};
    EXPECT_COLOR(Draw("hole_twigs"), 0, 0, RED);
    // The same leaves count as solid once they have a body, and close again without a frame in
    // between.
    leaves.Add<RigidBody>();
    EXPECT_COLOR(Draw("hole_enemy"), 0, 0, GREEN);
}

TEST(RenderTest, SceneryFadesWithAllItsPartsAndReturns) {
    Camera& camera = MakeCamera();
    camera.isOrthographic = false;
    camera.seeThrough = {LAYER_DEFAULT};
    camera.hole.radius = 1;
    MakeCube({0, 0, 0}, RED);
    // In perspective, At no longer measures metres at every distance. The apple is at 1.1, but so
    // near to the camera that it appears around 3.4.
    MeshRenderer &tree = MakeCube({0, 0, -7}, GREEN, {6, 6, 0.1f}), &apple = MakeCube({1.1f, 0, -7.2f}, BLUE, {0.3f, 0.3f, 0.1f});
    // As a child of the tree, the apple has to fade and return together with it, though it lies
    // outside the middle of the picture.
    apple.object().SetParent(&tree.object());
    Draw("tree");
    // Fading takes time, so the picture is judged after a second.
    Frame::Run(1);
    Image picture = Draw("tree_faded");
    EXPECT_COLOR(picture, 0, 0, RED);
    EXPECT_COLOR(picture, 3.4f, 0, BLACK);
    camera.hole = {{}, 0, 1};  // as in a photo
    // Seconds pass before and after a drawing, so the tree has time to come back if these settings
    // allowed it. The middle stays red.
    Frame::Run(2);
    Draw("tree_in_photo");
    Frame::Run(2);
    EXPECT_COLOR(Draw("tree_in_photo"), 0, 0, RED);
    camera.hole = {};  // as the player looks through their own eyes
    Frame::Run(2);
    picture = Draw("tree_returned");
    EXPECT_COLOR(picture, 0, 0, GREEN);
    EXPECT_COLOR(picture, 3.4f, 0, BLUE);
}

TEST(RenderTest, TranslucentThingsShowWhatIsBehindThem) {
    MakeCamera();
    MakeCube({0, 0, 3}, RED, {9, 1, 1});
    // The nearer cube is made first, so the order of creation would be wrong for blending. From
    // far to near, red becomes (0.5, 0.5, 0) under green, and then (0.25, 0.25, 0.5) under blue.
    // The other order would give (0.25, 0.5, 0.25).
    MakeCube({-2, 0, 0}, {0, 0, 1, 0.5f});
    MakeCube({-2, 0, 1}, {0, 1, 0, 0.5f});
    // Additive green leaves the red behind it as it is, which makes yellow.
    MakeCube({2, 0, 0}, GREEN).materials[0]->blend = Blend::ADDITIVE;
    MeshRenderer& marked = MakeCube({0, 0, 0}, BLUE);  // a further material lies over the first
    // Half white over blue gives (0.5, 0.5, 1).
    marked.materials.push_back(MakeUnlit({1, 1, 1, 0.5f}));
    const Image picture = Draw("translucent");
    EXPECT_COLOR(picture, -2, 0, (Color{0.25f, 0.25f, 0.5f}));
    EXPECT_COLOR(picture, 2, 0, (Color{1, 1, 0}));
    EXPECT_COLOR(picture, 0, 0, (Color{0.5f, 0.5f, 1}));
}

TEST(RenderTest, MaterialsAreSharedUntilOneIsChanged) {
    MakeCamera();
    MeshRenderer &first = MakeCube({-2, 0, 0}, RED), &second = MakeCube({0, 0, 0}, RED);
    // Both lists now hold the same material. Without OwnMaterial, a change through one cube would
    // color the other as well.
    second.materials = first.materials;
    second.OwnMaterial().color = GREEN;
    // The copy is made while its model is green. The change to blue afterwards must not reach it.
    auto& copy = *second.object().Instantiate(Vector3{2, 0, 0}, Quaternion()).Get<MeshRenderer>();
    second.OwnMaterial().color = BLUE;
    EXPECT_EQ(&copy.OwnMaterial(), copy.materials[0].get());
    const Image picture = Draw("own_materials");
    EXPECT_COLOR(picture, -2, 0, RED);
    EXPECT_COLOR(picture, 0, 0, BLUE);
    EXPECT_COLOR(picture, 2, 0, GREEN);
}

TEST(RenderTest, TexturesRepeatAndMove) {
    MakeCamera();
    Image halves(32, 32);
    // The index runs through the rows: 37 is column 5 of row 1. The left half is red and the right
    // one green.
    for (int i = 0; i < 32 * 32; ++i) halves.Set(i % 32, i / 32, i % 32 < 16 ? RED : GREEN);
    MeshRenderer& wall = MakeCube({0, 0, 0}, WHITE);
    wall.mesh = std::make_shared<Mesh>(Shapes::Plane({8, 8}));
    // The plane lies flat, and is set upright to face the camera.
    wall.object().SetRotation(Quaternion::FromEuler({-90, 0, 0}));
    wall.materials[0]->texture = std::make_shared<Texture>(halves);
    Image picture = Draw("texture");
    EXPECT_COLOR(picture, -3, 2, RED);
    EXPECT_COLOR(picture, 3, 2, GREEN);
    // The wall is 8 metres wide, so x = 3 is at 0.875 of the texture, in the green. Moved by a
    // half it is 1.375, which repeats as 0.375, in the red.
    wall.materials[0]->textureOffset = {0.5f, 0};
    EXPECT_COLOR(Draw("texture_moved"), 3, 2, RED);
    // The scale applies before the offset, which is still a half: x = -3 is at 0.125, doubled
    // 0.25, plus 0.5 is 0.75, green. In the same way x = -1 gives 1.25, red, and x = 1 gives 1.75,
    // green.
    wall.materials[0]->textureScale = {2, 1};
    picture = Draw("texture_repeated");
    EXPECT_COLOR(picture, -3, 2, GREEN);
    EXPECT_COLOR(picture, -1, 2, RED);
    EXPECT_COLOR(picture, 1, 2, GREEN);
}

// Only whole decals are on a wall, in colors that its paint leaves alone.
TEST(RenderTest, DecalsLieOverPaint) {
    MakeCamera();
    Image patch(16, 16);
    // The green square leaves a clear margin of two pixels on each side, so that decals next to
    // each other have gaps between them.
    for (int i = 0; i < 12 * 12; ++i) patch.Set(2 + i % 12, 2 + i / 12, GREEN);
    MeshRenderer& wall = MakeCube({0, 0, 0}, BLUE);
    // Five decals of a metre fit whole, centred at -2 to 2, and 0.3 metres remain at each end. The
    // green of each covers 12 of 16 pixels, or 0.375 to either side of its centre, so 0.5 and -1.5
    // are gaps and 2.7 is beyond the last one.
    wall.object().SetLocalScale({5.6f, 1, 1});
    Material& material = *wall.materials[0];
    material.shader = "Lit";
    material.texture = std::make_shared<Texture>(patch);
    material.SetFloat("_Painted", 1);
    material.SetFloat("_Decal", 1);
    const Image picture = Draw("decals");
    // Light changes how bright the wall is, so the channels are compared with each other and not
    // with a fixed color.
    const auto isGreen = [&](float p_x) { return At(picture, p_x, 0).g > At(picture, p_x, 0).b; };
    for (const float x : {-2.f, -1.f, 0.f, 1.f, 2.f}) EXPECT_TRUE(isGreen(x)) << x;
    for (const float x : {-2.7f, -1.5f, 0.5f, 2.7f}) EXPECT_FALSE(isGreen(x)) << x;
}

// Pure red in the model's colors is replaced by the color that the material gives for it.
TEST(RenderTest, CharactersAreDyedAndWearDecals) {
    MakeCamera();
    auto material = std::make_shared<Material>();
    material->shader = "Character";
    material->SetColor("_ColorR", {0.2f, 0.2f, 1, 1});
    // The three parts share one material and differ in the colors of their vertices. Only the red
    // one is to turn blue; green and grey keep their hue.
    for (const auto& [x, color] : {std::pair(-2, RED), {0, GREEN}, {2, Color{0.6f, 0.6f, 0.6f}}}) {
        MeshRenderer& part = MakeCube({static_cast<float>(x), 0, 0}, WHITE);
        auto mesh = std::make_shared<Mesh>(Shapes::Box(Vector3::ONE));
        Shapes::Paint(*mesh, color, color);
        part.mesh = mesh;
        part.materials = {material};
        part.object().SetRotation(Quaternion::About(Vector3::UP, 180));  // to face the camera
    }
    Image picture = Draw("dyed");
    EXPECT_GT(At(picture, -2, 0).b, At(picture, -2, 0).r * 2);
    EXPECT_GT(At(picture, 0, 0).g, At(picture, 0, 0).b * 2);
    EXPECT_NEAR(At(picture, 2, 0).r, At(picture, 2, 0).b, 0.15f);

    Image mark(16, 16);  // on the left
    for (int y = 0; y < 16; ++y)
        for (int x = 0; x < 8; ++x) mark.Set(x, y, GREEN);
    material->SetTexture("_DecalTex", std::make_shared<Texture>(mark));
    // The green of the decal is replaced as well, here by yellow. It appears on the left part of
    // the cube at -2, while the right part keeps its blue dye.
    material->SetColor("_DecalG", {1, 0.9f, 0.1f, 1});
    picture = Draw("decal");
    EXPECT_GT(At(picture, -2.3f, 0).r, At(picture, -2.3f, 0).b * 2);
    EXPECT_GT(At(picture, -1.7f, 0).b, At(picture, -1.7f, 0).r * 2);
}

TEST(RenderTest, SpritesStandInTheWorld) {
    Camera& camera = MakeCamera();
    // The cube covers x from 1 to 3 and ends before the bar begins, so it hides the bar's right
    // end.
    MakeCube({2, 0, -1}, RED, {2, 4, 1});
    auto& bar = Make<Sprite>(R"({ "Sprite": { "spriteName": "square", "color": "#00FF00", "size": [4, 1], "isFacingCamera": true } })");
    Image picture = Draw("sprite");
    EXPECT_COLOR(picture, -1.5f, 0, GREEN);
    EXPECT_COLOR(picture, 1.5f, 0, RED);
    // Seen from this side, the bar is nearer than the cube. It has to turn with the camera, or it
    // would be seen edge on.
    camera.object().SetPosition({-10, 0, 0});
    camera.object().SetRotation(Quaternion::FromEuler({0, 90, 0}));
    EXPECT_COLOR(Draw("sprite_turned"), 1.5f, 0, GREEN);
    bar.enabled = false;
    // Pixel 65 begins at 1.5, where the side of the cube ends, so nothing but the background is
    // left there.
    EXPECT_COLOR(Draw("sprite_gone"), 1.5f, 0, BLACK);
}

TEST(RenderTest, SignsKeepTheirIcons) {
    MakeCamera();
    const auto add = [](const std::string& p_color, int p_depth) -> Sprite& {
        return Make<Sprite>(Text(R"({ "Sprite": { "spriteName": "square", "size": [2, 2], "color": ")", p_color, R"(", "depth": )", p_depth, " } }"));
    };
    // Variables of one declaration are created from left to right, so the icon is the last to
    // appear.
    Sprite &other = add("#0000FF", 0), &disc = add("#FF0000", 0), &icon = add("#00FF00", 0);
    // Taking away the oldest sprite must not disturb the order of the others.
    other.enabled = false;
    EXPECT_COLOR(Draw("sign"), 0, 0, GREEN) << "they are equally far away, so the last to appear lies on top";
    // Now depth holds the icon on top. Disabling and enabling the disc makes it the last to
    // appear, which would put it over the icon if their depths were still equal.
    icon.depth = 1;
    disc.enabled = false;
    disc.enabled = true;
    EXPECT_COLOR(Draw("sign_shown_again"), 0, 0, GREEN);
}

TEST(RenderTest, NothingIsMissingWhileTheGlyphAtlasFillsUp) {
    MakeCamera();
    auto& icon = Make<Sprite>(R"({ "Sprite": { "spriteName": "heart" } })");
    Screen::OpenHidden(400, 400);
    for (int i = 0; i < 80; ++i) {
        // Sizes go from 8.7 to 9.49 metres. At 40 pixels per metre each is 0.4 pixels larger than
        // the one before.
        icon.size.x = icon.size.y = 8.7f + static_cast<float>(i) / 100;
        Frame::Run(0);
        // Each frame is checked, since an icon that is missing for a single frame would be noticed
        // too.
        ASSERT_GT(Screen::TakePicture().At(200, 200).g, 0.5f) << "at the size " << icon.size.x;
    }
}

TEST(RenderTest, CamerasDrawTheirLayersInDepthOrder) {
    const int water = FindLayer("Water");
    Camera& camera = MakeCamera();
    camera.layers = ~LayerMask{water};
    MakeCube({0, 0, 0}, RED, {4, 4, 1});
    // It lies behind the red cube and in a layer that the first camera leaves out, so a second
    // camera has to draw it.
    MakeCube({1, 0, 5}, BLUE, {2, 2, 1}).object().layer = water;
    EXPECT_COLOR(Draw("layers"), 1, 0, RED);

    Camera& second = MakeCamera();
    second.layers = {water};
    // The higher depth makes this camera draw after the first one.
    second.depth = 1;
    // The colors stay but the distances are forgotten, so the blue cube covers the red one
    // although it is farther away.
    second.clear = Camera::Clear::DEPTH;
    EXPECT_COLOR(Draw("layers_over"), 1, 0, BLUE);
    // With the distances kept, the red cube at z = 0 hides the blue one at z = 5 from the second
    // camera as well.
    second.clear = Camera::Clear::NOTHING;
    EXPECT_COLOR(Draw("layers_behind"), 1, 0, RED);
    // The second camera now draws first, and the first one then clears its picture away.
    second.depth = -1;
    EXPECT_COLOR(Draw("layers_gone"), 1, 0, RED);
    EXPECT_EQ(Camera::Of(water).Get(), &second);
}

TEST(RenderTest, ACameraDrawsIntoItsTextureWhenAsked) {
    Camera& camera = MakeCamera();
    // A disabled camera draws no frames by itself, but still does when Draw is called.
    camera.enabled = false;
    // The shape of the view follows from the target: 64 by 32 gives an aspect of 2.
    camera.target = std::make_shared<Texture>(Image(64, 32));
    camera.background = {0, 0, 0, 0};
    MakeCube({0, 0, 0}, RED, {4, 4, 1});
    Draw("without_cameras");
    EXPECT_FLOAT_EQ(camera.aspect(), 2);
    camera.Draw();
    const Image photo = camera.target->Read();
    EXPECT_EQ(photo.width, 64);
    EXPECT_EQ(photo.At(32, 16), RED);
    EXPECT_EQ(photo.At(2, 2).a, 0);

    MeshRenderer& screen = MakeCube({0, 0, 0}, WHITE);
    screen.mesh = std::make_shared<Mesh>(Shapes::Plane({10, 10}));
    screen.materials[0]->texture = camera.target;
    screen.object().SetRotation(Quaternion::FromEuler({-90, 0, 0}));
    // The first camera is still disabled, so another one has to show the plane with the photo.
    MakeCamera();
    const Image picture = Draw("photo");
    EXPECT_COLOR(picture, 0, 0, RED);
    EXPECT_COLOR(picture, 4, 4, BLACK);
}

TEST(RenderTest, QualityChangesTheCostAndNotThePicture) {
    MakeCamera();
    MakeCube({0, 0, 0}, RED, {4, 4, 1});
    // The size of the picture must not depend on the quality, and the cube's edge at 2 metres must
    // stay between 1.5 and 2.5.
    for (const int quality : {0, 2, 1}) {
        Screen::quality = quality;
        const Image picture = Draw("quality");
        EXPECT_EQ(picture.width, 100);
        EXPECT_COLOR(picture, 1.5f, 1.5f, RED);
        EXPECT_COLOR(picture, 2.5f, 2.5f, BLACK);
    }
}

TEST(RenderTest, ABlurredCameraShowsNoEdges) {
    Camera& camera = MakeCamera();
    // The cube ends at x = 0, which puts its edge in the middle of the picture.
    MakeCube({-5, 0, 0}, RED, {10, 20, 1});
    EXPECT_COLOR(Draw("sharp"), -0.3f, 0, RED);
    camera.object().Add<Blur>().strength = 100;
    const Image picture = Draw("blurred");
    // On the edge, red and black mix in equal parts. Half a metre inside some black still arrives,
    // but 4 metres away none does.
    EXPECT_NEAR(At(picture, 0, 0).r, 0.5f, 0.1f);
    EXPECT_LT(At(picture, -0.5f, 0).r, 0.9f);
    EXPECT_COLOR(picture, -4, 0, RED);
}

class Notes : public Component {
    EXPOSE(Notes, Component)
public:
    void OnOverlay() override {
        Overlay::Text({2, 2}, "MMM", 18);
        // Color and frame apply to what is drawn after them. The text above is therefore neither
        // red nor moved, while the lines and the box are both.
        Overlay::color = RED;
        // Everything below moves down by 2 metres: the level line to y = -2, and the box to
        // heights from -3 to -1.
        Overlay::frame = Matrix::Of({0, -2, 0}, {});
        // This line begins far behind the camera and passes it.
        Overlay::Line({-4, 0, -50}, {-4, 0, 50});
        Overlay::Line({-4, 0, 0}, {4, 0, 0});
        Overlay::Box({}, {4, 2, 1});
    }
};
REGISTER(Notes)

TEST(RenderTest, TheOverlayLiesOverEverything) {
    Camera& camera = MakeCamera();
    camera.object().tag = "MainCamera";
    // It fills the whole picture, and its front at z = -0.5 is nearer than the lines at z = 0,
    // which show only because the overlay ignores distance.
    MakeCube({0, 0, 0}, BLUE, {20, 20, 1});
    SceneObject::Make("Notes").Add<Notes>();
    const Image picture = Draw("overlay");
    EXPECT_COLOR(picture, -3, -2, RED);
    EXPECT_COLOR(picture, 0, -1, RED);
    EXPECT_COLOR(picture, 0, 1, BLUE);
    float brightest = 0;
    // Row 87 is near the top, as rows count from the bottom, and crosses the letters. Neither the
    // blue cube nor the red lines have any green, so what is found comes from the text.
    for (int x = 0; x < 30; ++x) brightest = std::max(brightest, picture.At(x, 87).g);
    EXPECT_GT(brightest, 0.8f);
}

TEST(RenderTest, ARendererKnowsWhetherItIsSeen) {
    MakeCamera();
    MeshRenderer& cube = MakeCube({0, 0, 0}, RED);
    EXPECT_TRUE(cube.isSeen());
    cube.object().SetPosition({5.4f, 0, 0});  // the screen is wider than high
    EXPECT_TRUE(cube.isSeen());
    // The view ends 5 metres above the middle, and the cube begins at 5.1.
    cube.object().SetPosition({0, 5.6f, 0});
    EXPECT_FALSE(cube.isSeen());
    // This is behind the camera, which stands at z = -10.
    cube.object().SetPosition({0, 0, -12});
    EXPECT_FALSE(cube.isSeen());
}

}  // namespace

}  // namespace engine
