/*
 * Renders animated SVG files image by image and encodes them, with an optional sound, as Ogg
 * Theora. BakeVideos() skips a file if the digest of its sources is unchanged. Otherwise
 * BakeVideo() has DrawAt() pose and draw all images in parallel, and then passes them in order to
 * an Encoder. The Encoder converts each one with Planes and writes the pages of Sound in between,
 * so that picture and sound stay close together in the file. Sounds must be baked before, since
 * they are read from the output folder.
 */
#include "bake/VideoBaker.h"

#include <cmath>
#include <fmt/core.h>
#include <fstream>
#include <numbers>
#include <ogg/ogg.h>
#include <optional>
#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>
#include <theora/theoraenc.h>
#include <vector>

#include "bake/ImageBaker.h"
#include "bake/Output.h"
#include "bake/Synthesizer.h"
#include "engine/core/Digest.h"
#include "engine/core/SourceFiles.h"
#include "engine/core/WorkerPool.h"
#include "engine/draw/ImageFile.h"

namespace fs = std::filesystem;

namespace {

using engine::Pixels;

constexpr int framesPerSecond = 12;
constexpr int quality = 40;  // from 0 to 63

// Stops at the first text that isn't a number, so the numbers must be separated by spaces, not
// commas.
std::vector<float> ReadNumbers(const std::string& text) {
    std::istringstream stream(text);
    std::vector<float> numbers;
    for (float number; stream >> number;) numbers.push_back(number);
    return numbers;
}

// Returns the transform of an <animateTransform> at this time. It goes through its values in order, and starts and ends
// softly at each of them.
std::string TransformAt(const pugi::xml_node& animation, float seconds) {
    std::vector<std::vector<float>> values;
    std::istringstream list(animation.attribute("values").value());
    for (std::string value; std::getline(list, value, ';');) values.push_back(ReadNumbers(value));
    const float duration = animation.attribute("dur").as_float();  // such as "4s"
    if (values.size() < 2 || duration <= 0) throw std::runtime_error("an animation needs values and a duration");

    // The whole part selects a pair of values, and the rest is the way between them. With three
    // values and 4 s, second 2.5 gives 0.625 * 2 = 1.25: a quarter of the way from the second
    // value to the third, which the cosine softens to 0.15. fmod() repeats the animation.
    const float at = std::fmod(seconds / duration, 1.0f) * static_cast<float>(values.size() - 1);
    // The limit keeps from + 1 within the values.
    const std::size_t from = std::min(static_cast<std::size_t>(at), values.size() - 2);
    const float part = (1 - std::cos((at - static_cast<float>(from)) * std::numbers::pi_v<float>)) / 2;
    std::string transform = fmt::format("{}(", animation.attribute("type").value());
    // at() throws if the next value has fewer numbers than this one.
    for (std::size_t i = 0; i < values[from].size(); ++i)
        transform += fmt::format("{} ", std::lerp(values[from][i], values[from + 1].at(i), part));
    return transform + ')';
}

// Puts the current transform of an animation into its parent element, then does the same for all
// descendants. The old attribute is removed first, because an element must not have two of the
// same name.
void Pose(pugi::xml_node element, float seconds) {
    if (const pugi::xml_node animation = element.child("animateTransform")) {
        element.remove_attribute("transform");
        element.append_attribute("transform") = TransformAt(animation, seconds).c_str();
    }
    for (const pugi::xml_node child : element.children()) Pose(child, seconds);
}

// Loads the document anew for each image, because Pose() changes it and several images are drawn
// at once. Each call needs its own scratch path for the same reason.
Pixels DrawAt(const fs::path& svg, float seconds, const fs::path& scratch) {
    pugi::xml_document document;
    document.load_file(svg.c_str());
    Pose(document.child("svg"), seconds);
    fs::path posed = scratch, drawn = scratch;
    document.save_file(posed.replace_extension(".svg").c_str());
    DrawImage(posed, drawn.replace_extension(".png"));
    std::ostringstream bytes;
    bytes << std::ifstream(drawn, std::ios::binary).rdbuf();
    fs::remove(posed);
    fs::remove(drawn);
    return engine::DecodeImage(bytes.str());
}

// An image as the three planes that Theora expects: brightness, blue and red difference. `buffer`
// points into `bytes`, so the object must outlive its use, and a copy would still point to the
// original.
struct Planes {
    std::vector<unsigned char> bytes[3];
    th_ycbcr_buffer buffer;

    Planes(const Pixels& image, int width, int height) {
        for (int plane = 0; plane < 3; ++plane) {
            bytes[plane].resize(static_cast<std::size_t>(width) * static_cast<std::size_t>(height));
            buffer[plane] = {width, height, width, bytes[plane].data()};
        }
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) {
                // The encoded size may exceed that of the image. The last row and column are
                // repeated there, because a hard edge would cost quality at the visible border.
                const std::uint32_t colour = image.Row(std::min(y, image.height - 1))[std::min(x, image.width - 1)];
                const int red = colour >> 16 & 255, green = colour >> 8 & 255, blue = colour & 255;
                const std::size_t at =
                    static_cast<std::size_t>(y) * static_cast<std::size_t>(width) + static_cast<std::size_t>(x);
                // The sums are 256 times too large, to avoid fractions, and 128 rounds them. White
                // gives 220 * 255 + 128 + 4096 = 60324, which is 235 after the shift, the upper
                // end of the video range.
                const auto set = [&](int plane, int value) { bytes[plane][at] = (unsigned char)(value >> 8); };
                set(0, 66 * red + 129 * green + 25 * blue + 128 + (16 << 8));
                set(1, -38 * red - 74 * green + 112 * blue + 128 + (128 << 8));
                set(2, 112 * red - 94 * green - 18 * blue + 128 + (128 << 8));
            }
        }
    }
};

// A baked sound, in pages that are written between those of the video
class Sound {
public:
    explicit Sound(const fs::path& file) {
        std::ostringstream stream;
        // Writing no characters counts as a failure too, so this catches an empty file as well as
        // a missing one.
        if (!(stream << std::ifstream(file, std::ios::binary).rdbuf()))
            throw std::runtime_error("can't read the music " + file.string());
        const std::string bytes = stream.str();
        ogg_sync_state sync;
        ogg_sync_init(&sync);
        bytes.copy(ogg_sync_buffer(&sync, static_cast<long>(bytes.size())), bytes.size());
        ogg_sync_wrote(&sync, static_cast<long>(bytes.size()));
        // The page points into memory of `sync`, so its bytes are copied before that is cleared.
        // The position of a page counts samples, and dividing by the sample rate gives its end in
        // seconds.
        for (ogg_page page; ogg_sync_pageout(&sync, &page) > 0;)
            pages.push_back(
                {static_cast<double>(ogg_page_granulepos(&page)) / sampleRate,
                 std::string(reinterpret_cast<char*>(page.header), static_cast<std::size_t>(page.header_len)) +
                     std::string(reinterpret_cast<char*>(page.body), static_cast<std::size_t>(page.body_len))});
        ogg_sync_clear(&sync);
    }

    // Must be called before WriteUntil(), which would otherwise write this page along with the
    // other headers.
    void WriteFirst(std::ostream& out) { out << pages.at(next++).bytes; }
    // Writes all pages that end by this time. Headers end at 0.
    void WriteUntil(double seconds, std::ostream& out) {
        while (next < pages.size() && pages[next].end <= seconds) out << pages[next++].bytes;
    }

private:
    struct Page {
        double end;  // in seconds
        std::string bytes;
    };
    std::vector<Page> pages;
    std::size_t next = 0;
};

// Writes the headers when it is created, then one image per Add(). The last image must be marked,
// because this ends the stream and writes what is still buffered.
class Encoder {
public:
    Encoder(const fs::path& file, int width, int height, std::optional<Sound> with)
        : out(file, std::ios::binary), sound(std::move(with)) {
        th_info info;
        th_info_init(&info);
        // Theora needs multiples of 16: a width of 100 becomes 112. The picture size below tells
        // players which part to show.
        info.frame_width = (width + 15) / 16 * 16;
        info.frame_height = (height + 15) / 16 * 16;
        info.pic_width = width;
        info.pic_height = height;
        info.fps_numerator = framesPerSecond;
        info.fps_denominator = 1;
        // All planes have full size, as Planes creates them.
        info.pixel_fmt = TH_PF_444;
        info.quality = quality;
        frameWidth = static_cast<int>(info.frame_width);
        frameHeight = static_cast<int>(info.frame_height);
        encoder = th_encode_alloc(&info);
        th_info_clear(&info);
        if (!encoder) throw std::runtime_error("videos of this size are not supported");
        constexpr int serial = 2;  // sounds have the number 1
        ogg_stream_init(&stream, serial);
        th_comment comment;
        th_comment_init(&comment);
        for (ogg_packet packet; th_encode_flushheader(encoder, &comment, &packet) > 0;) {
            ogg_stream_packetin(&stream, &packet);
            // Flushing ends the page after each header, even if it isn't full. The first header
            // thus gets a page of its own, as Ogg demands.
            WritePages(ogg_stream_flush);
            // The first pages of the video and the sound must come before all others.
            if (sound && packet.b_o_s) sound->WriteFirst(out);
        }
        // The remaining headers of the sound must come before any image.
        if (sound) sound->WriteUntil(0, out);
        th_comment_clear(&comment);
    }
    ~Encoder() {
        th_encode_free(encoder);
        ogg_stream_clear(&stream);
    }

    void Add(const Pixels& image, bool isLast) {
        Planes planes(image, frameWidth, frameHeight);
        th_encode_ycbcr_in(encoder, planes.buffer);
        for (ogg_packet packet; th_encode_packetout(encoder, isLast, &packet) > 0;)
            ogg_stream_packetin(&stream, &packet);
        // Before the last image, only full pages are written, which keeps the overhead small.
        WritePages(isLast ? ogg_stream_flush : ogg_stream_pageout);
        // After the third image, this writes the sound up to 3 / 12 = 0.25 s. Sound pages that end
        // after the last image are left out.
        if (sound) sound->WriteUntil(static_cast<double>(++count) / framesPerSecond, out);
        if (!out) throw std::runtime_error("can't be written");
    }

private:
    // `take` is ogg_stream_flush or ogg_stream_pageout. Both return 0 when there is no page to
    // write.
    void WritePages(int (*take)(ogg_stream_state*, ogg_page*)) {
        for (ogg_page page; take(&stream, &page) != 0;) {
            out.write(reinterpret_cast<const char*>(page.header), page.header_len);
            out.write(reinterpret_cast<const char*>(page.body), page.body_len);
        }
    }

    std::ofstream out;
    std::optional<Sound> sound;
    int count = 0;
    int frameWidth, frameHeight;
    th_enc_ctx* encoder;
    ogg_stream_state stream;
};

std::optional<fs::path> FindSound(const pugi::xml_document& video, const fs::path& output) {
    const std::string name = video.child("svg").attribute("data-sound").value();
    if (name.empty()) return {};
    return output / "sounds" / (name + ".ogg");
}

void BakeVideo(const pugi::xml_document& document, const fs::path& svg, const fs::path& video,
               const std::optional<fs::path>& sound) {
    const float seconds = document.child("svg").attribute("data-seconds").as_float();
    if (seconds <= 0) throw std::runtime_error("data-seconds is missing");
    // A part of an image is dropped: 2.55 s give 30 images.
    std::vector<Pixels> images(static_cast<std::size_t>(seconds * framesPerSecond));
    // Each task fills only its own element, so no lock is needed. Encoding has to wait, since it
    // depends on the order.
    engine::WorkerPool::ParallelFor(images.size(), [&](std::size_t i) {
        fs::path scratch = video;
        // DrawAt() replaces the extension. Without ".part", it would replace the number instead,
        // and all images would share one file.
        scratch.replace_filename(fmt::format("{}.{}", video.stem().string(), i) + ".part");
        images[i] = DrawAt(svg, static_cast<float>(i) / framesPerSecond, scratch);
    });
    const fs::path unfinished = video.string() + ".part";
    {
        Encoder encoder(unfinished, images[0].width, images[0].height,
                        sound ? std::optional<Sound>(*sound) : std::nullopt);
        for (const Pixels& image : images) encoder.Add(image, &image == &images.back());
    }
    // The block above has closed the file by now. Renaming it at the end means that an aborted run
    // leaves no incomplete video under the final name.
    fs::rename(unfinished, video);
    fmt::print("videos/{}: {} images\n", video.stem().string(), images.size());
}

}  // namespace

void BakeVideos(const fs::path& content, const fs::path& output) {
    const fs::path videoFolder = output / "videos";
    fs::create_directories(videoFolder);
    for (const auto& entry : engine::SourceFiles(content / "videos")) {
        const fs::path video = videoFolder / entry.path().filename().replace_extension(".ogv");
        const fs::path madeFrom = output / "cache/videos" / entry.path().stem();
        if (entry.path().extension() == ".ogv") {
            WriteIfChanged(video, ReadWholeFile(entry));
            fs::remove(madeFrom);  // in case the film replaces an animated file of this name
        }
        if (entry.path().extension() != ".svg") continue;
        const std::string text = ReadValidFile(entry);
        pugi::xml_document document;
        document.load_string(text.c_str());
        const std::optional<fs::path> sound = FindSound(document, output);
        // Includes the bytes of the sound, so a video is also made again when only its sound has
        // changed.
        const std::string sources = engine::Sha1(text + (sound ? ReadWholeFile(*sound) : ""));
        if (!IsMissing(video) && fs::exists(madeFrom) && ReadWholeFile(madeFrom) == sources) continue;
        try {
            BakeVideo(document, entry, video, sound);
            // Stored only after success, so a failed video is tried again in the next run.
            WriteIfChanged(madeFrom, sources);
        } catch (const std::exception& error) {
            throw std::runtime_error(entry.path().string() + ": " + error.what());
        }
    }
}
