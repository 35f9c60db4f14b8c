#pragma once

#include <boost/describe/class.hpp>
#include <string>

#include "engine/device/Device.h"
#include "foundation/network/BackendSettings.h"
#include "game_data/records/ClientManifest.h"
#include "game_data/sets/GamedataSet.h"

namespace brisklane {

// Where the game-data service is, and how the device keeps what it sends.
struct DefaultPylonSettings {
    static constexpr const char* settingsId = "quvo.pylon.default";
    static constexpr const char* Platform = "android";  // of this build, whatever a file says

    std::string Game;
    std::string Secret;
    std::string Version = engine::Device::Facts().AppVersion;
    std::string ForcedGamedataReference;   // a set's key or a reference: played with whatever the service says
    std::string PersistantPath = "pylon";  // in the data folder
    std::string BuiltinPath = "pylon";     // in the package
    bool UseEncryption = false;            // of the objects on the device
    bool EncryptStreamingAssets = false;   // the packaged set is encrypted
    std::string HostnameManifests = BackendSettings::Host();
    std::string HostnameGamedata = BackendSettings::Host();
    std::string HostnameGamedataReferences = BackendSettings::Host();

    // Takes over what isn't blank, and both flags.
    void MergeSettings(const DefaultPylonSettings& other);

    ClientIdentifier MakeClientIdentifier() const { return {Game, Version, Platform, Secret}; }
    GamedataIdentifier MakeForcedGamedataIdentifier() const;  // empty for none
};
BOOST_DESCRIBE_STRUCT(DefaultPylonSettings, (),
                      (Game, Secret, Version, ForcedGamedataReference, PersistantPath, BuiltinPath, UseEncryption,
                       EncryptStreamingAssets, HostnameManifests, HostnameGamedata, HostnameGamedataReferences))

}  // namespace brisklane
