/*
 * Converts the backend's records of teams, members and chat requests into the game's own
 * structures. Missing optional values become plain defaults, such as an empty text for the season
 * pass, so that later code needn't test for them. Times pass through ToDevice before they are
 * stored or compared.
 */
#include "social/teams/ClanInfo.h"

#include <charconv>

#include "game/timers/ServerTime.h"

namespace brisklane {
namespace {

// Returns 0 if the text isn't a number. Other players' games write it.
int ReadLevel(const std::string& text) {
    int level = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), level);
    // The whole text must be a number: "12" gives 12, but "12a" gives 0, because parsing stops
    // before its end. An empty text or a number too large for an int also gives 0. A minus sign is
    // accepted.
    return error == std::errc() && end == text.data() + text.size() ? level : 0;
}

}  // namespace

// A member without a role isn't an owner. LastActivityDuration is in seconds, 300 for a member
// last seen five minutes ago, and is computed once, so it doesn't grow while the object exists.
ClanMemberInfo::ClanMemberInfo(int rank, const TeamMemberData& member)
    : Rank(rank),
      ID(member.id),
      Name(member.name),
      Level(member.level),
      TotalStars(member.stars),
      IsOwner(member.role && member.role->id == "default-owner"),
      WeeklyHelp(member.helpCount),
      LastActivityDuration(
          std::chrono::duration<double>(engine::Clock::UtcNow() - ToDevice(member.lastOnline).at).count()),
      BattlePassId(member.seasonPass.value_or("")) {}

ClanMemberInfo::ClanMemberInfo(std::string id, std::string name) : ID(std::move(id)), Name(std::move(name)), Level(1) {}

ClanInfo::ClanInfo(std::string id, std::string name) : ClanId(std::move(id)), ClanName(std::move(name)) {}

ClanInfo::ClanInfo(const TeamResponseData& team)
    : ClanId(team.id),
      ClanName(team.name),
      ClanBadge(team.GetMetaDataValue("badge")),
      ClanDesc(team.GetMetaDataValue("desc")),
      ClanType(team.isPublic ? eClanType::Open : eClanType::Closed),
      RequiredLevel(ReadLevel(team.GetMetaDataValue("requiredLevel"))),
      MemberCount(team.memberCount),
      WeeklyHelp(team.helpCount) {}

// The request has a single id, which serves as the id of both the message and its sender. The
// constructors below do the same.
ChatMessageInfo::ChatMessageInfo(const JoinRequestData& request)
    : MessageID(request.id),
      SenderId(request.id),
      SenderName(request.name),
      SendTime(ToDevice(request.requestedAt).at),
      MessageType(eClanMessageType::JoinRequest),
      BattlePassId(request.seasonPass.value_or("")) {}

ChatMessageInfo::ChatMessageInfo(const LivesRequestData& request)
    : MessageID(request.id),
      SenderId(request.id),
      SenderName(request.name),
      SendTime(ToDevice(request.requested).at),
      MessageType(eClanMessageType::AskLives),
      LivesReceivedCount(request.helpCount),
      LifeSent(request.helped),
      BattlePassId(request.seasonPass.value_or("")) {}

// The caller supplies the type and the season, because the reward record alone doesn't determine
// them here.
ChatMessageInfo::ChatMessageInfo(const BattlePassRewardData& reward, eClanMessageType type, std::string seasonId)
    : MessageID(reward.id),
      SenderId(reward.id),
      SenderName(reward.name),
      SendTime(ToDevice(reward.createdAt).at),
      MessageType(type),
      BattlePassId(std::move(seasonId)) {}

}  // namespace brisklane
