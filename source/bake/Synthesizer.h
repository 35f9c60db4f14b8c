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

// One layer of an instrument: an oscillator, its envelope and its filter. Times are seconds, bends are
// semitones, cutoffs are hertz.
struct Voice {
    Wave wave = Wave::sine;
    float volume = 1;
    float pan = 0;    // -1 left, 1 right
    float delay = 0;  // after the note's start
    float ratio = 1;  // frequency as a multiple of the note's
    float bend = 0;   // where the pitch has gone after bendTime
    float bendTime = 0.1f;
    float vibrato = 0;
    float vibratoRate = 5;
    float tremolo = 0;  // 0 none, 1 down to silence
    float tremoloRate = 8;
    float attack = 0.002f;
    float hold = 0;
    float decay = 0.5f;  // from full to the sustain level
    float sustain = 0;
    float release = 0;  // after the note's length; 0 lets a decaying voice ring on
    float fm = 0;       // how strongly a second sine colours the first, fading within fmDecay
    float fmRatio = 2;
    float fmDecay = 0.2f;
    Filter filter = Filter::low;
    float cutoff = 0;    // 0 leaves the filter out
    float cutoffTo = 0;  // where the cutoff has gone after sweep
    float sweep = 0.2f;
    float resonance = 0.7f;
    int unison = 1;  // copies, spread over detune semitones and across the stereo field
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
    float length = 0;  // 0 leaves the end to the envelope
    float volume = 1;
    float pan = 0;
};

// Mixes a note into the track. A looping track takes what rings past its end at its beginning; any other grows.
void AddNote(Track& track, const Instrument& instrument, const Note& note, bool looping, std::uint32_t seed);

// Adds the sound of a small room. `wet` is its share, `seconds` the time in which it dies away.
void AddReverb(Track& track, float wet, float seconds, bool looping);

// How loud its loudest moment is, or the whole of a loop: decibels, weighted as the ear does. `from` leaves out what
// lies below that many hertz.
double Loudness(Track track, bool looping, float from = 0);

// Brings the track to the wanted loudness (of its loudest moment, or of the whole for a loop), rounds off
// peaks, and lets anything but a loop start and end in silence.
void Master(Track& track, float decibels, bool looping);
