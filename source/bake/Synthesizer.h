#pragma once

#include <boost/describe.hpp>
#include <cstdint>
#include <string>
#include <vector>

constexpr int sampleRate = 44100;

struct Frame {
    float left = 0;
    float right = 0;
};
using Track = std::vector<Frame>;

BOOST_DEFINE_ENUM_CLASS(Wave, sine, triangle, saw, square, noise, pluck)
BOOST_DEFINE_ENUM_CLASS(Filter, low, band, high)

// One layer of an instrument: an oscillator with an envelope and a filter. Times are in seconds, bends in semitones,
// and cutoffs in hertz.
struct Voice {
    Wave wave = Wave::sine;
    float volume = 1;
    float pan = 0;  // from -1 (left) to 1 (right)
    float delay = 0;
    float ratio = 1;  // the frequency as a multiple of the note's frequency
    float bend = 0;
    float bendTime = 0.1f;
    float vibrato = 0;
    float vibratoRate = 5;
    float tremolo = 0;  // from 0 (none) to 1 (down to silence)
    float tremoloRate = 8;
    float attack = 0.002f;
    float hold = 0;
    float decay = 0.5f;  // from full volume to the sustain level
    float sustain = 0;
    float release = 0;  // from the end of the note; if 0, a decaying voice rings on
    float fm = 0;       // strength of the frequency modulation, which fades within fmDecay
    float fmRatio = 2;
    float fmDecay = 0.2f;
    Filter filter = Filter::low;
    float cutoff = 0;  // if 0, there is no filter
    float cutoffTo = 0;
    float sweep = 0.2f;
    float resonance = 0.7f;
    int unison = 1;  // number of copies, spread over `detune` semitones and from left to right
    float detune = 0.12f;
};
BOOST_DESCRIBE_STRUCT(Voice, (),
                      (wave, volume, pan, delay, ratio, bend, bendTime, vibrato, vibratoRate, tremolo, tremoloRate,
                       attack, hold, decay, sustain, release, fm, fmRatio, fmDecay, filter, cutoff, cutoffTo, sweep,
                       resonance, unison, detune))

using Instrument = std::vector<Voice>;

struct Note {
    double at = 0;
    float frequency = 440;
    float length = 0;  // if 0, the note ends with its envelope
    float volume = 1;
    float pan = 0;
};

// Mixes a note into the track. If a note is longer than the track, a looping track continues it at the beginning, and
// any other track gets longer.
void AddNote(Track& track, const Instrument& instrument, const Note& note, bool looping, std::uint32_t seed);

// Adds the echo of a small room. `wet` is its volume, and `seconds` the time in which it dies away.
void AddReverb(Track& track, float wet, float seconds, bool looping);

// Returns the loudness in decibels, as the human ear perceives it: that of the loudest moment, or of the whole track if
// it loops. Ignores frequencies below `from` hertz.
double Loudness(Track track, bool looping, float from = 0);

// Adjusts the volume until the track has this loudness, and softens peaks. A track that doesn't loop then starts and
// ends in silence.
void Master(Track& track, float decibels, bool looping);
