#pragma once

#include <boost/describe/class.hpp>
#include <string>

#include "engine/device/Device.h"
#include "foundation/network/BackendSettings.h"
#include "game_data/records/ClientManifest.h"
#include "game_data/sets/GamedataSet.h"

namespace brisklane {

// The servers for game data, and how the device stores it.
struct DefaultPylonSettings {
    static constexpr const char* settingsId = "quvo.pylon.default";
    static constexpr const char* Platform = "android";  // files can't change the platform

    std::string Game;
    std::string Secret;
    std::string Version = engine::Device::Facts().AppVersion;
    std::string ForcedGamedataReference;   // the key of a set, or a reference to it; overrides the server's choice
    std::string PersistantPath = "pylon";  // in the data folder
    std::string BuiltinPath = "pylon";     // in the built-in content
    bool UseEncryption = false;            // encrypt downloaded objects on the device
    bool EncryptStreamingAssets = false;   // the built-in set is encrypted
    std::string HostnameManifests = BackendSettings::Host();
    std::string HostnameGamedata = BackendSettings::Host();
    std::string HostnameGamedataReferences = BackendSettings::Host();

    // Copies all texts that aren't blank, and both flags.
    void MergeSettings(const DefaultPylonSettings& other);

    ClientIdentifier MakeClientIdentifier() const { return {Game, Version, Platform, Secret}; }
    GamedataIdentifier MakeForcedGamedataIdentifier() const;  // empty if there is none
};
BOOST_DESCRIBE_STRUCT(DefaultPylonSettings, (),
                      (Game, Secret, Version, ForcedGamedataReference, PersistantPath, BuiltinPath, UseEncryption,
                       EncryptStreamingAssets, HostnameManifests, HostnameGamedata, HostnameGamedataReferences))

}  // namespace brisklane
