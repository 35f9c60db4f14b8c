#pragma once

namespace engine {

class Image;
class Label;
}  // namespace engine

namespace brisklane {

class TextBrisklane;
struct BoosterData;

// Where a window that sells a booster says what it sells.
struct BoosterPackLabels {
    TextBrisklane& title;
    TextBrisklane& description;
    engine::Image& icon;
    engine::Label& count;
    engine::Label& cost;
};
void ShowBoosterPack(const BoosterData& booster, const BoosterPackLabels& labels);

// Takes the coins and gives the pack; false while the player has too few. `window` is for the report.
bool BuyBoosterPack(const BoosterData& booster, const char* window);

}  // namespace brisklane
