#pragma once

#include <string>

#include "engine/core/Singleton.h"
#include "engine/data/Bundles.h"

namespace brisklane {

using namespace engine;

// Loads the three bundles with new content: the levels, the stages of the league, and the content of the season pass. A
// bundle is downloaded only once for each address and version. The tasks never throw: without a bundle, the game uses
// its built-in content.
class AssetBundleManager : public Singleton<AssetBundleManager> {
public:
    AssetBundleManager();

    // The configuration documents contain the addresses for `LoadLevelAssetBundle` and `LoadStageAssetBundle`.
    Task<> LoadLevelAssetBundle();
    Task<> LoadStageAssetBundle();
    Task<> LoadBattlePassAssetBundle(std::string url);

    // `nullptr` before the bundle is loaded and after it is unloaded.
    const WeakRef<Bundle>& BattlePassBundle() const { return battlePass.bundle; }

    // A loaded bundle of one kind. `loads` makes sure that the latest load wins, even if an earlier one finishes later.
    struct Place {
        WeakRef<Bundle> bundle;
        int loads = 0;
    };

private:
    Place levels;
    Place stages;
    Place battlePass;
};

}  // namespace brisklane
