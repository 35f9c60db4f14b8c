/*
 * Turns a reference into the key of a set by asking the server, and remembers the answer in
 * `known` for as long as the resolver lives. Text that contains a key skips both steps.
 */
#include "game_data/sets/ReferenceGamedataResolver.h"

#include <algorithm>
#include <cctype>

#include "game_data/records/PylonException.h"

namespace brisklane {
namespace {

// True if the text contains a key, which is a word of 40 lower-case hexadecimal digits.
bool ContainsKey(const std::string& text) {
    // `std::isalnum` is undefined for negative values, hence `unsigned char`.
    const auto isInWord = [](unsigned char sign) { return std::isalnum(sign) || sign == '_'; };
    const auto isDigit = [](char sign) { return (sign >= '0' && sign <= '9') || (sign >= 'a' && sign <= 'f'); };
    for (auto word = text.begin(); word != text.end();) {
        word = std::find_if(word, text.end(), isInWord);
        const auto end = std::find_if_not(word, text.end(), isInWord);
        // The length must match exactly: "default" has 7 characters and fails, and so do 40 digits
        // with "a_" before them, which form a word of 42.
        if (end - word == 40 && std::all_of(word, end, isDigit)) return true;
        word = end;
    }
    return false;
}

}  // namespace

Task<GamedataIdentifier> ReferenceGamedataResolver::Resolve(GamedataIdentifier set, std::stop_token stop) {
    if (ContainsKey(set.Key)) co_return set;
    if (const auto found = known.find(set.Key); found != known.end())
        co_return GamedataIdentifier{set.Game, found->second};

    const auto address = PylonAddress::OfGamedataReference(hostname, set.Game, set.Key);
    const std::string key = AWAIT(downloader->Download(address, stop));
    // Checked before it is remembered, so that after a wrong answer the next call asks again.
    if (!ContainsKey(key)) {
        const std::string failed = "Failed resolving gamedata reference: " + set.Key + ", invalid hash: " + key;
        log.Error(failed);
        throw ValidationException(failed);
    }
    known[set.Key] = key;
    co_return GamedataIdentifier{set.Game, key};
}

}  // namespace brisklane
