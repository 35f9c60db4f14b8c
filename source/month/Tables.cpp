/*
 * Turns ledgers into Markdown tables. DailyTable writes the days of one player as rows, while
 * CoinsTable sets several players side by side, with a row for each source or use of coins. Both
 * read the ledgers without changing them, and return the text for the caller to print.
 */
#include "month/Tables.h"

#include <fmt/core.h>

namespace month {

namespace {

// Names the sources and uses of coins, by the popup or icon that was tapped.
constexpr std::pair<std::string_view, std::string_view> occasions[] = {
    {"Level", "won levels"},
    {"MetaRewardPopup", "won levels"},
    {"AreaCompletedReward", "restored areas"},
    {"DailyBonus", "daily gifts"},
    {"StarBox", "star boxes"},
    {"QuestReward", "events"},
    {"SeasonPass", "season pass"},
    {"GenericReward", "events"},
    {"LeagueReward", "league"},
    {"ClanInfo", "joining a team"},
    {"TeamChest", "team chests"},
    {"MainUI", "helping the team"},
    {"Advert", "ads"},
    {"CrossPromo", "films"},
    {"InGameShop", "bought coins"},
    {"PreFailed", "extra moves in lost levels"},
};

// An occasion that isn't in the list keeps its own name, so its coins still appear in the table,
// in a row of their own.
std::string NameOf(const std::string& occasion) {
    for (const auto& [known, name] : occasions)
        if (known == occasion) return std::string(name);
    return occasion;
}

// The second sign is a real minus, not a hyphen: 120 earned and 90 spent give "+120 −90".
std::string Change(const Flow& flow) { return fmt::format("+{} −{}", flow.earned, flow.spent); }

int Sum(const std::map<std::string, int>& counts) {
    int sum = 0;
    for (const auto& [name, count] : counts) sum += count;
    return sum;
}

}  // namespace

std::string DailyTable(const Ledger& ledger) {
    std::string text =
        "| day | won / tried | next level | restored areas | coins | left | supplies | left | boosters | left | "
        "lives | losses in a row | out of lives | paid |\n"
        "| ---: | ---: | ---: | ---: | ---: | ---: | ---: | ---: | ---: | ---: | ---: | ---: | ---: | ---: |\n";
    // The restored areas are a running total, unlike the other changes in a row: days with 2, 0
    // and 1 areas show 2, 2 and 3. A new column needs a place in both header lines and in the row
    // format.
    int number = 0, areas = 0;
    for (const Day& day : ledger.Days())
        text += fmt::format(
            "| {} | {} / {} | {} | {} | {} | {} | {} | {} | {} | {} | {} | {} | {} | {} |\n", ++number, day.won,
            day.tried, day.end.level, areas += day.areas, Change(day.coins), day.end.coins, Change(day.supplies),
            day.end.supplies, Change(day.boosters), Sum(day.end.boosters), Change(day.lives), day.longestLosingStreak,
            day.outOfLives ? std::to_string(day.outOfLives) : "", day.paid > 0 ? fmt::format("${:.2f}", day.paid) : "");
    return text;
}

// The columns only point to their ledgers, which must exist until the call returns.
std::string CoinsTable(const std::vector<Column>& players) {
    // The map sorts the rows by their printed name, not by the order of `occasions`.
    std::map<std::string, std::vector<Flow>> rows;
    for (std::size_t column = 0; column < players.size(); ++column)
        for (const auto& [occasion, flow] : players[column].ledger->CoinsByOccasion()) {
            // Occasions with the same printed name share a row, so their flows are added: "Level"
            // and "MetaRewardPopup" both count as "won levels". The row gets a cell for each
            // player at once, even if only one of them has this occasion.
            std::vector<Flow>& row = rows[NameOf(occasion)];
            row.resize(players.size());
            row[column].earned += flow.earned;
            row[column].spent += flow.spent;
        }
    // The header and the line below it grow together, so that they have the same number of
    // columns.
    std::string text = "| coins earned and spent |", line = "| --- |";
    for (const Column& player : players) {
        text += " " + player.name + " |";
        line += " ---: |";
    }
    text += "\n" + line + "\n";
    for (const auto& [name, flows] : rows) {
        text += "| " + name + " |";
        for (const Flow& flow : flows)
            text += (flow.earned ? fmt::format(" +{}", flow.earned) : "") +
                    (flow.spent ? fmt::format(" −{}", flow.spent) : "") + " |";
        text += "\n";
    }
    return text;
}

}  // namespace month
