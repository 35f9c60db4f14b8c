/*
 * Defines the component that shows a campaign's image or video, with one load at a time. Callers
 * listen to the events and call Initialize; subclasses turn the loaded bytes into a picture in
 * Show and raise OnLoaded themselves. The playing methods do nothing by default, which suits still
 * images.
 */
#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/draw/Image.h"
#include "engine/ui/Layout.h"
#include "privacy_growth/campaigns/Media.h"

namespace brisklane {

using namespace engine;

class XpRenderer : public Component {
public:
    Event<> OnLoaded;
    Event<const std::string&> OnError;
    Event<bool> OnPlaying;
    Event<> OnReachedPlayEnd;

    // Replaces what is being shown. If something is still loading, raises `OnError` for it.
    void Initialize(const Media& media);
    void Reset();

    virtual bool SupportsPlaying() const { return false; }
    virtual bool IsPlaying() const { return false; }
    virtual void Play() {}
    virtual void Pause() {}
    virtual void SetRendererMuted(bool /*muted*/) {}
    // In whole seconds; 0 if unknown.
    virtual int VideoLength() const { return 0; }
    virtual int WatchedTime() const { return 0; }

    // Both must be set before Initialize, which uses display at once and shape when the picture
    // arrives.
    WeakRef<Image> display;
    WeakRef<AspectRatio> shape;

    void Destroyed() override { StopLoading(); }

protected:
    // Exceptions are reported by `OnError`.
    virtual void Show(const std::string& bytes, const Media& media) = 0;
    // Runs at each Reset, so also before anything was shown.
    virtual void Clear() {}
    void ShowImage(const Sprite& image);

private:
    void StopLoading();

    std::stop_source loading;
    // True from Initialize until the result arrives or the load is cancelled.
    bool isLoading = false;
};
BOOST_DESCRIBE_STRUCT(XpRenderer, (Component), (display, shape))

class ImageXpRenderer : public XpRenderer {
protected:
    void Show(const std::string& bytes, const Media& media) override;
};
BOOST_DESCRIBE_STRUCT(ImageXpRenderer, (XpRenderer), ())

}  // namespace brisklane
