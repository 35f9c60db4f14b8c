/*
 * Loads recipes and instruments from XML files and renders a recipe to a track of samples. Effects
 * are lists of phrases whose notes have fixed distances in time; music is a sequence of parts in
 * which lines of steps are played over chords. Both end up as single notes for the synthesiser,
 * followed by reverb and a final loudness step. Random variation comes from seeds that depend only
 * on the recipe, so the same recipe gives the same variation each time.
 */
#include "bake/SoundRecipes.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <sstream>
#include <stdexcept>

#include "bake/Attributes.h"
#include "bake/Output.h"
#include "engine/core/SourceFiles.h"

namespace {

// The attributes of a sound effect. A `loop` above 0 fixes the length of the track before any note
// is added; with 0 the track starts empty.
struct SoundSettings {
    std::string name;
    float loudness = 0;  // in decibels, compared to other sounds
    float reverb = 0;
    float room = 0.5f;
    float loop = 0;  // length in seconds of a sound that loops seamlessly
};
// Lets generic code go through the members by name. A new member must be added to this list too,
// or such code won't see it.
BOOST_DESCRIBE_STRUCT(SoundSettings, (), (name, loudness, reverb, room, loop))

struct MusicSettings {
    std::string name;
    std::string form;  // the names of the parts in playing order
    float tempo = 100;
    int beats = 4;    // per bar
    float swing = 0;  // how late every second step is, as a fraction of a step
    float loudness = 0;
    float reverb = 0.15f;
    float room = 1.2f;
};
BOOST_DESCRIBE_STRUCT(MusicSettings, (), (name, form, tempo, beats, swing, loudness, reverb, room))

struct Phrase {
    std::string notes = "C5";
    float at = 0;
    float every = 0.1f;
    float length = 0;
    float fade = 0;  // change in decibels from one note to the next
};
BOOST_DESCRIBE_STRUCT(Phrase, (), (notes, at, every, length, fade))

struct Part {
    std::string name;
    std::string chords;
};
BOOST_DESCRIBE_STRUCT(Part, (), (name, chords))

// The notes of an instrument in a part: one bar of steps for each chord. Bars are repeated if the part has more chords.
struct Line {
    std::string play;
    std::string from = "C4";  // the lowest note for chord tones
    float volume = 1;
    float pan = 0;
    float length = 0;  // of each note, in steps; if 0, it lasts until the next one
};
BOOST_DESCRIBE_STRUCT(Line, (), (play, from, volume, pan, length))

constexpr float effectLoudness = -15;
// Render adds the recipe's own loudness to the level of its kind: music with a loudness of 3 is
// mastered to -21, an effect to -12.
constexpr float musicLoudness = -24;

// An FNV-1a hash, which gives the same seed for a name on each platform and in each run. std::hash
// doesn't promise that.
std::uint32_t Hash(std::string_view text) {
    std::uint32_t hash = 2166136261u;
    for (char c : text) hash = (hash ^ static_cast<unsigned char>(c)) * 16777619u;
    return hash;
}

// Two separators in a row give an empty part, but one at the very end adds nothing: "a||b" gives
// three parts and "a|" one.
std::vector<std::string> Split(const std::string& text, char separator) {
    std::vector<std::string> parts;
    std::istringstream stream(text);
    for (std::string part; std::getline(stream, part, separator);) parts.push_back(part);
    return parts;
}

// Splits at any white space, so line breaks and indentation in the XML don't matter and no word is
// empty.
std::vector<std::string> Words(const std::string& text) {
    std::istringstream stream(text);
    return {std::istream_iterator<std::string>(stream), {}};
}

// Removes a note such as "C", "F#" or "Bb" from the start of the text. Returns the semitones above C.
int TakePitchClass(std::string_view& text) {
    constexpr std::array<int, 7> white{9, 11, 0, 2, 4, 5, 7};  // A to G
    if (text.empty() || text[0] < 'A' || text[0] > 'G') throw std::runtime_error("not a note: " + std::string(text));
    int semitones = white[static_cast<std::size_t>(text[0] - 'A')];
    text.remove_prefix(1);
    // The result is not wrapped into one octave: "Cb" gives -1 and "B#" gives 12. Key relies on
    // that, so "Cb4" is 59, the key just below "C4".
    if (text.starts_with('#')) ++semitones;
    if (text.starts_with('b')) semitones--;
    // Must follow both tests above, as it removes the character they look at.
    if (text.starts_with('#') || text.starts_with('b')) text.remove_prefix(1);
    return semitones;
}

// Converts a note to the number of its key. "C4" is 60.
int Key(std::string_view text) {
    // TakePitchClass shortens `text`, so the error message needs a copy of the whole note.
    std::string whole(text);
    int pitchClass = TakePitchClass(text);
    // Exactly one digit must be left for the octave, so "C", "C10" and "C-1" are refused.
    if (text.size() != 1 || text[0] < '0' || text[0] > '9') throw std::runtime_error("not a note: " + whole);
    return 12 * (text[0] - '0' + 1) + pitchClass;
}

// Key 69 is A4 at 440 Hz, and 12 keys double the frequency. Key 60 gives 440 * 2^(-9/12), about
// 261.6 Hz.
float Frequency(int key) { return 440 * std::exp2(static_cast<float>(key - 69) / 12); }

struct Chord {
    int root = 0;
    std::vector<int> tones;
};

// What remains after the root must match a kind exactly; nothing left means a major chord. "G7"
// has the root 7 and the tones 7, 11, 2 and 5, as 14 and 17 wrap round at 12.
Chord ReadChord(std::string_view text) {
    static const std::map<std::string_view, std::vector<int>> kinds{
        {"", {0, 4, 7}},        {"m", {0, 3, 7}},        {"7", {0, 4, 7, 10}}, {"maj7", {0, 4, 7, 11}},
        {"m7", {0, 3, 7, 10}},  {"6", {0, 4, 7, 9}},     {"sus4", {0, 5, 7}},  {"sus2", {0, 2, 7}},
        {"add9", {0, 2, 4, 7}}, {"m7b5", {0, 3, 6, 10}}, {"m9", {0, 2, 3, 7}}, {"dim", {0, 3, 6}}};
    Chord chord;
    std::string whole(text);
    chord.root = TakePitchClass(text);
    auto kind = kinds.find(text);
    if (kind == kinds.end()) throw std::runtime_error("unknown chord: " + whole);
    for (int tone : kind->second) chord.tones.push_back((chord.root + tone) % 12);
    return chord;
}

// Returns the n-th key at or above `from` that has one of these pitch classes.
int Above(int from, const std::vector<int>& wanted, int number) {
    // From C4 with the tones of a C chord, the matches are 60, 64, 67 and 72, so number 4 returns
    // 72. The loop has no upper limit: it needs a number of at least 1 and a pitch class that can
    // occur.
    for (int key = from;; ++key) {
        if (std::ranges::find(wanted, (key + 120) % 12) != wanted.end() && --number == 0) return key;
    }
}

// Returns the key for a step: "E5" is a note, "1" the first tone of the chord, "r" its root, "f" its fifth, "x" a beat
// and "o" a soft beat.
int StepKey(const std::string& step, const Chord& chord, int from) {
    // Both beats have the same pitch; PlayLine makes the soft one quieter.
    if (step == "x" || step == "o") return 60;
    if (step == "r") return Above(from, {chord.root}, 1);
    // The fifth is always 7 semitones above the root, even in a chord such as "dim" that doesn't
    // contain it. For A it is (9 + 7) % 12 = 4, an E.
    if (step == "f") return Above(from, {(chord.root + 7) % 12}, 1);
    // Numbers beyond the size of the chord carry on into the next octave, and may have two digits.
    if (step[0] >= '1' && step[0] <= '9') return Above(from, chord.tones, std::stoi(step));
    return Key(step);
}

Instrument FindInstrument(const std::map<std::string, Instrument, std::less<>>& instruments, const std::string& name) {
    auto found = instruments.find(name);
    if (found == instruments.end()) throw std::runtime_error("unknown instrument " + name);
    return found->second;
}

// Plays one piece of music. The track, the time and the seed move on while it plays and the
// finished track is moved out, so each piece needs a new Band. It keeps references to the settings
// and instruments, which must outlive it.
class Band {
public:
    Band(const MusicSettings& settings, const std::map<std::string, Instrument, std::less<>>& instruments)
        : settings(settings), instruments(instruments), bar(60.0 / settings.tempo * settings.beats) {}

    // Collects the parts by name first, then puts them in the order of `form`, where a part may
    // occur several times. Only then is the length known.
    Track Play(const pugi::xml_node& music) {
        std::map<std::string, std::pair<Part, pugi::xml_node>> parts;
        for (const pugi::xml_node& element : music.children("part")) {
            Part part;
            ReadAttributes(element, part);
            parts[part.name] = {part, element};
        }
        std::vector<std::pair<Part, pugi::xml_node>> order;
        std::size_t bars = 0;
        for (const std::string& name : Words(settings.form)) {
            if (!parts.contains(name)) throw std::runtime_error("unknown part " + name);
            order.push_back(parts[name]);
            // Each word is one bar. "C,G" has no space, so it counts as one bar with two chords.
            bars += Words(order.back().first.chords).size();
        }
        // The track gets its full length before the first note, because PlayLine adds its notes as
        // to a loop.
        track.resize(static_cast<std::size_t>(static_cast<double>(bars) * bar * sampleRate));
        for (const auto& [part, element] : order) {
            std::vector<std::string> chords = Words(part.chords);
            for (const pugi::xml_node& lineElement : element.children("line")) PlayLine(lineElement, chords);
            // The time moves on only after the last line of a part, so its lines sound together.
            time += static_cast<double>(chords.size()) * bar;
        }
        // The track is a member, so a plain return would copy it.
        return std::move(track);
    }

private:
    // Works in two passes: the text becomes steps with a time and length, then each step becomes
    // notes. A step can only be played once the "-" signs after it have made it longer.
    void PlayLine(const pugi::xml_node& element, const std::vector<std::string>& chords) {
        Line line;
        ReadAttributes(element, line);
        Instrument instrument = FindInstrument(instruments, line.play);
        std::vector<std::string> bars = Split(element.text().get(), '|');

        struct Step {
            std::string text;
            double at;
            double length;
        };
        std::vector<Step> steps;
        for (std::size_t i = 0; i < chords.size(); ++i) {
            // With two written bars and four chords, the bars are played in the order 0, 1, 0, 1.
            std::vector<std::string> words = Words(bars[i % bars.size()]);
            if (words.empty()) throw std::runtime_error("an empty bar for " + line.play);
            // The words share the bar equally: 8 words in a bar of 2.4 seconds last 0.3 seconds
            // each.
            double length = bar / static_cast<double>(words.size());
            for (std::size_t j = 0; j < words.size(); ++j) {
                // Counted from the start of the part. Swing delays the steps with an odd index
                // below: 0.2 of a 0.3-second step makes them 0.06 seconds late. A "-" extends the
                // step before it even across a bar line.
                double at = static_cast<double>(i) * bar + static_cast<double>(j) * length;
                if (words[j] == "-" && !steps.empty())
                    steps.back().length += length;
                else if (words[j] == "-")
                    throw std::runtime_error("\"-\" has no note to extend in a line for " + line.play);
                else
                    steps.push_back({words[j], at + (j % 2 == 1 ? settings.swing * length : 0), length});
            }
        }
        for (const Step& step : steps) {
            // Rests are kept as steps until here, so that a "-" after a rest extends the rest and
            // not the note before it.
            if (step.text == ".") continue;
            // A bar with two chords is written as "C,G".
            std::vector<std::string> halves = Split(chords[static_cast<std::size_t>(step.at / bar + 1e-6)], ',');
            // The small addition keeps a step on a bar line from falling into the bar before
            // through rounding. The result is the position as a fraction of the bar: for "C,G", a
            // step at 0.5 gets index 1, so G.
            double inBar = std::fmod(step.at + 1e-6, bar) / bar;
            Chord chord = ReadChord(halves[static_cast<std::size_t>(inBar * static_cast<double>(halves.size()))]);
            // The first step of a bar is played at full volume, the others a little softer.
            float stress = inBar < 0.01 ? 1.0f : 0.88f;
            // Notes joined by "+" start 12 milliseconds apart, like a strummed chord: the third
            // comes 24 milliseconds after the first.
            float strum = 0;
            for (const std::string& text : Split(step.text, '+')) {
                Note note;
                // Chance and the seed for AddNote draw on the same counter. An added note or a
                // changed order of these calls therefore alters the variation of the notes that
                // follow.
                note.at = time + step.at + strum + 0.006 * Chance();
                note.frequency = Frequency(StepKey(text, chord, Key(line.from)));
                // A line's length is a factor for the step, including its extensions: with 0.5,
                // "C4 -" sounds for one step instead of two.
                note.length = static_cast<float>(line.length > 0 ? line.length * step.length : step.length);
                note.volume = line.volume * stress * (text == "o" ? 0.45f : 1) * (0.9f + 0.2f * Chance());
                note.pan = line.pan;
                AddNote(track, instrument, note, true, ++seed);
                strum += 0.012f;
            }
        }
    }

    // Returns a random number from 0 to 1. It makes timing and volume slightly uneven, as real players do.
    float Chance() {
        // The multiplication wraps at 32 bits on purpose. The upper 24 bits are used: they vary
        // better than the lower ones in such a generator, and a float holds them exactly, so the
        // result stays below 1.
        seed = seed * 1664525u + 1013904223u;
        return static_cast<float>(seed >> 8) / 16777216.0f;
    }

    const MusicSettings& settings;
    const std::map<std::string, Instrument, std::less<>>& instruments;
    // In seconds. The default of 4 beats at a tempo of 100 gives 60 / 100 * 4 = 2.4.
    const double bar;
    Track track;
    // The start of the current part, in seconds from the start of the piece.
    double time = 0;
    std::uint32_t seed = 1;
};

// Plays steps at equal distances. There are no chords here, so steps must be notes such as "C5" or
// "C5+E5", or "." for a rest.
void PlayPhrase(Track& track, const Phrase& phrase, const Instrument& instrument, float volume, float pan, bool looping,
                std::uint32_t seed) {
    double at = phrase.at;
    float decibels = 0;
    for (const std::string& step : Words(phrase.notes)) {
        if (step != ".") {
            for (const std::string& name : Split(step, '+')) {
                // The fade adds up in decibels: with -6 for each step the levels are about 1, 0.5
                // and 0.25.
                float level = volume * std::pow(10.0f, decibels / 20);
                AddNote(track, instrument, {at, Frequency(Key(name)), phrase.length, level, pan}, looping, ++seed);
            }
        }
        // Rests also take time and count for the fade.
        at += phrase.every;
        decibels += phrase.fade;
    }
}

}  // namespace

SoundRecipes::SoundRecipes(const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> files;
    // A folder that doesn't exist gives no recipes instead of an error.
    if (std::filesystem::exists(folder)) {
        for (const auto& entry : engine::SourceFiles(folder)) {
            if (entry.path().extension() == ".xml") files.push_back(entry.path());
        }
    }

    std::string allInstruments;
    for (const std::filesystem::path& file : files) {
        // Recipes keep nodes that point into their document, so documents must stay where they
        // are; a deque doesn't move its elements when it grows at the end. The load result isn't
        // looked at because ReadValidFile has already thrown if the file is malformed.
        documents.emplace_back().load_string(ReadValidFile(file).c_str());
        const pugi::xml_node all = documents.back().document_element();
        if (all.name() != std::string_view("sounds") && all.name() != std::string_view("instruments"))
            throw std::runtime_error(
                file.string() + ": the outermost element must be <sounds> or <instruments>, not <" + all.name() + '>');
        for (const pugi::xml_node& element : all) {
            std::ostringstream text;
            // This text is what BakeSounds hashes. It is printed from the parsed tree without
            // formatting, so comments and the indentation between elements don't cause a new
            // render.
            element.print(text, "", pugi::format_raw);
            std::string name = element.attribute("name").value();
            if (element.name() != std::string_view("instrument")) {
                recipes.push_back({name, text.str(), element, file.filename().string()});
                continue;
            }
            // Gathered across the files and appended after the loop, as an instrument may be
            // defined in a later file than the music that plays it.
            allInstruments += text.str();
            for (const pugi::xml_node& voiceElement : element.children("voice")) {
                Voice voice;
                try {
                    ReadAttributes(voiceElement, voice);
                } catch (const std::exception& error) {
                    throw std::runtime_error(file.string() + ": " + name + ": " + error.what());
                }
                instruments[name].push_back(voice);
            }
        }
    }
    for (Recipe& recipe : recipes) {
        // A change to any instrument renders again each recipe that plays one, even another one.
        // Recipes without "play=" keep their hash.
        if (recipe.text.find("play=") != std::string::npos) recipe.text += allInstruments;
    }
}

// The try block spans the whole function, so an error from any step is passed on with the file and
// name of the recipe.
Track SoundRecipes::Render(const Recipe& recipe) const try {
    if (recipe.element.name() == std::string_view("music")) {
        MusicSettings settings;
        ReadAttributes(recipe.element, settings);
        Track track = Band(settings, instruments).Play(recipe.element);
        AddReverb(track, settings.reverb, settings.room, true);
        // Comes after the reverb, so that the loudness is set for the sound as it will be heard.
        Master(track, musicLoudness + settings.loudness, true);
        return track;
    }

    SoundSettings settings;
    ReadAttributes(recipe.element, settings);
    bool looping = settings.loop > 0;
    Track track(static_cast<std::size_t>(settings.loop * sampleRate));
    // The name decides the variation, so renaming a sound changes it slightly. PlayPhrase raises
    // its own copy by 1 for each note, and the steps of 1000 keep the seeds of two elements apart
    // for up to 1000 notes each.
    std::uint32_t seed = Hash(settings.name);
    for (const pugi::xml_node& element : recipe.element) {
        Phrase phrase;
        if (element.name() == std::string_view("voice")) {
            Voice voice;
            // One element holds both the notes to play and the voice to play them with, so its
            // attributes fill two structs.
            ReadAttributes(element, phrase, voice);
            PlayPhrase(track, phrase, {voice}, 1, 0, looping, seed += 1000);
        } else if (element.name() == std::string_view("line")) {
            Line line;
            ReadAttributes(element, phrase, line);
            PlayPhrase(track, phrase, FindInstrument(instruments, line.play), line.volume, line.pan, looping,
                       seed += 1000);
        } else {
            throw std::runtime_error(std::string("a sound has no <") + element.name() + ">");
        }
    }
    if (settings.reverb > 0) AddReverb(track, settings.reverb, settings.room, looping);
    Master(track, effectLoudness + settings.loudness, looping);
    return track;
} catch (const std::exception& error) {
    throw std::runtime_error(recipe.file + ": " + recipe.name + ": " + error.what());
}
