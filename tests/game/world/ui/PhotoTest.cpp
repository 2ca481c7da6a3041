// The photo camera in a realm, the album in the data folder, and the gallery.
#include "engine/data/Files.h"
#include "engine/input/Input.h"
#include "engine/object/Background.h"
#include "game/character/CharacterBaseInput.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/core/LayerHelper.h"
#include "game/core/StorageManager.h"
#include "game/core/WorldUIEventId.h"
#include "game/world/ui/photo/Polaroid.h"
#include "game/world/ui/photo/PolaroidGalleryPanel.h"
#include "game/world/ui/photo/PolaroidPanel.h"
#include "game/world/ui/photo/TakePhotographs.h"
#include "support/DataFolder.h"
#include "support/Fingers.h"
#include "support/RealmSession.h"

namespace game::photo_test {

class PolaroidTest : public RealmSession {
protected:
    PolaroidTest() { Enter(); }

    // Can be called again after the panel was closed or interrupted. One frame passes before the
    // panel is looked up.
    static PolaroidPanel& OpenCamera() {
        EventManager::DispatchEvent(WorldUIEventId::SHOW_POLAROID_PANEL, PanelState::SHOW);
        Frame::Run(0.02f);
        return *SceneObject::FindFirst<PolaroidPanel>();
    }
    static FreeLookCam& rig() { return *WorldController::worldCam(); }
    // Tells whether the main camera draws the player's layer, not whether she is inside the
    // picture. The answer changes with the camera that is main.
    static bool IsPlayerInView() { return Camera::Main()->layers.Has(LayerHelper::LAYER_MAIN_PLAYER); }
};

TEST_F(PolaroidTest, TakesOneSquareJpegAndStaysOpenUntilThePrintHasLanded) {
    PolaroidPanel& panel = OpenCamera();
    // The presses come at 0, 0.2 and 1.8 s, and only the first may take a photo. Closing is
    // refused at 1.8 s, while the print is on its way, and accepted at 3.3 s.
    panel.OnClickBtnTakePicture();
    RunFrames(2, 0.1f);
    panel.OnClickBtnTakePicture();
    RunFrames(16, 0.1f);
    panel.OnClickBtnTakePicture();
    panel.OnUIClickClose();
    EXPECT_TRUE(panel.isShow());
    RunFrames(15, 0.1f);
    panel.OnUIClickClose();
    EXPECT_FALSE(panel.isShow());

    const auto photos = PhotoStorage::GetFilmDatas();
    ASSERT_EQ(photos.size(), 1u);
    const std::string bytes = Files::Read(photos[0]->filename);
    // JPEG data begins with these two bytes, so this checks the format of the file and not just
    // its name.
    EXPECT_TRUE(bytes.starts_with("\xFF\xD8"));
    EXPECT_EQ(Image::Decode(bytes).width, 512);
    EXPECT_EQ(Image::Decode(bytes).height, 512);
}

TEST_F(PolaroidTest, ZoomNeverEntersFirstPerson) {
    // The same zoom is set again further down. Here it leads into first person, and with the panel
    // open it must not.
    rig().SetZoom(1);
    ASSERT_TRUE(rig().isFirstPersonView);
    PolaroidPanel& panel = OpenCamera();
    EXPECT_FALSE(rig().isFirstPersonView);
    // The slider runs against the zoom distance: 0 is the farthest view and 1 the nearest.
    panel.scrollBar->Set(0);
    EXPECT_EQ(rig().zoom, rig().zoomMax);
    panel.scrollBar->Set(1);
    rig().SetZoom(1);
    RunFrames(10, 0.1f);
    // This near, the player is left out of the view so that she does not block it, although the
    // rig stays in third person.
    EXPECT_FALSE(rig().isFirstPersonView || IsPlayerInView());

    rig().SetZoom(rig().zoomMax);
    Frame::Run(0.02f);
    EXPECT_EQ(panel.scrollBar->value, 0) << "the slider follows the wheel";
    // Closing restores the view from before the panel was opened, not the zoom used while it was
    // open.
    panel.OnUIClickClose();
    EXPECT_TRUE(rig().isFirstPersonView) << "as before";
}

TEST_F(PolaroidTest, FlashIsLitOnlyAroundTheShot) {
    PolaroidPanel& panel = OpenCamera();
    panel.OnClickBtnFlash();
    panel.OnClickBtnTakePicture();
    // The stored photo marks the moment of the shot. The flash is the main light then, and no
    // longer 0.15 s later.
    ASSERT_TRUE(RunUntil([] { return !PhotoStorage::GetFilmDatas().empty(); }));
    EXPECT_EQ(Daylight::Main(), panel.polaroid->flash);
    RunFrames(3, 0.05f);
    EXPECT_NE(Daylight::Main(), panel.polaroid->flash);
}

TEST_F(PolaroidTest, ASelfieTurnsWithADragAndNeverTipsOver) {
    PolaroidPanel& panel = OpenCamera();
    RunFrames(15, 0.1f);  // until the clouds have parted
    panel.OnClickBtnSelfie();
    const SceneObject& camera = panel.polaroid->selfieCam->object();
    const Vector3 forward = camera.forward(), right = camera.right();
    // Two taps far apart must not be taken for one drag between them. A dot product above 0.9999
    // allows a turn of less than one degree.
    TapAt({-300, 200});
    TapAt({300, -200});
    EXPECT_GT(Dot(camera.forward(), forward), 0.9999f) << "touching elsewhere is no drag";

    DragFinger({0, 0}, {300, 0});
    LiftFinger({300, 0});
    // Measured against the old right side, this asks for a turn of roughly 3 degrees or more to
    // the right.
    EXPECT_GT(Dot(camera.forward(), right), 0.05f);
    // Ten strokes of 800 pixels are far more than a full tilt needs. The camera must end more than
    // 64 degrees up, yet with its own up side still above the horizon.
    for (int stroke = 0; stroke < 10; ++stroke) {
        DragFinger({0, -400}, {0, 400});
        LiftFinger({0, 400});
    }
    EXPECT_GT(camera.forward().y, 0.9f);
    EXPECT_GT(camera.up().y, 0);
}

TEST_F(PolaroidTest, ASelfieShowsTheWallThatThePlayerHasWalkedUpToAndAFriendNearby) {
    PolaroidPanel& panel = OpenCamera();
    const SceneObject &player = ann().object(), &camera = panel.polaroid->selfieCam->object();
    // Copied now, because taking a selfie turns the player round.
    const Vector3 ahead = player.forward();
    SceneObject& wall = SceneObject::Make("Wall");
    wall.SetPlace(player.position() + ahead * 0.6f, player.rotation());
    wall.Add<BoxCollider>().size = {8, 8, 0.1f};
    panel.OnClickBtnSelfie();
    // The camera keeps its 2 units of distance, which the wall at 0.6 leaves no room for in front
    // of her. It therefore stands behind, she turns to it, and the wall becomes the background.
    EXPECT_NEAR(Distance(player.position().flat(), camera.position().flat()), 2, 0.01f);
    EXPECT_NEAR(Dot(player.forward(), camera.forward()), -1, 0.01f) << "they look at each other";
    EXPECT_GT(Dot(camera.forward(), ahead), 0.9f);

    // The same button ends the selfie, and the next press looks for a place anew.
    panel.OnClickBtnSelfie();
    wall.Destroy();
    TestPlayer bob(server, "bob");
    const Vector3 toBob = player.forward();
    Visit(bob, player.position() + toBob * 1.5f);
    ASSERT_TRUE(RunUntil([] { return players().GetRemotePlayer("bob") && Remote("bob").isShowing(); }));
    for (const float turn : {0.f, 90.f, 180.f}) {
        ann().object().SetRotation(Quaternion::Looking(Quaternion::About(Vector3::UP, turn) * toBob));
        panel.OnClickBtnSelfie();
        // In the camera's own space z is the depth and x / z the sideways place in the picture, so
        // two people can be compared whatever their distance.
        const Vector3 way = camera.ToLocal(Remote("bob").object().position()), own = camera.ToLocal(player.position());
        // Ann is 2 units from the camera, so a greater depth puts bob behind her.
        EXPECT_GT(way.z, 2) << "he does not cover her, who looked away from him by " << turn;
        EXPECT_GT(std::abs(way.x / way.z - own.x / own.z), 0.15f) << "nor does she cover him: " << turn;
        EXPECT_LT(std::abs(way.x) / way.z, 0.4f) << "he is in the picture: " << turn;
        panel.OnClickBtnSelfie();
    }

    TestPlayer carl(server, "carl");
    Visit(carl, player.position() + player.right());
    ASSERT_TRUE(RunUntil([] { return players().GetRemotePlayer("carl") && Remote("carl").isShowing(); }));
    panel.OnClickBtnSelfie();
    const Vector3 beside = camera.ToLocal(Remote("carl").object().position());
    // The 0.3 makes room for his side as well as his middle. At a depth of 2 his middle may be at
    // most 0.64 off the centre.
    EXPECT_LT((std::abs(beside.x) + 0.3f) / beside.z, 0.47f) << "he is not cut in half";
}

TEST_F(PolaroidTest, ASelfieIsNotTakenOverAFlowerBedTheBowOfAMachineOrAPet) {
    PolaroidPanel& panel = OpenCamera();
    SceneObject& player = ann().object();
    const Vector3 ahead = player.forward();
    SceneObject& obstacle = SceneObject::Make("Obstacle");
    // With a depth of 3 around its centre, the box reaches from 1 to 4 units ahead and so covers
    // the spot 2 units away where the camera would stand. It is only 0.9 high, so a test at eye
    // level alone would miss it.
    obstacle.SetPlace(player.position() + ahead * 2.5f, player.rotation());
    obstacle.Add<BoxCollider>().size = {8, 0.9f, 3};
    for (const int layer : {LayerHelper::LAYER_DEFAULT, LayerHelper::LAYER_MAIN_PLAYER, LayerHelper::LAYER_PET}) {
        obstacle.layer = layer;
        // The selfie of the previous layer has turned her round, so she has to look at the
        // obstacle again.
        player.SetRotation(Quaternion::Looking(ahead));
        panel.OnClickBtnSelfie();
        EXPECT_GT(Dot(panel.polaroid->selfieCam->object().forward(), ahead), 0.9f) << "layer " << layer;
        panel.OnClickBtnSelfie();
    }
}

TEST_F(PolaroidTest, ASelfieOfTwoShoulderToShoulderIsTakenFromTheFront) {
    PolaroidPanel& panel = OpenCamera();
    const SceneObject& player = ann().object();
    const Vector3 ahead = player.forward();
    TestPlayer bob(server, "bob");
    // Bob is a mere 1.2 degrees in front of her shoulder line. That must not count as standing
    // before her, or the camera would move away from the front.
    Visit(bob, player.position() + player.right() * 0.48f + ahead * 0.01f);  // as on a bench
    ASSERT_TRUE(RunUntil([] { return players().GetRemotePlayer("bob") && Remote("bob").isShowing(); }));
    panel.OnClickBtnSelfie();
    EXPECT_LT(Dot(panel.polaroid->selfieCam->object().forward(), ahead), -0.99f);
}

TEST_F(PolaroidTest, GivesEverythingBackWhenAnotherPanelInterruptsASelfie) {
    PolaroidPanel& panel = OpenCamera();
    panel.OnClickBtnSelfie();
    panel.OnClickBtnTakePicture();
    // The interruption comes one second after the shot, while the print would still keep the panel
    // open.
    RunFrames(10, 0.1f);
    EXPECT_EQ(Camera::Main(), panel.polaroid->selfieCam);
    EXPECT_TRUE(IsPlayerInView());
    EXPECT_FALSE(ann().input()->isAllowControl());

    EventManager::DispatchEvent(WorldUIEventId::SHOW_BUDDY_PANEL, PanelState::SHOW);
    RunFrames(10, 0.1f);
    EXPECT_EQ(Camera::Main(), rig().camera);
    // The selfie had taken the main camera, the player's control and the turning of the view, and
    // all three must be back.
    EXPECT_TRUE(IsPlayerInView() && ann().input()->isAllowControl() && rig().isAllowRotateCamera);
    // Closing works at once only if the interrupted print no longer counts as pending.
    OpenCamera().OnUIClickClose();
    EXPECT_FALSE(panel.isShow()) << "no print is awaited any more";
}

TEST(TakePhotographsTest, OnlyAShortTapShoots) {
    const DataFolder folder;
    const struct {
        float seconds, pixels;
        bool shoots;
    } cases[] = {{0.4f, 9, true}, {0.6f, 0, false}, {0.1f, 11, false}};
    // Each refused case breaks a single rule: 0.6 s is too long without movement, and 11 pixels
    // are too far within 0.1 s. The limits therefore lie between 0.4 and 0.6 s and between 9 and
    // 11 pixels.
    for (const auto& [seconds, pixels, shoots] : cases) {
        auto& camera = Make<TakePhotographs>(R"({
            "Camera": {}, "TakePhotographs": { "virtualCamera": ".", "imageShot": "Shot", "imageShotParent": "Shots" },
            "/Shot": { "active": false, "Picture": {} }, "/Shots": {} })");
        // The pointer needs a known place before the press, since the distance is counted from
        // there.
        Input::MoveMouse({100, 100});
        Frame::Run(0.02f);
        camera.OnUIPressCenterTakePhoto();
        Input::MoveMouse({100 + pixels, 100});
        // The whole time of holding passes in a single frame.
        Frame::Run(seconds);
        camera.OnUIReleaseCenterTakePhoto();
        RunFrames(10, 0.1f);
        EXPECT_EQ(camera.imageShotParent->GetInChildren<Picture>() != nullptr, shoots) << seconds << " s, " << pixels << " px";
        // A print left from the first case would make the later ones look as if they had shot.
        ClearScene();
    }
}

class GalleryTest : public testing::Test {
protected:
    ~GalleryTest() override { ClearScene(); }

    // The date in the name has the day first, so the age of a photo cannot be told from the plain
    // order of the text. Content other than a small JPEG can be given to imitate a damaged file.
    static std::string Store(const std::string& p_date, const std::string& p_bytes = Image(8, 8).EncodeJpeg()) {
        const std::string path = Text(StorageManager::GetPhotoFolderPath(), "/_", p_date, "-12-00-00-0.jpg");
        Files::Write(path, p_bytes);
        return path;
    }
    void Open() {
        gallery.Show();
        gallery.Reset();
        // Waiting and frames alternate, because the result of a background job may be picked up in
        // a frame that then starts further jobs.
        for (int frame = 0; frame < 4; ++frame) {
            Background::WaitForJobs();
            Frame::Run(0.1f);
        }
    }
    const std::string& selected() const { return gallery.SelectedItem->filename; }

    // Declared before the gallery, so the temporary folder exists when the panel is made. It also
    // outlasts the destructor's body, which clears the scene.
    const DataFolder folder;
    PolaroidGalleryPanel& gallery = *PolaroidPanel::GeneratePanel().galleryPanel;
};

TEST_F(GalleryTest, BeginsWithTheSecondPhotoAndWrapsAround) {
    const std::string newest = Store("01-01-2031"), second = Store("02-12-2030"), oldest = Store("31-01-2030");
    Open();
    // Opening twice must not list the photos twice.
    Open();
    EXPECT_EQ(gallery.polaroidFilms.size(), 3u);
    // Each pan goes one photo newer: from the second to the newest, and from there round to the
    // oldest.
    for (const std::string& expected : {second, newest, oldest}) {
        EXPECT_EQ(selected(), expected);
        gallery.PanLeft();
    }
}

TEST_F(GalleryTest, SkipsDamagedFiles) {
    const std::string good = Store("03-01-2030");
    // One file has content that is no picture and the other is empty. Both must be missing from
    // the gallery and from the list of saved photos.
    Store("02-01-2030", "not a picture");
    Store("01-01-2030", "");
    Open();
    ASSERT_EQ(gallery.polaroidFilms.size(), 1u);
    EXPECT_EQ(selected(), good);
    EXPECT_TRUE(gallery.polaroidFilms[0]->polaroidFilmTexture->texture);
    EXPECT_EQ(PhotoStorage::GetSavedPhotos().size(), 1u);
}

TEST_F(GalleryTest, DeletesOnePhotoAtATimeUntilItIsEmpty) {
    const std::string first = Store("03-01-2030"), second = Store("02-01-2030"), third = Store("01-01-2030");
    Open();
    gallery.DeleteItem();
    // The first deletion is still running, so this pan and the second deletion must have no
    // effect. Only the photo that was selected at the start is gone 1.2 s later.
    gallery.PanLeft();
    gallery.DeleteItem();
    RunFrames(12, 0.1f);
    EXPECT_FALSE(Files::Exists(second));
    EXPECT_TRUE(Files::Exists(first) && Files::Exists(third));
    EXPECT_EQ(selected(), first);

    for (int deletion = 0; deletion < 2; ++deletion) {
        gallery.DeleteItem();
        RunFrames(12, 0.1f);
    }
    // With nothing left to select, panning and deleting must do nothing.
    gallery.PanLeft();
    gallery.DeleteItem();
    EXPECT_TRUE(gallery.polaroidFilms.empty() && gallery.emptyState->isActive());
}

TEST_F(GalleryTest, HasCardsOnlyForThePhotosInSight) {
    for (int year = 2001; year <= 2040; ++year) Store(Text("01-01-", year));
    Open();
    // The gallery begins at photo 2, so the first step leads to 1, the second wraps to 40, and the
    // remaining ten end at 30.
    for (int step = 0; step < 12; ++step) gallery.PanLeft();
    RunFrames(10, 0.1f);
    EXPECT_EQ(gallery.lblPosition->text, "30 / 40");
    // The number of cards stays at 7 although 40 photos are stored, so long albums do not fill the
    // scene.
    EXPECT_EQ(gallery.polaroidFilms.size(), 7u);
}

}  // namespace game::photo_test
