#pragma once

#include <functional>
#include <string>

#include "engine/core/Task.h"
#include "engine/scene/SceneSingleton.h"

namespace brisklane {

using namespace engine;

class TextBrisklane;

// Brings the pack with the content of the later areas: unseen while the player is still far from them, else before the
// home screen, with a bar and a button for another try. Stands in the start-up scene and stays.
class AddressableManager : public SceneSingleton<AddressableManager> {
public:
    static constexpr int FirstAreaWithContent = 11;  // counted from 0

    // Whether the content of this key is on the device, and whether that of the later areas is.
    static Task<bool> AddressableResourceReadyToLoad(std::string key);
    static Task<bool> CheckAddressableDownloaded();

    // Brings it unseen. Never fails.
    static Task<> DownloadAddressable();
    // Shows itself; calls back once the content is there, after as many tries as the player makes.
    void DownloadAddressable(std::function<void()> callback);
    void DownloadContents();

    WeakRef<Slider> progress;
    WeakRef<TextBrisklane> statusText;
    WeakRef<SceneObject> retyBtn;

    void Start() override;
    void AppPaused(bool paused) override;

private:
    enum class Display { Idle, Downloading, Failed };

    void Initialize() override;
    void Show(Display display);
    Routine ForceDownloadAddressable();
    Routine StartAnewIfMissing();

    std::function<void()> callback;
};
BOOST_DESCRIBE_STRUCT(AddressableManager, (Component), (progress, statusText, retyBtn, DownloadContents))

}  // namespace brisklane
