/*
 * Turns notes into stereo sound by adding up oscillators. AddNote() splits each voice into its
 * unison copies, and AddVoice() takes each copy through oscillator, filter, gain and panning into
 * the track. AddReverb() and Master() work on the mixed track instead. Master() fits last, because
 * it sets the level and trims the end, which later additions would undo. It shares Power() with
 * Loudness(), so both use the same scale. All randomness comes from the seed, so equal input gives
 * equal sound.
 */
#include "bake/Synthesizer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace {

constexpr float step = 1.0f / sampleRate;
constexpr float turn = 2 * std::numbers::pi_v<float>;
constexpr float silence = 0.0005f;
constexpr int controlFrames = 16;  // pitch and filter are updated once per this many frames

float Semitones(float count) { return std::exp2(count / 12); }

// Returns the remaining fraction of a value that falls by 60 dB within `time`.
float Fade(float seconds, float time) { return time > 0 ? std::exp(-6.9f * seconds / time) : 0; }

// A xorshift generator. Its values lie between -1 and 1.
class Noise {
public:
    // The multiplier spreads out the seeds, because AddNote() just counts them up. Adding 1 keeps
    // seed 0 from giving state 0, which the shifts would never leave.
    explicit Noise(std::uint32_t seed) : state(seed * 2654435761u + 1) {}

    float Next() {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return static_cast<float>(state) / 2147483648.0f - 1;
    }

private:
    std::uint32_t state;
};

// Smooths the jumps of saw and square waves, which would otherwise cause audible aliasing.
float Round(float phase, float advance) {
    // With an advance of 0.1, phase 0.05 gives t = 0.5 and a result of -0.25, so the saw is at
    // -0.9 + 0.25 = -0.65. At the jump itself, both branches bring the saw to 0. They can't
    // overlap, because AddVoice() keeps the advance below 0.5.
    if (phase < advance) {
        const float t = phase / advance;
        return t + t - t * t - 1;
    }
    if (phase > 1 - advance) {
        const float t = (phase - 1) / advance;
        return t * t + t + t + 1;
    }
    return 0;
}

// A plucked string: a burst of noise in a loop that is as long as the wave. It gets duller with every round.
class String {
public:
    String(float frequency, float decay, float brightness, Noise& noise) {
        // The average in Next() delays the sound by half a frame, which is subtracted here. At 440
        // Hz, a wave has 100.23 frames, so the length is 99.73: a line of 100 values and a
        // fraction of 0.73.
        const float length = sampleRate / frequency - 0.5f;
        line.resize(static_cast<std::size_t>(length) + 1);
        fraction = length - std::floor(length);
        // The sound makes decay * frequency rounds within the decay time, so this loss per round
        // adds up to 60 dB. A decay of 0.5 s at 440 Hz means 220 rounds with a factor of 0.97.
        loss = std::exp(-6.9f / (decay * frequency));
        float soft = 0;
        const float smoothing = 1 - std::exp(-turn * brightness * step);
        for (float& value : line) value = soft += smoothing * (noise.Next() - soft);
        // The loop dampens a constant offset less than any wave, so the offset has to go before
        // the first round.
        float mean = 0;
        for (float value : line) mean += value / static_cast<float>(line.size());
        float peak = 0.001f;
        for (float& value : line) peak = std::max(peak, std::abs(value -= mean));
        for (float& value : line) value /= peak;
    }

    float Next() {
        const std::size_t following = (position + 1) % line.size();
        // line[position] was written a full line ago, and the following value one frame later.
        // Mixing them gives a delay between whole frames, without which high notes would be out of
        // tune.
        const float tuned = line[position] + (line[following] - line[position]) * (1 - fraction);
        // Averaging two neighbours weakens high frequencies most, which makes the sound duller
        // with every round.
        const float value = loss * 0.5f * (tuned + previous);
        previous = tuned;
        line[position] = value;
        position = following;
        return value;
    }

private:
    std::vector<float> line;
    std::size_t position = 0;
    float fraction = 0;
    float loss = 1;
    float previous = 0;
};

// A filter whose low, band and high outputs come from the same two state values. Set() leaves
// these alone, so the cutoff can move during a sound without a click. It must be called before
// Next(), and each channel needs its own filter.
class StateFilter {
public:
    void Set(float cutoff, float resonance) {
        // The tangent grows without limit towards half the sample rate, so the cutoff has to stay
        // below that.
        const float g = std::tan(turn / 2 * std::clamp(cutoff, 20.0f, 0.45f * sampleRate) * step);
        damping = 1 / resonance;
        a1 = 1 / (1 + g * (g + damping));
        a2 = g * a1;
        a3 = g * a2;
    }

    float Next(float input, Filter kind) {
        const float v3 = input - second;
        const float v1 = a1 * first + a2 * v3;
        const float v2 = second + a2 * first + a3 * v3;
        first = 2 * v1 - first;
        second = 2 * v2 - second;
        if (kind == Filter::low) return v2;
        // Without this factor, a band at the cutoff would get louder with the resonance.
        if (kind == Filter::band) return v1 * damping;
        return input - damping * v1 - v2;
    }

private:
    float a1 = 0, a2 = 0, a3 = 0, damping = 1;
    float first = 0, second = 0;
};

// Returns the gain at this time, from 0 to 1 for a sustain within that range. The release
// multiplies the decay instead of replacing it, so the level doesn't jump when a note ends during
// its decay.
float Envelope(const Voice& voice, float time, float length) {
    if (time < voice.attack) {
        // The squared sine starts and ends with a slope of 0, so it joins the hold without a kink.
        const float rise = std::sin(turn / 4 * time / voice.attack);
        return rise * rise;
    }
    float level = 1;
    const float since = time - voice.attack - voice.hold;
    // With a sustain of 0.4 and a decay of 0.5 s, the level 0.25 s after the hold is 0.4 + 0.6 *
    // 0.032 = 0.42.
    if (since > 0) level = voice.sustain + (1 - voice.sustain) * Fade(since, voice.decay);
    if (length > 0 && time > length && voice.release > 0) level *= Fade(time - length, voice.release);
    return level;
}

// Returns the seconds until the voice can no longer be heard.
float Duration(const Voice& voice, float length) {
    // `silence` is 66 dB below full volume, and 66 / 60 = 1.1.
    constexpr float tail = 1.1f;  // time to reach `silence`, as a multiple of the 60 dB time
    if (voice.release > 0 && length > 0) {
        const float released = std::max(length, voice.attack) + voice.release * tail;
        if (voice.sustain > 0) return released;
        // A voice without sustain may fade out long before its note ends, so the earlier end
        // counts.
        return std::min(released, voice.attack + voice.hold + voice.decay * tail);
    }
    return voice.attack + voice.hold + voice.decay * tail;
}

// Adds one oscillator to the track. A looping track must already have its final size, because
// positions wrap around at its end.
void AddVoice(Track& track, const Voice& voice, const Note& note, float detune, float pan, bool looping,
              std::uint32_t seed) {
    Noise noise(seed);
    const float base = note.frequency * voice.ratio * Semitones(detune);
    const auto frames = static_cast<std::size_t>(Duration(voice, note.length) * sampleRate);
    const auto start = static_cast<std::size_t>((note.at + voice.delay) * sampleRate);
    if (!looping && track.size() < start + frames) track.resize(start + frames);

    // The angle goes from 0 (left) to a quarter turn (right), so the power of both sides together
    // stays the same. In the centre, cosine and sine are 0.71, which the root of 2 turns into 1.
    // Far left gives 1.41 and 0.
    const float angle = turn / 8 * (1 + std::clamp(pan + voice.pan + note.pan, -1.0f, 1.0f));
    const float loudness = note.volume * voice.volume * std::numbers::sqrt2_v<float>;
    float left = loudness * std::cos(angle);
    float right = loudness * std::sin(angle);

    // Holds one string for a plucked voice and none otherwise. The cutoff shapes the initial noise
    // of a string, so a string isn't filtered again below.
    std::vector<String> string;
    if (voice.wave == Wave::pluck)
        string.emplace_back(base, voice.decay, voice.cutoff > 0 ? voice.cutoff : 6000, noise);
    StateFilter filter;
    const bool filtered = voice.cutoff > 0 && voice.wave != Wave::pluck;
    // Copies that start in step would first sound like one loud voice, so each starts at a random
    // phase.
    float phase = voice.unison > 1 ? 0.5f + 0.5f * noise.Next() : 0;
    float modulator = 0;
    float advance = 0;
    float gain = 0;
    float gainStep = 0;

    for (std::size_t i = 0; i < frames; ++i) {
        if (i % controlFrames == 0) {
            const float time = static_cast<float>(i) * step;
            // The bend grows evenly during bendTime and then stays. It acts on `advance`, which
            // noise and plucked strings don't use.
            float bend = voice.bend * std::min(1.0f, time / std::max(voice.bendTime, 0.001f));
            bend += voice.vibrato * std::sin(turn * voice.vibratoRate * time);
            advance = std::min(0.45f, base * Semitones(bend) * step);
            if (filtered) {
                // The sweep covers equal intervals in equal times: from 4000 to 1000 Hz, it is at
                // 2000 Hz after half of the time.
                float cutoff = voice.cutoff;
                if (voice.cutoffTo > 0)
                    cutoff *= std::pow(voice.cutoffTo / voice.cutoff, std::min(1.0f, time / voice.sweep));
                filter.Set(cutoff, voice.resonance);
            }
            // The envelope is read at the end of this block, and the gain moves there in 16 equal
            // steps. Jumps between blocks would be heard as a buzz.
            const float next = time + controlFrames * step;
            float wanted = Envelope(voice, next, note.length);
            wanted *= 1 - voice.tremolo * 0.5f * (1 - std::cos(turn * voice.tremoloRate * next));
            // A sustained voice without release is still at its level here, so the last block
            // heads for 0.
            if (i + controlFrames >= frames) wanted = 0;
            gainStep = (wanted - gain) / controlFrames;
        }
        gain += gainStep;

        float value = 0;
        switch (voice.wave) {
            case Wave::sine: {
                float colour = 0;
                if (voice.fm > 0) {
                    // Shifts the phase by up to `fm` radians. The modulator runs at fmRatio times
                    // the frequency of the voice.
                    colour = voice.fm * Fade(static_cast<float>(i) * step, voice.fmDecay) * std::sin(turn * modulator);
                    modulator += advance * voice.fmRatio;
                    modulator -= std::floor(modulator);
                }
                value = std::sin(turn * phase + colour);
                break;
            }
            case Wave::triangle:
                value = 1 - 4 * std::abs(phase - 0.5f);
                break;
            case Wave::saw:
                value = 2 * phase - 1 - Round(phase, advance);
                break;
            case Wave::square: {
                // The wave also jumps in its middle, so the second correction uses a phase that is
                // shifted by half a wave.
                const float half = phase < 0.5f ? phase + 0.5f : phase - 0.5f;
                value = (phase < 0.5f ? 1.0f : -1.0f) + Round(phase, advance) - Round(half, advance);
                break;
            }
            case Wave::noise:
                value = noise.Next();
                break;
            case Wave::pluck:
                value = string[0].Next();
                break;
        }
        phase += advance;
        phase -= std::floor(phase);
        if (filtered) value = filter.Next(value, voice.filter);

        // Only a looping track wraps around here, since any other was extended above.
        Frame& frame = track[(start + i) % track.size()];
        frame.left += value * gain * left;
        frame.right += value * gain * right;
    }
}

// Weights frequencies like the human ear, which hears low ones less and high ones more.
class Ear {
public:
    Ear() {
        bright.Set(1700, 0.7f);
        deep.Set(60, 0.6f);
    }

    // Adding 0.58 of the high part raises high frequencies by a factor of up to 1.58, or 4 dB. The
    // second filter then removes the lowest ones.
    float Next(float input) { return deep.Next(input + 0.58f * bright.Next(input, Filter::high), Filter::high); }

private:
    StateFilter bright, deep;
};

// Returns the mean power of the loudest 0.2 s, because the ear averages over about this time. For a loop, returns the
// mean power of the whole track.
double Power(const Track& track, bool looping) {
    Ear left, right;
    // sums[i] is the energy of the first i frames, so the energy of any window is a single
    // subtraction.
    std::vector<double> sums(track.size() + 1);
    for (std::size_t i = 0; i < track.size(); ++i) {
        const double l = left.Next(track[i].left);
        const double r = right.Next(track[i].right);
        sums[i + 1] = sums[i] + l * l + r * r;
    }
    if (looping) return sums.back() / static_cast<double>(track.size());
    constexpr std::size_t window = sampleRate / 5;
    double loudest = 0;
    for (std::size_t end = 1; end <= track.size(); ++end)
        loudest = std::max(loudest, sums[end] - sums[end > window ? end - window : 0]);
    // Divides by the full window even if the track is shorter. A sound of 0.1 s thus counts half
    // as much as one of 0.2 s at the same level.
    return loudest / window;
}

float SoftPeak(float value) {
    constexpr float knee = 0.6f;
    constexpr float room = 0.3f;
    const float size = std::abs(value);
    if (size <= knee) return value;
    return std::copysign(knee + room * std::tanh((size - knee) / room), value);
}

}  // namespace

void AddNote(Track& track, const Instrument& instrument, const Note& note, bool looping, std::uint32_t seed) {
    for (const Voice& voice : instrument) {
        Voice single = voice;
        // The power of independent copies adds up, so n of them are louder by the root of n.
        single.volume /= std::sqrt(static_cast<float>(voice.unison));
        for (int i = 0; i < voice.unison; ++i) {
            // Runs evenly from -1 to 1, such as -1, 0, 1 for three copies. It sets both the
            // detuning and the place of a copy.
            const float side =
                voice.unison > 1 ? 2.0f * static_cast<float>(i) / static_cast<float>(voice.unison - 1) - 1 : 0;
            AddVoice(track, single, note, side * voice.detune, side * 0.6f, looping, ++seed);
        }
    }
}

// Eight delay lines of different lengths feed each other. With each round, the sound gets quieter and duller.
void AddReverb(Track& track, float wet, float seconds, bool looping) {
    // The lines last 23 to 64 ms. Their lengths have no common factor, so their echoes rarely
    // coincide.
    constexpr std::array<std::size_t, 8> lengths{1031, 1327, 1523, 1871, 2053, 2311, 2539, 2803};
    constexpr float damping = 0.35f;
    std::array<std::vector<float>, 8> lines;
    std::array<std::size_t, 8> positions{};
    std::array<float, 8> dull{};
    std::array<float, 8> loss{};
    for (std::size_t i = 0; i < lines.size(); ++i) {
        lines[i].resize(lengths[i]);
        // A longer line makes fewer rounds and must lose more in each, so that all die away
        // together. For 1 s, the factors are 0.85 for the shortest and 0.64 for the longest.
        loss[i] = Fade(static_cast<float>(lengths[i]) * step, seconds);
    }

    const std::size_t dry = track.size();
    if (!looping) track.resize(dry + static_cast<std::size_t>(seconds * sampleRate));
    const Track source = track;
    // Process a loop twice, so that its beginning already contains the echo of its end.
    for (int pass = looping ? 0 : 1; pass < 2; ++pass) {
        for (std::size_t frame = 0; frame < track.size(); ++frame) {
            std::array<float, 8> taps;
            float sum = 0;
            // All taps must be read before the next loop writes, because each line gets a part of
            // their sum.
            for (std::size_t i = 0; i < lines.size(); ++i) {
                dull[i] += (1 - damping) * (lines[i][positions[i]] - dull[i]);
                taps[i] = dull[i] * loss[i];
                sum += taps[i];
            }
            float left = 0;
            float right = 0;
            for (std::size_t i = 0; i < lines.size(); ++i) {
                (i % 2 == 0 ? left : right) += i % 4 < 2 ? taps[i] : -taps[i];
                const float input = i % 2 == 0 ? source[frame].left : source[frame].right;
                // Subtracting a quarter of the sum from all eight taps mixes the lines but keeps
                // their total energy. Only loss and damping make the echo fade, so it can't build
                // up.
                lines[i][positions[i]] = taps[i] - sum / 4 + input * 0.5f;
                positions[i] = (positions[i] + 1) % lengths[i];
            }
            if (pass == 0) continue;
            track[frame].left += wet * left;
            track[frame].right += wet * right;
        }
    }
}

void Master(Track& track, float decibels, bool looping) {
    const double power = Power(track, looping);
    if (power <= 0) return;
    // Turns a ratio of powers into a factor for amplitudes: for -20 dB and a power of 0.04, the
    // root of 0.01 / 0.04 is 0.5.
    const auto gain = static_cast<float>(std::sqrt(std::pow(10.0, decibels / 10) / power));
    for (Frame& frame : track) frame = {SoftPeak(frame.left * gain), SoftPeak(frame.right * gain)};
    if (looping) return;

    // Trims after the gain was applied, because `silence` refers to the final level.
    while (!track.empty() && std::max(std::abs(track.back().left), std::abs(track.back().right)) < silence)
        track.pop_back();
    const std::size_t fade = std::min<std::size_t>(track.size(), sampleRate / 50);
    for (std::size_t i = 0; i < fade; ++i) {
        // Counts from the end: the last frame becomes 0, and the volume rises towards the front
        // over 20 ms.
        const float share = static_cast<float>(i) / static_cast<float>(fade);
        Frame& frame = track[track.size() - 1 - i];
        frame = {frame.left * share, frame.right * share};
    }
}

double Loudness(Track track, bool looping, float from) {
    // Filter twice, so that low frequencies are removed completely.
    for (int pass = 0; from > 0 && pass < 2; ++pass) {
        StateFilter left, right;
        left.Set(from, 0.7f);
        right.Set(from, 0.7f);
        for (Frame& frame : track) frame = {left.Next(frame.left, Filter::high), right.Next(frame.right, Filter::high)};
    }
    // The lower limit keeps the logarithm finite, so a silent track that isn't empty has -120 dB.
    return 10 * std::log10(std::max(Power(track, looping), 1e-12));
}
