#pragma once

#include <string>

#include "engine/core/Singleton.h"
#include "engine/data/Bundles.h"

namespace brisklane {

using namespace engine;

// Brings the three bundles with new content: the levels, the league's stages, and what the running season pass shows.
// An address and version that were loaded once come from the device. None of these tasks fails: without a bundle the
// game goes on with what it ships with.
class AssetBundleManager : public Singleton<AssetBundleManager> {
public:
    AssetBundleManager();

    // The configuration documents name the addresses of these two.
    Task<> LoadLevelAssetBundle();
    Task<> LoadStageAssetBundle();
    Task<> LoadBattlePassAssetBundle(std::string url);

    // None before it was loaded, and after anybody has unloaded it.
    const WeakRef<Bundle>& BattlePassBundle() const { return battlePass.bundle; }

    // The bundle of a kind. A later load gives up an earlier one, however long that takes.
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
