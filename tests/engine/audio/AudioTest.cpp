// What is audible, and when. Hidden speakers render into memory, as fast as the frames run.
#include <gmock/gmock.h>

#include "engine/audio/Audio.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/Speakers.h"
#include "engine/object/Background.h"
#include "engine/object/Register.h"
#include "support/Make.h"

namespace engine::audio_test {

// The loudness on the left and on the right, and the fraction of high frequencies.
struct Heard {
    float left = 0, right = 0, brightness = 0, peak = 0;
    float loudness() const { return left + right; }
};

// Runs the game, and returns what the speakers play meanwhile.
std::vector<float> RunAndRecord(float p_seconds) {
    // Throws away what earlier frames have left, so that the recording starts now.
    Speakers::Take();
    // The margin of a millisecond keeps rounding errors in the sum from adding a frame: 0.1
    // seconds are five frames of 0.02.
    for (float passed = 0; passed < p_seconds - 0.001f; passed += 0.02f) Frame::Run(0.02f);
    return Speakers::Take();
}

Heard Listen(float p_seconds) {
    const std::vector<float> samples = RunAndRecord(p_seconds);
    Heard heard;
    float steps = 0;
    // Left and right samples alternate, so a step of two stays on one side. The loop begins with
    // the second pair because brightness needs the sample before. Brightness and peak are taken
    // from the left side alone.
    for (std::size_t i = 2; i + 1 < samples.size(); i += 2) {
        heard.left += samples[i] * samples[i];
        heard.right += samples[i + 1] * samples[i + 1];
        steps += std::pow(samples[i] - samples[i - 2], 2.f);
        heard.peak = std::max(heard.peak, std::abs(samples[i]));
    }
    // The number of pairs, by which the means are divided, so something must have been recorded.
    const auto count = static_cast<float>(samples.size() / 2);
    // Must come before the next line, which replaces the sum of squares by its root mean. The
    // ratio does not depend on the volume: a sine that advances by 0.0628 per sample gives about
    // 0.06, and independent random values about 1.4. Silence keeps 0.
    if (heard.left > 0) heard.brightness = std::sqrt(steps / heard.left);
    heard.left = std::sqrt(heard.left / count);
    heard.right = std::sqrt(heard.right / count);
    return heard;
}

// Creates a clip with a steady tone, or with noise.
Shared<AudioClip> MakeTone(float p_seconds, bool p_isNoise = false) {
    Samples samples;
    unsigned noise = 1;
    for (int i = 0; i < static_cast<int>(p_seconds * Samples::RATE); ++i) {
        // A generator with a fixed seed makes the same noise in each run. Its low bits repeat
        // after few steps, so the shift below keeps the upper 14, which gives values from 0 to
        // 16383.
        noise = noise * 1664525 + 1013904223;
        samples.values.push_back(p_isNoise ? static_cast<std::int16_t>(noise >> 18) : static_cast<std::int16_t>(8000 * std::sin(0.0628 * i)));
    }
    return std::make_shared<AudioClip>(samples);
}

// Starts the source at once. Tests that play their clips with PlayOnce pass no clip.
AudioSource& MakeSource(const Vector3& p_position, const Shared<AudioClip>& p_clip) {
    AudioSource& source = MakeAt("Source", p_position).Add<AudioSource>();
    source.clip = p_clip;
    source.Play();
    return source;
}

// Opens the hidden speakers and adds a listener before each test, and closes the speakers after
// it, so that no sound device is needed.
class AudioTest : public testing::Test {
protected:
    AudioTest() {
        Speakers::OpenHidden();
        SceneObject::Make("Head").Add<AudioListener>();
    }
    ~AudioTest() override { Speakers::Close(); }
};

TEST_F(AudioTest, AOneShotPlaysOnceAndIsDestroyed) {
    EXPECT_EQ(Listen(0.1f).loudness(), 0);
    const Ref<Sound> sound = Audio::Play("ui_positive");
    EXPECT_TRUE(Audio::IsPlaying("ui_positive"));
    EXPECT_GT(Listen(0.2f).loudness(), 0.05f);
    Listen(0.6f);
    // The reference turns false when the sound is destroyed, so this checks that it has ended and
    // has also been cleaned up.
    EXPECT_FALSE(sound || Audio::IsPlaying("ui_positive"));
    EXPECT_EQ(Listen(0.1f).loudness(), 0);
    EXPECT_FALSE(Audio::Play("no_such_sound"));
    EXPECT_FALSE(Audio::Play(""));
}

TEST_F(AudioTest, DistanceAttenuatesAndMuffles) {
    // Noise has plenty of high frequencies, so muffling shows in its brightness. A minute is
    // longer than the whole test takes.
    AudioSource& source = MakeSource({0, 0, 5}, MakeTone(60, true));
    // This short stretch, like those after the moves below, is not judged, because the sound is
    // still changing over to its new place.
    Listen(0.1f);
    const Heard near = Listen(0.2f);
    source.object().SetPosition({0, 0, 40});
    Listen(0.1f);
    const Heard far = Listen(0.2f);
    EXPECT_LT(far.loudness(), 0.4f * near.loudness());
    EXPECT_LT(far.brightness, 0.8f * near.brightness);
    source.object().SetPosition({0, 0, 500});
    Listen(0.1f);
    EXPECT_EQ(Listen(0.2f).loudness(), 0);

    source.object().SetPosition({-8, 0, 0});
    Listen(0.1f);
    const Heard aside = Listen(0.2f);
    EXPECT_GT(aside.left, 2 * aside.right);
    SceneObject& listener = MakeAt("Listener", {-16, 0, 0});
    // The listener added last counts. It stands at -16, beyond the source at -8, so the source
    // changes from its left to its right.
    listener.Add<AudioListener>();
    Listen(0.1f);
    const Heard otherSide = Listen(0.2f);
    EXPECT_GT(otherSide.right, 2 * otherSide.left);
}

TEST_F(AudioTest, CategoriesHaveTheirVolumes) {
    Audio::PlayMusic("Welcome");
    Listen(1);
    const float full = Listen(0.5f).loudness();
    Audio::SetVolume("Music", 0.5f);
    Listen(0.1f);
    // The tolerance is wide because the two recordings hold different passages of the music.
    EXPECT_NEAR(Listen(0.5f).loudness() / full, 0.5f, 0.2f);
    Audio::SetVolume("SFX", 0);
    Audio::SetVolume("Speech", 0);
    EXPECT_GT(Listen(0.2f).loudness(), 0);
    // This must give exact silence, not just a very soft sound.
    Audio::SetMixerVolume("Music", -80);
    Listen(0.1f);
    EXPECT_EQ(Listen(0.2f).loudness(), 0);
}

TEST_F(AudioTest, SoundsFadeOutAndPause) {
    AudioSource& source = MakeSource({}, MakeTone(60));
    Listen(0.1f);
    const float full = Listen(0.1f).loudness();
    source.Pause(true);
    Listen(0.1f);
    // The time is read once the pause has taken effect, and must then stand still.
    const float time = source.time();
    EXPECT_EQ(Listen(0.2f).loudness(), 0);
    EXPECT_EQ(source.time(), time);
    source.Pause(false);
    Listen(0.1f);
    EXPECT_NEAR(Listen(0.1f).loudness(), full, 0.05f * full);

    const Ref<Sound> sound = Audio::sounds().front();
    sound->Stop(1);
    // A sound that fades out no longer counts as playing, though it is still heard and its
    // reference stays valid.
    EXPECT_FALSE(sound->isPlaying);
    Listen(0.4f);
    // This hears the fade from 0.4 to 0.6 seconds, where a linear one is at half the volume on
    // average. After another half second the fade is over and the sound is gone.
    EXPECT_NEAR(Listen(0.2f).loudness() / full, 0.5f, 0.1f);
    Listen(0.5f);
    EXPECT_FALSE(sound);

    Audio::Play("Engine")->Stop(1);  // in the frame in which it starts
    // The two recordings are made in this order. For a steady sound with a linear fade they would
    // give about 0.76 and 0.32 of the full loudness, a ratio of 2.4.
    const float beginning = Listen(0.5f).loudness(), end = Listen(0.4f).loudness();
    EXPECT_GT(beginning, 2 * end);
    EXPECT_GT(end, 0);
    Audio::Play("Engine")->Stop(1);
    Frame::Run(0.02f);
    Frame::Run(2);
    EXPECT_GT(Listen(0.1f).loudness(), 0) << "a frame that takes long, as when a scene is loaded, does not cut it off";
    Listen(1);
    // Stopped before its delay is over, the sound must not start at all. The recording below runs
    // past the half second at which it would have begun.
    Audio::Play("Engine", {.delay = 0.5f})->Stop(1);
    Listen(0.2f);
    EXPECT_EQ(Listen(1).loudness(), 0);
}

TEST_F(AudioTest, TheLoudestAreHeardWhenThereAreTooMany) {
    Samples silence;
    silence.values.resize(Samples::RATE);
    // Each source gets its own clip, because copies of one clip that start together are heard as
    // one. The loud tone comes last, so it cannot win merely by being first.
    for (int i = 0; i < 60; ++i) MakeSource({0, 0, 20}, nullptr).PlayOnce(std::make_shared<AudioClip>(silence));
    MakeSource({}, nullptr).PlayOnce(MakeTone(1));
    Listen(0.1f);
    EXPECT_GT(Listen(0.1f).loudness(), 0.1f);
    EXPECT_EQ(Audio::sounds().size(), 61u) << "the others run on unheard";
}

TEST_F(AudioTest, EachOfAQuickSeriesIsHeard) {
    const auto playSeveral = [] {
        float loudness = 0;
        for (int i = 0; i < 5; ++i) {
            Audio::Play("ui_positive");
            loudness += Listen(0.1f).loudness();
        }
        return loudness;
    };
    const float first = playSeveral();
    // The second series adds more sounds that are still running. The third one must be heard
    // nevertheless.
    playSeveral();
    EXPECT_GT(playSeveral(), 0.8f * first);
}

TEST_F(AudioTest, OneShotsThatStartTogetherAreAsLoudAsOne) {
    const Shared<AudioClip> tone = MakeTone(0.5f);
    MakeSource({}, tone);
    const float one = Listen(1).loudness();
    for (int i = 0; i < 3; ++i) MakeSource({}, tone);
    // The tones share one clip and start in the same frame, so three of them must not be louder
    // than one.
    EXPECT_NEAR(Listen(1).loudness(), one, 0.01f * one);
    MakeSource({}, tone);
    Listen(0.1f);
    MakeSource({}, tone);
    // The tone fills half of the second in which "one" was measured, so by itself it would reach
    // only about 1.4 times that value here. The limit of 1.5 is passed only if the second tone is
    // heard as well.
    EXPECT_GT(Listen(0.3f).loudness(), 1.5f * one) << "a second one later";
}

TEST_F(AudioTest, VariantsThatStartTogetherAreAsLoudAsOne) {
    Audio::Play("petsystem_pet_talkative");
    const float one = Listen(2).loudness();
    for (int i = 0; i < 8; ++i) Audio::Play("petsystem_pet_talkative");
    EXPECT_LT(Listen(2).loudness(), 1.3f * one);
}

TEST_F(AudioTest, ADoubleStaysSilentWhenItEndsLater) {
    const Shared<AudioClip> tone = MakeTone(0.2f);
    MakeSource({}, tone);
    // At half the pitch this copy lasts 0.4 seconds instead of 0.2. It must not become audible
    // when the first one ends, so the stretch from 0.3 to 0.36 seconds is silent.
    MakeSource({}, tone).pitch = 0.5f;
    EXPECT_GT(Listen(0.3f).loudness(), 0);
    EXPECT_EQ(Listen(0.06f).loudness(), 0);
}

TEST_F(AudioTest, ManySoundsAtOnceDoNotClip) {
    // MakeTone creates a new clip each time, so these do not count as copies of one sound. With a
    // peak of 8000 of 32768 each, 30 tones would simply add up to about 7, far beyond the limit of
    // 1.
    for (int i = 0; i < 30; ++i) MakeSource({}, MakeTone(1));
    const Heard heard = Listen(0.5f);
    EXPECT_GT(heard.peak, 0.5f);
    EXPECT_LE(heard.peak, 1);
}

// Returns the largest step between two samples.
float FindClick(float p_seconds) {
    const std::vector<float> samples = RunAndRecord(p_seconds);
    float largest = 0;
    // Compares samples of the same side, two apart. A click is a jump that is much larger than the
    // steps within the sound itself.
    for (std::size_t i = 2; i < samples.size(); ++i) largest = std::max(largest, std::abs(samples[i] - samples[i - 2]));
    return largest;
}

TEST_F(AudioTest, LoopsStartAndStopWithoutAClick) {
    const Ref<Sound> hum = Audio::Play("EggWarms");
    // The start is recorded first, then three seconds of the running loop, whose own largest step
    // is the measure for starting and stopping.
    const float start = FindClick(0.2f), steady = FindClick(3);
    EXPECT_GT(steady, 0);
    EXPECT_LT(start, 2 * steady);
    hum->Stop();
    EXPECT_LT(FindClick(0.2f), 2 * steady);
    EXPECT_EQ(FindClick(0.2f), 0);
}

TEST(SpeakersTest, MusicPlaysOnUntilTheNextIsRenderedInRealTime) {
    // Chooses the null output of OpenAL Soft, which needs no sound device. It has to be set before
    // the speakers are opened.
    setenv("ALSOFT_DRIVERS", "null", true);
    Speakers::Open();
    Audio::PlayMusic("Neon Noodles");
    Frame::Run(0.1f);
    Background::WaitForJobs();
    RunFrames(10, 0.1f);
    const Ref<Sound> first = Audio::sounds().back();
    Audio::StopMusic();  // as a place does when it is left
    Frame::Run(0.1f);
    Audio::PlayMusic("music_gamemodeselect");
    Frame::Run(0.1f);
    Audio::PlayMusic("claw_music");  // the player has gone on at once
    RunFrames(10, 0.1f);
    // Stopping and two changes of music have not ended the first piece yet. It goes once the jobs
    // are done and some frames have run.
    EXPECT_TRUE(first);
    Background::WaitForJobs();
    RunFrames(10, 0.1f);
    EXPECT_FALSE(first);
    Speakers::Close();
}

// Without speakers, time still passes.

TEST(SilentAudioTest, DelaysAndLengthsCount) {
    const Ref<Sound> later = Audio::Play("ui_positive", {.delay = 0.5f});
    const Ref<Sound> loop = Audio::Play("Engine");
    RunFrames(4, 0.1f);
    EXPECT_TRUE(later && later->isPlaying);
    // After 0.4 of the 0.5 seconds of delay the sound exists and counts as playing, but its time
    // has not begun.
    EXPECT_EQ(later->time(), 0);
    RunFrames(4, 0.1f);
    // At 0.8 seconds it has played for 0.3. The tolerance is a little more than one frame.
    EXPECT_NEAR(later->time(), 0.3f, 0.11f);
    RunFrames(30, 0.1f);
    EXPECT_FALSE(later);
    EXPECT_TRUE(loop->isPlaying);
    // The loop has run for 3.8 seconds, so its time must have started again from the beginning of
    // the clip.
    EXPECT_LT(loop->time(), 1.51f);
    Audio::StopAll("Engine");
    Frame::Run(0.1f);
    EXPECT_FALSE(loop);
}

TEST(SilentAudioTest, SoundsEndWithTheirObjectUnlessTheyAreDetached) {
    SceneObject& object = MakeAt("Boat", {1, 2, 3});
    const Ref<Sound> attached = Audio::Play("Engine", &object), detached = Audio::Play("Propeller", &object);
    detached->Detach();
    // Both sounds were attached to the boat, but the detached one must survive it and needs to be
    // stopped by name.
    object.Destroy();
    RunFrames(2, 0.1f);
    EXPECT_FALSE(attached);
    EXPECT_TRUE(detached);
    Audio::StopAll("Propeller");
    Frame::Run(0.1f);
    EXPECT_FALSE(detached);
}

TEST(SilentAudioTest, NewMusicReplacesTheOld) {
    EXPECT_FALSE(Audio::StopMusic());
    Audio::PlayMusic("music_gamemodeselect");
    Audio::PlayAmbience("Meadow");
    Audio::PlayMusic("tank_music");
    // An unknown name must leave the current music alone.
    Audio::PlayMusic("no_such_music");
    EXPECT_EQ(Audio::currentMusic(), "tank_music");
    EXPECT_TRUE(Audio::IsPlaying("Meadow") && !Audio::IsPlaying("music_gamemodeselect"));
    Audio::PauseMusic(true);
    RunFrames(10, 0.1f);
    const float time = Audio::sounds().back()->time();
    RunFrames(10, 0.1f);
    EXPECT_EQ(Audio::sounds().back()->time(), time);
    EXPECT_EQ(Audio::currentMusic(), "tank_music");
    EXPECT_TRUE(Audio::StopMusic());
    EXPECT_EQ(Audio::currentMusic(), "");
}

TEST(SilentAudioTest, MusicOfAPlaceResumesWhereItWasStopped) {
    // The second value is where the music continues after 5.1 seconds of playing and another piece
    // in between: one piece resumes there, the other starts anew.
    for (const auto& [id, resumed] : {std::pair("music_communityrealm", 5.f), {"tank_music", 0.f}}) {
        SCOPED_TRACE(id);
        Audio::PlayMusic(id);
        RunFrames(51, 0.1f);
        Audio::PlayMusic("oru_music_pizza");
        RunFrames(10, 0.1f);
        Audio::PlayMusic(id);
        EXPECT_NEAR(Audio::sounds().back()->time(), resumed, 0.15f);
        Audio::StopMusic();
    }
}

TEST(SilentAudioTest, APlaylistAdvances) {
    Audio::PlayMusic("oru_music_radio");
    Frame::Run(0.1f);
    const Ref<Sound> first = Audio::sounds().back();
    // These 64 seconds outlast the first piece. Its successor replaces it, under the name of the
    // playlist and without a second sound beside it.
    RunFrames(640, 0.1f);
    EXPECT_FALSE(first);
    EXPECT_EQ(Audio::currentMusic(), "oru_music_radio");
    EXPECT_EQ(Audio::sounds().size(), 1u);
}

}  // namespace engine::audio_test
