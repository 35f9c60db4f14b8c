/*
 * Turns sound recipes into WAV files for effects and Ogg Vorbis files for music, and measures
 * their loudness. The list baked.txt keeps a hash for each sound name; a sound is rendered again
 * if its hash differs or its file is missing. Rendering runs in parallel, while the list is
 * written before and after it. That order lets an interrupted run be picked up by the next one.
 */
#include "bake/SoundBaker.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <fmt/format.h>
#include <fmt/ranges.h>
#include <fstream>
#include <map>
#include <set>
#include <stdexcept>
#include <string>
#include <vector>
#include <vorbis/vorbisenc.h>

#include "bake/Output.h"
#include "bake/SoundRecipes.h"
#include "engine/core/Digest.h"
#include "engine/core/WorkerPool.h"

namespace {

// Increase this whenever the synthesiser produces other sounds from the same recipes.
constexpr int synthesizerVersion = 1;

using Hashes = std::map<std::string, std::string>;

// If the file doesn't exist, the loop ends at once and the map stays empty, so each recipe counts
// as changed.
Hashes ReadHashes(const std::filesystem::path& file) {
    Hashes hashes;
    std::ifstream stream(file);
    for (std::string name, hash; stream >> name >> hash;) hashes[name] = hash;
    return hashes;
}

// Writes a 44-byte header and then 4 bytes for each frame: 16 bits for the left and 16 for the
// right channel.
std::string Wave16(const Track& track) {
    std::string bytes;
    bytes.reserve(44 + track.size() * 4);
    auto number = [&](std::uint32_t value, int size) {
        // WAV files store the lowest byte first, whatever the processor does: 44100 in 4 bytes
        // becomes 44 AC 00 00.
        for (int i = 0; i < size; ++i) bytes += static_cast<char>(value >> (8 * i));
    };
    auto dataSize = static_cast<std::uint32_t>(track.size() * 4);
    bytes += "RIFF";
    // This size leaves out the first 8 bytes of the file, hence 36 and not 44.
    number(36 + dataSize, 4);
    bytes += "WAVEfmt ";
    number(16, 4);
    number(1, 2);  // format: uncompressed samples
    number(2, 2);  // channels
    number(sampleRate, 4);
    // Bytes per second, followed by bytes per frame and bits per sample. They must agree with the
    // 2 channels of 16 bits above.
    number(sampleRate * 4, 4);
    number(4, 2);
    number(16, 2);
    bytes += "data";
    number(dataSize, 4);
    for (const Frame& frame : track) {
        for (float value : {frame.left, frame.right}) {
            // Without the clamp, a value above 1 would wrap round to a loud click. Negative
            // samples keep their two's complement form in the lower 2 bytes: -1 becomes FF FF.
            number(static_cast<std::uint32_t>(std::lround(std::clamp(value, -1.0f, 1.0f) * 32767)), 2);
        }
    }
    return bytes;
}

// Music is streamed, so it is compressed to keep it small.
std::string Vorbis(const Track& track) {
    constexpr float quality = 0.5f;  // about 160 kbit/s
    vorbis_info info;
    vorbis_info_init(&info);
    if (vorbis_encode_init_vbr(&info, 2, sampleRate, quality) != 0)
        throw std::runtime_error("the music encoder doesn't support this quality");
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    vorbis_dsp_state encoder;
    vorbis_analysis_init(&encoder, &info);
    vorbis_block block;
    vorbis_block_init(&encoder, &block);
    ogg_stream_state stream;
    // The serial number of the stream is fixed instead of random, so it doesn't make the bytes
    // differ from run to run.
    ogg_stream_init(&stream, 1);

    std::string bytes;
    // `take` decides how eagerly pages are made: ogg_stream_pageout waits until one is full,
    // ogg_stream_flush also hands out a part-filled one.
    const auto writePages = [&](int (*take)(ogg_stream_state*, ogg_page*)) {
        for (ogg_page page; take(&stream, &page) != 0;) {
            bytes.append(reinterpret_cast<const char*>(page.header), static_cast<std::size_t>(page.header_len));
            bytes.append(reinterpret_cast<const char*>(page.body), static_cast<std::size_t>(page.body_len));
        }
    };
    std::array<ogg_packet, 3> headers;
    vorbis_analysis_headerout(&encoder, &comment, &headers[0], &headers[1], &headers[2]);
    for (ogg_packet& header : headers) ogg_stream_packetin(&stream, &header);
    // Vorbis requires the audio to start on a new page, so the headers are flushed first.
    writePages(ogg_stream_flush);

    constexpr std::size_t framesAtOnce = 4096;
    // Starts above 0 only to enter the loop. A track of 10000 frames is passed on as 4096, 4096,
    // 1808 and 0 frames; an empty track goes straight to the 0.
    std::size_t count = framesAtOnce;
    // The last round writes 0 samples, which ends the stream.
    for (std::size_t at = 0; count > 0; at += count) {
        count = std::min(framesAtOnce, track.size() - at);
        float** channels = vorbis_analysis_buffer(&encoder, framesAtOnce);
        for (std::size_t i = 0; i < count; ++i) {
            channels[0][i] = track[at + i].left;
            channels[1][i] = track[at + i].right;
        }
        vorbis_analysis_wrote(&encoder, static_cast<int>(count));
        // The encoder holds samples back until it has enough for a block, so one round may yield
        // several blocks or none.
        while (vorbis_analysis_blockout(&encoder, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            for (ogg_packet packet; vorbis_bitrate_flushpacket(&encoder, &packet) != 0;)
                ogg_stream_packetin(&stream, &packet);
            writePages(ogg_stream_pageout);
        }
    }
    writePages(ogg_stream_flush);

    // The info goes last, because the encoder state refers to it.
    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&encoder);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    return bytes;
}

bool IsMusic(const SoundRecipes::Recipe& recipe) { return recipe.element.name() == std::string_view("music"); }
std::string FileName(const SoundRecipes::Recipe& recipe) { return recipe.name + (IsMusic(recipe) ? ".ogg" : ".wav"); }

}  // namespace

void BakeSounds(const std::filesystem::path& content, const std::filesystem::path& output) {
    SoundRecipes recipes(content / "sounds");
    std::filesystem::path folder = output / "sounds";
    std::filesystem::create_directories(folder);
    Hashes before = ReadHashes(folder / "baked.txt");
    Hashes now;
    std::set<std::string> files;
    std::vector<const SoundRecipes::Recipe*> changed;
    for (const SoundRecipes::Recipe& recipe : recipes.All()) {
        // The name is both the key in baked.txt and the file name, so two recipes with one name
        // would overwrite each other.
        if (recipe.name.empty() || now.contains(recipe.name)) {
            throw std::runtime_error(recipe.file + ": each sound needs its own name: \"" + recipe.name + '"');
        }
        // The version is part of the hashed text, so raising it makes each recipe count as
        // changed.
        std::string hash = engine::Sha1(std::to_string(synthesizerVersion) + recipe.text);
        const std::string& file = *files.insert(FileName(recipe)).first;
        if (IsMissing(folder / file) || before[recipe.name] != hash) changed.push_back(&recipe);
        now[recipe.name] = hash;
    }

    const auto writeHashes = [&folder](const Hashes& hashes) {
        std::string lines;
        for (const auto& [name, hash] : hashes) lines += name + ' ' + hash + '\n';
        WriteIfChanged(folder / "baked.txt", lines);
    };
    // If this run is interrupted and the change undone, the next run must create these sounds again.
    for (const SoundRecipes::Recipe* recipe : changed) before[recipe->name] = "changed";
    // This must happen before any sound file is replaced. Suppose a recipe goes from A to B, the
    // run stops after writing B's sound, and the recipe goes back to A: the old hash of A would
    // match and B's sound would stay.
    writeHashes(before);

    // Names are unique, so no two jobs write the same file.
    engine::WorkerPool::ParallelFor(changed.size(), [&](std::size_t index) {
        const std::string file = FileName(*changed[index]);
        const Track track = recipes.Render(*changed[index]);
        WriteIfChanged(folder / file, file.ends_with(".ogg") ? Vorbis(track) : Wave16(track));
    });

    // `before` still has the names of deleted recipes, so their files go. A sound that turned from
    // music into an effect loses its .ogg but keeps its .wav.
    for (const auto& [name, hash] : before) {
        for (const std::string& file : {name + ".wav", name + ".ogg"})
            if (!files.contains(file)) std::filesystem::remove(folder / file);
    }
    // Comes after the removal: until then baked.txt must list the deleted names, or an interrupted
    // run would leave their files behind for good.
    writeHashes(now);
}

void MeasureSounds(const std::filesystem::path& content, const std::vector<std::string>& names) {
    constexpr float lowestOfPhones = 350;
    const SoundRecipes recipes(content / "sounds");
    // Each job fills only its own line, so the table follows the order of `names`, whichever job
    // ends first.
    std::vector<std::string> lines(names.size());
    engine::WorkerPool::ParallelFor(names.size(), [&](std::size_t index) {
        const auto recipe = std::ranges::find(recipes.All(), names[index], &SoundRecipes::Recipe::name);
        if (recipe == recipes.All().end()) throw std::runtime_error("there is no sound " + names[index]);
        const Track track = recipes.Render(*recipe);
        const bool loops = IsMusic(*recipe) || recipe->element.attribute("loop");
        lines[index] = fmt::format("{:24}{:8.1f}{:8.1f}\n", recipe->name, Loudness(track, loops),
                                   Loudness(track, loops, lowestOfPhones));
    });
    fmt::print("{:24}{:>8}{:>8}\n{}", "", "all", ">350 Hz", fmt::join(lines, ""));
}
