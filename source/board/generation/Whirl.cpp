/*
 * Animates pieces from shuffled old places to their real cells. Places and colours are shuffled as
 * pairs, so the first frame shows the old picture although other pieces stand in it. Each piece
 * then shrinks towards the middle, swaps to its real colour inside the heap, and flies out to its
 * cell. Pieces are held weakly, since they may disappear on the way.
 */
#include "board/generation/Whirl.h"

#include <cmath>

#include "board/effects/Show.h"
#include "board/pieces/DrawOrder.h"
#include "board/pieces/PieceLook.h"
#include "board/pieces/Square.h"
#include "engine/motion/Ease.h"
#include "game/sound/SoundBase.h"
#include "game/utilities/Chance.h"

namespace brisklane {

namespace {

// In seconds.
constexpr float gathered = 0.5f;
// Times on a piece's own clock: it gathers until 0.5, changes places inside the heap until 0.8,
// and arrives at 1.35.
constexpr float mixed = 0.8f;
constexpr float length = 1.35f;
constexpr float latestStart = 0.1f;
// The size of the heap, as a fraction of the board's size.
constexpr float heap = 0.22f;
constexpr float turns = 1;

struct Flight {
    WeakRef<Item> item;
    Vec2 from;
    Vec2 to;
    float delay = 0;
    bool recolored = false;
};

// Progress from 0 to 1 between two times, clamped outside them. Delayed pieces pass a negative
// time at first and so stay at their start. `end` must be greater than `begin`.
float Part(float time, float begin, float end) { return std::clamp((time - begin) / (end - begin), 0.0f, 1.0f); }

// Scales and rotates the piece's offset from the middle. At the end the size is 1 and the turn is
// complete, so the result is exactly `flight.to`; a fraction in `turns` would break this.
Vec2 PlaceAt(const Flight& flight, Vec2 middle, float time) {
    const float size = time < mixed ? std::lerp(1.0f, heap, Eased(Ease::InOutQuad, Part(time, 0, gathered)))
                                    : std::lerp(heap, 1.0f, Eased(Ease::OutBack, Part(time, mixed, length)));
    const float angle = 2 * std::numbers::pi_v<float> * turns * Eased(Ease::InOutQuad, Part(time, 0, length));
    const Vec2 away = (Lerp(flight.from, flight.to, Part(time, gathered, mixed)) - middle) * size;
    return middle + Vec2{away.x * std::cos(angle) + away.y * std::sin(angle),
                         away.y * std::cos(angle) - away.x * std::sin(angle)};
}

}  // namespace

Routine Whirl(WeakRef<LevelView> level, std::vector<Whirled> pieces) {
    struct Start {
        Vec2 place;
        int color;
    };
    std::vector<Flight> flights;
    std::vector<Start> starts;
    // Pieces with a badge, such as "+5", start in their own cells, because the badge moves with its piece.
    const auto badged =
        std::partition(pieces.begin(), pieces.end(), [](const Whirled& piece) { return piece.item->plusNVal == 0; });
    Vec2 middle;
    for (const Whirled& piece : pieces) {
        starts.push_back({piece.item->Object().Position(), piece.oldColor});
        middle = middle + starts.back().place * (1.0f / static_cast<float>(pieces.size()));
    }
    // Shuffle places and colours together, so that the board looks the same when the animation starts.
    const std::span plain(starts.begin(), badged - pieces.begin());
    // Only the unbadged pieces, which the partition moved to the front, are shuffled. With 10
    // pieces and 2 badges, the first 8 starts trade places and the last 2 stay.
    Shuffle(Random::Effects(), plain);
    for (std::size_t index = 0; index < pieces.size(); ++index) {
        Item& item = *pieces[index].item;
        // A piece without a look has nothing to animate and is already in its cell.
        if (!item.look) continue;
        const auto [place, color] = starts[index];
        flights.push_back({&item, place, item.Object().Position(), Random::Effects().Range(0.0f, latestStart)});
        item.look->Raise(orderFlying - orderPiece);
        item.look->Show(ItemsTypes::NONE, color);
        item.Object().SetPosition(place);
    }

    SoundBase::PlayOneShot(SoundBase::AnyVariant(&SoundBase::swish));
    {
        // The callback refers to `flights` and `middle`, so `show` must not outlive them.
        const Show show(*level, [&](float time) {
            for (Flight& flight : flights) {
                if (!flight.item) continue;
                const float own = time - flight.delay;
                flight.item->Object().SetPosition(PlaceAt(flight, middle, own));
                // At 0.65, halfway through the mixing, the piece drops the borrowed colour for its
                // own. The exchange makes this happen once per piece.
                if (own > (gathered + mixed) / 2 && !std::exchange(flight.recolored, true)) flight.item->Show();
            }
        });
        // The extra 0.1 lets the piece with the latest start finish too.
        co_await Seconds(length + latestStart);
    }
    for (Flight& flight : flights) {
        if (!flight.item) continue;
        flight.item->Show();
        flight.item->Object().SetPosition(flight.to);
        if (!flight.item->look) continue;
        // Takes back exactly what was added before the flight; otherwise the pieces would stay
        // above their normal order.
        flight.item->look->Raise(orderPiece - orderFlying);
        flight.item->look->Play("stop");
    }
    SoundBase::PlayOneShot(SoundBase::AnyVariant(&SoundBase::drop), 1);
}

}  // namespace brisklane
