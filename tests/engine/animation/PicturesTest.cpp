// People and animals at several moments. The pictures are saved in build/pictures.
#include <gtest/gtest.h>

#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "support/Pictures.h"

namespace engine::pictures_test {

// The fraction of pixels that differ.
float Changed(const Image& p_one, const Image& p_other) {
    // Looks at every fourth pixel in both directions, so each one counted stands for 16. In a
    // picture of 1280 by 720 that makes 57600 samples, and 576 changed ones are a hundredth. The
    // size comes from the first picture, so the other must be at least as large.
    int changed = 0;
    for (int y = 0; y < p_one.height; y += 4)
        for (int x = 0; x < p_one.width; x += 4) changed += Difference(p_one.At(x, y), p_other.At(x, y)) > 0.1f;
    return static_cast<float>(changed * 16) / static_cast<float>(p_one.width * p_one.height);
}

TEST(CreaturePicturesTest, IdleCreaturesKeepMoving) {
    RunScene("Tests/Characters", 0.7f);
    const Image first = TakePicture("characters_1", 1280, 720);
    RunFrames(4, 0.1f);
    const Image second = TakePicture("characters_2", 1280, 720);
    RunFrames(5, 0.2f);
    TakePicture("characters_3", 1280, 720);
    const float changed = Changed(first, second);
    // The lower limit demands movement. The upper one fails if most of the picture changes, as it
    // would if the camera moved.
    EXPECT_TRUE(changed > 0.01f && changed < 0.3f) << changed;

    // The yellow jacket of the person in the middle, who waves.
    const Vector3 chest = SceneObject::FindNamed("Greeter")->FindBelow("JointChest")->position() + Vector3{-0.07f, 0, -0.14f};
    const Vector3 pixel = Camera::Main()->WorldToScreen(chest);
    const Color jacket = first.At(static_cast<int>(pixel.x), static_cast<int>(pixel.y));
    EXPECT_TRUE(jacket.r > 0.6f && jacket.g > 0.4f && jacket.b < 0.4f) << jacket.r << " " << jacket.g << " " << jacket.b;
}

TEST(CreaturePicturesTest, FacesCloseBy) {
    RunScene("Tests/Characters", 0.7f);
    SceneObject& camera = Camera::Main()->object();
    int number = 0;
    for (const char* name : {"Greeter", "Dancer", "Runner", "Fox"}) {
        const SceneObject& head = *SceneObject::FindNamed(name)->FindBelow("JointHead");
        const Vector3 face = head.position() + Vector3::UP * 0.12f;
        // The camera stands 1.1 away at the height of the face, about 19 degrees to the side of
        // where the head looks, because 0.35 of the right vector is added to the forward one.
        camera.SetPlace(face + (head.forward() + head.right() * 0.35f).flat().normalized() * 1.1f, {});
        camera.LookAt(face);
        const Image picture = TakePicture(Text("face_", ++number), 640, 640);
        // LookAt puts the face in the middle of the picture, so the middle must differ from a
        // pixel near a corner.
        EXPECT_GT(Difference(picture.At(320, 320), picture.At(20, 620)), 0.1f) << name << " is not in the picture";
    }
}

TEST(CreaturePicturesTest, FacesWearPaint) {
    RunScene("Tests/Characters", 0.7f);
    SceneObject& camera = Camera::Main()->object();
    SceneObject& greeter = *SceneObject::FindNamed("Greeter");
    const SceneObject& head = *greeter.FindBelow("JointHead");
    const Vector3 face = head.position() + Vector3::UP * 0.12f;
    camera.SetPlace(face + head.forward() * 1.1f, {});
    camera.LookAt(face);
    // The reference for all paints. No frames are run between the pictures, so the pose stays the
    // same and a difference comes from the paint.
    const Image plain = TakePicture("face_plain", 640, 640);
    Material& skin = greeter.FindBelow("Head")->Get<SurfaceRenderer>()->OwnMaterial();
    skin.SetColor("_DecalR", Color::FromRGB(0x2C7BE8));
    for (const char* paint : {"Stripes", "Stars", "Leaves", "Bolt"}) {
        skin.SetTexture("_DecalTex", Texture::Find(Text("FacePaints/", paint)));
        const float changed = Changed(plain, TakePicture(Text("face_", paint), 640, 640));
        // Of the 25600 samples at least 52 must change, or the paint is missing, and fewer than
        // 5120, or it covers more than a face.
        EXPECT_TRUE(changed > 0.002f && changed < 0.2f) << paint << ": " << changed;
    }
}

}  // namespace engine::pictures_test
