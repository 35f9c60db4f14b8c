/*
 * Answers the requests about teams, from search and joining to the move to another account. Each
 * route first runs CatchUp, which does what time has made due, such as accepting players whom an
 * absent owner hasn't answered, and then the operation itself. Members come and go through Enter
 * and Leave, except that MoveProgress hands a membership from one account to another. FindOwner
 * works out the owner from the current members each time. Other features take part through lists
 * of callbacks, which run before a team is read, while the reply about the own team is built and
 * when an account is replaced.
 */
#include "server/social/Teams.h"

#include <algorithm>
#include <fmt/core.h>

#include "engine/core/Json.h"
#include "engine/core/LetterCase.h"
#include "server/framework/Time.h"

namespace server {
namespace {

// At this size, CheckCanJoin refuses players, and MakeRoom looks for a member who can go.
constexpr int mostMembers = 50;
constexpr int listedTeams = 50;
constexpr int listedJoinableTeams = 10;  // at the top of the list, so that strangers can't fill it with closed teams
constexpr int mostApplications = 100;    // to a team, and of a player. Later ones replace the oldest
constexpr std::size_t mostMetadata = 5, longestKey = 50, longestValue = 300;
// The owner has this long to answer a request before AcceptApplications may act for an absent one.
constexpr std::int64_t acceptanceDelay = 10 * minute;
// The last of them is due 15 * 15 * 20 minutes = 75 hours after the team was created.
constexpr int mostNewcomers = 15;
// The first newcomer comes after this time, the second after 4 times as long, and the third after 9 times as long.
constexpr std::int64_t firstNewcomerAfter = 20 * minute;
constexpr std::int64_t longestHoliday = 5 * week;  // then members may lose the lead, and their place in a full team

constexpr Reason noName{400, "no name"};
constexpr Reason hasTeam{409, "already in a team"};
constexpr Reason alreadyApplied{409, "already asked"};
constexpr Reason noApplication{404, "this player hasn't asked to join"};
constexpr Reason otherPlayer{403, "the path names another player"};
constexpr Reason noMember{404, "not in this team"};
constexpr Reason ownerStays{400, "the owner can't be removed"};
constexpr Reason noPreviousAccount{403, "no valid token of the previous account"};
constexpr Reason notOwner{403, "not the owner"};
constexpr Reason isMember{409, "already in this team"};
constexpr Reason otherTeam{403, "in another team, and this one is closed"};
constexpr Reason full{403, "the team is full"};
constexpr Reason lowLevel{403, "the level is too low"};
constexpr Reason closed{403, "the team is closed"};

// True for a guest whose player has continued in another account, unless another device has used the guest since.
constexpr const char* isFormerGuest =
    "EXISTS(SELECT 1 FROM former_guests WHERE guest = players.id AND former_guests.seen = players.seen)";

// What the owner can choose. `metadata` is JSON text for the game, and `requiredLevel` repeats one
// of its entries as a number that queries can compare.
struct TeamSettings {
    bool open;
    std::string metadata;
    std::int64_t requiredLevel = 0;
};

// Throws JsonError if the list is too long or an entry isn't an object. A body without metadata
// gives an empty list and level 0.
TeamSettings ReadSettings(const Fields& body) {
    TeamSettings settings{body.Flag("public"), {}};
    Value::List kept;
    const Value::List metadata = body.Has("metadata") ? body.List("metadata") : Value::List();
    if (metadata.size() > mostMetadata) throw JsonError("metadata has too many entries");
    for (const Value& entry : metadata) {
        const auto* map = entry.As<Value::Map>();
        if (!map) throw JsonError("metadata must be a list of objects");
        const Fields pair(*map);
        const std::string key = pair.Text("key", longestKey), value = pair.TextOr("value", "", longestValue);
        // The entry stays in the list as well, because the game gets its metadata back. If the key
        // occurs twice, the last one decides.
        if (key == "requiredLevel") settings.requiredLevel = ParseClamped(highestLevel, value);
        // Builds a new pair, so that other fields of the entry aren't stored.
        kept.push_back(Value::Map{{"key", key}, {"value", value}});
    }
    settings.metadata = WriteJson(kept);
    return settings;
}

}  // namespace

Teams::Teams(Database& database, Router& router, Accounts& accounts, SimulatedPlayers& simulation)
    : database(database), accounts(accounts), simulation(simulation) {
    // Leave needs the membership to find the team, so it must run before the player is deleted. It
    // also deletes a team that becomes empty.
    accounts.beforeDelete.push_back([this](const std::string& player) { Leave(player); });
    // Earlier builds stored any number of requests.
    database.Run(
        "DELETE FROM applications WHERE rowid IN (SELECT rowid FROM (SELECT rowid, row_number() OVER "
        "(PARTITION BY team ORDER BY requested DESC) AS place FROM applications) WHERE place > ?)",
        {mostApplications});
    database.Run("DROP VIEW IF EXISTS owners");  // only earlier builds have used these
    database.Run("DROP TABLE IF EXISTS acquaintances");

    // Makes each operation see the state after CatchUp, so even a GET can change teams and
    // members. `operation` is `auto` because some of the methods are const and others aren't,
    // which gives their pointers different types.
    const auto add = [this, &router](const char* route, auto operation, About about) {
        router.Add(route, std::move(about), [this, operation](const Request& request) {
            CatchUp(request);
            return (this->*operation)(request);
        });
    };
    add("GET /v1.0/teams", &Teams::Search,
        {"Returns teams with room for more members. With `?name=TEXT`, returns only teams whose names contain the "
         "text."});
    add("POST /v1.0/teams", &Teams::Create,
        {"Creates a team whose `default-owner` is the player. `metadata` must be returned as it was sent. Only its "
         "`requiredLevel` matters to the server. A team that isn't `public` is closed: its owner decides who can "
         "join.\n\nThe game takes the price before it sends this request. Without a reply, it reads `GET "
         "/v1.0/teams/user` and `GET /v1.0/teams/TEAM/members/page` until it knows whether the player owns a team. If "
         "not, the player gets the price back.",
         {noName, hasTeam}});
    add("GET /v1.0/teams/user", &Teams::Own,
        {"Returns the player's own team, with `null` (not 404) as the `team` of a player without one. `gifting` is "
         "about lives:\n\n- `requesters` are members who ask for lives. Each has received `helpCount` lives, and "
         "`helped` is true if one of them came from the player.\n- `gifters` have sent a life that the player hasn't "
         "claimed yet. Return them to players without a team, too.\n- The player can ask for lives again at "
         "`nextRequest`, or now if that time is past. Each "
         "request brings up to `maxRequestHelpCount` lives.\n- The player has sent `helpCount` lives during the hour "
         "that ends at `helpResets`.\n\n`chests` are [team chests](server.md#the-team-chest)."});
    add("POST /v1.0/teams/TEAM/join", &Teams::Join,
        {"Joins an open team and leaves the previous one.", {noTeam, isMember, otherTeam, full, lowLevel, closed}});
    add("POST /v1.0/teams/TEAM/requests", &Teams::Apply,
        {"Asks to join a team. An open team accepts the player at once, and the player leaves the previous team. In a "
         "closed team, the owner decides. A player who isn't accepted stays in the previous team. If your server wants "
         "players to leave their previous team first, reply with 409: the game then leaves it and asks again.",
         {noTeam, isMember, otherTeam, full, lowLevel, alreadyApplied}});
    add("GET /v1.0/teams/TEAM/requests", &Teams::Applications,
        {"Returns the players who have asked to join. Only the owner may read them.", {notOwner}});
    add("PUT /v1.0/teams/TEAM/requests", &Teams::Respond,
        {"The owner accepts or refuses a player who has asked to join.",
         {notOwner, noApplication, noTeam, isMember, otherTeam, full, lowLevel}});
    add("PUT /v1.0/teams/TEAM", &Teams::Edit, {"Changes everything except the name.", {notOwner}});
    add("DELETE /v1.0/teams/users/PLAYER/teams/TEAM", &Teams::LeaveByChoice,
        {"Leaves a team. If the player was the owner, another member becomes the owner. A team without members is "
         "deleted.",
         {otherPlayer, noMember}});
    add("DELETE /v1.0/teams/TEAM/members/PLAYER", &Teams::Kick,
        {"Removes a member. Only the owner may do this.", {notOwner, ownerStays, noMember}});
    add("POST /v1.0/teams/users/PLAYER/replace", &Teams::ReplaceAccount,
        {"The player has signed in to an older account, but continues with the progress of the account before. "
         "`idToken` belongs to that previous account. Give its place in the team and in contests, its requests to join "
         "a team, its season pass and its unclaimed gifts to the player. Remove its score, because the player has the "
         "same one now. A repeated attempt has a new id, so reply with 200 if this has already been done.\n\nIf the "
         "player was a guest and continues with the progress of the older account, the body has a `guestToken` "
         "instead. Then the guest keeps its place in the team. But if it was the owner, another player is the owner "
         "until the guest sends other requests again.\n\nIn both cases, remember a guest: if the player is deleted, "
         "delete the guest, too, unless it has sent other requests since.",
         {otherPlayer, noPreviousAccount}});
    add("GET /v1.0/teams/TEAM", &Teams::Show,
        {"Returns a team. If it was deleted, you may also return a team without members.", {noTeam}});
    add("GET /v1.0/teams/TEAM/members/page", &Teams::Page,
        {"Returns the members of a team. `helpCount` is the number of lives that a member has sent in the last seven "
         "days. The `default-owner` may change at any time: ours is the longest-standing member who has played in the "
         "last five weeks."});
}

// An empty text means that the player has no team.
std::string Teams::TeamOf(const std::string& player) const {
    const auto row = database.Row("SELECT team FROM members WHERE player = ?", {player});
    return row ? row->Text("team") : "";
}

// A player without a score counts as level 1, as in Members.
std::int64_t Teams::LevelOf(const std::string& player) const {
    const auto score = database.Row("SELECT level FROM scores WHERE player = ?", {player});
    return score ? score->Integer("level") : 1;
}

// Collects ids group by group up to `listedTeams` and then describes each team. The cursor is null
// because there are no further pages.
Response Teams::Search(const Request& request) const {
    const auto name = request.query.find("name");
    const std::string wanted = name == request.query.end() ? "" : ToLowerCase(name->second);
    const std::int64_t level = LevelOf(request.player);
    // Teams that the player can't join yet come last. Several queries are fast, because an index has the order of each.
    const std::pair<std::string, int> groups[] = {
        {fmt::format("requiredLevel <= ? AND {}", SimulatedPlayers::joinable), listedJoinableTeams},
        {"requiredLevel <= ?", listedTeams},
        {"requiredLevel > ?", listedTeams}};
    // These ids keep a team from being listed twice, and their number lowers the limit of the next
    // group. If the first group brings 10 teams and the second 40, the third has a limit of 0.
    // Each condition must take exactly one parameter, the level, because the others are bound by
    // position.
    Value::List found;
    for (const auto& [condition, most] : groups)
        for (const Fields& team :
             database.Rows(fmt::format("SELECT id FROM teams WHERE size < ? AND {} AND instr(lower_case(name), ?) AND "
                                       "id NOT IN (SELECT value FROM json_each(?)) ORDER BY size DESC, number LIMIT ?",
                                       condition),
                           {mostMembers, level, wanted, WriteJson(found),
                            std::min<std::int64_t>(most, listedTeams - std::ssize(found))}))
            found.push_back(team.Text("id"));
    Value::List teams;
    for (const Value& team : found) teams.push_back(Describe(*team.As<std::string>()));
    return Value::Map{{"teams", teams}, {"cursor", nullptr}};
}

Response Teams::Create(const Request& request) {
    const Fields& body = request.Json();
    const std::string name = body.Text("name", longestName);
    if (name.empty()) throw RequestError(noName);
    // CatchUp has run by now and may have accepted an older request to join, so a player who had
    // no team a moment ago can fail here.
    if (!TeamOf(request.player).empty()) throw RequestError(hasTeam);
    const TeamSettings settings = ReadSettings(body);
    const std::string team =
        simulation.CreateTeam(name, settings.open, settings.metadata, settings.requiredLevel, false);
    // The team has no members until this line. Describe comes after it, so the reply counts the
    // founder.
    Enter(request.player, team, Now());
    return Describe(team);
}

// Replaces all settings at once: if the body has no metadata, the stored list becomes empty and
// the required level 0.
Response Teams::Edit(const Request& request) {
    RequireOwner(request.player, request.parts[0]);
    const TeamSettings settings = ReadSettings(request.Json());
    database.Run("UPDATE teams SET open = ?, metadata = ?, requiredLevel = ? WHERE id = ?",
                 {settings.open, settings.metadata, settings.requiredLevel, request.parts[0]});
    return {};
}

Response Teams::Join(const Request& request) {
    const std::string& team = request.parts[0];
    // CheckCanJoin leaves it to the caller what a closed team means for a player without a team:
    // this method refuses, while Apply stores a request. A player from another team has already
    // got `otherTeam`.
    if (!CheckCanJoin(request.player, team).Flag("open")) throw RequestError(closed);
    Enter(request.player, team, Now());
    return Describe(team);
}

// Whether the player has joined or only asked isn't part of the reply, which is empty in both
// cases.
Response Teams::Apply(const Request& request) {
    const std::string& team = request.parts[0];
    if (CheckCanJoin(request.player, team).Flag("open"))
        Enter(request.player, team, Now());
    else if (!AddApplication(request.player, team, Now()))
        throw RequestError(alreadyApplied);
    return {};
}

Response Teams::Applications(const Request& request) const {
    RequireOwner(request.player, request.parts[0]);
    Value::List list;
    for (const Fields& row : database.Rows("SELECT id, name, seasonPass, " + IsoColumn("requested") +
                                               " AS requestedAt FROM applications JOIN players ON player = id "
                                               "WHERE team = ? ORDER BY requested LIMIT ?",
                                           {request.parts[0], mostApplications}))
        list.push_back(row.All());
    return list;
}

Response Teams::Respond(const Request& request) {
    const std::string& team = request.parts[0];
    RequireOwner(request.player, team);
    const Fields& body = request.Json();
    const std::string applicant = body.Text("requesterId");
    // Without this check, an owner could bring in players who never asked.
    if (!database.Row("SELECT 1 AS one FROM applications WHERE team = ? AND player = ?", {team, applicant}))
        throw RequestError(noApplication);
    if (body.Flag("accept")) {
        // If this throws, the request isn't deleted below, so the owner can accept it later, for
        // example once there is room.
        CheckCanJoin(applicant, team);
        Enter(applicant, team, Now());
    }
    // Enter has already removed the requests of an accepted player, so this line matters when the
    // owner refuses.
    database.Run("DELETE FROM applications WHERE team = ? AND player = ?", {team, applicant});
    return {};
}

Response Teams::LeaveByChoice(const Request& request) {
    // This path names the player first and then the team, while the one of Kick has the team
    // first.
    if (request.parts[0] != request.player) throw RequestError(otherPlayer);
    if (TeamOf(request.player) != request.parts[1]) throw RequestError(noMember);
    Leave(request.player);
    return {};
}

Response Teams::Kick(const Request& request) {
    const std::string &team = request.parts[0], &member = request.parts[1];
    RequireOwner(request.player, team);
    // Whoever gets past RequireOwner is the owner, so comparing with the player is enough to
    // protect the owner.
    if (member == request.player) throw RequestError(ownerStays);
    if (TeamOf(member) != team) throw RequestError(noMember);
    Leave(member);
    return {};
}

Response Teams::ReplaceAccount(const Request& request) {
    if (request.parts[0] != request.player) throw RequestError(otherPlayer);
    // With a `guestToken`, the progress of the older account wins and the guest stays behind: the
    // change is recorded, but nothing moves.
    const bool isGuestLeft = request.Json().Has("guestToken");
    const std::string former = accounts.FindPlayer(request.Json().Text(isGuestLeft ? "guestToken" : "idToken"));
    if (former.empty()) throw RequestError(noPreviousAccount);
    // Going on would cost the player the score and the place in the team, because MoveProgress
    // would treat the same account as the one to give them up.
    if (former == request.player) return {};
    request.ContinueInBackground();  // takes long if strangers have stored much for the former account
    accounts.RecordChange(former, request.player);
    if (!isGuestLeft) MoveProgress(former, request.player);
    return {};
}

// Gives the player what belonged to `former`. If `former` had no team, the player's own membership
// stays as it is.
void Teams::MoveProgress(const std::string& former, const std::string& player) {
    database.Run("DELETE FROM scores WHERE player = ?", {former});
    // The callbacks run before the memberships change, so they still find both players in their
    // previous teams.
    for (const auto& callback : onAccountReplaced) callback(player, former);
    // With OR IGNORE, a request stays with `former` if the player has already asked the same team.
    if (TeamOf(player).empty())  // closed teams refuse members of other teams
        database.Run("UPDATE OR IGNORE applications SET player = ? WHERE player = ?", {player, former});
    const std::string team = TeamOf(former);
    if (team.empty()) return;
    if (IsOwner(player, team)) return Leave(former);  // otherwise, another member would become the owner
    // The player's own membership must go first, because a player has one team at most. The row of
    // `former` then changes hands together with its `joined`, so the player takes over the
    // seniority by which FindOwner sorts.
    Leave(player);
    database.Run("UPDATE members SET player = ? WHERE player = ?", {player, former});
}

Response Teams::Show(const Request& request) const {
    NotifyBeforeRead(request.parts[0]);
    return Describe(request.parts[0]);
}

// An unknown team gives an empty list here, while Show replies with `noTeam`.
Response Teams::Page(const Request& request) const {
    NotifyBeforeRead(request.parts[0]);
    return Value::Map{
        {"members", Members(request.parts[0])}, {"cursor", nullptr}, {"levels", simulation.Rules().levels}};
}

Response Teams::Own(const Request& request) const {
    const std::string team = TeamOf(request.player);
    if (!team.empty()) NotifyBeforeRead(team);
    Value::Map response{{"user", Value::Map{{"id", request.player}}},
                        {"team", team.empty() ? Value() : Value(Describe(team))}};
    // Also runs for players without a team, with an empty `team`. The callbacks add entries of
    // their own to `response`, such as `chests`.
    for (const auto& add : extendOwnTeam) add(request.player, team, response);
    return response;
}

// Must run before Describe or Members, so that the reply shows what the callbacks change in the
// database.
void Teams::NotifyBeforeRead(const std::string& team) const {
    for (const auto& callback : beforeRead) callback(team);
}

// Throws `noTeam` for an unknown id, so callers needn't check it first. `members` is null here,
// and only Page lists them.
Value::Map Teams::Describe(const std::string& id) const {
    const auto team = database.Row("SELECT name, open, metadata, size FROM teams WHERE id = ?", {id});
    if (!team) throw RequestError(noTeam);
    // Counts by present membership: lives from a player who has left no longer count, while those
    // of a new member do, even if they were sent before joining.
    const std::int64_t helps = database
                                   .Row(
                                       "SELECT COUNT(*) AS helps FROM members CROSS JOIN lives ON player = giver WHERE "
                                       "team = ? AND gifted > ?",
                                       {id, Now() - week})
                                   ->Integer("helps");
    return {{"id", id},
            {"name", team->Text("name")},
            {"memberCount", team->Integer("size")},
            {"public", team->Flag("open")},
            {"helpCount", helps},
            {"configuration", Value::Map{{"maxMembers", mostMembers}}},
            {"members", nullptr},
            {"metadata", ParseJson(team->Text("metadata"))}};
}

Value::List Teams::Members(const std::string& team) const {
    Value::List members;
    const auto owner = FindOwner(team);
    // A team with members has an owner, even if all of them are away. So without an owner, there
    // is nobody to list.
    if (!owner) return members;
    for (const Fields& row : database.Rows(
             "SELECT id, name, seasonPass, id = ?3 AS role, " + IsoColumn("joined") + " AS joinedAt, " +
                 IsoColumn("seen") +
                 " AS lastOnline, (SELECT COUNT(*) FROM lives WHERE giver = id AND gifted > ?1) AS helpCount, "
                 "IFNULL(level, 1) AS level, IFNULL(stars, 0) AS stars FROM members JOIN players ON id = player "
                 "LEFT JOIN scores USING(player) WHERE team = ?2 ORDER BY stars DESC, joined",
             {Now() - week, team, owner->Text("player")})) {
        Value::Map member = row.All();
        // The query returns 1 for the owner and 0 for others, and this replaces the number with
        // the object for the reply.
        member.Set("role", Value::Map{{"id", row.Flag("role") ? "default-owner" : "default-member"}});
        members.push_back(member);
    }
    return members;
}

// Sorts the members and takes the first. If `simulated` is 1, the comparison `(rival IS NULL) =
// simulated` is 0 for simulated members, so they come first. If it is 0, real members do. After
// that, those who are present come before those who are away, then the longest-standing one, and
// the rowid settles ties. If all are away, there is still an owner, but with `isAway` set. That
// column is also true for a simulated owner.
std::optional<Fields> Teams::FindOwner(const std::string& team) const {
    static const std::string isAway = fmt::format("(seen < ?2 OR {})", isFormerGuest);
    return database.Row("SELECT player, rival IS NOT NULL OR " + isAway +
                            " AS isAway FROM members CROSS JOIN players ON players.id = player CROSS JOIN teams "
                            "ON teams.id = team WHERE team = ?1 ORDER BY (rival IS NULL) = simulated, " +
                            isAway + ", joined, members.rowid LIMIT 1",
                        {team, Now() - longestHoliday});
}

bool Teams::IsOwner(const std::string& player, const std::string& team) const {
    const auto owner = FindOwner(team);
    return owner && owner->Text("player") == player;
}

// Also true for a team that a simulated member leads and for one without members.
// AcceptApplications may then act for the team, and CatchUp sends it no newcomers.
bool Teams::IsOwnerAway(const std::string& team) const {
    const auto owner = FindOwner(team);
    return !owner || owner->Flag("isAway");
}

void Teams::RequireOwner(const std::string& player, const std::string& team) const {
    if (!IsOwner(player, team)) throw RequestError(notOwner);
}

// Throws the first reason that applies, so the order decides what the player is told. A closed
// team isn't refused to a player without a team, because Apply and Respond need to go on. The
// returned row lets callers read `open`.
Fields Teams::CheckCanJoin(const std::string& player, const std::string& id) const {
    const auto team = database.Row("SELECT open, requiredLevel, size FROM teams WHERE id = ?", {id});
    if (!team) throw RequestError(noTeam);
    const std::string current = TeamOf(player);
    if (current == id) throw RequestError(isMember);
    if (!current.empty() && !team->Flag("open")) throw RequestError(otherTeam);
    // For a team in the path, MakeRoom has run before. It would have freed a place if one of the
    // 50 members were simulated or away for too long.
    if (team->Integer("size") >= mostMembers) throw RequestError(full);
    if (LevelOf(player) < team->Integer("requiredLevel")) throw RequestError(lowLevel);
    return *team;
}

// Doesn't check whether the player may join. `when` becomes `joined`, which decides seniority, and
// it may lie in the past for newcomers and for requests that were due earlier.
void Teams::Enter(const std::string& player, const std::string& team, std::int64_t when) {
    Leave(player);  // in the same transaction, so that the player is never without a team
    // Because it selects from `teams`, this inserts nothing if the team doesn't exist. `size = 0`
    // is true for the first member, who is marked as the owner.
    database.Run("INSERT INTO members SELECT ?, id, size = 0, ? FROM teams WHERE id = ?", {player, when, team});
    // Drops the requests to other teams, too. Otherwise, a later acceptance could move the player
    // again.
    database.Run("DELETE FROM applications WHERE player = ?", {player});
    // If the player took the last place, a simulated or long-absent member goes now, so that the
    // next player finds room.
    MakeRoom(team);
}

bool Teams::AddApplication(const std::string& player, const std::string& team, std::int64_t when) {
    // A repeated request changes nothing and keeps its first time, from which AcceptApplications
    // counts the delay.
    if (!database.Run("INSERT OR IGNORE INTO applications VALUES(?, ?, ?)", {team, player, when})) return false;
    // One limit is for the list that the owner reads and the other for the player. A new request
    // can push out old ones in both.
    database.DeleteSome("applications", "team = ? ORDER BY requested DESC, rowid DESC", {team}, mostApplications);
    database.DeleteSome("applications", "player = ? ORDER BY requested DESC, rowid DESC", {player}, mostApplications);
    return true;
}

void Teams::Leave(const std::string& player) {
    // Must be read before the membership is deleted, because the lines below need the team.
    const std::string team = TeamOf(player);
    database.Run("DELETE FROM members WHERE player = ?", {player});
    // `size` must already reflect the deletion above. When the last member has left, the team
    // goes, and FindOwner then finds nobody.
    database.Run("DELETE FROM teams WHERE id = ? AND size = 0", {team});
    // Only earlier builds read this column.
    if (const auto owner = FindOwner(team))
        database.Run("UPDATE members SET owner = player = ? WHERE team = ?", {owner->Text("player"), team});
}

// Picks one member of a full team at most: a simulated one if possible, otherwise a real one who
// has been away for longer than `longestHoliday`. Among equals, the last to join goes first.
// MAX(seen, joined) keeps a real member who was accepted lately but hasn't played since.
void Teams::MakeRoom(const std::string& team) {
    const auto leaving = database.Row(
        "SELECT player FROM teams CROSS JOIN members ON team = teams.id CROSS JOIN players ON players.id = player "
        "WHERE teams.id = ? AND size >= ? AND (rival IS NOT NULL OR MAX(seen, joined) < ?) "
        "ORDER BY rival IS NULL, joined DESC, members.rowid DESC LIMIT 1",
        {team, mostMembers, Now() - longestHoliday});
    // The team has room, or its 50 members are all real and none has been away for that long.
    if (!leaving) return;
    // Comes before the count below, which must not include the member who goes. If 3 simulated
    // members remain, `newcomers` becomes 3, and SendNewcomers would go on with the fourth, due 16
    // * 20 minutes after the team was created.
    Leave(leaving->Text("player"));
    // From now on, real members lead the team. If many of them leave, simulated ones come again.
    database.Run(
        "UPDATE teams SET simulated = 0, newcomers = (SELECT COUNT(rival) FROM members JOIN players "
        "ON players.id = player WHERE team = teams.id) WHERE id = ?",
        {team});
}

// Works from stored times, so it doesn't matter how long ago the last request came.
void Teams::CatchUp(const Request& request) {
    simulation.CatchUp();
    AcceptApplications(request.player);
    // The first part of the path is a team or, in "/v1.0/teams/users/PLAYER/…", the player.
    const bool isAboutOwnTeam = request.parts.empty() || request.parts[0] == request.player;
    // TeamOf must come after AcceptApplications, which may just have given the player a team.
    const std::string team = isAboutOwnTeam ? TeamOf(request.player) : request.parts[0];
    MakeRoom(team);
    // Newcomers stop once the team has 35 members. A team of 34 that still gets all 15 ends at 49,
    // below the size at which MakeRoom would remove one of them again.
    if (const auto growing = database.Row("SELECT id, open, requiredLevel, created, newcomers FROM teams WHERE id = ? "
                                          "AND NOT simulated AND newcomers < ? AND size < ?",
                                          {team, mostNewcomers, mostMembers - mostNewcomers});
        growing && !IsOwnerAway(team))
        SendNewcomers(*growing);
}

// Acts for an owner who is away or simulated. An owner who is present decides alone, however old
// the request is.
void Teams::AcceptApplications(const std::string& applicant) {
    for (const Fields& application :
         database.Rows("SELECT team, requested FROM applications WHERE player = ? AND requested <= ?",
                       {applicant, Now() - acceptanceDelay})) {
        const std::string team = application.Text("team");
        if (!IsOwnerAway(team)) continue;
        // Deleted before the check, so that a request that the team can't accept is dropped and
        // not tried again each time.
        database.Run("DELETE FROM applications WHERE team = ? AND player = ?", {team, applicant});
        try {
            // Once a team has taken the player, this refuses the remaining closed ones with
            // `otherTeam`.
            CheckCanJoin(applicant, team);
        } catch (const RequestError&) {
            continue;  // the team can't take the player any more
        }
        // Membership counts from the moment when the request was due: a player who asked at 12:00
        // and returns at 15:00 has been a member since 12:10.
        Enter(applicant, team, application.Integer("requested") + acceptanceDelay);
    }
}

// Sends the newcomers who are due by now. If the team was created 200 minutes ago and `newcomers`
// is 1, the second (after 80 minutes) and the third (after 180) come, and the fourth (after 320)
// ends the loop.
void Teams::SendNewcomers(const Fields& team) {
    const std::string id = team.Text("id");
    if (team.Integer("requiredLevel") > simulation.Rules().levels + 1) return;  // nobody can join
    for (std::int64_t number = team.Integer("newcomers") + 1; number <= mostNewcomers; ++number) {
        const std::int64_t comes = team.Integer("created") + number * number * firstNewcomerAfter;
        if (comes > Now()) return;
        const std::string player = simulation.Create(team.Integer("requiredLevel"));
        // Both ways use `comes` and not the present time, so newcomers who are sent in one call
        // still joined or asked at different times. In a closed team, the owner decides about them
        // as about other players.
        if (team.Flag("open"))
            Enter(player, id, comes);
        else
            AddApplication(player, id, comes);
        // Stored after each newcomer, so that the next call goes on with the following number.
        database.Run("UPDATE teams SET newcomers = ? WHERE id = ?", {number, id});
    }
}

}  // namespace server
