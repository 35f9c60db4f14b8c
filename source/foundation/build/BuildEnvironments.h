// Describes how this build of the game was made. The build tools write this data.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "foundation/build/BuildOptions.h"

namespace brisklane {

// The initial values describe a build that no tool has numbered. They aren't a substitute for
// missing details: in that case `Instance` returns `nullptr`, and the caller must handle it.
struct Details {
    std::string BuildIdentifier = "local";
    int BuildNumber = 99999;

    // `nullptr` if this build has no details. The next call then tries again.
    static const Details* Instance();
};

// How an iOS build is signed. The factories fill the members by position, so keep their order in
// step with `AdHocSigning` and the others.
struct IOSSigning {
    static constexpr const char* invalidId = "_INVALID_";

    // Starts as `invalidId`, so a signing that nobody has chosen can be told from a real one. A
    // `BuildEnvironment` keeps this value until a factory or a file replaces it.
    std::string id = invalidId;
    std::string profile;
    std::string teamId;
    std::string account;
    std::string exportMethod;

    static IOSSigning AdHocSigning();
    static IOSSigning StoreSigning();
    static IOSSigning EnterpriseSigning();
};

// What client and build environments have in common. The scripting define identifies the
// environment to compiled code and comes first in `AllScriptingDefines`.
struct BaseEnvironment {
    std::string id;
    int priority = 0;
    bool builtInEnvironment = false;
    std::string environmentScriptingDefine;
};

// Options of the game itself, as opposed to those of signing and distribution in
// `BuildEnvironment`. One client environment can be combined with different builds.
struct ClientEnvironment : BaseEnvironment {
    enum class iOSArchitectureEnum { None, ARM64, Universal };
    // Shared by the development preset and the initial `clientEnvironment` below. Files that
    // contain the old id would no longer match if this changed.
    static constexpr const char* defaultId = "development";

    iOSArchitectureEnum iOSArchitecture = iOSArchitectureEnum::Universal;
    ScriptingImplementationType scriptingImplementation = ScriptingImplementationType::Default;
    bool showDebugMenu = false;
    bool showDebugLabels = false;
    bool scriptDebugging = false;
    // `ToString` shows this only if `scriptDebugging` is set.
    bool waitForManagedDebugger = false;
    bool developmentModeEnabled = false;
    bool deepProfilingModeEnabled = false;
    CompressionType compression = CompressionType::Default;
    // Added after `environmentScriptingDefine`, in this order.
    std::vector<std::string> additionalScriptingDefines;
    AndroidMinificationType androidMinification = AndroidMinificationType::None;

    static ClientEnvironment CreateDevelopmentEnvironment();
    static ClientEnvironment CreatePreReleaseEnvironment();
    static ClientEnvironment CreateReleaseEnvironment();

    std::vector<std::string> AllScriptingDefines() const;
    std::string ToString() const;
};

// Refers to its client environment in two ways: by id, which is part of the described data, and by
// a copy, which exists only in memory. After reading a build, call `TryMatchClientEnvironmentId`
// with the client, or the client's defines are missing from the results.
struct BuildEnvironment : BaseEnvironment {
    std::string clientEnvironment = ClientEnvironment::defaultId;  // the id of a ClientEnvironment
    AndroidSigning androidSigning = AndroidSigning::Development;
    IOSSigning iosSigning;
    // `ToString` shows an empty version as "LATEST" too.
    std::string xcodeVersion = "LATEST";
    std::string amazonApplicationIdentifier = "com.quvo.game";
    std::string androidApplicationIdentifier = "com.quvo.game";
    std::string iosApplicationIdentifier = "com.quvo.game";
    std::string tvosApplicationIdentifier = "com.quvo.game";
    std::string macosApplicationIdentifier = "com.quvo.game";
    std::string iosProvisioningProfileName = "profile";
    std::string tvosProvisioningProfileName = "profile";
    std::string macosProvisioningProfileName = "profile";
    std::string productName = "Game";
    bool enableAndroidSymbolsGeneration = false;  // slows down builds

    static BuildEnvironment CreateAdHocEnvironment(const ClientEnvironment& client);
    static BuildEnvironment CreateStoreEnvironment(const ClientEnvironment& client);

    // Empty until a client environment with the right id has been set.
    const std::optional<ClientEnvironment>& LoadedEnvironment() const { return loadedEnvironment; }
    // Replaces the id as well, so it can switch to a different client.
    // `TryMatchClientEnvironmentId` instead keeps the id and takes the client only if it fits.
    void SetClientEnvironment(const ClientEnvironment& client);
    void TryMatchClientEnvironmentId(const ClientEnvironment& client);

    // Includes the defines of the client environment.
    std::vector<std::string> AllScriptingDefines() const;
    // The same defines in the same order, joined by commas without spaces.
    std::string ScriptingDefineString() const;
    std::string ToString() const;

private:
    // A copy, so later changes to the client that was passed in don't show here. It's left out of
    // the description below.
    std::optional<ClientEnvironment> loadedEnvironment;
};

// Code that goes through the described members sees just those listed here, so a new member must
// be added to its list as well. Inherited members come from the list of the base class, which is
// why `BaseEnvironment` is named as a base.
BOOST_DESCRIBE_STRUCT(Details, (), (BuildIdentifier, BuildNumber))
BOOST_DESCRIBE_STRUCT(IOSSigning, (), (id, profile, teamId, account, exportMethod))
BOOST_DESCRIBE_STRUCT(BaseEnvironment, (), (id, priority, builtInEnvironment, environmentScriptingDefine))
BOOST_DESCRIBE_ENUM(ClientEnvironment::iOSArchitectureEnum, None, ARM64, Universal)
BOOST_DESCRIBE_STRUCT(ClientEnvironment, (BaseEnvironment),
                      (iOSArchitecture, scriptingImplementation, showDebugMenu, showDebugLabels, scriptDebugging,
                       waitForManagedDebugger, developmentModeEnabled, deepProfilingModeEnabled, compression,
                       additionalScriptingDefines, androidMinification))
BOOST_DESCRIBE_STRUCT(BuildEnvironment, (BaseEnvironment),
                      (clientEnvironment, androidSigning, iosSigning, xcodeVersion, amazonApplicationIdentifier,
                       androidApplicationIdentifier, iosApplicationIdentifier, tvosApplicationIdentifier,
                       macosApplicationIdentifier, iosProvisioningProfileName, tvosProvisioningProfileName,
                       macosProvisioningProfileName, productName, enableAndroidSymbolsGeneration))

}  // namespace brisklane
