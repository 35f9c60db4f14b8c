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
    int Level = 0;  // 0 for one whose stars don't fit the level
    std::int64_t TotalStars = 0;
    bool IsOwner = false;
    bool IsOnline = false;
    int WeeklyHelp = 0;               // lives given
    double LastActivityDuration = 0;  // seconds since the member was online, when the record was made
    std::string BattlePassId;         // of the season pass that the member holds
};

struct ClanInfo {
    ClanInfo() = default;
    // Enough to open a team that a board names.
    ClanInfo(std::string id, std::string name);
    explicit ClanInfo(const TeamResponseData& team);

    std::string ClanId;
    std::string ClanName;
    std::string ClanBadge;  // names a picture; written by other players
    std::string ClanDesc;
    eClanType ClanType = eClanType::None;
    int RequiredLevel = 0;
    int MemberCount = 0;
    int Score = 0;
    std::string OwnerId;
    std::vector<ClanMemberInfo> Members;  // by rank
    int WeeklyHelp = 0;

    // --- the player's own team only
    engine::Moment NextAskLivesTime;
    int HelpCount = 0;  // lives the player has given since the last reset
    engine::Moment HelpCountResetTime;
};

enum class eClanMessageType {
    TextMsg,
    AskLives,
    SendLife,
    JoinRequest,  // for the owner
    JoinedClan,
    LeftClan,
    Announcement,
    BattlePass,        // a member has activated the premium season pass
    BattlePassReward,  // and the player may claim a gift of it
};

// One entry of a team's feed.
struct ChatMessageInfo {
    explicit ChatMessageInfo(const JoinRequestData& request);
    explicit ChatMessageInfo(const LivesRequestData& request);
    ChatMessageInfo(const BattlePassRewardData& reward, eClanMessageType type, std::string seasonId);

    std::string MessageID;
    std::string SenderId;
    std::string SenderName;
    std::string Message;
    engine::Moment SendTime;
    eClanMessageType MessageType = eClanMessageType::TextMsg;
    int LivesReceivedCount = 0;
    bool LifeSent = false;     // by the player
    std::string BattlePassId;  // the sender's, or the season of the gift

    static constexpr int livesInRequest = 5;
    bool IsHelpWanted() const { return !LifeSent && LivesReceivedCount < livesInRequest; }
};

}  // namespace brisklane
