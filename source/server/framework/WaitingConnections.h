#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <tuple>

namespace server {

class Connection;

// Connections that wait for their clients. If the sum of their sizes exceeds a limit, some are closed.
class WaitingConnections {
    // The order in which connections are closed. The largest come first, then those that are idle between two requests,
    // because their clients lose nothing by connecting again. Among equals, the oldest comes first.
    using Rank = std::tuple<std::int64_t, bool, std::uint64_t>;

public:
    explicit WaitingConnections(std::size_t most) : most(most) {}

    // Adds a connection for as long as this object exists.
    class Entry {
    public:
        Entry(WaitingConnections& all, Connection& connection, std::size_t size, bool isIdle = false);
        ~Entry();
        Entry(const Entry&) = delete;

    private:
        WaitingConnections& all;
        Rank rank;
    };

private:
    void Remove(std::map<Rank, std::shared_ptr<Connection>>::iterator place);

    const std::size_t most;
    std::mutex lock;  // guards the members below
    std::map<Rank, std::shared_ptr<Connection>> connections;
    std::size_t total = 0;
    std::uint64_t entries = 0;
};

}  // namespace server
