#include "server/Accounts.h"

#include <fmt/format.h>

#include "engine/core/Guid.h"
#include "server/framework/Time.h"
#include "server/framework/Tokens.h"

namespace server {

constexpr int identityTokenSeconds = 3600;
constexpr std::size_t longestUser = 300;

constexpr Reason unknownToken{400, "unknown refresh token"};
constexpr Reason playerDeleted{404, "the player was deleted"};
constexpr Reason noProviderToken{400, "invalid token of the provider"};
constexpr Reason noLinkedPlayer{404, "no player is linked to this account"};
constexpr Reason otherAccount{412, "the player is linked to another account of this provider"};
constexpr Reason otherPlayer{409, "the account is linked to another player"};
constexpr Reason notLinked{400, "not linked"};

Accounts::Accounts(Database& database, Router& router, bool isShared) : database(database), isShared(isShared) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS players(number INTEGER PRIMARY KEY AUTOINCREMENT, id TEXT UNIQUE, "
        "name TEXT NOT NULL DEFAULT '', country TEXT NOT NULL DEFAULT '', seen INTEGER NOT NULL DEFAULT 0, "
        "seasonPass TEXT, rival INTEGER UNIQUE)");  // `rival`: the number of a simulated player, otherwise null
    database.Run(
        "CREATE TABLE IF NOT EXISTS links(provider TEXT, user TEXT, "
        "player TEXT NOT NULL REFERENCES players(id) ON DELETE CASCADE, "
        "PRIMARY KEY(provider, user), UNIQUE(player, provider))");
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

    for (const char* index :
         {"identity_expiry ON identity_tokens(expires)", "identity_players ON identity_tokens(player)"})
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
                   {"Signs in to the account that is linked to an account of the provider. The game sends this if "
                    "`connect` returned 409 and the player wants to switch to that account.",
                    {noProviderToken, noLinkedPlayer}},
                   [this](const Request& request) { return LogIn(request); });
    router.Add("POST /v1.0/auth/PROVIDER/connect",
               {"Links the player to an account of `google`, `apple` or `facebook`. `token` comes from the provider's "
                "sign-in. If this link already exists, return 200. You may leave out the refresh token in the reply: "
                "the game keeps the one it has.",
                {noProviderToken, otherAccount, otherPlayer}},
               [this](const Request& request) { return Connect(request); });
    router.Add("POST /v1.0/auth/PROVIDER/disconnect", {"Removes the link to the provider's account.", {notLinked}},
               [this](const Request& request) { return Disconnect(request); });
    router.Add("POST /v1.0/player",
               {"Sets the name that other players see, and the country of the player's leaderboard."},
               [this](const Request& request) { return Rename(request); });
    router.Add("POST /v1.0/friends/profile", {"Sets the same name again, for friends."},
               [this](const Request& request) { return Rename(request); });
    router.Add(
        "POST /v1.0/gdpr/delete",
        {"Deletes the player and all their data. From then on, refuse their tokens with 401, and `refresh` with 404."},
        [this](const Request& request) { return Delete(request); });
}

Response Accounts::Register(const Request& request) {
    const std::string message = request.MessageId().empty() ? "" : Digest(request.MessageId());
    // Return the guest of a repeated message only if nobody has played with it yet.
    if (const auto lost = database.Row(
            "SELECT id FROM registrations JOIN players ON id = player WHERE message = ? AND seen = 0", {message}))
        return State(lost->Text("id"), NewRefreshToken(lost->Text("id")));
    database.Run("INSERT INTO players DEFAULT VALUES");
    const std::int64_t number = database.Row("SELECT last_insert_rowid() AS number")->Integer("number");
    const std::string player = Digest(fmt::format("player {}{}", number, isShared ? NewGuid() : "")).substr(0, 24);
    database.Run("UPDATE players SET id = ? WHERE number = ?", {player, number});
    if (!message.empty()) database.Run("INSERT OR REPLACE INTO registrations VALUES(?, ?)", {message, player});
    return State(player, NewRefreshToken(player));
}

Response Accounts::Refresh(const Request& request) {
    const std::string token = request.Json().TextOr("refreshToken", "");
    const auto known = database.Row("SELECT player FROM refresh_tokens WHERE token = ?", {Digest(token)});
    if (!known) throw RequestError(unknownToken);
    const std::string player = known->Text("player");
    if (!database.Row("SELECT id FROM players WHERE id = ?", {player})) throw RequestError(playerDeleted);
    return State(player, token);
}

Response Accounts::LogIn(const Request& request) {
    const Login login = ReadLogin(request);
    const auto owner =
        database.Row("SELECT player FROM links WHERE provider = ? AND user = ?", {login.provider, login.user});
    if (!owner) throw RequestError(noLinkedPlayer);
    const std::string player = owner->Text("player");
    return State(player, NewRefreshToken(player));
}

Response Accounts::Connect(const Request& request) {
    const Login login = ReadLogin(request);
    const auto own =
        database.Row("SELECT user FROM links WHERE provider = ? AND player = ?", {login.provider, request.player});
    if (own && own->Text("user") != login.user) throw RequestError(otherAccount);
    if (!own) {
        if (database.Row("SELECT player FROM links WHERE provider = ? AND user = ?", {login.provider, login.user}))
            throw RequestError(otherPlayer);
        database.Run("INSERT INTO links VALUES(?, ?, ?)", {login.provider, login.user, request.player});
    }
    return State(request.player, {});
}

Response Accounts::Disconnect(const Request& request) {
    if (!database.Run("DELETE FROM links WHERE provider = ? AND player = ?", {request.parts[0], request.player}))
        throw RequestError(notLinked);
    return State(request.player, {});
}

Response Accounts::Rename(const Request& request) {
    const Fields body = request.Json();
    const std::string name = body.Text("name", longestName), country = body.TextOr("countryCode", "");
    // Empty values don't change anything.
    database.Run("UPDATE players SET name = IIF(?1 = '', name, ?1), country = IIF(?2 = '', country, ?2) WHERE id = ?3",
                 {name, country.substr(0, 2), request.player});
    return {};
}

Response Accounts::Delete(const Request& request) {
    for (const auto& callback : beforeDelete) callback(request.player);
    database.Run("DELETE FROM players WHERE id = ?", {request.player});
    return {};
}

Accounts::Login Accounts::ReadLogin(const Request& request) {
    const std::string token = request.Json().TextOr("token", "");
    const std::string& provider = request.parts[0];
    if (!token.starts_with(provider + ":") || token.size() == provider.size() + 1 || token.size() > longestUser)
        throw RequestError(noProviderToken);
    return {provider, token.substr(provider.size() + 1)};
}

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
    database.Run("DELETE FROM identity_tokens WHERE expires <= ?", {Now()});
    std::string token = NewSecret();
    database.Run("INSERT INTO identity_tokens VALUES(?, ?, ?)", {Digest(token), player, Now() + identityTokenSeconds});
    return token;
}

std::string Accounts::NewRefreshToken(const std::string& player) {
    std::string token = NewSecret();
    database.Run("INSERT INTO refresh_tokens VALUES(?, ?, '', '')", {Digest(token), player});
    return token;
}

Response Accounts::State(const std::string& player, const std::string& refreshToken) {
    Value::List links;
    for (const Fields& link :
         database.Rows("SELECT provider AS type, user AS id FROM links WHERE player = ?", {player}))
        links.push_back(link.All());
    const Fields row = *database.Row("SELECT name FROM players WHERE id = ?", {player});
    return Value::Map{
        {"idToken", NewIdentityToken(player)},
        {"idTokenTtl", identityTokenSeconds},
        {"refreshToken", refreshToken},
        {"user", Value::Map{{"id", player}, {"name", row.Text("name")}, {"picture", ""}, {"links", links}}}};
}

}  // namespace server
