#include "sdk/AdvertisingIdHelper.h"

#include <boost/uuid/random_generator.hpp>
#include <boost/uuid/uuid_io.hpp>

#include "engine/core/Task.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "sdk/TrackingPrompt.h"

namespace brisklane {

namespace {

// If the device has a tracking prompt, the id is only available after the player has allowed tracking.
bool MayTrack() {
    using enum ATTrackingManagerAuthorizationStatus;
    const TrackingPrompt& prompt = TrackingPrompt::Instance();
    return !prompt.Exists() || prompt.CurrentStatus() == ATTrackingManagerAuthorizationStatusAuthorized;
}

}  // namespace

// A random id. It must not be the device's own id, which the game may always use.
const std::string& AdvertisingIdHelper::Id() const {
    const std::filesystem::path file = DataFolder::Root() / "advertising_id";
    if (id.empty()) id = ReadFile(file).value_or("");
    if (id.empty()) ReplaceFile(file, id = to_string(boost::uuids::random_generator()()));
    return id;
}

void AdvertisingIdHelper::RequestAdvertisingIdentifierAsync(Callback callback) const {
    RecordCall("request");
    Delay(0.2).WhenDone([this, reply = Reply(), callback = std::move(callback)] {
        if (reply == "failed")
            callback("", false, "The service is missing");
        else if (reply == "limited" || !MayTrack())
            callback("00000000-0000-0000-0000-000000000000", false, "");
        else
            callback(Id(), true, "");
    });
}

}  // namespace brisklane
