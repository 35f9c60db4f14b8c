#include "server/Accounts.h"

#include <algorithm>
#include <boost/algorithm/string/trim.hpp>
#include <fmt/core.h>

#include "engine/core/Guid.h"
#include "engine/core/Json.h"
#include "engine/core/LetterCase.h"
#include "server/framework/Time.h"
#include "server/framework/Tokens.h"

namespace server {

constexpr int identityTokenSeconds = 3600;
constexpr int mostIdentityTokens = 100;  // of a player
// Strangers can store any number of rows. This many of a table are quickly deleted at once.
constexpr int mostRowsAtOnce = 500;
constexpr std::size_t longestUser = 300, longestCode = 8000;
constexpr const char* google = "google";  // games always use this name for the real sign-in
constexpr std::string_view providers[] = {google, "apple", "facebook"};
constexpr const char* newGame = R"({"DataItemList":[]})";  // the only saved game that the server knows how to write
// Finds a sign-in that leads to the player ?1, even if it was removed. ?2 is `storedGoogle`. Ignores sign-ins that this
// server doesn't accept any more, because it had names before, or another provider.
constexpr const char* findSignIn =
    "SELECT provider FROM (SELECT player, provider FROM links UNION ALL SELECT player, provider FROM removed_links) "
    "WHERE player = ?1 AND provider IN (?2, 'google', 'apple', 'facebook')";

constexpr Reason unknownToken{400, "unknown refresh token"};
constexpr Reason playerDeleted{404, "the player was deleted"};
constexpr Reason noProviderToken{400, "invalid token of the provider"};
constexpr Reason noLinkedPlayer{404, "no player is linked to this account"};
constexpr Reason otherPlayer{409, "the account is linked to another player"};
constexpr Reason otherAccount{412, "the player is linked to another account of this provider"};
constexpr Reason notLinked{400, "not linked"};
constexpr Reason onlyGoogle{400, "this server only accepts sign-ins with google"};
constexpr Reason notConnected{400, "send this sign-in to connect first"};

Accounts::Accounts(Database& database, Router& router, bool isShared, SignInProvider* signIn)
    : database(database),
      isShared(isShared),
      signIn(signIn),
      storedGoogle(signIn ? "openid/" + signIn->Issuer() : google) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS players(number INTEGER PRIMARY KEY AUTOINCREMENT, id TEXT UNIQUE, "
        "name TEXT NOT NULL DEFAULT '', country TEXT NOT NULL DEFAULT '', seen INTEGER NOT NULL DEFAULT 0, "
        "seasonPass TEXT, rival INTEGER UNIQUE)");  // `rival`: the number of a simulated player, otherwise null
    database.Run(
        "CREATE TABLE IF NOT EXISTS links(provider TEXT, user TEXT, "
        "player TEXT NOT NULL REFERENCES players(id) ON DELETE CASCADE, "
        "PRIMARY KEY(provider, user), UNIQUE(player, provider))");
    // The links that players have removed. `link` is a hash. A row stays when the link is restored. Each link also has
    // a row without a provider, with the hash of its `Simplified` name.
    database.Run(
        "CREATE TABLE IF NOT EXISTS removed_links(link TEXT PRIMARY KEY, provider TEXT NOT NULL, "
        "player TEXT NOT NULL REFERENCES players(id) ON DELETE CASCADE)");
    database.Run(
        "CREATE TABLE IF NOT EXISTS identity_tokens(token TEXT PRIMARY KEY, "
        "player TEXT NOT NULL REFERENCES players(id) ON DELETE CASCADE, expires INTEGER NOT NULL)");
    // Keep the tokens of deleted players, so that `Refresh` can reply that the player was deleted. The last two columns
    // are only used by earlier builds.
    database.Run(
        "CREATE TABLE IF NOT EXISTS refresh_tokens(token TEXT PRIMARY KEY, player TEXT NOT NULL, "
        "family TEXT NOT NULL, boughtBy TEXT NOT NULL)");

    database.Run(
        "CREATE TABLE IF NOT EXISTS registrations(message TEXT PRIMARY KEY, "
        "player TEXT NOT NULL REFERENCES players(id) ON DELETE CASCADE)");
    // The guests who have continued in another account. `seen` is the guest's last visit. If `players` has another one,
    // the guest was used again.
    database.Run(
        "CREATE TABLE IF NOT EXISTS former_guests(guest TEXT PRIMARY KEY REFERENCES players(id) ON DELETE CASCADE, "
        "account TEXT NOT NULL REFERENCES players(id) ON DELETE CASCADE, seen INTEGER NOT NULL)");

    {
        Database::WriteTransaction change(database);
        if (signIn)
            ReplaceNames();
        else  // earlier builds didn't add the names in lower case, or kept the spaces around them
            for (const Fields& link : database.Rows("SELECT * FROM links WHERE user <> trim(user) OR player NOT IN "
                                                    "(SELECT player FROM removed_links WHERE provider = '')"))
                Link({link.Text("provider"), link.Text("user")}, link.Text("player"));
        change.Commit();
    }
    database.Run("DROP INDEX IF EXISTS removed_link_players");  // earlier builds had it without the provider
    for (const char* index :
         {"identity_expiry ON identity_tokens(expires)", "identity_players ON identity_tokens(player)",
          "removed_link_providers ON removed_links(player, provider)", "registered_players ON registrations(player)",
          "former_guest_accounts ON former_guests(account)"})
        database.Run(std::string("CREATE INDEX IF NOT EXISTS ") + index);

    router.findPlayer = [this](const std::string& token) { return FindPlayer(token); };
    router.AddOpen("POST /v1.0/auth/register",
                   {"Creates a guest, which is the player of a new device. If a request with the same id arrives "
                    "again, return the same guest, unless its token has already been used."},
                   [this](const Request& request) { return Register(request); });
    router.AddOpen("POST /v1.0/auth/refresh",
                   {"Returns a new `idToken`, which is valid for `idTokenTtl` seconds, and the same `refreshToken`. "
                    "Keep the refresh token valid until the player is deleted: a guest who restores a backup of the "
                    "device has no other way back to the account.",
                    {unknownToken, playerDeleted}},
                   [this](const Request& request) { return Refresh(request); });
    router.AddOpen("POST /v1.0/auth/PROVIDER/login",
                   {"Returns the account that is linked to an account of the provider. The game sends this if "
                    "`connect` returned 409. If the link was [removed](server.md#accounts), restore it.",
                    {noProviderToken, noLinkedPlayer}},
                   [this](const Request& request) { return LogIn(request); });
    router.Add("POST /v1.0/auth/PROVIDER/connect",
               {"Links the player to an account of `google`, `apple` or `facebook`. `token` comes from the provider's "
                "sign-in, which is simulated until you add [a real one](server.md#a-real-sign-in). If this link "
                "already exists, return 200. You may leave out the refresh token in the reply: the game keeps the one "
                "it has.\n\nA [removed link](server.md#accounts) counts as if it still existed: "
                "restore it, or return 409 if it belonged to another player. If nobody has used this sign-in before, "
                "it may come from [somebody else](server.md#accounts) on the same device. `isFirst` is true if the "
                "device shows no links.",
                {noProviderToken, otherAccount, otherPlayer, SignInProvider::noReply}},
               [this](const Request& request) { return Connect(request); });
    router.Add("POST /v1.0/auth/PROVIDER/disconnect",
               {"Removes the link to the provider's account. [Remember it](server.md#accounts), because the player has "
                "no other way back to the account.",
                {notLinked}},
               [this](const Request& request) { return Disconnect(request); });
    router.Add("POST /v1.0/player",
               {"Sets the name that other players see, and the country of the player's leaderboard."},
               [this](const Request& request) { return Rename(request); });
    router.Add("POST /v1.0/friends/profile", {"Sets the same name again, for friends."},
               [this](const Request& request) { return Rename(request); });
    router.Add("POST /v1.0/gdpr/delete",
               {"Deletes the player and all their data, and the [guests](#post-v10teamsusersplayerreplace) that the "
                "player was before. From then on, refuse their tokens with 401, and `refresh` with 404.\n\nIf `aaid` "
                "is null, change nothing, and return 200: earlier releases send this when a device only changes to "
                "another account."},
               [this](const Request& request) { return Delete(request); });
}

Response Accounts::Register(const Request& request) {
    const std::string message = request.MessageId().empty() ? "" : Digest(request.MessageId());
    // Return the guest of a repeated message only if nobody has played with it yet.
    if (const auto lost = database.Row(
            "SELECT id FROM registrations JOIN players ON id = player WHERE message = ? AND seen = 0", {message}))
        return State(lost->Text("id"), NewRefreshToken(lost->Text("id")));
    const std::string player = NewPlayer();
    if (!message.empty()) database.Run("INSERT OR REPLACE INTO registrations VALUES(?, ?)", {message, player});
    return State(player, NewRefreshToken(player));
}

std::string Accounts::NewPlayer() {
    database.Run("INSERT INTO players DEFAULT VALUES");
    const std::int64_t number = database.Row("SELECT last_insert_rowid() AS number")->Integer("number");
    const std::string player = Digest(fmt::format("player {}{}", number, isShared ? NewGuid() : "")).substr(0, 24);
    database.Run("UPDATE players SET id = ? WHERE number = ?", {player, number});
    return player;
}

Response Accounts::Refresh(const Request& request) {
    const std::string token = request.Json().TextOr("refreshToken", "");
    const auto known = database.Row("SELECT player FROM refresh_tokens WHERE token = ?", {Digest(token)});
    if (!known) throw RequestError(unknownToken);
    const std::string player = known->Text("player");
    if (!database.Row("SELECT id FROM players WHERE id = ?", {player})) throw RequestError(playerDeleted);
    return State(player, token);
}

std::string Accounts::FindOwner(const Login& login) {
    auto owner = database.Row("SELECT player FROM links WHERE provider = ? AND user = ?", {login.provider, login.user});
    std::vector<std::string> links{login.Hash()};
    // Names are typed, so "ann " also leads to the account of "Ann". Look for the exact spelling first, because earlier
    // builds created two accounts for them.
    if (!signIn) links.push_back(login.Simplified().Hash());
    for (const std::string& link : links)
        if (!owner) owner = database.Row("SELECT player FROM removed_links WHERE link = ?", {link});
    return owner ? owner->Text("player") : "";
}

void Accounts::Link(const Login& login, const std::string& player) {
    // Typed names may have spaces around them, but the ids of a real sign-in must stay as they are.
    const std::string user = signIn ? login.user : boost::trim_copy(login.user);
    database.Run("INSERT OR IGNORE INTO links VALUES(?, ?, ?)", {login.provider, user, player});
    if (signIn)
        database.Run("DELETE FROM links WHERE player = ? AND provider LIKE 'name/%'", {player});
    else
        database.Run("INSERT OR IGNORE INTO removed_links VALUES(?, '', ?)", {login.Simplified().Hash(), player});
}

// Once there is a real sign-in, nobody can use a name any more. But a player who had one must keep the account until
// the first real sign-in, even if the device changes to another account before. So keep these links, also those that
// players have removed, under a provider that no request can name.
void Accounts::ReplaceNames() {
    constexpr const char* hasName = "provider NOT LIKE '%/%'";
    // Include the player, because another one may have used the same name while there was no real sign-in.
    constexpr const char* replacement = "'name/' || provider || '/' || player";
    database.Run(fmt::format("UPDATE OR REPLACE links SET provider = {} WHERE {}", replacement, hasName));
    database.Run(fmt::format(
        "INSERT OR IGNORE INTO links SELECT {}, link, player FROM removed_links WHERE provider <> '' AND {}",
        replacement, hasName));
    database.Run(fmt::format("DELETE FROM removed_links WHERE {}", hasName));
}

Response Accounts::LogIn(const Request& request) {
    const Login login = ReadLogin(request);
    const std::string player = FindOwner(login);
    if (player.empty()) throw RequestError(noLinkedPlayer);
    Link(login, player);
    return State(player, NewRefreshToken(player));
}

Response Accounts::Connect(const Request& request) {
    const Login login = ReadLogin(request);
    const std::string owner = FindOwner(login);
    const bool isFirst = request.Json().Has("isFirst") && request.Json().Flag("isFirst");
    // On a copied phone, an earlier release would take the owner's place in the team along to an account of its own.
    constexpr const char* isLinkedElsewhere =
        "SELECT user FROM links WHERE player = ?1 AND provider = ?2 "
        "AND NOT EXISTS(SELECT 1 FROM removed_links WHERE player = ?1 AND provider = ?2)";
    if (owner.empty() && !isFirst && database.Row(isLinkedElsewhere, {request.player, login.provider}))
        throw RequestError(otherAccount);
    // Earlier releases don't send `isFirst`. If the account has no links, their device doesn't show any, either.
    constexpr const char* mayBeAnothers = " AND (provider = ?3 OR ?4 OR ?1 NOT IN (SELECT player FROM links))";
    if (owner.empty() && database.Row(std::string(findSignIn) + mayBeAnothers,
                                      {request.player, storedGoogle, login.provider, isFirst})) {
        // Somebody else may have signed in on the same device. Two people must not share an account, because one of
        // them could delete it for both.
        const std::string newcomer = NewPlayer();
        database.Run("INSERT INTO profiles(player, profile) VALUES(?, ?)", {newcomer, newGame});
        Link(login, newcomer);
        // Don't throw, because that would undo these changes.
        return WebResponse{.status = otherPlayer.status, .body = WriteJson(Value::Map{{"error", otherPlayer.why}})};
    }
    if (!owner.empty() && owner != request.player) throw RequestError(otherPlayer);
    Link(login, request.player);
    return State(request.player, {});
}

Response Accounts::Disconnect(const Request& request) {
    const std::string provider = ProviderOf(request);
    const auto link =
        database.Row("SELECT user FROM links WHERE provider = ? AND player = ?", {provider, request.player});
    if (!link) throw RequestError(notLinked);
    database.Run("INSERT OR REPLACE INTO removed_links VALUES(?, ?, ?)",
                 {Login{provider, link->Text("user")}.Hash(), provider, request.player});
    database.Run("DELETE FROM links WHERE provider = ? AND player = ?", {provider, request.player});
    return State(request.player, {});
}

Response Accounts::Rename(const Request& request) {
    const Fields& body = request.Json();
    const std::string name = body.Text("name", longestName), country = body.TextOr("countryCode", "");
    // Empty values don't change anything.
    database.Run("UPDATE players SET name = IIF(?1 = '', name, ?1), country = IIF(?2 = '', country, ?2) WHERE id = ?3",
                 {name, country.substr(0, 2), request.player});
    return {};
}

Response Accounts::Delete(const Request& request) {
    if (request.Json().Has("aaid")) {
        if (!request.hasWaited) throw TakesLong{[this, player = request.player] { PrepareDeletion(player); }};
        DeleteRow(request.player);
    } else if (IsGuest(request.player)) {
        // An earlier release has left this guest, so the request doesn't count as a visit.
        database.Run("UPDATE players SET seen = former_guests.seen FROM former_guests WHERE guest = id AND id = ?",
                     {request.player});
    }
    return {};
}

void Accounts::Delete(const std::string& player) {
    PrepareDeletion(player);
    Database::WriteTransaction change(database);
    DeleteRow(player);
    change.Commit();
}

std::vector<std::string> Accounts::WithFormerGuests(const std::string& player) {
    std::vector<std::string> players{player};
    // Guests who have continued in another guest before that one continued here belong to this player, too.
    for (const Fields& guest : database.Rows(
             "WITH RECURSIVE former(guest, seen) AS (SELECT guest, seen FROM former_guests WHERE account = ?1 "
             "UNION SELECT earlier.guest, earlier.seen FROM former_guests AS earlier JOIN former "
             "ON earlier.account = former.guest AND earlier.seen <= former.seen) "
             "SELECT id FROM former JOIN players ON id = guest AND players.seen = former.seen WHERE id <> ?1",
             {player}))
        players.push_back(guest.Text("id"));
    // Delete the earliest guests first, so that the others still lead to them if the server is stopped in between.
    std::ranges::reverse(players);
    return players;
}

void Accounts::PrepareDeletion(const std::string& player) {
    std::vector<std::string> players;
    std::vector<Fields> references;
    {
        const Database::ReadTransaction snapshot(database);
        players = WithFormerGuests(player);
        references = database.ReferencesTo("players");
    }
    for (const std::string& each : players) forgetReports(each);
    auto next = players.begin();
    database.ChangeInSteps([&] {
        for (const Fields& reference : references)
            if (database.DeleteSome(reference.Text("table"), reference.Text("column") + " = ?", {*next},
                                    mostRowsAtOnce))
                return true;
        if (*next == player) return false;
        DeleteRow(*next++);
        return true;
    });
}

// The database also deletes all rows that refer to the player.
void Accounts::DeleteRow(const std::string& player) {
    for (const auto& callback : beforeDelete) callback(player);
    database.Run("DELETE FROM players WHERE id = ?", {player});
}

bool Accounts::IsGuest(const std::string& player) {
    return !database.Row(
        "SELECT player FROM links WHERE player = ?1 UNION ALL SELECT player FROM removed_links WHERE player = ?1",
        {player});
}

void Accounts::RecordChange(const std::string& former, const std::string& account) {
    if (!IsGuest(former)) return;
    const std::int64_t seen = Now() - minute;  // so that `FindPlayer` records even a visit in this minute
    database.Run("UPDATE players SET seen = ? WHERE id = ?", {seen, former});
    database.Run("INSERT OR REPLACE INTO former_guests VALUES(?, ?, ?)", {former, account, seen});
    // Also hand on the guest's own former guests, because another device may use this one again.
    database.ReplaceSome("former_guests", "account", former, account);
}

std::string Accounts::ProviderOf(const Request& request) const {
    return request.parts[0] == google ? storedGoogle : request.parts[0];
}

Accounts::Login Accounts::FindRealLogin(const Request& request) const {
    if (request.parts[0] != google) throw RequestError(onlyGoogle);
    const std::string token = request.Json().TextOr("token", "", longestCode);
    if (const auto user = signIn->FindUser(token)) return {storedGoogle, *user};
    // A code works only once, so only `connect` asks the provider. It also knows who is asking.
    if (request.player.empty()) throw RequestError(notConnected);
    throw TakesLong{[this, token] { signIn->Ask(token); }};
}

Accounts::Login Accounts::ReadLogin(const Request& request) const {
    if (signIn) return FindRealLogin(request);
    const std::string token = request.Json().TextOr("token", "", longestUser);
    const std::string& provider = request.parts[0];
    if (std::ranges::count(providers, provider) == 0 || !token.starts_with(provider + ":") ||
        token.size() == provider.size() + 1)
        throw RequestError(noProviderToken);
    return {provider, token.substr(provider.size() + 1)};
}

std::string Accounts::Login::Hash() const { return Digest(provider + ":" + user); }
Accounts::Login Accounts::Login::Simplified() const { return {provider, boost::trim_copy(ToLowerCase(user))}; }

std::string Accounts::FindPlayer(const std::string& token) {
    const auto row =
        database.Row("SELECT player FROM identity_tokens WHERE token = ? AND expires > ?", {Digest(token), Now()});
    if (!row) return {};
    const std::string player = row->Text("player");
    // Update `seen` at most once a minute, so that most requests only read from the database.
    const std::int64_t now = Now();
    if (std::abs(now - database.Row("SELECT seen FROM players WHERE id = ?", {player})->Integer("seen")) >= minute)
        database.Run("UPDATE players SET seen = ? WHERE id = ?", {now, player});
    return player;
}

std::string Accounts::NewIdentityToken(const std::string& player) {
    database.DeleteSome("identity_tokens", "expires <= ?", {Now()});
    std::string token = NewSecret();
    database.Run("INSERT INTO identity_tokens VALUES(?, ?, ?)", {Digest(token), player, Now() + identityTokenSeconds});
    database.DeleteSome("identity_tokens", "player = ? ORDER BY rowid DESC", {player}, mostIdentityTokens);
    return token;
}

std::string Accounts::NewRefreshToken(const std::string& player) {
    std::string token = NewSecret();
    database.Run("INSERT INTO refresh_tokens VALUES(?, ?, '', '')", {Digest(token), player});
    return token;
}

Response Accounts::State(const std::string& player, const std::string& refreshToken) {
    Value::List links;
    for (const Fields& link : database.Rows("SELECT IIF(provider = ?, ?, provider) AS type, user AS id FROM links "
                                            "WHERE player = ?",
                                            {storedGoogle, google, player}))
        links.push_back(link.All());
    const Fields row = *database.Row("SELECT name FROM players WHERE id = ?", {player});
    const bool isGuest = !database.Row(findSignIn, {player, storedGoogle});
    const Value::Map user{
        {"id", player}, {"name", row.Text("name")}, {"picture", ""}, {"links", links}, {"isGuest", isGuest}};
    Value::Map state{{"idToken", NewIdentityToken(player)},
                     {"idTokenTtl", identityTokenSeconds},
                     {"refreshToken", refreshToken},
                     {"user", user}};
    if (signIn) state.Set("signInClient", signIn->Client());
    return state;
}

}  // namespace server
