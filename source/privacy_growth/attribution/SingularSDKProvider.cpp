/*
 * Wraps each tracking call for the SDK in a closure and gives it to `Send`, which drops it without
 * consent, runs it at once on the main thread, or queues it for `SendNext`. `Initialize` must come
 * first, because it loads the keys that the start needs. The start itself happens there or later,
 * when `SetGDPRConsent` reports consent. Changes of player and consent go through `SetUser`, which
 * replaces the user and cleans the queue under one lock.
 */
#include "privacy_growth/attribution/SingularSDKProvider.h"

#include "engine/core/Json.h"
#include "engine/core/MainQueue.h"
#include "engine/core/Records.h"
#include "foundation/build/DerivedTypes.h"
#include "privacy_growth/attribution/UserAttributionManager.h"

namespace brisklane {

namespace {

constexpr int sessionTimeoutInSec = 12 * 60 * 60;

// Each value must be a text, because the result of `As` is dereferenced without a check.
std::string Print(const std::string& name, const Value::Map& data) {
    std::string text = name;
    for (const auto& [key, value] : data) text += "\n  " + key + ": " + *value.As<std::string>();
    return text;
}

void CheckThread() {
    if (!MainQueue::IsMainThread()) throw SingularThreadException();
}

const bool joined = DerivedTypes<BaseProvider, Log>::Add<SingularSDKProvider>("Quvo.UserAttribution.Singular");

}  // namespace

void SingularSDKProvider::Initialize(const std::string& text, AttributionUser newUser) {
    configuration = FromJson<UserAttributionConfiguration>(text);
    if (configuration.ApiKey.empty()) {
        log.Error("No configuration found!");
        throw UserAttributionInitException("No configuration found!");
    }
    // Must precede `StartIfAllowed`, which reads the consent and the id from `user`.
    SetUser(std::move(newUser));
    // Added before the start, so that the listener is in place when the SDK reports its first
    // value.
    AttributionSdk::Instance().ConversionValueUpdated.Add([](int value) {
        UserAttributionManager::Instance().OnReceivedConversionData({{"ConversionValue", value}});
    });
    StartIfAllowed();
}

void SingularSDKProvider::StartIfAllowed() {
    if (isStarted) return log.Info("SDK already initialized!");
    if (!user.GDPRConsentGiven) return log.Info("User has not given consent. Not initializing the SDK");
    isStarted = true;
    // Remembers the id given to the SDK, so that `ChangeUser` reports only a different one.
    reportedId = user.UserID;
    AttributionSdk& sdk = AttributionSdk::Instance();
    sdk.Start({.ApiKey = configuration.ApiKey,
               .ApiSecret = configuration.ApiSecret,
               .CustomUserId = user.UserID,
               .EnableLogging = configuration.Debug,
               .SessionTimeoutInSec = sessionTimeoutInSec});
    sdk.RegisterAppForAdNetworkAttribution();
    const std::optional<int> value = sdk.ConversionValue();
    log.Info("Current conversion value: " + (value ? std::to_string(*value) : ""));
}

void SingularSDKProvider::Send(const char* what, Call call) {
    {
        const std::lock_guard guard(tracking);
        // The consent is read under the lock because `Send` may run on another thread while
        // `SetUser` replaces the user.
        if (!user.GDPRConsentGiven)
            return log.InfoFormat("Singular SDK can not {} because GDPR was not accepted. Ignoring!", what);
        if (!MainQueue::IsMainThread()) {
            waiting.push_back(std::move(call));
            // Only the first waiting call posts `SendNext`. If a worker thread adds three events
            // in a row, one `SendNext` is posted, which then keeps itself going until the queue is
            // empty.
            if (!std::exchange(isSending, true)) MainQueue::Post([this] { SendNext(); });
            return;
        }
    }
    // Runs after the lock is released: the mutex isn't recursive, so a call that led back to
    // `Send` would block forever. Calls made on the main thread overtake those that are waiting.
    call(AttributionSdk::Instance());
}

void SingularSDKProvider::SendNext() {
    Call next;
    {
        const std::lock_guard guard(tracking);
        // Cleared under the same lock that guards the queue, so an event added just afterwards
        // posts a new `SendNext` and can't get stuck.
        isSending = !waiting.empty();
        if (!isSending) return;
        next = std::move(waiting.front());
        waiting.pop_front();
        // Posted even if the queue is now empty; that extra run resets `isSending`. Posting before
        // the call also keeps the queue moving if the call throws.
        MainQueue::Post([this] { SendNext(); });
    }
    next(AttributionSdk::Instance());
}

// Discards waiting events if they belong to the last player or if the player refuses consent.
void SingularSDKProvider::SetUser(AttributionUser newUser) {
    const std::lock_guard guard(tracking);
    // `isSending` stays unchanged here, because a `SendNext` that is already posted finds the
    // empty queue and resets it.
    if (!newUser.GDPRConsentGiven || newUser.UserID != user.UserID) waiting.clear();
    user = std::move(newUser);
}

void SingularSDKProvider::TrackEvent(const std::string& name, const Value::Map& data) {
    // Name and data are copied into the closure, because it may run long after the caller's
    // references have ended.
    Send("send events", [this, name, data](AttributionSdk& sdk) {
        sdk.SendEvent(name, data);
        if (configuration.Debug) log.Info(Print(name, data));
    });
}

void SingularSDKProvider::TrackIAP(double price, const std::string& currency) {
    Send("TrackIAP", [price, currency](AttributionSdk& sdk) { sdk.Revenue(currency, price); });
}

void SingularSDKProvider::TrackCustomRevenue(const AttributionSdk::CustomRevenue& revenue) {
    // Checked before `Send`, so the caller gets the exception even if there is no consent.
    if (revenue.Currency.empty())
        throw ArgumentException(
            "Currency passed to this event is null. This will cause a crash in SingularSDK on iOS so we are ignoring "
            "this revenue event.");
    Send("TrackCustomRevenue", [revenue](AttributionSdk& sdk) { sdk.SendCustomRevenue(revenue); });
}

void SingularSDKProvider::TrackAdRevenue(const AttributionSdk::AdData& data) {
    Send("TrackAdRevenue", [data](AttributionSdk& sdk) { sdk.AdRevenue(data); });
}

void SingularSDKProvider::SetServerUninstallToken(const std::string& token) {
    CheckThread();
    Send("set uninstall token", [token](AttributionSdk& sdk) { sdk.SetDeviceToken(token); });
}

// Clears the player's id at the service if the player refuses consent.
void SingularSDKProvider::ChangeUser(const AttributionUser& newUser) {
    CheckThread();
    // Must be read before `SetUser` overwrites it; otherwise a change of consent would go
    // unnoticed below.
    const bool wasGiven = user.GDPRConsentGiven;
    SetUser(newUser);
    const std::string id = user.GDPRConsentGiven ? user.UserID : "";
    // Before the start there is nothing to update, since `StartIfAllowed` passes the id itself.
    // Afterwards, going from "p1" to "p2" sends "p2", and a refusal sends an empty id once.
    if (isStarted && std::exchange(reportedId, id) != id) AttributionSdk::Instance().SetCustomUserId(id);
    if (wasGiven != user.GDPRConsentGiven) SetGDPRConsent(user.GDPRConsentGiven);
}

void SingularSDKProvider::SetGDPRConsent(bool given) {
    CheckThread();
    SetUser({user.UserID, given});
    StartIfAllowed();
    // Still not started means that consent is missing, so there is no tracking to stop.
    if (!isStarted) return;
    if (given)
        AttributionSdk::Instance().ResumeAllTracking();
    else
        AttributionSdk::Instance().StopAllTracking();
}

}  // namespace brisklane

RECORD_JSON(brisklane::UserAttributionConfiguration)
