/*
 * Shows both ends of each portal that isn't hidden and animates an end when a piece passes.
 * CreateImages records the figures by cell, and ShowPass looks them up there, so hidden portals
 * stay still without a special case.
 */
#include "board/features/Portals.h"

#include "board/LevelManager.h"
#include "board/pieces/DrawOrder.h"
#include "engine/core/Random.h"

namespace brisklane {

namespace {

constexpr float longestIdleDelay = 0.5f;
// A portal looks flat, and its middle is on the edge that pieces cross.
constexpr Vec2 flat{0.95f, 0.42f};
constexpr float edge = 0.5f;

void Idle(Skeleton& end, const std::string& color) {
    // The random delay keeps the ends from idling in step.
    end.Queue(color + " idle", true, Random::Effects().Range(0.0f, longestIdleDelay));
}

}  // namespace

void PortalManager::CreateImages() {
    for (const PortalText& portal : level.LC.portals) {
        if (portal.hidden) continue;
        CreateEnd(portal.in, true);
        CreateEnd(portal.out, false);
    }
}

void PortalManager::CreateEnd(Coord at, bool entry) {
    const Square* square = level.GetSquare(at.col, at.row);
    if (!square) return;
    SceneObject& object = SceneObject::Create("Portal", &square->Object());
    // The entry lies on the lower edge of its cell and the exit on the upper edge of its own.
    object.SetPosition({0, entry ? -edge : edge});
    object.SetScale(flat);
    auto& figure = object.Add<Skeleton>();
    figure.figure = "portal";
    figure.order = orderPortal;
    const std::string color = entry ? "yellow" : "green";
    figure.Play(color + " idle");
    Idle(figure, color);
    ends[square->cell] = &figure;
}

void PortalManager::ShowPass(Cell end) {
    const auto found = ends.find(end);
    if (found == ends.end() || !found->second) return;
    // A cell that leads to an exit is an entry. The colours must match those in CreateEnd, since
    // they are part of the clip names.
    const std::string color = level.GetSquare(end)->Data().portalExit != noCell ? "yellow" : "green";
    found->second->Play(color + " pass");
    Idle(*found->second, color);
}

}  // namespace brisklane
