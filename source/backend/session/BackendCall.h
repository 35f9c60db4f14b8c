// How clients send requests to the backend:
//
//     Task<std::optional<UserTeamResponseData>> QuvoTeamManager::GetMyTeam() {
//         return Fetch<UserTeamResponseData>({"GetMyTeam", "GET", "/v1.0/teams/user"});
//     }
//     Task<bool> QuvoTeamManager::KickTeamMember(const std::string& memberId, const std::string& teamId) {
//         return Send({"KickTeamMember", "DELETE", Path("/v1.0/teams/{}/members/{}", teamId, memberId)});
//     }
//
// After any failure, they return `nullopt` or false. The error is logged in one line that starts with the name of the
// call.
#pragma once

#include <functional>
#include <optional>
#include <stop_token>
#include <string>

#include "engine/core/Json.h"
#include "engine/core/Task.h"
#include "engine/data/HttpClient.h"

namespace brisklane {

using namespace engine;

struct BackendCall {
    std::string Name;
    std::string Method;
    std::string Path;                      // appended to the server's address without escaping
    std::optional<std::string> Body = {};  // JSON
    HttpHeaders Headers = {};
    std::string Token = {};  // replaces the player's own token
    // Use the same id for all attempts to make a change, so that the backend makes it only once. Calls with an id are
    // sent with `RequestAndVerify`.
    std::string Id = {};
    // See `BackendProof::Text`. Set it if a wrong reply would do damage and the call has no `Id`. Such calls are also
    // sent with `RequestAndVerify`.
    std::string Proof = {};

    // Receives the first reply, whatever its status. Replaces the log line "NAME True".
    std::function<void(const HttpResponse&)> OnReply = {};
    // If the call is repeated, `OnReply` receives the second reply instead of the first.
    bool ReportsLastReply = false;
    // Also logs the body of the first reply if it was read successfully.
    bool LogsBody = false;
    // After status 401, renews the identity token and repeats the call once. Calls that fail at the same time share the
    // new token.
    bool RefreshesToken = true;
    // When stopped, the call isn't repeated any more, but a running request continues.
    std::stop_token StopRetry = {};
    std::stop_token Stop = {};
};

enum class Reply {
    Accepted,
    Refused,  // for good: don't repeat the call
    None,     // result unknown: offline, a timeout, a temporary error, or a reply that isn't the backend's
};
Reply ReplyOf(int status);

// Sends a call and passes the body of a successful reply to `read`. Returns `Reply::None` if `read` throws, or if the
// player has left the account in the meantime. Never throws.
Task<Reply> SendForReply(BackendCall call, std::function<void(const std::string& body)> read = {});
// Returns true if `what` has been refused for at least five minutes. A call with `isRefused` false resets this. Don't
// believe an earlier refusal, because the backend may lack data for a short time, for example during an update.
bool RecordRefusal(const std::string& what, bool isRefused);
Task<bool> Send(BackendCall call, std::function<void(const std::string& body)> read = {});
// Parses a reply and removes line breaks from all its texts, because the game shows texts of other players in single
// lines.
Value ParseReply(const std::string& body);
// Sends a call and reads the reply into a `Record`. Also returns `nullopt` if the body is null.
template <class Record>
Task<std::optional<Record>> Fetch(BackendCall call) {
    std::optional<Record> record;
    AWAIT(Send(std::move(call), [&record](const std::string& body) {
        const Value value = ParseReply(body);
        if (value.IsNone()) return;
        Record whole{};
        ReadInto(whole, value);
        record = std::move(whole);
    }));
    co_return record;
}

}  // namespace brisklane
