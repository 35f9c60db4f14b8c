#pragma once

#include "services/world/World.h"

namespace services {

// Who has won the most stars: in the world, in a country, among friends, as a team.
class Boards {
public:
    Boards(Store& store, Router& router, World& world);

private:
    Answer Post(const Request& request);
    Answer Befriend(const Request& request);
    Answer Link(const Request& request);
    // Players and their own rank, among all that the condition lets in.
    Answer Players(const Request& request, const std::string& condition, const std::vector<Value>& values) const;
    Value::List Rows(const std::string& condition, std::vector<Value> values, int most) const;
    Value::List Friends(const std::string& player) const;
    Value::List Teams() const;

    Store& store;
};

}  // namespace services
