#pragma once

#include <boost/describe/class.hpp>
#include <string>

#include "engine/core/Event.h"
#include "engine/draw/Image.h"
#include "engine/ui/Layout.h"

namespace brisklane {

using namespace engine;

// Shows the picture or the film of a campaign.
class XpRenderer : public Component {
public:
    Event<> OnLoaded;
    Event<const std::string&> OnError;
    Event<bool> OnPlaying;
    Event<> OnReachedPlayEnd;

    // From a file or an address.
    virtual void Initialize(const std::string& source) = 0;
    virtual void Reset() = 0;

    virtual bool SupportsPlaying() const { return false; }
    virtual bool IsPlaying() const { return false; }
    virtual void Play() {}
    virtual void Pause() {}
    virtual void SetRendererMuted(bool /*muted*/) {}
    // In whole seconds; 0 while it isn't known.
    virtual int VideoLength() const { return 0; }
    virtual int WatchedTime() const { return 0; }

    Ref<Image> display;
    Ref<AspectRatio> shape;  // follows the picture's
};
BOOST_DESCRIBE_STRUCT(XpRenderer, (Component), (display, shape))

class ImageXpRenderer : public XpRenderer {
public:
    void Initialize(const std::string& source) override;
    void Reset() override;
    void Destroyed() override { loading.request_stop(); }

private:
    void Show(const std::string& bytes, const std::string& source);
    std::stop_source loading;
};
BOOST_DESCRIBE_STRUCT(ImageXpRenderer, (XpRenderer), ())

}  // namespace brisklane
