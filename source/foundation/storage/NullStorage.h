/*
 * Implements a storage that accepts all writes and forgets them, for callers that need a storage
 * but shouldn't keep anything.
 */
#pragma once

#include "foundation/storage/IStorage.h"

namespace brisklane {

class NullStorage : public IStorage {
public:
    bool Exists(const std::string&) override { return false; }
    Task<std::shared_ptr<std::istream>> ReadStream(const std::string& key, std::stop_token stop) override;
    std::unique_ptr<std::istream> ReadStream(const std::string& key) override;
    // Doesn't read the input, so the stream's position stays where it was.
    void Write(const std::string&, std::istream&) override {}
    // Ignores the stop token: the task has finished even if a stop was requested.
    Task<> WriteTransactional(const std::string&, std::istream&, std::stop_token) override { return FinishedTask(); }
    void WriteTransactional(const std::string&, std::istream&) override {}
    void Delete(const std::string&) override {}
    void Prune(const std::vector<std::string>&) override {}
    Task<> Prune(std::vector<std::string>, std::stop_token) override { return FinishedTask(); }
    Task<> Prune(LocalTime, std::stop_token) override { return FinishedTask(); }
    Task<> Clear(std::stop_token) override { return FinishedTask(); }
    // Unlike FileStorage, doesn't throw when the source is missing.
    void Move(const std::string&, const std::string&) override {}
    Info Stat(const std::string& key) override;
};

}  // namespace brisklane
