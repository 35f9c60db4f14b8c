#include "bake/BuildFactsBaker.h"

#include <cstdlib>
#include <fstream>
#include <stdexcept>

#include "engine/core/Records.h"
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

template <class Record>
void Write(const std::filesystem::path& path, const Record& record) {
    std::filesystem::create_directories(path.parent_path());
    std::ofstream(path, std::ios::binary) << engine::ToJson(record);
}

}  // namespace

void BakeBuildFacts(const std::filesystem::path& output) {
    Details details;
    details.BuildIdentifier = Said("BUILD_IDENTIFIER", details.BuildIdentifier);
    details.BuildNumber = std::stoi(Said("BUILD_NUMBER", std::to_string(details.BuildNumber)));
    const ClientEnvironment client = MakeClient(Said("CLIENT_ENVIRONMENT", ClientEnvironment::defaultId));
    Write(output / "GeneratedBuildResources/BuildDetails.json", details);
    Write(output / "environments/environment_client", client);
    BuildEnvironment build = MakeBuild(Said("BUILD_ENVIRONMENT", "adhoc"), client);
    build.iosSigning = MakeSigning(Said("IOS_SIGNING", build.iosSigning.id));
    Write(output / "environments/environment_build", build);
}
