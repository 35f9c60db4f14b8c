/*
 * Queues messages for the backend as JSON in the profile and posts them one at a time. Enqueue
 * stores a message before SendAll starts a pass, and SendInOrder reads the list anew before each
 * request, so messages added or removed meanwhile count at once. The table of rows decides how a
 * stored message becomes a request and how a refusal is handled. FinishMessage takes settled
 * messages off the list, while those without a reply stay for a later pass. `firstAttempts` links
 * an Id to the task that Enqueue returned, and ReportAttempt completes it once.
 */
#include "backend/session/Outbox.h"

#include <algorithm>
#include <optional>
#include <set>

#include "backend/clients/ReplyLogger.h"
#include "backend/session/BackendCall.h"
#include "backend/session/QuvoBackendService.h"
#include "backend/session/ScopedFlag.h"
#include "engine/core/Format.h"
#include "engine/core/Guid.h"
#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "engine/device/Device.h"
#include "foundation/network/UriExtensions.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {
namespace {

// Messages from earlier runs lie under this key, so with another value they would no longer be
// found.
constexpr const char* key = "Debts";

HttpHeaders GameDataHeader() { return {{"quvo-gamedata-hash", Session().gamedataHash}}; }

void LogNameReply(const HttpResponse& response) {
    LogInfo("UpdatePlayerName {}", response.Content);
    LogInfo("UpdatePlayerName {}", ToText(response.IsSuccess()));
}

struct Row {
    OutboxKind kind;
    // Stored messages hold this text and are matched by it. After a rename, those with the old
    // name get no row and stay in the profile unsent.
    const char* call;  // the name in logs and in the profile
    const char* path;  // {} is replaced by the body
    // A new message replaces older ones for the same path.
    bool replacesOlder = false;
    std::function<void(const HttpResponse&)> onReply = {};  // see `BackendCall`
    // Reports any status except 200 as a failure, even if the message has arrived.
    bool onlyOK = false;
    // Called anew for each attempt, so a retry carries the current values, such as the game data
    // hash.
    HttpHeaders (*headers)() = [] { return HttpHeaders(); };
    // The player can repeat the action, so a refused message is dropped at once.
    bool isRepeatable = false;
};
const Row rows[] = {
    {OutboxKind::PlayerName, "UpdatePlayerName", "/v1.0/player", true, LogNameReply},
    {OutboxKind::SocialProfile, "CreateSocialProfile", "/v1.0/friends/profile", true},
    {OutboxKind::SocialLink, "LinkSocialID", "/v1.0/friends/social/link", true},
    {OutboxKind::SocialUnlink, "UnlinkSocialID", "/v1.0/friends/social/link", true},
    {.kind = OutboxKind::Score,
     .call = "PostScore",
     .path = "/v2.0/leaderboard/score",
     .replacesOlder = true,
     .headers = GameDataHeader},
    {.kind = OutboxKind::SeasonPass,
     .call = "UpdateBattlePass",
     .path = "/v1.0/battlepass",
     .onReply = ReplyLogger{.Name = "UpdateBattlePass", .OnlyOK = true, .RefusalWithReason = true},
     .onlyOK = true},
    {.kind = OutboxKind::TournamentStars,
     .call = "Star Tournament PostScore",
     .path = "/v1.0/startournament/score",
     .onReply = ReplyLogger{.Name = "Star Tournament PostScore", .OnlyOK = true}},
    {.kind = OutboxKind::LeagueStars,
     .call = "League PostScore",
     .path = "/v1.0/champleague/scores",
     .onReply = ReplyLogger{.Name = "League PostScore", .OnlyOK = true, .RefusalWithReason = true}},
    {OutboxKind::TeamChestStars, "PostTeamChestStars", "/v1.0/teams/chest"},
    {.kind = OutboxKind::SentLife, .call = "SendLives", .path = "/v1.0/gifting/requests/{}/help", .isRepeatable = true},
};

// Dereferences the result without a check, so each OutboxKind needs a row.
const Row& RowOf(OutboxKind kind) { return *std::ranges::find(rows, kind, &Row::kind); }
// `nullptr` for a message of a newer version of the game.
const Row* RowOf(const OutboxMessage& message) {
    const Row* row = std::ranges::find(rows, message.Call, &Row::call);
    return row == std::end(rows) ? nullptr : row;
}

// If the path has a `{}`, the escaped body goes there and the request itself has none: `SendLives`
// with the body 42 posts to /v1.0/gifting/requests/42/help.
BackendCall CallOf(const Row& row, std::string body) {
    BackendCall call{
        .Name = row.call, .Method = "POST", .Path = row.path, .Headers = row.headers(), .OnReply = row.onReply};
    constexpr std::string_view place = "{}";
    if (const std::size_t at = call.Path.find(place); at != call.Path.npos)
        call.Path.replace(at, place.size(), UriExtensions::EscapeDataString(body));
    else
        call.Body = std::move(body);
    return call;
}

// When this is false, SendInOrder treats the message like one without a reply, so it stays stored.
bool CanSend() {
    const QuvoBackendService& backend = Session();
    return backend.Authenticated() && backend.httpRequester && Device::InternetReachability() != Reachability::None;
}

// Text that can't be parsed counts as an empty list, so the next Write replaces it.
std::vector<OutboxMessage> ReadMessages(const std::string& text) {
    if (text.empty()) return {};
    try {
        return FromJson<std::vector<OutboxMessage>>(text);
    } catch (const JsonError& error) {
        LogWarning("Can't read the messages in the outbox: {}", error.what());
        return {};
    }
}

// The account `a7` gets the key `Debts:a7`, separate from the active list under `Debts`.
std::string WaitingKey(const std::string& account) { return key + (":" + account); }

}  // namespace

std::vector<OutboxMessage> Outbox::Read() const {
    const auto profile = CustomDataManager::Instance();
    return ReadMessages(profile ? profile->GetString(key, "") : withoutProfile);
}

void Outbox::Write(const std::vector<OutboxMessage>& messages) {
    // An empty list becomes empty text, which ReadMessages accepts without parsing.
    const std::string text = messages.empty() ? "" : ToJson(messages);
    if (const auto profile = CustomDataManager::Instance())
        profile->AddString(key, text);
    else
        withoutProfile = text;
}

void Outbox::Initialize() {
    Session().Retry.Add([this] { SendAll(); });
}

Task<bool> Outbox::Enqueue(OutboxKind kind, std::string body, int coins) {
    const Row& row = RowOf(kind);
    std::vector<OutboxMessage> messages = Read();
    // Compares paths, not kinds: a new SocialLink also removes a waiting SocialUnlink, because
    // both use the same path. Whoever awaits a removed message gets false.
    if (row.replacesOlder)
        std::erase_if(messages, [this, &row](const OutboxMessage& message) {
            const bool isOutdated = RowOf(message) && std::string_view(RowOf(message)->path) == row.path;
            if (isOutdated) ReportAttempt(message, false);
            return isOutdated;
        });
    messages.push_back({row.call, NewGuid(), std::move(body), coins});
    // Take the task before SendAll, because ReportAttempt removes the entry when it completes the
    // task.
    const Task<bool> accepted = firstAttempts[messages.back().Id].GetTask();
    {
        const SaveTransaction now;
        Write(messages);
    }
    SendAll();
    return accepted;
}

std::vector<std::string> Outbox::Bodies(OutboxKind kind) const {
    std::vector<std::string> bodies;
    // Includes a message whose request is under way, because it leaves the list after the reply.
    for (OutboxMessage& message : Read())
        if (message.Call == RowOf(kind).call) bodies.push_back(std::move(message.Body));
    return bodies;
}

void Outbox::Forget(OutboxKind kind) {
    std::vector<OutboxMessage> remaining, forgotten;
    for (OutboxMessage& message : Read())
        (message.Call == RowOf(kind).call ? forgotten : remaining).push_back(std::move(message));
    if (forgotten.empty()) return;
    // Write first, so that code resumed by ReportAttempt finds the messages gone. A request under
    // way isn't stopped, but its reply earns no coins, because FinishMessage no longer finds the
    // message.
    Write(remaining);
    for (const OutboxMessage& message : forgotten) ReportAttempt(message, false);
}

void Outbox::ChangeAccount(const std::string& refused, const std::string& now) {
    CustomDataManager& profile = *CustomDataManager::Instance();
    std::vector<OutboxMessage> remaining = Read();
    if (!refused.empty()) {
        // Moves the messages that go along to the front and keeps the order within both groups.
        // From name, league stars, score, team chest, the name and score go along, and the stars
        // and chest wait. Messages without a row wait, too.
        const auto firstWaiting = std::stable_partition(
            remaining.begin(), remaining.end(),
            [](const OutboxMessage& message) { return RowOf(message) && RowOf(message)->replacesOlder; });
        const std::vector<OutboxMessage> waiting(firstWaiting, remaining.end());
        for (const OutboxMessage& message : waiting) ReportAttempt(message, false);
        if (!waiting.empty()) profile.AddString(WaitingKey(refused), ToJson(waiting));
        remaining.erase(firstWaiting, remaining.end());
    }
    std::ranges::move(ReadMessages(profile.GetString(WaitingKey(now), "")), std::back_inserter(remaining));
    // Without this, the same messages would return again at the next change to this account.
    profile.DeleteKey(WaitingKey(now));
    Write(remaining);
}

Task<> Outbox::SendAll() {
    if (!isSending) SendInOrder();
    return sending;
}

Task<> Outbox::SendInOrder() {
    const TaskSource<> end;
    sending = end.GetTask();
    // Set before the first suspension, so that a second SendAll joins this pass instead of
    // starting another. It is optional so that it can end before the coroutine does.
    std::optional<ScopedFlag> running(std::in_place, isSending);
    // Let the caller save other changes in the same transaction first.
    AWAIT(Yield());
    std::set<std::string> blockedPaths;  // paths without a reply: later messages wait, too, to keep their order
    std::set<std::string> refused;       // messages to send again later, which don't delay others
    while (true) {
        // This copy keeps `message` valid during the request, even if Enqueue or Forget rewrites
        // the stored list. The loop ends because each round removes a message, blocks its path or
        // notes its Id as refused.
        const std::vector<OutboxMessage> messages = Read();
        const auto next = std::ranges::find_if(messages, [&](const OutboxMessage& message) {
            return RowOf(message) && !blockedPaths.contains(RowOf(message)->path) && !refused.contains(message.Id);
        });
        if (next == messages.end()) break;
        const OutboxMessage& message = *next;
        const Row& row = *RowOf(message);
        Reply reply = Reply::None;
        if (CanSend()) {
            BackendCall call = CallOf(row, message.Body);
            call.Id = message.Id;
            // For a success other than 200, such as 202, the caller gets false here, and the
            // ReportAttempt below then has no effect. The message still counts as accepted and
            // leaves the list. The wrapper calls `onReply` unconditionally, so a row with `onlyOK`
            // needs one.
            if (row.onlyOK)
                call.OnReply = [&](const HttpResponse& response) {
                    row.onReply(response);
                    if (response.IsSuccess() && response.Status != 200) ReportAttempt(message, false);
                };
            reply = AWAIT(SendForReply(std::move(call)));
        }
        // Repeatable messages skip RecordRefusal. For the others, its result decides between
        // dropping the message and keeping it for a later pass.
        const bool isDropped = reply == Reply::Refused && (row.isRepeatable || RecordRefusal(message.Id, true));
        if (isDropped) LogWarning("Dropping the message {}, because the backend refuses it", message.Call);
        if (reply == Reply::None)
            blockedPaths.insert(row.path);
        else if (reply == Reply::Accepted || isDropped)
            FinishMessage(message, reply == Reply::Accepted);
        else
            refused.insert(message.Id);
        // Comes after FinishMessage, so that the coins are already in the profile when the caller
        // resumes to show them.
        ReportAttempt(message, reply == Reply::Accepted);
    }
    for (const OutboxMessage& message : Read())
        ReportAttempt(message, false);  // including those that had to wait behind others
    // Clear the flag before completing the task, so that code that awaited this pass can start a
    // new one.
    running.reset();
    if (!blockedPaths.empty() || !refused.empty()) Session().RetryLater();
    end.SetResult();
}

// Saves the profile only if the player earns coins. If the game is killed before the next save, the message is sent
// again, and the backend recognises it.
void Outbox::FinishMessage(const OutboxMessage& message, bool accepted) {
    std::vector<OutboxMessage> messages = Read();
    // False if the message was replaced or forgotten during the request. Then it earns no coins,
    // even if the backend accepted it.
    const bool wasWaiting =
        std::erase_if(messages, [&message](const OutboxMessage& one) { return one.Id == message.Id; }) > 0;
    if (!wasWaiting || !accepted || message.Coins == 0) return Write(messages);
    // Saves the removal and the coins together. Otherwise, a stop between the two could lose the
    // coins or give them twice.
    const SaveTransaction once;
    Write(messages);
    Player().AddCoins(message.Coins, true);
}

void Outbox::ReportAttempt(const OutboxMessage& message, bool accepted) {
    // Extracting the entry makes later reports for the same Id do nothing. Messages from an
    // earlier run have no entry, so nobody is told about them.
    if (const auto attempt = firstAttempts.extract(message.Id)) attempt.mapped().SetResult(accepted);
}

}  // namespace brisklane

RECORD_JSON(std::vector<brisklane::OutboxMessage>)
