#pragma once

#include "board/BoardTypes.h"
#include "engine/scene/SceneSingleton.h"

namespace brisklane {

using namespace engine;

// Rules and looks that a scene can change for its boards. Read the current values through `Now()`.
struct BoardRules {
    static const BoardRules& Now();

    // If false, a pinwheel can't be swapped with a plain piece of another colour.
    bool alwaysDetonateRainbowOnSwitch = true;
    bool bExplosionDestroysRainbow = true;
    bool bStepConveyorsIndividually = true;
    // How often the board is reshuffled when there is no move left, before a piece turns into a rocket instead.
    int maxNoMoreMatchesRegenAttempts = 1;
    // Doubles the pause before each further hint.
    bool bUseExponentialBackoff = true;

    // --- new pieces; chances in percent
    // The chance that a weighted draw also avoids the colours of the pieces next to and below the new one.
    int LevelStartPatternBreakProb = 50;
    // The chance that help for the player stops short of completing a power-up.
    float makeEasyPowupPreventProb = 50;
    bool makeHardExcludeTargetCol = true;
    eMakeEasyProbDropFunc makeEasyDropFunc = eMakeEasyProbDropFunc::Cos;

    // --- animations after a win
    // Coins fly to their counter, and spin on the way if `bonusCollectRotate` is set.
    bool bonusCollectEffect = true;
    bool bonusCollectRotate = true;

    // --- cells
    // Cells light up when the blast reaches them, not all at once.
    bool sqHighlightSyncWithBlast = true;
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

// Overrides the rules for a scene: <SceneRules maxNoMoreMatchesRegenAttempts="3"/>.
class SceneRules : public SceneInstance<SceneRules, Duplicate::DestroyOldObject>, public BoardRules {};
BOOST_DESCRIBE_STRUCT(SceneRules, (Component, BoardRules), ())

}  // namespace brisklane
