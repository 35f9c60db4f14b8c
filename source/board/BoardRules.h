#pragma once

#include "board/BoardTypes.h"
#include "engine/scene/SceneSingleton.h"

namespace brisklane {

using namespace engine;

// How a scene wants its boards to play and look, where it differs from the usual. The parts of a board ask Now().
struct BoardRules {
    static const BoardRules& Now();

    // A rainbow fires with every piece it changes places with; otherwise only with a plain one of its own colour.
    bool alwaysDetonateRainbowOnSwitch = true;
    bool bExplosionDestroysRainbow = true;
    // Conveyors step one after the other.
    bool bStepConveyorsIndividually = true;
    // How often the pieces are mixed anew for want of a move, before one of them becomes a rocket.
    int maxNoMoreMatchesRegenAttempts = 1;
    // The pause before a hint doubles each time.
    bool bUseExponentialBackoff = true;

    // --- new pieces; chances in percent
    // How likely a weighted draw also avoids the colours beside and below.
    int LevelStartPatternBreakProb = 50;
    // How likely the help for the player stops short of completing a power-up.
    float makeEasyPowupPreventProb = 50;
    bool makeHardExcludeTargetCol = true;
    // How the help gets less within one refill.
    eMakeEasyProbDropFunc makeEasyDropFunc = eMakeEasyProbDropFunc::Cos;

    // --- the show after a win
    // Coins fly to their counter, and spin on the way.
    bool bonusCollectEffect = true;
    bool bonusCollectRotate = true;

    // --- cells
    // Cells light up when the blast reaches them, not all at once.
    bool sqHighlightSyncWithBlast = true;
    // Of several layers only the top one is seen.
    bool bDoubleBlockRenderOnlyOneLayer = true;
    bool bSolidBlockRenderOnlyOneLayer = true;
    bool bWireBlockRenderOnlyOneLayer = true;
};
BOOST_DESCRIBE_STRUCT(BoardRules, (),
                      (alwaysDetonateRainbowOnSwitch, bExplosionDestroysRainbow, bStepConveyorsIndividually,
                       maxNoMoreMatchesRegenAttempts, bUseExponentialBackoff, LevelStartPatternBreakProb,
                       makeEasyPowupPreventProb, makeHardExcludeTargetCol, makeEasyDropFunc, bonusCollectEffect,
                       bonusCollectRotate, sqHighlightSyncWithBlast, bDoubleBlockRenderOnlyOneLayer,
                       bSolidBlockRenderOnlyOneLayer, bWireBlockRenderOnlyOneLayer))

// The rules of a scene, written there as <SceneRules maxNoMoreMatchesRegenAttempts="3"/>.
class SceneRules : public SceneInstance<SceneRules, Duplicate::Replaces>, public BoardRules {};
BOOST_DESCRIBE_STRUCT(SceneRules, (Component, BoardRules), ())

}  // namespace brisklane
