/*
 * Answers a game's request for campaigns from a JSON document in the content, and serves the
 * images and videos that the document names. The first route parses the document anew for each
 * request and completes it: it sets the end date, turns file names into addresses on this server
 * and picks the texts in the player's language. The addresses contain a hash of the media, which
 * the second route ignores, because it finds the file by its name alone. Both steps agree on the
 * folder through `Read`. The first route uses this object, so it must live as long as the route
 * can be called.
 */
#include "server/Campaigns.h"

#include "engine/core/Content.h"
#include "engine/core/Digest.h"
#include "engine/core/Json.h"
#include "server/framework/Time.h"

namespace server {
namespace {

// Counted from the time of the request, so the end date moves ahead with each request and a
// campaign runs until it leaves the document.
constexpr std::int64_t runsFor = 2 * week;

constexpr Reason noMedia{404, "no such image or video"};

bool IsVideo(const std::string& name) { return name.ends_with(".ogv"); }
std::optional<std::string> Read(const std::string& name) {
    return Content::Read((IsVideo(name) ? "videos/" : "media/") + name);
}

// Returns the address at which the game has reached this server.
std::string OwnAddress(const Request& request) { return "https://" + request.Header("host"); }

// Falls back to English if the player's language is missing, so the texts need an "en" entry
// unless they cover each language that games ask for.
Value::Map TextsIn(const std::string& language, const Fields& texts) {
    return texts.Map(texts.Has(language) ? language : "en").All();
}

bool IsForChild(const Fields& query) {
    return query.Has("metrics") && query.Map("metrics").TextOr("coppa", "") == "true";
}

}  // namespace

// Games cache images by address, so the path must change with the content. Reading a video takes long, so do it once.
const std::string& Campaigns::PathOf(const std::string& name) {
    // This adds an empty path for a new name. If reading fails, it stays empty, so the next
    // request tries again. The returned reference stays valid when more names are added, because a
    // map doesn't move its entries.
    std::string& path = paths[name];
    if (path.empty()) {
        const auto bytes = Read(name);
        if (!bytes) throw Exception("Can't find the campaign's image or video " + name);
        path = "/media/" + Sha1(*bytes) + "/" + name;
    }
    return path;
}

Campaigns::Campaigns(Router& router) {
    router.Add("POST /v1.0/crosspromo/match",
               {"Returns campaigns for the publisher's games. The game also shows them instead of ads. If there "
                "are none, return `{\"campaigns\": []}`. Also return none for a child, whose `metrics` contain `coppa` "
                "with the text `true`: a campaign opens a browser with the device's id."},
               [this](const Request& request) -> Response {
                   const std::string language = request.Json().TextOr("language", "en");
                   const auto text = Content::Read("campaigns/campaigns.json");
                   if (!text || IsForChild(request.Json()))
                       return Value::Map{{"globalConf", nullptr}, {"campaigns", Value::List()}};
                   Value response = ParseJson(*text);
                   for (Value& entry : *response.As<Value::Map>()->Find("campaigns")->As<Value::List>()) {
                       auto& campaign = *entry.As<Value::Map>();
                       campaign.Set("endDate", ToIso(Now() + runsFor));
                       auto& creative = *campaign.Find("creative")->As<Value::Map>();
                       creative.Set("source", OwnAddress(request) + PathOf(Fields(creative).Text("source")));
                       if (!creative.Find("actionLink"))
                           creative.Set("actionLink",
                                        OwnAddress(request) + "/campaigns/" + Fields(campaign).Text("id"));
                       creative.Set("popuploc", TextsIn(language, Fields(creative).Map("popuploc")));
                   }
                   return response;
               });
    router.AddOpen(
        "GET /media/KEY/FILE",
        {"Returns the image or video of a campaign. The `source` of a campaign may also be on another server.",
         {noMedia}},
        [](const Request& request) -> Response {
            const std::string& name = request.parts[1];
            const auto bytes = Read(name);
            if (!bytes) throw RequestError(noMedia);
            return WebResponse{.body = *bytes, .type = IsVideo(name) ? "video/ogg" : "image/png"};
        });
}

}  // namespace server
