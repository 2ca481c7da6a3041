// VideoPlayer, with a video of a few colored pictures and a tone in a simple uncompressed format.
#include <gmock/gmock.h>

#include <filesystem>
#include <future>

#include "engine/audio/Speakers.h"
#include "engine/object/Register.h"
#include "engine/video/VideoDecoder.h"
#include "engine/video/VideoPlayer.h"
#include "support/DataFolder.h"
#include "support/Errors.h"
#include "support/WebServer.h"

namespace engine::video_player_test {

// Copies the lowest bytes as they lie in memory, which on a little-endian machine is the order a
// RIFF file needs. Number(24, 2) gives the bytes 24 and 0.
std::string Number(unsigned p_number, std::size_t p_bytes = 4) { return std::string(reinterpret_cast<const char*>(&p_number), p_bytes); }
// The size counts the content without the zero byte that pads it to an even length. Three bytes of
// content are stored with size 3 but take up four.
std::string Chunk(const std::string& p_name, const std::string& p_content) {
    return p_name + Number(static_cast<unsigned>(p_content.size())) + p_content + std::string(p_content.size() % 2, '\0');
}
// The kind of list is the start of its content, so its four letters count in the size.
std::string List(const std::string& p_name, const std::string& p_content) { return Chunk("LIST", p_name + p_content); }

// Ten pictures at ten a second make a film of one second, so progress and seconds are the same
// number here.
constexpr int SIZE = 16, RATE = 10, COUNT = 10;

// p_rate divided by p_unit is the number of units a second: 10 / 1 pictures, or 16000 / 2 = 8000
// samples. The order of the fields is fixed by the AVI format.
std::string StreamHead(const std::string& p_kind, unsigned p_unit, unsigned p_rate, unsigned p_length, unsigned p_sampleSize) {
    return Chunk("strh", p_kind + Number(0) + Number(0) + Number(0) + Number(p_unit) + Number(p_rate) + Number(0) + Number(p_length) + Number(0) +
                             Number(0) + Number(p_sampleSize) + Number(0) + Number(0));
}

// Creates a video whose first half is red and whose second half is blue. The bottom row is green.
std::string MakeFilm(bool p_hasSound, const std::string& p_lastSound = "") {
    // The format block is 40 bytes long, as its first number says: three numbers of 4 bytes, two
    // of 2, the 4 letters and 20 zeros.
    const std::string pictures = StreamHead("vidsMJPG", 1, RATE, COUNT, 0) + Chunk("strf", Number(40) + Number(SIZE) + Number(SIZE) + Number(1, 2) +
                                                                                               Number(24, 2) + "MJPG" + std::string(20, '\0'));
    // The four zero bytes fill the place that "MJPG" has for the pictures. They come as a
    // std::string with a length, since a plain literal would end at the first zero.
    const std::string sound = StreamHead(Text("auds", std::string(4, '\0')), 2, 8000 * 2, 8000, 2) +
                              Chunk("strf", Number(1, 2) + Number(1, 2) + Number(8000) + Number(16000) + Number(2, 2) + Number(16, 2));
    std::string frames;
    for (int i = 0; i < COUNT; ++i) {
        Image image(SIZE, SIZE);
        for (int y = 0; y < SIZE; ++y)
            for (int x = 0; x < SIZE; ++x) image.Set(x, y, y < 8 ? Color{0, 1, 0} : i < COUNT / 2 ? Color{1, 0, 0} : Color{0, 0, 1});
        frames += Chunk("00dc", image.EncodeJpeg(95));
        std::string tone;
        // Each picture is given 800 samples. The sign changes every 20 of them, which makes a
        // square wave of 200 Hz. The negative value survives the cast, since its lower two bytes
        // are those of the signed sample.
        for (int j = 0; j < 8000 / RATE; ++j) tone += Number(j / 20 % 2 == 0 ? 9000 : static_cast<unsigned>(-9000), 2);
        if (p_hasSound) frames += Chunk("01wb", tone);
    }
    // Comes after the last picture, so the sound may go on longer than the film.
    if (!p_lastSound.empty()) frames += Chunk("01wb", p_lastSound);
    // The header wants the duration of a picture in microseconds, here 100000.
    const std::string head = Chunk("avih", Number(1000000 / RATE) + Number(0) + Number(0) + Number(0) + Number(COUNT) + Number(0) +
                                               Number(p_hasSound ? 2 : 1) + Number(0) + Number(SIZE) + Number(SIZE) + std::string(16, '\0'));
    return Chunk("RIFF", "AVI " + List("hdrl", head + List("strl", pictures) + (p_hasSound ? List("strl", sound) : "")) + List("movi", frames));
}

// The parameter tells whether the film has a sound track, so each TEST_P runs once with sound and
// once without.
class VideoPlayerTest : public testing::TestWithParam<bool> {
protected:
    VideoPlayerTest() {
        // Counts the starts, because a seek raises the event again.
        player.EventStarted.Add([this] { ++started; });
    }
    // Runs also when an ASSERT leaves a test early, so the next one does not find the speakers
    // open.
    ~VideoPlayerTest() override { Speakers::Close(); }

    // Whether there was any sound since Speakers::Take was called last.
    static bool isHeard() {
        // The tone has an amplitude of 9000 / 32768, about 0.27, well above this limit. Take hands
        // over the samples, so a second call covers only what was played after the first.
        return std::ranges::any_of(Speakers::Take(), [](float p_sample) { return p_sample > 0.05f; });
    }

    VideoPlayer& player = SceneObject::Make("Cinema").Add<VideoPlayer>();
    int started = 0;
};

TEST_P(VideoPlayerTest, AFilmPlaysFromTheWebToItsEnd) {
    const WebServer server([](const std::string&) { return WebServer::Page(MakeFilm(GetParam())); });
    Speakers::OpenHidden();
    player.address = server.Address("/film.avi");
    player.Play();
    EXPECT_TRUE(player.isPlaying());
    // The film is still on its way, so there is no picture until EventStarted.
    EXPECT_FALSE(player.texture);
    ASSERT_TRUE(RunUntil([this] { return started == 1; }));
    EXPECT_GT(player.texture->At(8, 12).r, 0.8f);
    EXPECT_GT(player.texture->At(8, 4).g, 0.8f) << "pictures stand on their bottom row";
    // Drops the sound so far, so that isHeard below judges only what plays from here on.
    Speakers::Take();
    // The pictures turn blue at 0.5, and the margin makes sure that a blue one is on show.
    ASSERT_TRUE(RunUntil([this] { return player.progress() > 0.65f; }));
    EXPECT_GT(player.texture->At(8, 12).b, 0.8f);
    EXPECT_EQ(isHeard(), GetParam());
    EXPECT_TRUE(RunUntil([this] { return !player.isPlaying(); }));
    EXPECT_EQ(started, 1);
}

TEST_P(VideoPlayerTest, PausesAndSeeks) {
    const WebServer server([](const std::string&) { return WebServer::Page(MakeFilm(GetParam())); });
    Speakers::OpenHidden();
    player.address = server.Address("/film.avi");
    player.Play();
    ASSERT_TRUE(RunUntil([this] { return started == 1; }));
    player.Pause(true);
    // Two seconds go by, twice the length of the film, so without the pause it would have ended.
    for (int frame = 0; frame < 20; ++frame) Frame::Run(0.1f);
    EXPECT_TRUE(player.isPlaying());
    EXPECT_LT(player.progress(), 0.2f);
    player.Pause(false);
    Speakers::Take();
    EXPECT_TRUE(RunUntil([this] { return player.progress() > 0.4f; }));
    EXPECT_EQ(isHeard(), GetParam());

    player.Seek(0.6f);
    // The seek has to fetch the picture first, so the test waits for the second start before
    // looking at it.
    ASSERT_TRUE(RunUntil([this] { return started == 2; }));
    EXPECT_GT(player.texture->At(8, 12).b, 0.8f);
    // The tolerance of 0.1 is the duration of one picture.
    EXPECT_NEAR(player.progress(), 0.6f, 0.1f);
    EXPECT_TRUE(RunUntil([this] { return !player.isPlaying(); }));
}

INSTANTIATE_TEST_SUITE_P(, VideoPlayerTest, testing::Bool(), [](const auto& p_case) { return p_case.param ? "WithSound" : "Silent"; });

// Silence takes little space in a file, but a hundred times as much in memory.
TEST(VideoFailureTest, HoursOfSilenceAreDecodedOnlyAsTheyAreHeard) {
    const DataFolder folder;
    const std::string file = folder.path() + "/film.avi";
    Files::Write(file, MakeFilm(true, std::string(20 << 20, '\0')));
    VideoDecoder film;
    std::future<void> reading = std::async(std::launch::async, [&] { film.Read(file, "", 0); });
    // Nobody takes the sound, so Read must still be waiting after two seconds. Had it decoded
    // everything in advance, it would be ready.
    EXPECT_EQ(reading.wait_for(std::chrono::seconds(2)), std::future_status::timeout);
    // The future of std::async waits for its thread when it is destroyed, so without Stop the test
    // would hang here.
    film.Stop();
}

TEST(VideoFailureTest, AnInvalidVideoIsReportedAndStops) {
    const Errors errors;
    auto& player = SceneObject::Make("Cinema").Add<VideoPlayer>();
    // A file that is no film, a file that does not exist and a server that cannot be reached must
    // all end in the same message.
    for (const char* address : {"assets/Style.json", "assets/none.mp4", "http://127.0.0.1:1/film.mp4"}) {
        player.address = address;
        player.Play();
        EXPECT_TRUE(RunUntil([&player] { return !player.isPlaying(); }));
        EXPECT_THAT(errors.lines.back(), testing::HasSubstr(Text(address, ": the film cannot be opened")));
    }
}

}  // namespace engine::video_player_test
