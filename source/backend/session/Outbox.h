#pragma once

#include <boost/describe/class.hpp>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/core/Singleton.h"
#include "engine/core/Task.h"

namespace brisklane {

using namespace engine;

// What the backend must hear, whatever becomes of the line. How each goes out stands in a table in the source.
enum class OutboxKind {
    PlayerName,
    SocialProfile,
    SocialLink,
    SocialUnlink,
    Score,
    SeasonPass,
    TournamentStars,
    LeagueStars,
    SentLife,  // its body is the id of the team mate who asks
};

struct OutboxMessage {
    std::string Call;  // its name in the table: another version of the game may know others
    std::string Id;    // the same across all tries, so that the backend takes it once
    std::string Body;  // JSON
    int Coins = 0;     // the player's as soon as the backend has taken it
};
BOOST_DESCRIBE_STRUCT(OutboxMessage, (), (Call, Id, Body, Coins))

// Messages that the backend has yet to answer. They stand in the profile, saved with the change that caused them:
//
//     const SaveTransaction change;
//     playerName = name;
//     Outbox::Instance().Enqueue(OutboxKind::PlayerName, ToJson(PlayerNameChangeRequestData{name, country}));
//
// and go out at once, one after the other, then again after a while, at each start and each return to the game, until
// the backend has taken or refused them. Main thread.
class Outbox : public Singleton<Outbox> {
public:
    using Answered = std::function<void(bool taken)>;

    // `answered` hears once what becomes of the first try; none counts as false. If it hears that `coins` were earned,
    // it also shows them.
    void Enqueue(OutboxKind kind, std::string body, Answered answered = {}, int coins = 0);
    // Tells it without remembering it: for an account whose profile is yet to come, and with it that account's own
    // debts.
    static void TellOnce(OutboxKind kind, std::string body);
    // The bodies of all debts of a kind.
    std::vector<std::string> Bodies(OutboxKind kind) const;
    // Nobody needs to hear of these any more.
    void Forget(OutboxKind kind);

    // The profile belongs to another account from now on. Messages about the present, such as the player's name, go
    // along. The others, such as stars for a contest, wait for the return of the account that was refused, if any;
    // those that have waited for the new one are due again.
    void ChangeAccount(const std::string& refused, const std::string& now);

    // Sends what is due. Done when all of it was answered, or nobody answers.
    Task<> SendAll();

private:
    friend Singleton;
    void Initialize() override;
    Task<> SendInOrder();
    // Read anew each time: the profile may be another one than a moment ago.
    std::vector<OutboxMessage> Read() const;
    void Write(const std::vector<OutboxMessage>& messages);
    void End(const OutboxMessage& message, bool taken);
    void ReportTry(const OutboxMessage& message, bool taken);

    std::string withoutProfile;  // for scenes that have none
    bool isSending = false;
    Task<> sending = FinishedTask();
    std::map<std::string, Answered> listeners;  // by id
};

}  // namespace brisklane
