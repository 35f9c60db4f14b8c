/*
 * Answers browsers with HTML in a language that they ask for. `LanguagesOf` turns the request
 * header into an ordered list, from which `FindPage` picks a file for the legal pages, and
 * `ShowCampaign` picks the texts of a campaign. Both ways end in `Show`, which puts the common
 * head before the text. The handlers keep nothing but folder paths, and look up their content for
 * each request.
 */
#include "server/Pages.h"

#include <algorithm>
#include <boost/algorithm/string/case_conv.hpp>
#include <fmt/core.h>
#include <sstream>

#include "engine/core/Content.h"
#include "engine/core/Format.h"
#include "engine/core/Json.h"
#include "engine/data/Files.h"

namespace server {
namespace {

namespace files = std::filesystem;

constexpr Reason noCampaign{404, "no such campaign"};

// Returns the languages that the browser asks for, such as "de", with the preferred one first.
std::vector<std::string> LanguagesOf(const Request& request) {
    // Only the order in the header counts, not the weights: "de-CH, fr;q=0.9" gives "de", "fr",
    // "en". The last one is the fallback, and may be a duplicate, since searches stop at the first
    // match.
    std::vector<std::string> languages;
    std::istringstream entries(request.Header("accept-language"));
    for (std::string entry; std::getline(entries >> std::ws, entry, ',');)
        languages.push_back(boost::to_lower_copy(entry.substr(0, entry.find_first_of("-; "))));
    languages.emplace_back("en");
    return languages;
}

// Returns the file in the best of these languages. If there is none, returns any page, or an empty path.
files::path FindPage(const files::path& folder, const std::vector<std::string>& languages) {
    std::vector<files::path> pages;
    std::error_code missing;
    // With the error code, a missing folder gives an empty loop instead of an exception, so the
    // caller can try another folder.
    for (const auto& entry : files::directory_iterator(folder, missing))
        if (entry.path().extension() == ".html") pages.push_back(entry);
    // Ranks a page by the position of its name in `languages`. An unlisted one gets the end
    // iterator, which is the highest rank, so "fr.html" wins only if no listed language has a
    // page.
    const auto best = std::ranges::min_element(
        pages, {}, [&](const files::path& page) { return std::ranges::find(languages, page.stem().string()); });
    return best == pages.end() ? files::path() : *best;
}

// Turns "&" into "&#38;", for example. Each character is handled once, so the "&" of a replacement
// isn't escaped again.
std::string EscapeHtml(const std::string& text) {
    std::string escaped;
    for (const char letter : text)
        if (std::string_view("&<>\"'").find(letter) != std::string_view::npos)
            escaped += fmt::format("&#{};", int{letter});
        else
            escaped += letter;
    return escaped;
}

// Inserts both arguments unchanged, so callers must escape plain text first.
Response Show(const std::string& language, const std::string& text) {
    return WebResponse{.body = fmt::format("<!DOCTYPE html>\n<html lang=\"{}\">\n{}{}", language,
                                           Content::Read("pages/head.html").value(), text),
                       .type = "text/html; charset=utf-8"};
}

Response ShowCampaign(const Request& request) {
    const Fields content(ParseObject(Content::Read("campaigns/campaigns.json").value()));
    for (const Value& entry : content.List("campaigns")) {
        const Fields campaign(*entry.As<Value::Map>());
        if (campaign.Text("id") != request.parts[0]) continue;
        const Fields creative = campaign.Map("creative"), texts = creative.Map("popuploc");
        const std::vector<std::string> languages = LanguagesOf(request);
        const auto best = std::ranges::find_if(languages, [&](const std::string& code) { return texts.Has(code); });
        // A source "intro.mp4" becomes "/media/1/intro.png" in the page.
        const std::string language = best == languages.end() ? "en" : *best,
                          image = files::path(creative.Text("source")).replace_extension(".png");  // also for videos
        const Fields shown = texts.Map(language);
        return Show(language, Format(Content::Read("pages/campaign.html").value(), EscapeHtml(shown.Text("title")),
                                     EscapeHtml(shown.Text("body")), EscapeHtml(shown.Text("bottom")),
                                     EscapeHtml("/media/1/" + image)));
    }
    throw RequestError(noCampaign);
}

}  // namespace

bool Pages::IsRequested(const WebRequest& request) {
    constexpr const char* paths[] = {"/terms-of-service", "/privacy-policy", "/campaigns/", "/media/"};
    return request.method == "GET" &&
           std::ranges::any_of(paths, [&](const char* path) { return request.path.starts_with(path); });
}

Pages::Pages(const files::path& folder, Router& router) {
    for (const std::string name : {"terms-of-service", "privacy-policy"})
        router.AddOpen("GET /" + name,
                       {"Returns a page for the player's browser, in the language of the header `Accept-Language`."},
                       [own = folder / name, builtIn = Content::Root() / "pages" / name](const Request& request) {
                           const std::vector<std::string> languages = LanguagesOf(request);
                           // The operator's folder wins even if it lacks the language: with only
                           // "en.html" there, a German browser gets that page, not a built-in
                           // "de.html".
                           files::path page = FindPage(own, languages);
                           if (page.empty()) page = FindPage(builtIn, languages);
                           return Show(page.stem(), ReadFile(page).value());
                       });
    router.AddOpen(
        "GET /campaigns/CAMPAIGN",
        {"Returns a page for the player's browser, with the image and the texts of a campaign.", {noCampaign}},
        ShowCampaign);
}

}  // namespace server
