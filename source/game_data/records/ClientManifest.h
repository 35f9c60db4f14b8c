#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <string>

#include "engine/core/Value.h"

namespace brisklane {

// Replaces the client secret in logs and messages.
inline constexpr const char* secretMask = "***";

struct ClientExperiment {
    std::string experiment = "default";
    std::string variant = "default";

    bool operator==(const ClientExperiment&) const = default;
};
BOOST_DESCRIBE_STRUCT(ClientExperiment, (), (experiment, variant))

struct ClientIdentifier {
    static constexpr const char* DefaultVariant = "default";

    std::string Game;
    std::string Version;
    std::string Platform;
    std::string Secret;
    std::string Variant = DefaultVariant;

    bool IsVariant() const { return Variant != DefaultVariant; }
    ClientIdentifier WithVariant(std::string variant) const;
    ClientIdentifier WithoutVariant() const { return WithVariant(DefaultVariant); }
    std::string Text() const;  // without the secret
};

BOOST_DEFINE_ENUM_CLASS(ManifestLifecycle, unknown, planned, testing, development, qa, production, deprecated, canceled,
                        retired)

// Defines which set of game data a release of the game uses.
struct ClientManifest {
    static constexpr const char* typeName = "ClientManifest";

    std::string game;
    std::string secret;
    std::string version;
    std::string platform;
    ManifestLifecycle lifecycle = ManifestLifecycle::unknown;
    std::string gamedata;  // the key of the set, or a reference to it
    // The game doesn't use these members: versions of the content with build and tag, and texts by name.
    engine::Value addressables = engine::Value::List();
    engine::Value services = engine::Value::Map();
    engine::Value metadata = engine::Value::Map();

    bool IsValid() const;
};
BOOST_DESCRIBE_STRUCT(ClientManifest, (),
                      (game, secret, version, platform, lifecycle, gamedata, addressables, services, metadata))

}  // namespace brisklane
