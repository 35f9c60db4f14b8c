#include "bake/BuildFactsBaker.h"

#include <cstdlib>
#include <stdexcept>

#include "bake/Output.h"
#include "engine/core/Json.h"
#include "foundation/build/BuildEnvironments.h"

namespace {

using namespace brisklane;

std::string Said(const char* name, const std::string& otherwise) {
    const char* value = std::getenv(name);
    return value && *value ? value : otherwise;
}

ClientEnvironment MakeClient(const std::string& id) {
    for (const ClientEnvironment& client :
         {ClientEnvironment::CreateDevelopmentEnvironment(), ClientEnvironment::CreatePreReleaseEnvironment(),
          ClientEnvironment::CreateReleaseEnvironment()})
        if (client.id == id) return client;
    throw std::runtime_error("There is no client environment " + id);
}

BuildEnvironment MakeBuild(const std::string& id, const ClientEnvironment& client) {
    for (const BuildEnvironment& build :
         {BuildEnvironment::CreateAdHocEnvironment(client), BuildEnvironment::CreateStoreEnvironment(client)})
        if (build.id == id) return build;
    throw std::runtime_error("There is no build environment " + id);
}

IOSSigning MakeSigning(const std::string& id) {
    for (const IOSSigning& signing :
         {IOSSigning::AdHocSigning(), IOSSigning::StoreSigning(), IOSSigning::EnterpriseSigning()})
        if (signing.id == id) return signing;
    throw std::runtime_error("There is no iOS signing " + id);
}

}  // namespace

void BakeBuildFacts(const std::filesystem::path& output) {
    Details details;
    details.BuildIdentifier = Said("BUILD_IDENTIFIER", details.BuildIdentifier);
    details.BuildNumber = std::stoi(Said("BUILD_NUMBER", std::to_string(details.BuildNumber)));
    const ClientEnvironment client = MakeClient(Said("CLIENT_ENVIRONMENT", ClientEnvironment::defaultId));
    WriteWhole(output / "GeneratedBuildResources/BuildDetails.json", engine::ToJson(details));
    WriteWhole(output / "environments/environment_client", engine::ToJson(client));
    BuildEnvironment build = MakeBuild(Said("BUILD_ENVIRONMENT", "adhoc"), client);
    build.iosSigning = MakeSigning(Said("IOS_SIGNING", build.iosSigning.id));
    WriteWhole(output / "environments/environment_build", engine::ToJson(build));
}
