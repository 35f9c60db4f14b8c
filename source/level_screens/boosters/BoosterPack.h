#pragma once

namespace engine {

class Image;
class Label;
}  // namespace engine

namespace brisklane {

class TextBrisklane;
struct BoosterData;

struct BoosterPackLabels {
    TextBrisklane& title;
    TextBrisklane& description;
    engine::Image& icon;
    engine::Label& count;
    engine::Label& cost;
};
void ShowBoosterPack(const BoosterData& booster, const BoosterPackLabels& labels);

// Returns false if the player has too few coins. Analytics reports `window`.
bool BuyBoosterPack(const BoosterData& booster, const char* window);

}  // namespace brisklane
