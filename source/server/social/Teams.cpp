#include "server/social/Teams.h"

#include <algorithm>
#include <fmt/core.h>

#include "engine/core/Json.h"
#include "engine/core/LetterCase.h"
#include "server/framework/Time.h"
#include "server/framework/Tokens.h"
#include "server/simulation/Rival.h"

namespace server {
namespace {

constexpr int mostMembers = 50;
constexpr int listedTeams = 50;
constexpr int mostApplications = 100;  // to a team, and of a player. Later ones replace the oldest
constexpr std::size_t mostMetadata = 5, longestKey = 50, longestValue = 300;
constexpr std::int64_t acceptanceDelay = 10 * minute;
constexpr int mostNewcomers = 15;
// The first newcomer comes after this time, the second after 4 times as long, and the third after 9 times as long.
constexpr std::int64_t firstNewcomerAfter = 20 * minute;
// Later, only one newcomer comes in this time, so that the members still recognise their team.
constexpr std::int64_t timeBetweenSuccessors = 30 * day;
// If nobody is free, newcomers come from teams that no real player has visited for this time.
constexpr std::int64_t unvisitedAfter = week;
// Absent members only leave larger teams, so that friends can go on holiday.
constexpr int keptMembers = 20;
constexpr int checkedMembers = 5000, mostLeaving = 500;  // in a minute, so that others don't wait for long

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

struct TeamSettings {
    bool open;
    std::string metadata;
    std::int64_t requiredLevel = 0;
};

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
        if (key == "requiredLevel") settings.requiredLevel = ParseClamped(highestLevel, value);
        kept.push_back(Value::Map{{"key", key}, {"value", value}});
    }
    settings.metadata = WriteJson(kept);
    return settings;
}

}  // namespace

Teams::Teams(Database& database, Router& router, Accounts& accounts, SimulatedPlayers& simulation)
    : database(database), accounts(accounts), simulation(simulation) {
    accounts.beforeDelete.push_back([this](const std::string& player) { Leave(player); });
    simulation.eachMinute = [this] { RemoveAbsentMembers(); };
    // Earlier builds stored any number of requests.
    database.Run(
        "DELETE FROM applications WHERE rowid IN (SELECT rowid FROM (SELECT rowid, row_number() OVER "
        "(PARTITION BY team ORDER BY requested DESC) AS place FROM applications) WHERE place > ?)",
        {mostApplications});
    // The owner is the longest-standing member. Former guests come after other players, and simulated ones last, unless
    // one of them has founded the team: then it has no newcomers. `isAway` is true if nobody can ask the owner.
    database.Run("DROP VIEW IF EXISTS owners");
    database.Run(fmt::format(
        "CREATE VIEW owners AS SELECT teams.id AS team, players.id AS player, rival IS NOT NULL OR {0} AS isAway "
        "FROM teams CROSS JOIN players ON players.id = (SELECT player FROM members JOIN players ON players.id = player "
        "JOIN teams AS own ON own.id = team WHERE team = teams.id "
        "ORDER BY newcomers > 0 AND rival IS NOT NULL, {0}, joined, members.rowid LIMIT 1)",
        isFormerGuest));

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
         "days."});
}

std::string Teams::TeamOf(const std::string& player) const {
    const auto row = database.Row("SELECT team FROM members WHERE player = ?", {player});
    return row ? row->Text("team") : "";
}

std::int64_t Teams::LevelOf(const std::string& player) const {
    const auto score = database.Row("SELECT level FROM scores WHERE player = ?", {player});
    return score ? score->Integer("level") : 1;
}

Response Teams::Search(const Request& request) const {
    const auto name = request.query.find("name");
    const std::string wanted = name == request.query.end() ? "" : ToLowerCase(name->second);
    const std::int64_t level = LevelOf(request.player);
    Value::List teams;
    // Teams that the player can't join yet come last. Two queries are fast, because the index has the order of each.
    for (const char* canJoin : {"requiredLevel <= ?", "requiredLevel > ?"})
        for (const Fields& team :
             database.Rows(fmt::format("SELECT id FROM teams WHERE size < ? AND {} AND "
                                       "instr(lower_case(name), ?) ORDER BY size DESC, number LIMIT ?",
                                       canJoin),
                           {mostMembers, level, wanted, listedTeams - std::ssize(teams)}))
            teams.push_back(Describe(team.Text("id")));
    return Value::Map{{"teams", teams}, {"cursor", nullptr}};
}

Response Teams::Create(const Request& request) {
    const Fields& body = request.Json();
    const std::string name = body.Text("name", longestName);
    if (name.empty()) throw RequestError(noName);
    if (!TeamOf(request.player).empty()) throw RequestError(hasTeam);
    const TeamSettings settings = ReadSettings(body);
    database.Run("INSERT INTO teams(name, open, metadata, requiredLevel, created) VALUES(?, ?, ?, ?, ?)",
                 {name, settings.open, settings.metadata, settings.requiredLevel, Now()});
    const std::int64_t number = database.Row("SELECT last_insert_rowid() AS number")->Integer("number");
    const std::string team = Digest(fmt::format("team {}", number)).substr(0, 24);
    database.Run("UPDATE teams SET id = ? WHERE number = ?", {team, number});
    Enter(request.player, team, Now());
    return Describe(team);
}

Response Teams::Edit(const Request& request) {
    RequireOwner(request.player, request.parts[0]);
    const TeamSettings settings = ReadSettings(request.Json());
    database.Run("UPDATE teams SET open = ?, metadata = ?, requiredLevel = ? WHERE id = ?",
                 {settings.open, settings.metadata, settings.requiredLevel, request.parts[0]});
    return {};
}

Response Teams::Join(const Request& request) {
    const std::string& team = request.parts[0];
    if (!CheckCanJoin(request.player, team).Flag("open")) throw RequestError(closed);
    Enter(request.player, team, Now());
    return Describe(team);
}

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
    if (!database.Row("SELECT 1 AS one FROM applications WHERE team = ? AND player = ?", {team, applicant}))
        throw RequestError(noApplication);
    if (body.Flag("accept")) {
        CheckCanJoin(applicant, team);
        Enter(applicant, team, Now());
    }
    database.Run("DELETE FROM applications WHERE team = ? AND player = ?", {team, applicant});
    return {};
}

Response Teams::LeaveByChoice(const Request& request) {
    if (request.parts[0] != request.player) throw RequestError(otherPlayer);
    if (TeamOf(request.player) != request.parts[1]) throw RequestError(noMember);
    Leave(request.player);
    return {};
}

Response Teams::Kick(const Request& request) {
    const std::string &team = request.parts[0], &member = request.parts[1];
    RequireOwner(request.player, team);
    if (member == request.player) throw RequestError(ownerStays);
    if (TeamOf(member) != team) throw RequestError(noMember);
    Leave(member);
    return {};
}

Response Teams::ReplaceAccount(const Request& request) {
    if (request.parts[0] != request.player) throw RequestError(otherPlayer);
    const bool isGuestLeft = request.Json().Has("guestToken");
    const std::string former = accounts.FindPlayer(request.Json().Text(isGuestLeft ? "guestToken" : "idToken"));
    if (former.empty()) throw RequestError(noPreviousAccount);
    if (former == request.player) return {};
    request.ContinueInBackground();  // takes long if strangers have stored much for the former account
    accounts.RecordChange(former, request.player);
    if (!isGuestLeft) MoveProgress(former, request.player);
    return {};
}

void Teams::MoveProgress(const std::string& former, const std::string& player) {
    database.Run("DELETE FROM scores WHERE player = ?", {former});
    for (const auto& callback : onAccountReplaced) callback(player, former);
    if (TeamOf(player).empty())  // closed teams refuse members of other teams
        database.Run("UPDATE OR IGNORE applications SET player = ? WHERE player = ?", {player, former});
    const std::string team = TeamOf(former);
    if (team.empty()) return;
    if (IsOwner(player, team)) return Leave(former);  // otherwise, another member would become the owner
    Leave(player);
    database.Run("UPDATE members SET player = ? WHERE player = ?", {player, former});
}

Response Teams::Show(const Request& request) const {
    NotifyBeforeRead(request.parts[0]);
    return Describe(request.parts[0]);
}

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
    for (const auto& add : extendOwnTeam) add(request.player, team, response);
    return response;
}

void Teams::NotifyBeforeRead(const std::string& team) const {
    for (const auto& callback : beforeRead) callback(team);
}

Value::Map Teams::Describe(const std::string& id) const {
    const auto team = database.Row("SELECT name, open, metadata, size FROM teams WHERE id = ?", {id});
    if (!team) throw RequestError(noTeam);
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
    for (const Fields& row : database.Rows(
             "SELECT id, name, seasonPass, id = (SELECT player FROM owners WHERE team = ?2) AS role, " +
                 IsoColumn("joined") + " AS joinedAt, " + IsoColumn("seen") +
                 " AS lastOnline, (SELECT COUNT(*) FROM lives WHERE giver = id AND gifted > ?1) AS helpCount, "
                 "IFNULL(level, 1) AS level, IFNULL(stars, 0) AS stars FROM members JOIN players ON id = player "
                 "LEFT JOIN scores USING(player) WHERE team = ?2 ORDER BY stars DESC, joined",
             {Now() - week, team})) {
        Value::Map member = row.All();
        member.Set("role", Value::Map{{"id", row.Flag("role") ? "default-owner" : "default-member"}});
        members.push_back(member);
    }
    return members;
}

bool Teams::IsOwner(const std::string& player, const std::string& team) const {
    return database.Row("SELECT 1 AS one FROM owners WHERE player = ? AND team = ?", {player, team}).has_value();
}

void Teams::RequireOwner(const std::string& player, const std::string& team) const {
    if (!IsOwner(player, team)) throw RequestError(notOwner);
}

Fields Teams::CheckCanJoin(const std::string& player, const std::string& id) const {
    const auto team = database.Row("SELECT open, requiredLevel, size FROM teams WHERE id = ?", {id});
    if (!team) throw RequestError(noTeam);
    const std::string current = TeamOf(player);
    if (current == id) throw RequestError(isMember);
    if (!current.empty() && !team->Flag("open")) throw RequestError(otherTeam);
    if (team->Integer("size") >= mostMembers) throw RequestError(full);
    if (LevelOf(player) < team->Integer("requiredLevel")) throw RequestError(lowLevel);
    return *team;
}

void Teams::Enter(const std::string& player, const std::string& team, std::int64_t when) {
    Leave(player);  // in the same transaction, so that the player is never without a team
    database.Run("INSERT INTO members SELECT ?, id, size = 0, ? FROM teams WHERE id = ?", {player, when, team});
    database.Run("DELETE FROM applications WHERE player = ?", {player});
    const bool isSimulated =
        database.Row("SELECT 1 AS one FROM players WHERE id = ? AND rival >= 0", {player}).has_value();
    if (const auto leaving = isSimulated ? FindLeavingMember(team) : std::nullopt) Leave(*leaving);
}

bool Teams::AddApplication(const std::string& player, const std::string& team, std::int64_t when) {
    if (!database.Run("INSERT OR IGNORE INTO applications VALUES(?, ?, ?)", {team, player, when})) return false;
    database.DeleteSome("applications", "team = ? ORDER BY requested DESC, rowid DESC", {team}, mostApplications);
    database.DeleteSome("applications", "player = ? ORDER BY requested DESC, rowid DESC", {player}, mostApplications);
    return true;
}

void Teams::Leave(const std::string& player) {
    const std::string team = TeamOf(player);
    database.Run("DELETE FROM members WHERE player = ?", {player});
    database.Run("DELETE FROM teams WHERE id = ? AND size = 0", {team});
    // Only earlier builds read this column.
    database.Run("UPDATE members SET owner = player IN (SELECT player FROM owners WHERE team = ?1) WHERE team = ?1",
                 {team});
}

void Teams::RemoveAbsentMembers() {
    const std::int64_t now = Now(),
                       last = database.Row("SELECT IFNULL(MAX(rowid), 0) AS last FROM members")->Integer("last");
    const std::int64_t first = now / minute % (last / checkedMembers + 1) * checkedMembers;
    const std::string isLarge = fmt::format("(SELECT size FROM teams WHERE id = team) > {}", keptMembers);
    // Owners may accept players who haven't been there for long.
    for (const Fields& member :
         database.Rows(fmt::format("SELECT player FROM members CROSS JOIN players ON players.id = player WHERE "
                                   "members.rowid BETWEEN ?1 AND ?1 + ?2 AND rival IS NULL AND joined < ?3 - ?4 AND "
                                   "?3 - seen > seen - joined + ?4 AND {} ORDER BY seen LIMIT ?5",
                                   isLarge),
                       {first, checkedMembers, now, week, mostLeaving}))
        database.Run(
            "DELETE FROM members WHERE player = ? AND player NOT IN "
            "(SELECT player FROM owners WHERE team = members.team) AND " +
                isLarge,
            {member.Text("player")});
}

std::optional<std::string> Teams::FindLeavingMember(const std::string& team) const {
    for (const Fields& member :
         database.Rows("SELECT player, rival, since FROM members CROSS JOIN acquaintances USING(player) "
                       "CROSS JOIN players ON id = player WHERE team = ? AND joined <= ? ORDER BY joined, player",
                       {team, Now() - timeBetweenSuccessors}))
        if (Rival(static_cast<int>(member.Integer("rival")), member.Integer("since")).HasSuccessor(Now()))
            return member.Text("player");
    return std::nullopt;
}

void Teams::CatchUp(const Request& request) {
    simulation.CatchUp();
    const std::int64_t now = Now();
    AcceptApplications(request.player, now);
    // The first part of the path is a team or, in "/v1.0/teams/users/PLAYER/…", the player.
    const bool isAboutOwnTeam = request.parts.empty() || request.parts[0] == request.player;
    for (const Fields& team :
         database.Rows("SELECT id, number, open, requiredLevel, created, newcomers FROM teams JOIN owners ON team = id "
                       "WHERE id = ? AND NOT isAway AND size <= ?",
                       {isAboutOwnTeam ? TeamOf(request.player) : request.parts[0], mostMembers - mostNewcomers}))
        SendNewcomers(team, now);
}

void Teams::AcceptApplications(const std::string& applicant, std::int64_t now) {
    for (const Fields& row :
         database.Rows("SELECT team, applications.player, requested FROM applications JOIN owners USING(team) "
                       "WHERE applications.player = ? AND isAway AND requested <= ?",
                       {applicant, now - acceptanceDelay})) {
        const std::string player = row.Text("player"), team = row.Text("team");
        database.Run("DELETE FROM applications WHERE team = ? AND player = ?", {team, player});
        try {
            CheckCanJoin(player, team);
        } catch (const RequestError&) {
            continue;  // the team can't take the player any more
        }
        Enter(player, team, row.Integer("requested") + acceptanceDelay);
    }
}

void Teams::SendNewcomers(const Fields& team, std::int64_t now) {
    const std::int64_t created = team.Integer("created"), sent = team.Integer("newcomers");
    for (std::int64_t number = sent; number < mostNewcomers; ++number) {
        const std::int64_t comes = created + (number + 1) * (number + 1) * firstNewcomerAfter;
        // In a team that is filled again, they have joined lately.
        if (comes > now || !SendNewcomer(team, number, std::max(comes, now - week))) return;
    }
    const std::int64_t sentByNow = mostNewcomers + (now - created) / timeBetweenSuccessors;
    if (sent >= mostNewcomers && sent != sentByNow && FindLeavingMember(team.Text("id")))
        SendNewcomer(team, sentByNow - 1, now);
}

bool Teams::SendNewcomer(const Fields& team, std::int64_t number, std::int64_t comes) {
    const std::string id = team.Text("id");
    const std::vector<Fields> free = database.Rows(
        "SELECT id FROM players JOIN scores ON scores.player = id LEFT JOIN members ON members.player = id "
        "WHERE rival >= 0 AND members.team IS NULL AND level >= ? "
        "AND id NOT IN (SELECT player FROM applications WHERE team = ?) ORDER BY rival",
        {team.Integer("requiredLevel"), id});
    const std::string player = free.empty()
                                   ? RecruitFromUnvisitedTeam(team)
                                   : free[Draw("newcomer", team.Integer("number"), number, free.size())].Text("id");
    if (player.empty()) return false;
    if (team.Flag("open"))
        Enter(player, id, comes);
    else
        AddApplication(player, id, comes);
    database.Run("UPDATE teams SET newcomers = ? WHERE id = ?", {number + 1, id});
    return true;
}

std::string Teams::RecruitFromUnvisitedTeam(const Fields& team) {
    const auto member = database.Row(
        "SELECT members.player, members.team FROM players CROSS JOIN members ON members.player = players.id "
        "CROSS JOIN teams ON teams.id = members.team CROSS JOIN scores ON scores.player = players.id "
        "WHERE rival >= 0 AND level >= ?1 AND size > 1 "
        "AND NOT EXISTS(SELECT 1 FROM members AS mate CROSS JOIN players AS real ON real.id = mate.player "
        "WHERE mate.team = teams.id AND real.rival IS NULL AND real.seen > ?3) "
        "AND players.id NOT IN (SELECT player FROM applications WHERE team = ?2) ORDER BY size DESC, "
        "joined DESC, rival LIMIT 1",
        {team.Integer("requiredLevel"), team.Text("id"), Now() - unvisitedAfter});
    if (!member) return "";
    // Another newcomer takes the place when one of the team's players returns.
    database.Run("UPDATE teams SET newcomers = MAX(0, MIN(newcomers, ?) - 1) WHERE id = ?",
                 {mostNewcomers, member->Text("team")});
    Leave(member->Text("player"));
    return member->Text("player");
}

}  // namespace server
