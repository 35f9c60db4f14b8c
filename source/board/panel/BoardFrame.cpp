#include "board/panel/BoardFrame.h"

#include "board/LevelManager.h"
#include "board/blasts/GameFieldAnim.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Display.h"
#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(BoardFrame);

void BoardFrame::LateUpdate() {
    const LevelManager* level = LevelManager::Instance;
    Camera* camera = Camera::Main();
    if (!camera || !level || level->GetSquaresArray().empty()) return;
    const Rect board = level->PlaceOnScreen();
    const Vec2 screen = Display::Size();
    const float pixels = std::min(screen.x / Canvas::reference.x, screen.y / Canvas::reference.y);
    const float height = screen.y / pixels;
    const float free = height - above - below;
    const float cell = LevelView::squareHeight * level->GameField->Scale().y;

    // Of the canvas, to one of the world.
    const float units =
        std::min({(Canvas::reference.x - 2 * beside) / board.size.x, free / board.size.y, largestCell / cell});
    camera->halfHeight = height / units / 2;
    const float middle = (below - above) / 2;
    camera->Object().SetWorldPosition(board.Center() - Vec2{0, middle / units});

    if (!visitor) return;
    const float edge = board.size.y * units / 2;
    visitor->SetActive(free / 2 - edge >= visitorHeight && level->fieldAnim->IsGameFieldAnimationFinished());
    RectPlace place = visitor->GetRect();
    place.at.y = middle + edge;
    visitor->SetRect(place);
}

}  // namespace brisklane
