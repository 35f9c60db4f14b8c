/*
 * Takes a snapshot of what a script needs to know about the screen: the top popup, the state of
 * the level, the music, and the visible controls with the places where they can be tapped.
 */
#include "app/ScreenReport.h"

#include <algorithm>
#include <boost/describe/enum_to_string.hpp>
#include <fmt/core.h>

#include "board/LevelManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Records.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Display.h"
#include "engine/ui/Touch.h"
#include "game/popups/BasePopup.h"
#include "game/popups/PopupManager.h"
#include "game/sound/MusicBase.h"

RECORD_JSON(brisklane::ScreenReport)

namespace brisklane {

namespace {

std::string Music() {
    const WeakRef<MusicBase> player = MusicBase::Instance();
    if (!player) return {};
    // Checked before the source, so a volume of zero gives "off" even while a clip is playing.
    if (player->MusicVolume() <= 0) return "off";
    const AudioSource& source = *player->audioSource;
    return source.IsPlaying() && source.Volume() > 0 ? source.Clip().Name() : "";
}

}  // namespace

float CanvasScale() {
    const Vec2 screen = Display::Size();
    // The smaller ratio wins: a screen with 2 times the reference width and 3 times its height
    // gives 2.
    return std::min(screen.x / Canvas::reference.x, screen.y / Canvas::reference.y);
}

ScreenReport ScreenReport::Now() {
    ScreenReport report{.timeScale = Clock::TimeScale(), .music = Music()};
    if (const BasePopup* top = PopupManager::Instance() ? PopupManager::Instance()->TopPopup() : nullptr)
        report.popup = NameOf(top->popup);
    if (const WeakRef<LevelManager> level = LevelManager::Instance())
        report.level = boost::describe::enum_to_string(level->gameStatus(), "");
    for (const VisibleElement& element : FindVisibleElements()) {
        if (!element.isControl) continue;
        // From pixels to canvas units: at a scale of 2, the pixel 300,90 becomes "150,45".
        const Vec2 place = element.screenPoint / CanvasScale();
        report.controls.push_back({fmt::format("{:.0f},{:.0f}", place.x, place.y), element.path, element.text});
    }
    return report;
}

}  // namespace brisklane
