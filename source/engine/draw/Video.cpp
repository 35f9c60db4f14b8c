/*
 * Turns the bytes of an Ogg file into a picture for a requested time. The constructor splits the
 * file into packets, reads the leading header packets and sets up a decoder; At then feeds it
 * frame packets up to the wanted one and converts the result to RGB. The packets stay in memory
 * for the object's whole life, so going back in time means a new decoder that starts again at the
 * first frame. The functions of Impl share `next`, the number of frame packets the current decoder
 * has been given.
 */
#include "engine/draw/Video.h"

#include <ogg/ogg.h>
#include <string>
#include <theora/theoradec.h>

#include "engine/core/Exception.h"

namespace engine {
namespace {

constexpr std::uint32_t maxSide = 4096;

struct Sync : ogg_sync_state {
    Sync() { ogg_sync_init(this); }
    ~Sync() { ogg_sync_clear(this); }
};
struct Stream : ogg_stream_state {
    explicit Stream(int serial) { ogg_stream_init(this, serial); }
    ~Stream() { ogg_stream_clear(this); }
};

// Owns a copy of a packet's bytes, because libogg reuses its own buffer as more pages and packets
// are read.
struct Packet {
    std::string bytes;
    ogg_packet facts;

    explicit Packet(const ogg_packet& packet)
        : bytes(reinterpret_cast<const char*>(packet.packet), static_cast<std::size_t>(packet.bytes)), facts(packet) {}
    ogg_packet* Get() {
        // The pointer is set at each use, since moving or copying a Packet, as when the vector
        // grows, can give the string's bytes another address.
        facts.packet = reinterpret_cast<unsigned char*>(bytes.data());
        return &facts;
    }
};

// Returns the packets of the first video stream.
std::vector<Packet> ReadPackets(std::string_view bytes) {
    Sync sync;
    bytes.copy(ogg_sync_buffer(&sync, static_cast<long>(bytes.size())), bytes.size());
    ogg_sync_wrote(&sync, static_cast<long>(bytes.size()));
    std::vector<Packet> packets;
    std::unique_ptr<Stream> stream;
    ogg_page page;
    for (int found = ogg_sync_pageout(&sync, &page); found != 0; found = ogg_sync_pageout(&sync, &page)) {
        if (found < 0) continue;  // damaged data
        // While no packet has been kept, each page opens a stream with its own serial number. Once
        // a Theora packet is kept, the stream stays fixed.
        if (packets.empty()) stream = std::make_unique<Stream>(ogg_page_serialno(&page));
        ogg_stream_pagein(stream.get(), &page);  // ignores pages of other streams
        ogg_packet packet;
        while (ogg_stream_packetout(stream.get(), &packet) > 0) {
            packets.emplace_back(packet);
            // A stream whose first packet isn't a Theora header is dropped at once, which makes
            // the list empty again and lets the next page choose another stream.
            if (!packets.front().bytes.starts_with("\x80theora")) packets.clear();
        }
    }
    return packets;
}

// Integer arithmetic in 1/256 steps, where the added 128 rounds. With neutral colour (128, 128),
// luma 16 gives 128 >> 8 = 0, which is black, and luma 235 gives 65390 >> 8 = 255, which is white.
// Values outside 0 to 255 are clamped.
std::uint32_t ToColour(int luma, int blueness, int redness) {
    const int light = 298 * (luma - 16) + 128, blue = blueness - 128, red = redness - 128;
    const auto channel = [](int value) { return static_cast<std::uint32_t>(std::clamp(value >> 8, 0, 255)); };
    return 0xFF000000u | channel(light + 409 * red) << 16 | channel(light - 100 * blue - 208 * red) << 8 |
           channel(light + 516 * blue);
}

}  // namespace

struct Video::Impl {
    std::vector<Packet> packets;  // headers first
    std::size_t firstFrame = 0;
    std::size_t next = 0;
    th_info info;
    // Kept after the headers are read, because Rewind needs it for each new decoder.
    th_setup_info* setup = nullptr;
    th_dec_ctx* decoder = nullptr;
    bool hasFrame = false;  // until the first complete image, the library's buffers contain garbage
    Pixels image;

    explicit Impl(std::string_view bytes) : packets(ReadPackets(bytes)) { th_info_init(&info); }
    ~Impl() {
        th_decode_free(decoder);
        th_setup_free(setup);
        th_info_clear(&info);
    }

    void ReadHeaders() {
        th_comment comment;
        th_comment_init(&comment);
        // A positive result means a header. The first frame packet gives 0 and an error is
        // negative, so the loop stops with `firstFrame` at the packet that wasn't a header.
        while (firstFrame < packets.size() &&
               th_decode_headerin(&info, &comment, &setup, packets[firstFrame].Get()) > 0)
            ++firstFrame;
        th_comment_clear(&comment);
    }
    double Rate() const { return static_cast<double>(info.fps_numerator) / info.fps_denominator; }
    std::size_t Count() const { return packets.size() - firstFrame; }

    void Rewind() {
        th_decode_free(decoder);
        decoder = th_decode_alloc(&info, setup);
        next = 0;
        hasFrame = false;
    }
    void Decode() {
        // `next` advances even if the packet fails, so the loop in At still ends.
        if (th_decode_packetin(decoder, packets[firstFrame + next++].Get(), nullptr) == 0) hasFrame = true;
    }

    void Convert() {
        th_ycbcr_buffer planes;
        if (!hasFrame || th_decode_ycbcr_out(decoder, planes) != 0) return;
        // Used as shifts: 1 if the colour planes have half the resolution in that direction,
        // otherwise 0. With halved width, picture columns 4 and 5 both read colour column 2.
        const int halvesX = planes[1].width < planes[0].width, halvesY = planes[1].height < planes[0].height;
        // The visible picture can be a part of the coded frame, so reading starts at its offset.
        const int left = static_cast<int>(info.pic_x), top = static_cast<int>(info.pic_y);
        for (int y = 0; y < image.height; ++y) {
            const auto row = [&](int plane, int halves) {
                return planes[plane].data + std::ptrdiff_t((top + y) >> halves) * planes[plane].stride;
            };
            const unsigned char *luma = row(0, 0), *blueness = row(1, halvesY), *redness = row(2, halvesY);
            for (int x = 0; x < image.width; ++x) {
                const int at = (left + x) >> halvesX;
                image.Row(y)[x] = ToColour(luma[left + x], blueness[at], redness[at]);
            }
        }
    }
};

Video::Video(std::string_view bytes) : impl(std::make_unique<Impl>(bytes)) {
    impl->ReadHeaders();
    const th_info& info = impl->info;
    // Later code relies on these checks: Rate divides by the denominator, Length divides by the
    // rate, and At subtracts 1 from the count.
    if (!impl->setup || impl->Count() == 0 || info.fps_numerator == 0 || info.fps_denominator == 0)
        throw FormatException("not an Ogg Theora video");
    if (info.frame_width > maxSide || info.frame_height > maxSide || info.pic_width == 0 || info.pic_height == 0)
        throw FormatException("the video is too large to draw");
    impl->Rewind();
    if (!impl->decoder) throw FormatException("can't decode the video");
    impl->image = Pixels(static_cast<int>(info.pic_width), static_cast<int>(info.pic_height));
}

Video::~Video() = default;

double Video::Length() const { return static_cast<double>(impl->Count()) / impl->Rate(); }

const Pixels* Video::At(double seconds) {
    const double last = static_cast<double>(impl->Count() - 1);
    // The number of frames that must have been decoded, from 1 to the count. At 30 frames per
    // second, 0.5 seconds gives 15 + 1 = 16. Times before the start or after the end give the
    // first or last frame.
    const auto due = static_cast<std::size_t>(std::clamp(seconds * impl->Rate(), 0.0, last)) + 1;
    if (due == impl->next) return nullptr;
    // Frames can build on earlier ones, so the decoder can't step back. The frames up to the due
    // one are then all decoded, but only the last is converted.
    if (due < impl->next) impl->Rewind();
    while (impl->next < due) impl->Decode();
    impl->Convert();
    return &impl->image;
}

}  // namespace engine
