#pragma once

#include "services/social/Teams.h"

namespace services {

// Members of a team ask each other for lives and send them. Simulated ones do both by themselves.
class Gifts {
public:
    Gifts(Store& store, Router& router, Teams& teams, World& world);

private:
    Answer Ask(const Request& request);
    Answer Help(const Request& request);
    Answer Claim(const Request& request);
    Value::Map Describe(const std::string& player, const std::string& team);
    // The open request of `asker` as `reader` sees it; none without one.
    std::optional<Value::Map> DescribeRequest(const std::string& asker, const std::string& reader) const;
    std::int64_t HelpsInThisHour(const std::string& player) const;

    void CatchUp(const std::string& team);
    void SendFromRivals(const Fields& request, const std::string& team, std::int64_t now);

    Store& store;
    const Teams& teams;
    const World& world;
};

}  // namespace services
