/*
 * Keeps messages for the backend in the player's profile until they are delivered, given up,
 * replaced or forgotten. Owe() stores a message and starts Pay(), which sends what is stored, one
 * message at a time, and leaves the rest for a later round. The table `rows` says for each kind
 * where it goes and how a refusal or a newer message is treated. Each debt has an id that links
 * the stored entry, the request and the listener waiting for the result. ChangeAccount() sorts the
 * debts when the profile moves to another account.
 */
#include "backend/session/Debts.h"

#include <algorithm>
#include <optional>
#include <set>

#include "backend/clients/AnswerLog.h"
#include "backend/session/BackendCall.h"
#include "backend/session/QuvoBackendService.h"
#include "backend/session/UnderWay.h"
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

constexpr const char* key = "Debts";

// A function instead of a fixed value, because CallOf() must read the hash when it builds the
// call, not when the table is made.
HttpHeaders NameGameData() { return {{"quvo-gamedata-hash", QuvoBackendService::Instance().gamedataHash}}; }

void LogAnswerToName(const HttpResponse& answer) {
    LogInfo("UpdatePlayerName {}", answer.Content);
    LogInfo("UpdatePlayerName {}", ToText(answer.IsSuccess()));
}

struct Row {
    DebtKind kind;
    // Stored debts find their row by this text. After a change, RowOf() no longer recognises the
    // debts saved under the old one, and PayAll() passes over them.
    const char* call;  // in log lines, and in the profile
    const char* path;  // what stands in place of its {} is the whole body
    // A newer one for the same path says all that the older ones did.
    bool latestCounts = false;
    // These two as in BackendCall.
    std::function<void(const HttpResponse&)> answered = {};
    bool onlyOK = false;
    HttpHeaders (*headers)() = [] { return HttpHeaders(); };
    // By the player, so a refusal ends it at once.
    bool canBeDoneAgain = false;
};
// Kinds with the same path replace each other if `latestCounts` is set: when a SocialUnlink
// follows a SocialLink that is still waiting, only the SocialUnlink remains.
const Row rows[] = {
    {DebtKind::PlayerName, "UpdatePlayerName", "/v1.0/player", true, LogAnswerToName},
    {DebtKind::SocialProfile, "CreateSocialProfile", "/v1.0/friends/profile", true},
    {DebtKind::SocialLink, "LinkSocialID", "/v1.0/friends/social/link", true},
    {DebtKind::SocialUnlink, "UnlinkSocialID", "/v1.0/friends/social/link", true},
    {.kind = DebtKind::Score,
     .call = "PostScore",
     .path = "/v2.0/leaderboard/score",
     .latestCounts = true,
     .headers = NameGameData},
    {.kind = DebtKind::SeasonPass,
     .call = "UpdateBattlePass",
     .path = "/v1.0/battlepass",
     .answered = AnswerLog{.Name = "UpdateBattlePass", .OnlyOK = true, .RefusalWithReason = true},
     .onlyOK = true},
    {.kind = DebtKind::TournamentStars,
     .call = "Star Tournament PostScore",
     .path = "/v1.0/startournament/score",
     .answered = AnswerLog{.Name = "Star Tournament PostScore", .OnlyOK = true}},
    {.kind = DebtKind::LeagueStars,
     .call = "League PostScore",
     .path = "/v1.0/champleague/scores",
     .answered = AnswerLog{.Name = "League PostScore", .OnlyOK = true, .RefusalWithReason = true}},
    {.kind = DebtKind::SentLife, .call = "SendLives", .path = "/v1.0/gifting/requests/{}/help", .canBeDoneAgain = true},
};

// The kind must have a row, because the result of the search is dereferenced at once.
const Row& RowOf(DebtKind kind) { return *std::ranges::find(rows, kind, &Row::kind); }
// None for what a newer game has left.
const Row* RowOf(const Debt& debt) {
    const Row* row = std::ranges::find(rows, debt.Call, &Row::call);
    return row == std::end(rows) ? nullptr : row;
}

// For SentLife, the body "r42" gives the path "/v1.0/gifting/requests/r42/help" and no body. The
// call has no id yet; PayAll() adds that of the debt.
BackendCall CallOf(const Row& row, std::string body) {
    BackendCall call{.Name = row.call,
                     .Method = "POST",
                     .Path = row.path,
                     .Headers = row.headers(),
                     .Answered = row.answered,
                     .OnlyOK = row.onlyOK};
    constexpr std::string_view place = "{}";
    if (const std::size_t at = call.Path.find(place); at != call.Path.npos)
        call.Path.replace(at, place.size(), UriExtensions::EscapeDataString(body));
    else
        call.Body = std::move(body);
    return call;
}

// Another account must not hear what belongs to the one that was left, until it has taken over the profile.
bool CanPay() {
    const auto profile = CustomDataManager::Instance();
    const QuvoBackendService& backend = QuvoBackendService::Instance();
    if (!backend.Authenticated() || !backend.httpRequester) return false;
    const std::string owner = profile ? Player().QuvoUserID.Get() : "";
    // A profile without an owner may pay for whoever is signed in. If it belongs to A while B is
    // signed in, everything waits.
    return (owner.empty() || owner == backend.userID) && Device::InternetReachability() != Reachability::None;
}

std::vector<Debt> ReadDebts(const std::string& text) {
    if (text.empty()) return {};
    try {
        return FromJson<std::vector<Debt>>(text);
    } catch (const JsonError& error) {
        LogWarning("What the backend has yet to hear can't be read: {}", error.what());
        return {};
    }
}

std::string WaitingKey(const std::string& account) { return key + (":" + account); }

}  // namespace

// Returns a copy parsed from the stored text. Changes to it count only after Write().
std::vector<Debt> Debts::Read() const {
    const auto profile = CustomDataManager::Instance();
    return ReadDebts(profile ? profile->GetString(key, "") : withoutProfile);
}

void Debts::Write(const std::vector<Debt>& debts) {
    const std::string text = debts.empty() ? "" : ToJson(debts);
    if (const auto profile = CustomDataManager::Instance())
        profile->AddString(key, text);
    else
        withoutProfile = text;
}

void Debts::Initialize() {
    QuvoBackendService::Instance().AskAgain.Add([this] { Pay(); });
}

void Debts::Owe(DebtKind kind, std::string body, Answered answered, int coins) {
    const Row& row = RowOf(kind);
    std::vector<Debt> debts = Read();
    if (row.latestCounts)
        std::erase_if(debts, [this, &row](const Debt& debt) {
            // Compares paths instead of kinds, because several rows can share one path.
            const bool isOutdated = RowOf(debt) && std::string_view(RowOf(debt)->path) == row.path;
            if (isOutdated) TellOfTry(debt, false);
            return isOutdated;
        });
    // The id is made once and stored with the debt, so that later attempts carry the same one,
    // even after a restart.
    debts.push_back({row.call, NewGuid(), std::move(body), coins});
    // Registered before Pay() starts, so that the first attempt already finds its listener.
    if (answered) listeners[debts.back().Id] = std::move(answered);
    {
        const SavedTogether now;
        Write(debts);
    }
    Pay();
}

// Stores nothing and sets no id, so PayAll() won't repeat the message if it gets lost.
void Debts::TellOnce(DebtKind kind, std::string body) { Tell(CallOf(RowOf(kind), std::move(body))); }

std::vector<std::string> Debts::Bodies(DebtKind kind) const {
    std::vector<std::string> bodies;
    // A message that is just being sent is still included, because only End() removes it.
    for (Debt& debt : Read())
        if (debt.Call == RowOf(kind).call) bodies.push_back(std::move(debt.Body));
    return bodies;
}

void Debts::Forget(DebtKind kind) {
    std::vector<Debt> debts = Read();
    // A request already under way continues. End() then no longer finds the debt and pays no coins
    // for it.
    if (std::erase_if(debts, [kind](const Debt& debt) { return debt.Call == RowOf(kind).call; })) Write(debts);
}

void Debts::ChangeAccount(const std::string& refused, const std::string& now) {
    CustomDataManager& profile = *CustomDataManager::Instance();
    std::vector<Debt> due = Read();
    if (!refused.empty()) {
        // Moves the debts with `latestCounts` to the front, where they stay with the profile;
        // `waiting` is the rest. With a PlayerName, a SentLife and a Score, only the SentLife is
        // set aside for the refused account. If `refused` is empty, all debts move along.
        const auto waiting = std::ranges::stable_partition(
            due, [](const Debt& debt) { return RowOf(debt) && RowOf(debt)->latestCounts; });
        for (const Debt& debt : waiting) TellOfTry(debt, false);
        if (!waiting.empty())
            profile.AddString(WaitingKey(refused), ToJson(std::vector<Debt>(waiting.begin(), waiting.end())));
        due.erase(waiting.begin(), waiting.end());
    }
    std::ranges::move(ReadDebts(profile.GetString(WaitingKey(now), "")), std::back_inserter(due));
    // Deleted because these debts are now in the main list. Otherwise the next change to this
    // account would add them again.
    profile.DeleteKey(WaitingKey(now));
    Write(due);
}

Task<> Debts::Pay() {
    // During a round, callers get the task of that round. A debt added meanwhile isn't missed,
    // because PayAll() reads the list again before each message.
    if (!isPaying) PayAll();
    return paying;
}

Task<> Debts::PayAll() {
    const TaskSource<> end;
    paying = end.GetTask();
    std::optional<UnderWay> running(std::in_place, isPaying);
    const Task<> saved = Yield();  // whoever owes saves it together with more, but not across a wait
    co_await saved;
    std::set<std::string> unheard;  // the paths whose later messages wait, too: their order counts
    std::set<std::string> refused;  // the messages that are sent once more in a while, and hold up nobody
    while (true) {
        const std::vector<Debt> debts = Read();
        // If a SentLife gets no reply, later ones are skipped because they share its path, but a
        // Score behind them is still sent. Each pass removes a debt or excludes it through one of
        // the two sets, so the loop comes to an end.
        const auto next = std::ranges::find_if(debts, [&](const Debt& debt) {
            return RowOf(debt) && !unheard.contains(RowOf(debt)->path) && !refused.contains(debt.Id);
        });
        if (next == debts.end()) break;
        // Refers to this pass's own copy, so it stays valid while the stored list changes during
        // the wait.
        const Debt& debt = *next;
        const Row& row = *RowOf(debt);
        Reply reply = Reply::None;
        // Checked before each message, because the account or the connection may change during a
        // wait. If it fails, the reply stays None and the debt is kept.
        if (CanPay()) {
            BackendCall call = CallOf(row, debt.Body);
            call.Id = debt.Id;
            const Task<Reply> asked = Converse(std::move(call));
            reply = co_await asked;
        }
        // Kinds with `canBeDoneAgain` are dropped at the first refusal. The others stay stored
        // until their refusals have lasted long enough for RecordRefusal().
        const bool isGivenUp = reply == Reply::Refused && (row.canBeDoneAgain || RecordRefusal(debt.Id, true));
        if (isGivenUp) LogWarning("{} is given up: the backend refuses it", debt.Call);
        if (reply == Reply::None)
            unheard.insert(row.path);
        else if (reply == Reply::Taken || isGivenUp)
            End(debt, reply == Reply::Taken);
        else
            refused.insert(debt.Id);
        // Comes after End(), so that a listener that hears of success finds the debt gone and its
        // coins added.
        TellOfTry(debt, reply == Reply::Taken);
    }
    for (const Debt& debt : Read()) TellOfTry(debt, false);  // also those that came behind one without an answer
    // Ended before the task completes, so that whoever waited for this round can start a new one
    // with Pay().
    running.reset();
    if (!unheard.empty() || !refused.empty()) QuvoBackendService::Instance().AskAgainLater();
    end.SetResult();
}

// Without saving, unless it earns something: after a kill it goes out once more, and is known there.
void Debts::End(const Debt& debt, bool taken) {
    std::vector<Debt> debts = Read();
    // The debt may have been replaced or forgotten during the wait. It then earns nothing, even if
    // the backend took it.
    const bool wasOwed = std::erase_if(debts, [&debt](const Debt& one) { return one.Id == debt.Id; }) > 0;
    if (!wasOwed || !taken || debt.Coins == 0) return Write(debts);
    // The removal and the coins belong in one save. If only the coins were saved, the debt would
    // be sent again after a restart and earn them twice.
    const SavedTogether once;
    Write(debts);
    Player().AddCoins(debt.Coins, true);
}

void Debts::TellOfTry(const Debt& debt, bool taken) {
    // Taken out before the call, so each listener hears only once, about the first try. After a
    // false, the debt may still be delivered in a later round.
    const auto listener = listeners.extract(debt.Id);
    if (listener && listener.mapped()) Guarded(debt.Call.c_str(), [&] { listener.mapped()(taken); });
}

}  // namespace brisklane

RECORD_JSON(std::vector<brisklane::Debt>)
