#pragma once

#include <functional>
#include <string>

#include "engine/core/Task.h"
#include "engine/scene/SceneSingleton.h"

namespace brisklane {

using namespace engine;

class TextBrisklane;

// Downloads the content of the later areas. Before the player reaches them, this happens in the background. After that,
// the player waits before the home screen, with a progress bar and a button to retry. Created in the start-up scene and
// never destroyed.
class AddressableManager : public SceneSingleton<AddressableManager> {
public:
    static constexpr int FirstAreaWithContent = 11;  // counted from 0

    // Returns true if the content with this key is on the device. `CheckAddressableDownloaded` does this for the
    // content of the later areas.
    static Task<bool> AddressableResourceReadyToLoad(std::string key);
    static Task<bool> CheckAddressableDownloaded();

    // Downloads the content in the background. Never throws.
    static Task<> DownloadAddressable();
    // Downloads the content with a progress bar. The callback is called when the content is on the device, for which
    // the player may have to retry.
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
    Routine RestartIfMissing();

    std::function<void()> callback;
};
BOOST_DESCRIBE_STRUCT(AddressableManager, (Component), (progress, statusText, retyBtn, DownloadContents))

}  // namespace brisklane
