/*
 * Gets sets of game data from three sources: files stored on the device, files built into the app,
 * and the server. Each public task first resolves the requested reference to a key, then reads the
 * manifest, which names the objects of the set. `Load` uses only the two local sources, while
 * `Pull` copies whatever isn't stored yet into the store, from the app if it has the right version
 * and otherwise from the server. `Prune` keeps one set in the store. The manifest has to come
 * first everywhere, since the names and hashes of the objects are known only from it.
 */
#include "game_data/sets/DefaultGamedataManager.h"

#include "game_data/records/Validated.h"

namespace brisklane {
namespace {

// Waits for all tasks. If one fails, cancels the others and throws its exception.
Task<> WhenAllOrError(std::vector<TaskBase> tasks, LinkedStopSource others) {
    // Shared with the callbacks, which hold their own copies of the pointer.
    const auto firstError = std::make_shared<std::exception_ptr>();
    for (const TaskBase& task : tasks) {
        task.WhenDone([task, others, firstError]() mutable {
            // Only the first real failure counts. The tasks that are cancelled because of it must
            // not replace it.
            if (!task.IsFailed() || task.IsCancelled() || *firstError) return;
            *firstError = task.Error();
            others.Cancel();
        });
    }
    const Task<> all = WhenAll(tasks);
    try {
        co_await all;
    } catch (...) {
        // Once the others are cancelled, the exception from `WhenAll` needn't be the cause, so the
        // recorded one goes first. Without a recorded one, the caller's own cancellation passes
        // through.
        if (*firstError) std::rethrow_exception(*firstError);
        throw;
    }
}

}  // namespace

// --- loading from the device

Task<DefaultGamedataManager::Loaded> DefaultGamedataManager::Load(GamedataIdentifier requested,
                                                                  std::optional<std::vector<std::string>> names,
                                                                  std::stop_token stop) {
    const GamedataIdentifier identifier = AWAIT(resolver.Resolve(std::move(requested), std::move(stop)));
    Loaded loaded{{identifier, LoadManifest(identifier)}, {}};
    // `nullopt` stands for all documents, but an empty list for none. An unknown name throws here,
    // before any object is read.
    const auto wanted = names ? loaded.set.Objects(*names) : loaded.set.Objects();
    try {
        for (const GamedataObjectIdentifier& object : wanted) loaded.objects.push_back(LoadObject(object));
    } catch (const std::exception& error) {
        log.ErrorFormat("Failing loading gamedata : {}", error.what());
        throw;
    }
    co_return loaded;
}

GamedataManifest DefaultGamedataManager::LoadManifest(const GamedataIdentifier& set) {
    try {
        return Validated::Read<GamedataManifest>(ReadLocal(set));
    } catch (const std::exception& error) {
        log.ErrorFormat("Failing loading gamedata manifest: {}, error was: {}", set.Text(), error.what());
        throw;
    }
}

GamedataObject DefaultGamedataManager::LoadObject(const GamedataObjectIdentifier& object) {
    try {
        return {object, ReadLocal(object)};
    } catch (const std::exception& error) {
        log.ErrorFormat("Failing loading gamedata object: {}, error was: {}", object.Text(), error.what());
        throw;
    }
}

// Any failure of the stored copy, damage included, leads to the built-in one. If that fails too,
// the caller gets the exception of the built-in reader.
template <class Identifier>
std::string DefaultGamedataManager::ReadLocal(const Identifier& identifier) {
    try {
        return readers.stored.Read(identifier);
    } catch (const std::exception&) {
        return readers.builtIn.Read(identifier);
    }
}

// --- downloading from the server

Task<GamedataSet> DefaultGamedataManager::Pull(GamedataIdentifier requested, std::stop_token stop) {
    const GamedataIdentifier identifier = AWAIT(resolver.Resolve(std::move(requested), stop));
    const GamedataManifest manifest = AWAIT(PullManifest(identifier, stop));
    const GamedataSet set{identifier, manifest};

    // Linked to the caller's token, so that both the caller and the first failed object can stop
    // the remaining pulls.
    const LinkedStopSource pulling(stop);
    std::vector<TaskBase> pulls;
    // Objects that are already stored finish without a download. If four of ten were stored before
    // an interruption, the next call fetches the other six.
    for (const GamedataObjectIdentifier& object : set.Objects()) pulls.push_back(PullObject(object, pulling.Token()));
    AWAIT(WhenAllOrError(std::move(pulls), pulling));
    co_return set;
}

// Turns every failure into a warning and `nullopt`, so that a missing or damaged file is simply
// fetched again. The catch of `std::exception` must stay last, or it would take the other two
// cases as well.
template <class Identifier>
std::optional<std::string> DefaultGamedataManager::ReadStored(const Identifier& identifier,
                                                              const std::string& kind) const {
    try {
        return readers.stored.Read(identifier);
    } catch (const NotfoundException&) {
        log.WarningFormat("No stored gamedata {} available: {}", kind, identifier.Text());
    } catch (const ValidationException& error) {
        log.WarningFormat("Stored gamedata {} was invalid: {}, error was: {}", kind, identifier.Text(), error.what());
    } catch (const std::exception& error) {
        log.WarningFormat("No stored gamedata {} available: {}, error was: {}", kind, identifier.Text(), error.what());
    }
    return std::nullopt;
}

Task<GamedataManifest> DefaultGamedataManager::PullManifest(GamedataIdentifier set, std::stop_token stop) {
    // A stored manifest that matches its hash but is incomplete throws here. Fetching it again
    // wouldn't help, because the same key stands for the same content.
    if (const auto stored = ReadStored(set, "manifest")) co_return Validated::Read<GamedataManifest>(*stored);
    try {
        const Fetched fetched = AWAIT(Fetch(set, stop));
        // Validate before writing, so that an incomplete manifest never gets into the store.
        const GamedataManifest manifest = Validated::Read<GamedataManifest>(fetched.content);
        AWAIT(readers.stored.Write(set, fetched.content, stop));
        co_return manifest;
    } catch (const OperationCanceledException&) {
        // A cancelled pull is no failure of the sources, so it isn't logged as an error.
        throw;
    } catch (const std::exception&) {
        log.ErrorFormat("Failed reading gamedata manifest from sources: {}", set.Text());
        throw;
    }
}

Task<> DefaultGamedataManager::PullObject(GamedataObjectIdentifier object, std::stop_token stop) {
    // This reads the whole file and checks its hash, so a damaged object counts as missing and is
    // replaced.
    if (ReadStored(object, "object")) {
        log.Warning("Object is already stored: " + object.File + " (" + object.Hash + ")");
        co_return;
    }
    try {
        const Fetched fetched = AWAIT(Fetch(object, stop));
        AWAIT(readers.stored.Write(object, fetched.content, stop));
        // Report the object only after it is stored. Copies of built-in files aren't reported,
        // since nothing was downloaded.
        if (fetched.isRemote) filePulled(object.File, object.Hash);
    } catch (const OperationCanceledException&) {
        throw;
    } catch (const std::exception& error) {
        log.ErrorFormat("Failed reading source object: {}, error was: {}", object.Text(), error.what());
        throw;
    }
}

// Reads the built-in file, or downloads it if there is none.
template <class Identifier>
Task<DefaultGamedataManager::Fetched> DefaultGamedataManager::Fetch(Identifier identifier, std::stop_token stop) {
    try {
        co_return Fetched{readers.builtIn.Read(identifier), false};
    } catch (const NotfoundException&) {
        // The built-in reader also throws NotfoundException if it has another version of the file.
        // Other exceptions don't lead to a download.
        if (!readers.remote) throw;
    }
    // The download comes after the handler because a coroutine can't await inside a catch block.
    std::string content = AWAIT(readers.remote->Read(identifier, stop));
    co_return Fetched{std::move(content), true};
}

Task<> DefaultGamedataManager::Prune(GamedataIdentifier requested, std::stop_token stop) {
    const GamedataIdentifier identifier = AWAIT(resolver.Resolve(std::move(requested), stop));
    std::vector<GamedataIdentifier> sets;
    std::vector<GamedataObjectIdentifier> objects;
    try {
        // Both lists are filled only if the manifest can be read; otherwise they stay empty and
        // everything is deleted. A ParsingException isn't caught here, so it ends the task before
        // anything is deleted.
        objects = GamedataSet{identifier, LoadManifest(identifier)}.Objects();
        sets.push_back(identifier);
    } catch (const UnavailableException&) {
        // Keep no files if the set can't be read.
    }
    const std::vector<TaskBase> both{readers.stored.PruneManifests(sets, stop),
                                     readers.stored.PruneObjects(objects, stop)};
    AWAIT(WhenAll(both));
}

}  // namespace brisklane
