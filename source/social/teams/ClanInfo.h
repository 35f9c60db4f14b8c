#pragma once

#include <boost/describe/enum.hpp>
#include <cstdint>
#include <string>
#include <vector>

#include "backend/wire/TeamRecords.h"
#include "engine/core/Clock.h"

namespace brisklane {

BOOST_DEFINE_ENUM_CLASS(eClanType, None, Open, Closed)

struct ClanMemberInfo {
    ClanMemberInfo() = default;
    ClanMemberInfo(int rank, const TeamMemberData& member);
    ClanMemberInfo(std::string id, std::string name);

    int Rank = 0;  // in the team, from 1
    std::string ID;
    std::string Name;
    int Level = 0;  // 0 if the member's level and stars don't match
    std::int64_t TotalStars = 0;
    bool IsOwner = false;
    bool IsOnline = false;
    int WeeklyHelp = 0;               // lives given to others
    double LastActivityDuration = 0;  // seconds since the member was last online, as of loading
    std::string BattlePassId;         // the season whose premium pass the member has
};

struct ClanInfo {
    ClanInfo() = default;
    // Enough to open a team from a leaderboard.
    ClanInfo(std::string id, std::string name);
    explicit ClanInfo(const TeamResponseData& team);

    std::string ClanId;
    std::string ClanName;
    std::string ClanBadge;  // an image's name, chosen by other players
    std::string ClanDesc;
    eClanType ClanType = eClanType::None;
    int RequiredLevel = 0;
    int MemberCount = 0;
    int Score = 0;
    std::string OwnerId;
    std::vector<ClanMemberInfo> Members;  // by rank
    int WeeklyHelp = 0;

    // --- the player's own team only
    engine::UtcTime NextAskLivesTime;
    int HelpCount = 0;  // lives the player has given since the last reset
    engine::UtcTime HelpCountResetTime;
};

enum class eClanMessageType {
    TextMsg,
    AskLives,
    SendLife,
    JoinRequest,  // only the owner receives these
    JoinedClan,
    LeftClan,
    Announcement,
    BattlePass,        // a member has activated the premium season pass
    BattlePassReward,  // a gift for that, which the player may claim
};

// An entry of a team's feed.
struct ChatMessageInfo {
    explicit ChatMessageInfo(const JoinRequestData& request);
    explicit ChatMessageInfo(const LivesRequestData& request);
    ChatMessageInfo(const BattlePassRewardData& reward, eClanMessageType type, std::string seasonId);

    std::string MessageID;
    std::string SenderId;
    std::string SenderName;
    std::string Message;
    engine::UtcTime SendTime;
    eClanMessageType MessageType = eClanMessageType::TextMsg;
    int LivesReceivedCount = 0;
    bool LifeSent = false;     // the player has sent one
    std::string BattlePassId;  // the sender's season pass, or the season of the gift

    static constexpr int livesInRequest = 5;
    bool IsHelpWanted() const { return !LifeSent && LivesReceivedCount < livesInRequest; }
};

}  // namespace brisklane
