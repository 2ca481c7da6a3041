#include "engine/audio/Synthesizer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <random>

#include "engine/audio/SoundRecipe.h"
#include "engine/maths/SmoothStep.h"

namespace engine {

namespace {

using Row = std::vector<float>;

constexpr float RATE = Samples::RATE;
constexpr int BLOCK = 32;  // samples between two updates of pitch and filter
constexpr float PI = std::numbers::pi_v<float>;

float Frequency(float p_pitch) { return 440 * std::exp2((p_pitch - 69) / 12); }

// ---- Waves

// The sine of a phase from 0 to 1, approximated by a corrected parabola to within a thousandth.
float Sine(float p_turn) {
    const float x = p_turn < 0.5f ? p_turn : p_turn - 1, arch = 8 * x * (1 - 2 * std::abs(x));
    return arch * (0.775f + 0.225f * std::abs(arch));
}

// PolyBLEP: rounds off the jump of a saw or square wave, which would be heard as aliasing.
float RoundOff(float p_turn, float p_step) {
    if (p_turn < p_step) return -std::pow(p_turn / p_step - 1, 2.f);
    if (p_turn > 1 - p_step) return std::pow((p_turn - 1) / p_step + 1, 2.f);
    return 0;
}

float Triangle(float p_turn) { return 1 - 4 * std::abs(p_turn - 0.5f); }
float Saw(float p_turn, float p_step) { return 2 * p_turn - 1 - RoundOff(p_turn, p_step); }
float Square(float p_turn, float p_step) { return Saw(p_turn, p_step) - Saw(std::fmod(p_turn + 0.5f, 1.f), p_step); }

// ---- Filters

// Zavalishin's state variable filter, which stays stable while its cutoff is modulated.
class Filter {
public:
    void Set(float p_frequency, float p_resonance) {
        damping = 1 / p_resonance;
        const float g = std::tan(PI * std::min(p_frequency / RATE, 0.45f));
        a1 = 1 / (1 + g * (g + damping));
        a2 = g * a1;
        a3 = g * a2;
    }
    float Pass(SoundWave::Filter p_kind, float p_in) {
        const float v3 = p_in - state2, band = a1 * state1 + a2 * v3, low = state2 + a2 * state1 + a3 * v3;
        state1 = 2 * band - state1;
        state2 = 2 * low - state2;
        if (p_kind == SoundWave::Filter::LOW) return low;
        return p_kind == SoundWave::Filter::BAND ? damping * band : p_in - damping * band - low;
    }

private:
    float damping = 1, a1 = 0, a2 = 0, a3 = 0, state1 = 0, state2 = 0;
};

// The gain that makes filtered noise as loud as a sine wave, whatever the bandwidth.
float NoiseGain(const SoundWave& p_wave, float p_frequency) {
    float width = RATE / 2;
    if (p_wave.filter == SoundWave::Filter::LOW) width = 1.1f * p_frequency;
    else if (p_wave.filter == SoundWave::Filter::BAND) width = 1.57f * p_frequency / p_wave.resonance;
    else if (p_wave.filter == SoundWave::Filter::HIGH) width = RATE / 2 - p_frequency;
    return std::sqrt(1.5f * RATE / 2 / std::clamp(width, 20.f, RATE / 2));
}

// ---- Notes

// Smooth random modulation between -1 and 1. It repeats after a number of steps, so that it can loop.
class Wander {
public:
    Wander(unsigned p_seed, int p_steps) : points(static_cast<std::size_t>(std::max(p_steps, 1))) {
        std::minstd_rand chance(p_seed);
        for (float& point : points) point = static_cast<float>(chance() % 2001) / 1000 - 1;
    }
    float At(float p_step) const {
        const auto index = static_cast<std::size_t>(p_step);
        const float eased = SmoothStep(p_step - static_cast<float>(index));
        return points[index % points.size()] * (1 - eased) + points[(index + 1) % points.size()] * eased;
    }

private:
    Row points;
};

// One wave of one note. A note as long as the loop is endless: it has neither attack nor release, and its frequencies are rounded to whole periods
// of the loop. It is rendered twice, and the first round only lets the filter settle.
class Tone {
public:
    Tone(const SoundWave& p_wave, const SoundNote& p_note, float p_loop, unsigned p_seed)
        : wave(p_wave),
          note(p_note),
          isEndless(p_loop > 0 && p_note.length > p_loop - 0.001f && p_wave.decay == 0),
          seconds(isEndless          ? p_loop
                  : p_wave.decay > 0 ? p_wave.attack + p_wave.decay
                                     : p_note.length + p_wave.release),
          frequency(Rounded(Frequency(p_note.pitch) * p_wave.ratio)),
          rate(Rounded(p_wave.rate)),
          seed(p_seed),
          wander(p_seed, static_cast<int>(std::ceil(rate * seconds)) + (isEndless ? 0 : 1)) {}

    void AddTo(Row& p_left, Row& p_right) {
        const auto count = static_cast<std::size_t>(std::lround(seconds * RATE));
        const float angle = (note.part->pan + 1) * PI / 4, left = std::cos(angle), right = std::sin(angle);
        for (int round = isEndless ? 0 : 1; round < 2; ++round) {
            noise = seed;
            auto at = static_cast<std::size_t>(note.start * RATE) % p_left.size();
            for (std::size_t i = 0; i < count; ++i) {
                if (i % BLOCK == 0) Tune(static_cast<float>(i) / RATE);
                const float sample = Next();
                if (round == 0) continue;
                p_left[at] += sample * left;
                p_right[at] += sample * right;
                if (++at == p_left.size()) at = 0;
            }
        }
    }

private:
    float Rounded(float p_turns) const { return isEndless ? std::max(std::round(p_turns * seconds), 1.f) / seconds : p_turns; }

    // Updates pitch and filter for the next few samples.
    void Tune(float p_time) {
        const float wandered = wave.wobble > 0 ? wander.At(p_time * rate) : 0;
        const float shake = wave.vibrato > 0 ? wave.vibrato * Sine(std::fmod(p_time * rate, 1.f)) : 0;
        const float bend = shake + 3 * wave.wobble * wandered + (isEndless ? 0 : wave.slide.At(p_time));
        const float pitch = bend == 0 ? frequency : frequency * std::exp2(bend / 12);
        step = std::min(pitch / RATE, 0.45f);
        float loudness = wave.volume * note.volume * (1 - wave.wobble * (0.5f + 0.5f * wandered)) * Envelope(p_time + BLOCK / RATE);
        if (wave.filter != SoundWave::Filter::NONE) {
            const float cutoff = pitch * wave.cutoff * (isEndless ? 1 : std::exp2(wave.sweep.At(p_time) / 12));
            filter.Set(cutoff, wave.resonance);
            if (wave.shape == SoundWave::Shape::NOISE) loudness *= NoiseGain(wave, cutoff);
        }
        growth = (loudness - volume) / BLOCK;
    }

    float Next() {
        turn += step;
        if (turn >= 1) turn -= 1;
        volume += growth;
        const float sample = Shape();
        return volume * (wave.filter == SoundWave::Filter::NONE ? sample : filter.Pass(wave.filter, sample));
    }

    float Shape() {
        switch (wave.shape) {
            case SoundWave::Shape::SINE: return Sine(turn);
            case SoundWave::Shape::TRIANGLE: return Triangle(turn);
            case SoundWave::Shape::SAW: return 0.7f * Saw(turn, step);
            case SoundWave::Shape::SQUARE: return 0.6f * Square(turn, step);
            case SoundWave::Shape::NOISE: break;
        }
        noise = noise * 1664525 + 1013904223;
        return static_cast<float>(static_cast<std::int32_t>(noise)) / 2147483648.f;
    }

    // The amplitude, with sine-shaped attack and release: it does not click, and a crossfade keeps its loudness.
    float Envelope(float p_time) const {
        if (isEndless) return 1;
        const float rise = p_time < wave.attack ? std::sin(PI / 2 * p_time / wave.attack) : 1;
        if (wave.decay > 0) {
            const float rung = std::max(p_time - wave.attack, 0.f) / wave.decay;
            return rise * std::exp(-5 * rung) * std::max(1 - rung, 0.f);
        }
        return p_time < note.length ? rise : rise * std::cos(PI / 2 * std::min((p_time - note.length) / wave.release, 1.f));
    }

    const SoundWave& wave;
    const SoundNote& note;
    const bool isEndless;
    const float seconds;
    const float frequency, rate;
    const unsigned seed;
    const Wander wander;
    std::uint32_t noise = 0;
    Filter filter;
    float turn = 0, step = 0;
    float volume = 0, growth = 0;
};

// ---- Echo and reverb

// A delay line with a low-pass filter.
class Delay {
public:
    explicit Delay(float p_seconds) : line(static_cast<std::size_t>(p_seconds * RATE) + 1) {}

    float Hear() { return dull += 0.45f * (line[at] - dull); }
    void Take(float p_sample) {
        line[at] = p_sample;
        if (++at == line.size()) at = 0;
    }

private:
    Row line;
    std::size_t at = 0;
    float dull = 0;
};

void AddEcho(Row& p_row, float p_seconds, int p_rounds) {
    Delay wall(p_seconds);
    const Row dry = p_row;
    for (int round = 0; round < p_rounds; ++round)
        for (std::size_t i = 0; i < dry.size(); ++i) {
            p_row[i] = dry[i] + wall.Hear();
            wall.Take(0.4f * p_row[i]);
        }
}

// Reverberation: a feedback delay network of four lines.
void AddReverb(Row& p_left, Row& p_right, float p_part, int p_rounds) {
    std::array<Delay, 4> walls = {Delay(0.0353f), Delay(0.0431f), Delay(0.0539f), Delay(0.0636f)};
    std::array<float, 4> heard = {};
    const Row dryLeft = p_left, dryRight = p_right;
    for (int round = 0; round < p_rounds; ++round)
        for (std::size_t i = 0; i < dryLeft.size(); ++i) {
            for (std::size_t wall = 0; wall < 4; ++wall) heard[wall] = walls[wall].Hear();
            const float common = (heard[0] + heard[1] + heard[2] + heard[3]) / 2;
            for (std::size_t wall = 0; wall < 4; ++wall) walls[wall].Take(0.8f * (heard[wall] - common) + (wall % 2 == 0 ? dryLeft : dryRight)[i]);
            p_left[i] = dryLeft[i] + p_part * (heard[0] + heard[2]);
            p_right[i] = dryRight[i] + p_part * (heard[1] + heard[3]);
        }
}

// ---- Loudness

// The RMS level of the loudest fifth of a second. Low frequencies are filtered out, since ears are less sensitive to them. For looping music and
// ambience it is estimated from the whole length, so that a single accent does not turn all the rest down.
float LoudnessOf(const std::vector<Row>& p_channels, bool p_isBackground) {
    constexpr float LOUDEST_TO_MEAN = 1.45f;  // the usual ratio in music
    const std::size_t window = p_isBackground ? p_channels[0].size() : Samples::RATE / 5;
    Row power(p_channels[0].size());
    for (const Row& channel : p_channels) {
        float deep = 0;
        for (std::size_t i = 0; i < power.size(); ++i) {
            deep += 0.03f * (channel[i] - deep);
            power[i] += std::pow(channel[i] - deep, 2.f);
        }
    }
    double sum = 0, most = 0;
    for (std::size_t i = 0; i < power.size(); ++i) {
        sum += power[i] - (i < window ? 0 : power[i - window]);
        most = std::max(most, sum);
    }
    return static_cast<float>(std::sqrt(most / static_cast<double>(window))) * (p_isBackground ? LOUDEST_TO_MEAN : 1);
}

float PeakOf(const std::vector<Row>& p_channels) {
    float peak = 0;
    for (const Row& channel : p_channels)
        for (const float sample : channel) peak = std::max(peak, std::abs(sample));
    return peak;
}

// How loud each category comes out beside the others. Ten decibels less are half as loud, as music is beside what happens.
float LevelOf(const std::string& p_category) { return p_category == "Music" ? 0.065f : p_category == "Ambience" ? 0.04f : 0.2f; }

Samples Mix(const std::vector<Row>& p_channels, const SoundRecipe& p_recipe) {
    constexpr float MAX_LEVEL = 0.8f;  // a higher level would clip when several sounds play at once
    const float loudness = LoudnessOf(p_channels, p_recipe.loops && p_recipe.category != "SFX");
    const float volume = std::min(LevelOf(p_recipe.category) / std::max(loudness, 1e-6f), MAX_LEVEL / std::max(PeakOf(p_channels), 1e-6f));
    Samples samples;
    samples.channels = static_cast<int>(p_channels.size());
    samples.values.reserve(p_channels[0].size() * p_channels.size());
    for (std::size_t i = 0; i < p_channels[0].size(); ++i)
        for (const Row& channel : p_channels) samples.values.push_back(static_cast<std::int16_t>(std::lround(channel[i] * volume * 32767)));
    return samples;
}

}  // namespace

Samples Synthesizer::Render(const SoundRecipe& p_recipe, int p_variant, const std::stop_token& p_stop) {
    Row left(static_cast<std::size_t>(std::lround(p_recipe.duration() * RATE))), right = left;
    const float loop = p_recipe.loops ? static_cast<float>(left.size()) / RATE : 0;
    unsigned seed = static_cast<unsigned>(p_variant) * 1000 + 1;
    for (const SoundNote& note : p_recipe.Write(p_variant)) {
        if (p_stop.stop_requested()) return {};
        for (const SoundWave& wave : *note.part->instrument) Tone(wave, note, loop, ++seed).AddTo(left, right);
    }

    const int rounds = p_recipe.loops ? 2 : 1;
    if (p_recipe.echo > 0) {
        AddEcho(left, p_recipe.echo, rounds);
        AddEcho(right, p_recipe.echo, rounds);
    }
    if (p_recipe.reverb > 0) AddReverb(left, right, p_recipe.reverb, rounds);

    if (p_recipe.category != "SFX") return Mix({left, right}, p_recipe);
    std::transform(left.begin(), left.end(), right.begin(), left.begin(), std::plus());
    return Mix({left}, p_recipe);
}

}  // namespace engine
