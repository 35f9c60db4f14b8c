/*
 * Makes room for a new entry by closing connections in the order of their ranks. Entries may come
 * and go on several threads, as both ends of their life take the lock.
 */
#include "server/framework/WaitingConnections.h"

#include "server/framework/Connection.h"

namespace server {

WaitingConnections::Entry::Entry(WaitingConnections& all, Connection& connection, std::size_t size, bool isIdle)
    : all(all) {
    const std::lock_guard guard(all.lock);
    // An entry larger than the limit is still added, once the map is empty.
    while (!all.connections.empty() && all.total + size > all.most) {
        const auto first = all.connections.begin();
        first->second->Close();
        all.Remove(first);
    }
    rank = {-static_cast<std::int64_t>(size), !isIdle, ++all.entries};
    all.connections[rank] = connection.shared_from_this();
    all.total += size;
}

WaitingConnections::Entry::~Entry() {
    const std::lock_guard guard(all.lock);
    // Nothing is left to remove if a later entry has closed this connection.
    if (const auto own = all.connections.find(rank); own != all.connections.end()) all.Remove(own);
}

void WaitingConnections::Remove(std::map<Rank, std::shared_ptr<Connection>>::iterator place) {
    total -= static_cast<std::size_t>(-std::get<0>(place->first));
    connections.erase(place);
}

}  // namespace server
