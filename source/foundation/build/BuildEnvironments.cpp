/*
 * Makes the built-in client and build environments and turns environments into lists of defines
 * and readable text. A preset for a build is made from a client environment, of which it keeps
 * both the id and a copy. That copy supplies the client's share when defines are collected, after
 * the build's own. `Details` is separate: it is read from the content on demand and kept until the
 * process is reset.
 */
#include "foundation/build/BuildEnvironments.h"

#include <boost/algorithm/string/join.hpp>

#include "engine/core/Content.h"
#include "engine/core/Format.h"
#include "engine/core/Singleton.h"

namespace brisklane {
namespace {

constexpr const char* appleAccount = "Quvo";
constexpr const char* appleTeam = "QUVO";

// Collects "label: value" lines for the `ToString` methods. `Add` returns the object itself, so
// calls can be chained.
class Lines {
public:
    template <class T>
    Lines& Add(std::string_view label, const T& value) {
        text += Format("{0}: {1}\n", label, value);
        return *this;
    }
    std::string text;
};

// Fills in the members that both kinds of environment inherit from `BaseEnvironment`. All others
// keep the defaults from their declarations, so each factory sets only what differs.
template <class Environment>
Environment Preset(std::string id, int priority, std::string define) {
    Environment preset;
    preset.id = std::move(id);
    preset.priority = priority;
    preset.builtInEnvironment = true;
    preset.environmentScriptingDefine = std::move(define);
    return preset;
}

}  // namespace

const Details* Details::Instance() {
    static std::optional<Details> instance;
    static const engine::OnProcessReset forget([] { instance.reset(); });
    // Only a successful read is kept. If the text is missing or `FromJson` throws, `instance`
    // stays empty and the next call reads again. The returned pointer refers to this static
    // object, so it must not be used after a process reset.
    if (!instance)
        if (const auto text = Content::Text("GeneratedBuildResources/BuildDetails"))
            instance = FromJson<Details>(*text);
    return instance ? &*instance : nullptr;
}

// The values follow the order of the members: id, profile, teamId, account, exportMethod. All are
// strings, so reordering the members would mix them up without a compile error. The export method
// is spelled "ad-hoc", unlike the id.
IOSSigning IOSSigning::AdHocSigning() { return {"adhoc", "adhoc", appleTeam, appleAccount, "ad-hoc"}; }
IOSSigning IOSSigning::StoreSigning() { return {"store", "store", appleTeam, appleAccount, "app-store"}; }
IOSSigning IOSSigning::EnterpriseSigning() {
    return {"enterprise", "enterprise", appleTeam, appleAccount, "enterprise"};
}

ClientEnvironment ClientEnvironment::CreateDevelopmentEnvironment() {
    // Uses `defaultId`, which is also the initial `clientEnvironment` of a `BuildEnvironment`, so
    // a build that names no other client matches this preset.
    auto client = Preset<ClientEnvironment>(defaultId, 10, "CLIENT_DEVELOPMENT");
    client.showDebugMenu = client.showDebugLabels = client.developmentModeEnabled = true;
    return client;
}
ClientEnvironment ClientEnvironment::CreatePreReleaseEnvironment() {
    auto client = Preset<ClientEnvironment>("prerelease", 20, "CLIENT_PRERELEASE");
    client.androidMinification = AndroidMinificationType::Gradle;
    return client;
}
ClientEnvironment ClientEnvironment::CreateReleaseEnvironment() {
    auto client = Preset<ClientEnvironment>("release", 30, "CLIENT_RELEASE");
    client.androidMinification = AndroidMinificationType::Gradle;
    return client;
}

std::vector<std::string> ClientEnvironment::AllScriptingDefines() const {
    // The environment's own define comes first, then the additional ones in their given order.
    // Duplicates are kept.
    std::vector<std::string> defines{environmentScriptingDefine};
    defines.insert(defines.end(), additionalScriptingDefines.begin(), additionalScriptingDefines.end());
    return defines;
}

std::string ClientEnvironment::ToString() const {
    Lines lines;
    lines.Add("Id", id)
        .Add("Environment Scripting Define", environmentScriptingDefine)
        .Add("Priority", priority)
        .Add("iOS Architecture", boost::describe::enum_to_string(iOSArchitecture, ""))
        .Add("Scripting Implementation", ToId(scriptingImplementation))
        .Add("Show Debug Menu", showDebugMenu)
        .Add("Show Debug Labels", showDebugLabels)
        .Add("Script Debugging", scriptDebugging);
    // Left out when script debugging is off, so the number of lines in the text varies.
    if (scriptDebugging) lines.Add("Wait For Managed Debugger", waitForManagedDebugger);
    lines.Add("Compression", ToId(compression))
        .Add("Development Mode Enabled", developmentModeEnabled)
        .Add("Deep Profiling Mode Enabled", deepProfilingModeEnabled)
        .Add("Android Minification", ToId(androidMinification));
    lines.text += "Additional Scripting Defines:\n";
    for (const std::string& define : additionalScriptingDefines) lines.text += "\t" + define + "\n";
    return lines.text;
}

BuildEnvironment BuildEnvironment::CreateAdHocEnvironment(const ClientEnvironment& client) {
    auto build = Preset<BuildEnvironment>("adhoc", 20, "BUILD_ADHOC");
    build.iosSigning = IOSSigning::AdHocSigning();
    // Stores the client's id and a copy of the client together, so `AllScriptingDefines` works on
    // the result right away.
    build.SetClientEnvironment(client);
    return build;
}
BuildEnvironment BuildEnvironment::CreateStoreEnvironment(const ClientEnvironment& client) {
    auto build = Preset<BuildEnvironment>("store", 30, "BUILD_STORE");
    build.androidSigning = AndroidSigning::Upload;
    build.iosSigning = IOSSigning::StoreSigning();
    build.enableAndroidSymbolsGeneration = true;
    build.SetClientEnvironment(client);
    return build;
}

// Sets both members so that they agree. The id is among the described members of the struct, but
// the copy isn't; after reading a build from JSON, `TryMatchClientEnvironmentId` has to supply the
// copy again.
void BuildEnvironment::SetClientEnvironment(const ClientEnvironment& client) {
    clientEnvironment = client.id;
    loadedEnvironment = client;
}
void BuildEnvironment::TryMatchClientEnvironmentId(const ClientEnvironment& client) {
    // With another id nothing changes: an environment that was set earlier stays, and none is set
    // if there was none.
    if (client.id == clientEnvironment) loadedEnvironment = client;
}

std::vector<std::string> BuildEnvironment::AllScriptingDefines() const {
    std::vector<std::string> defines{environmentScriptingDefine};
    // Without a loaded client, the result holds just the build's own define, even if
    // `clientEnvironment` names one.
    if (loadedEnvironment) {
        const std::vector<std::string> more = loadedEnvironment->AllScriptingDefines();
        defines.insert(defines.end(), more.begin(), more.end());
    }
    return defines;
}
// A store build with the release client gives "BUILD_STORE,CLIENT_RELEASE" if the client has no
// additional defines.
std::string BuildEnvironment::ScriptingDefineString() const { return boost::join(AllScriptingDefines(), ","); }

std::string BuildEnvironment::ToString() const {
    // The temporary lives until the end of the statement, and `text` is copied into the result
    // before that. The client id is that of the loaded environment, so it's blank when none has
    // been matched, whatever `clientEnvironment` says.
    return Lines()
        .Add("Id", id)
        .Add("Product Name", productName)
        .Add("Application Id - iOS", iosApplicationIdentifier)
        .Add("Application Id - tvOS", tvosApplicationIdentifier)
        .Add("Application Id - macOS", macosApplicationIdentifier)
        .Add("Application Id - Google Play Store", androidApplicationIdentifier)
        .Add("Application Id - Amazon", amazonApplicationIdentifier)
        .Add("IOS Provisioning Profile Name", iosProvisioningProfileName)
        .Add("TVOS Provisioning Profile Name", tvosProvisioningProfileName)
        .Add("MACOS Provisioning Profile Name", macosProvisioningProfileName)
        .Add("Environment Scripting Define", environmentScriptingDefine)
        .Add("Priority", priority)
        .Add("Client Environment Id", loadedEnvironment ? loadedEnvironment->id : "")
        .Add("Android Distribution", ToId(androidSigning))
        .Add("iOS Signing", iosSigning.id)
        .Add("XCode Version", xcodeVersion.empty() ? "LATEST" : xcodeVersion)
        .Add("Enable Android Symbols Generation", enableAndroidSymbolsGeneration)
        .text;
}

}  // namespace brisklane
