// LayeredMusic and its events, with and without speakers.
#include <gmock/gmock.h>

#include "engine/audio/LayeredMusic.h"
#include "engine/audio/Speakers.h"
#include "engine/object/Register.h"
#include "engine/resources/Assets.h"
#include "support/Make.h"

namespace engine::layered_music_test {

using testing::ElementsAre;

// Checks that layers of music run together and that the events written for them are raised at the
// right moment. The fixture loads one clip of five beats as two layers, gives events to the first,
// and notes each event with the number of frames since Play. Each test runs twice, with hidden
// speakers and without, and must give the same results both ways. A beat is a quarter of a second
// in samples, which matches the step of 0.25 in the events.
constexpr int BEAT = Samples::RATE / 4;

class LayeredMusicTest : public testing::TestWithParam<bool> {
protected:
    LayeredMusicTest() {
        if (GetParam()) Speakers::OpenHidden();
        Assets::Parse(
            "Songs", R"({ "Sunrise": { "MusicEvents": { "step": 0.25, "lines": { "1_bass": ["hit . span -", ". songEnd"], "1_drums": ["."] } } } })");
        Samples second;
        second.values.resize(5 * BEAT, 1000);
        const Shared<AudioClip> clip = std::make_shared<AudioClip>(second);
        music.Load({{clip, Assets::Find<MusicEvents>("Songs/Sunrise")}, {clip, nullptr}});
        music.AddListener("1_bass", [this](const MusicEvent& p_event) { told.push_back(Text(p_event.text, "@", Clock::frame() - start)); });
    }

    ~LayeredMusicTest() override { Speakers::Close(); }

    void Play() {
        // Set before the sources start, so that the notes count frames from there.
        start = Clock::frame();
        music.source(0)->Play();
        music.source(1)->Play();
    }

    LayeredMusic& music = SceneObject::Make("Music").Add<LayeredMusic>();
    std::vector<std::string> told;
    int start = 0;
};

TEST_P(LayeredMusicTest, EventsFireOnceAndInTime) {
    RunFrames(3, 0.1f);
    EXPECT_EQ(music.position(), 0);
    const MusicEvent& span = music.events()[0]->tracks.find("1_bass")->second[1];
    EXPECT_EQ(span.start, 2 * BEAT);
    EXPECT_EQ(span.end, 4 * BEAT);
    Play();
    int last = 0;
    for (int i = 0; i < 20; ++i) {
        Frame::Run(0.101f);  // the speakers are about a millisecond late
        EXPECT_GE(music.position(), last);
        last = music.position();
    }
    // A frame raises the events that had been heard when it began: the seventh one half a second.
    EXPECT_THAT(told, ElementsAre("hit@1", "span@7", "songEnd@15"));
    EXPECT_EQ(last, 5 * BEAT) << "the end of the clip counts, too";

    music.Stop();
    // Stopping returns to the beginning, and the frames after it raise no event again.
    EXPECT_EQ(music.position(), 0);
    RunFrames(3, 0.1f);
    EXPECT_EQ(told.size(), 3u);
}

TEST_P(LayeredMusicTest, StartsInTheMiddleAndDelaysEvents) {
    music.eventDelay = 0.15f;
    music.source(0)->SetTime(0.4f);
    music.source(1)->SetTime(0.4f);
    EXPECT_EQ(music.source(1)->time(), 0.4f);
    Play();
    RunFrames(5, 0.1f);
    // "hit" lies before the starting point and is left out.
    EXPECT_THAT(told, ElementsAre("span@5")) << "after the delay, and a quarter of a second";
    // 0.4 at the start, plus 0.3 seconds played, minus the delay of 0.15.
    EXPECT_NEAR(music.position(), 0.55f * Samples::RATE, 100);
}

TEST_P(LayeredMusicTest, LayersStayTogetherWhateverTheirVolume) {
    Play();
    music.SetVolume(1, 0);
    // There is no layer 7, so this must do nothing.
    music.SetVolume(7, 1);
    EXPECT_FALSE(music.source(7));
    RunFrames(5, 0.1f);
    music.SetVolume(1, 1);
    RunFrames(5, 0.1f);
    // The layer with volume 0 has run on, so its time is exactly that of the other.
    EXPECT_EQ(music.source(0)->time(), music.source(1)->time());
}

INSTANTIATE_TEST_SUITE_P(, LayeredMusicTest, testing::Bool(), [](const auto& p_case) { return p_case.param ? "Heard" : "Silent"; });

}  // namespace engine::layered_music_test
