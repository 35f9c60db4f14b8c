// How every client speaks with the game's backend:
//
//     void QuvoTeamManager::GetTeam(const std::string& teamId, std::function<void(std::optional<TeamResponseData>)>
//                                   callback) {
//         Ask<TeamResponseData>({"GetTeam", "GET", "/v1.0/teams/" + teamId}, std::move(callback));
//     }
//     void QuvoTeamManager::EditTeam(const std::string& teamId, const EditTeamRequestData& requestData,
//                                    std::function<void(bool)> callback) {
//         Tell({"EditTeam", "PUT", "/v1.0/teams/" + teamId, ToJson(requestData)}, std::move(callback));
//     }
//
// The callback hears exactly once, on the main thread: the answer, or none (false) whatever went wrong. That stands in
// the log, in one line that begins with the call's name.
#pragma once

#include <functional>
#include <memory>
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
    std::string Path;                      // stands behind the server's address as it is
    std::optional<std::string> Body = {};  // JSON
    HttpHeaders Headers = {};
    std::string Token = {};  // in place of the player's own
    // The same across all tries of one change: the backend makes it once. Such a call is asked for sure.
    std::string Id = {};
    // For other calls of which a wrong answer would cost something: what only the backend's success holds. They are
    // asked for sure as well.
    std::string Proof = {};

    // Hears of the first answer, of any status, in place of the log line "NAME True".
    std::function<void(const HttpResponse&)> Answered = {};
    // `Answered` hears of the answer that counts instead: after a repeated call, of the second one.
    bool HearsLast = false;
    // The body of a first answer that was understood goes into the log, too.
    bool LogsRecord = false;
    // Of the first answer only status 200 counts as a success.
    bool OnlyOK = false;
    // After a 401 the identity token is renewed, once for all who wait, and the call goes out a second and last time.
    bool RefreshesToken = true;
    // When it ends, the call is not repeated any more; a request that is under way goes on.
    std::stop_token Repeats = {};
    std::stop_token Stop = {};
};

enum class Reply {
    Taken,
    Refused,  // for good: to ask the same again would change nothing
    None,     // no line, no time, somebody else, or a backend that can't answer at the moment: nothing is known
};
Reply ReplyOf(int status);

// What `read` throws at the body of the successful answer makes it none. So is an answer for an account that the player
// has left meanwhile. Never fails.
Task<Reply> Converse(BackendCall call, std::function<void(const std::string& body)> read = {});
// Whether this has been refused for minutes. Also the backend itself may lack something while it is renewed.
bool RecordRefusal(const std::string& what, bool isRefused);
Task<bool> Send(BackendCall call, std::function<void(const std::string& body)> read = {});
Task<> Tell(BackendCall call, std::function<void(bool)> callback = {},
            std::function<void(const std::string& body)> read = {});
// The names and mottos that others have written stand in rows of one line: no text of the answer has more.
Value ReadAnswer(const std::string& body);
// A body that is null is an answer without a record.
template <class Record>
Task<> Ask(BackendCall call, std::function<void(std::optional<Record>)> callback) {
    const auto record = std::make_shared<std::optional<Record>>();
    return Tell(
        std::move(call),
        [record, callback = std::move(callback)](bool succeeded) {
            if (callback) callback(succeeded ? std::move(*record) : std::nullopt);
        },
        [record](const std::string& body) {
            const Value value = ReadAnswer(body);
            if (value.IsNone()) return;
            Record whole{};
            ReadInto(whole, value);
            *record = std::move(whole);
        });
}

}  // namespace brisklane
