#pragma once

#include <boost/describe/class.hpp>
#include <map>
#include <string>
#include <vector>

#include "engine/core/Singleton.h"
#include "engine/core/Task.h"

namespace brisklane {

using namespace engine;

// Messages that must reach the backend, even if the connection is bad. The table in Outbox.cpp defines how to send
// them.
enum class OutboxKind {
    PlayerName,
    SocialProfile,
    SocialLink,
    SocialUnlink,
    Score,
    SeasonPass,
    TournamentStars,
    LeagueStars,
    TeamChestStars,
    SentLife,  // the body is the id of the teammate who asked
};

struct OutboxMessage {
    std::string Call;  // the name in the table; other versions of the game may have other names
    std::string Id;    // the same for all attempts, so that the backend accepts it once
    std::string Body;  // JSON; for `SentLife`, an id
    int Coins = 0;     // given to the player when the backend accepts the message
};
BOOST_DESCRIBE_STRUCT(OutboxMessage, (), (Call, Id, Body, Coins))

// Messages that the backend hasn't confirmed yet. They are stored in the profile, and saved together with the change
// that caused them:
//
//     const SaveTransaction change;
//     playerName = name;
//     Outbox::Instance().Enqueue(OutboxKind::PlayerName, ToJson(PlayerNameChangeRequestData{name, country}));
//
// The outbox sends messages at once, one after the other. It retries after a while, at each start, and whenever the
// player returns to the game, until the backend accepts or refuses them. Main thread only.
class Outbox : public Singleton<Outbox> {
public:
    // Returns the result of the first attempt: false if there was no reply. If the message earns `coins`, the caller
    // must show them then.
    Task<bool> Enqueue(OutboxKind kind, std::string body, int coins = 0);
    std::vector<std::string> Bodies(OutboxKind kind) const;
    // Drops all messages of this kind, as if there had been no reply.
    void Forget(OutboxKind kind);

    // Call it when the profile moves to another account, with the old account as `refused` if the backend refused it.
    // In that case, only messages about the player's current state, such as the name, move along. Others, such as stars
    // for a contest, wait until the refused account returns. If `refused` is empty, all messages move along. Messages
    // that have waited for the new account return to the outbox.
    void ChangeAccount(const std::string& refused, const std::string& now);

    // Sends all waiting messages. Finishes when the backend has replied to all of them, or doesn't reply.
    Task<> SendAll();

private:
    friend Singleton;
    void Initialize() override;
    Task<> SendInOrder();
    // Always reads from the profile, because it may have been replaced.
    std::vector<OutboxMessage> Read() const;
    void Write(const std::vector<OutboxMessage>& messages);
    void FinishMessage(const OutboxMessage& message, bool accepted);
    void ReportAttempt(const OutboxMessage& message, bool accepted);

    std::string withoutProfile;  // used in scenes without a profile
    bool isSending = false;
    Task<> sending = FinishedTask();
    std::map<std::string, TaskSource<bool>> firstAttempts;  // by message id
};

}  // namespace brisklane
