/*
 * Gathers the release date, build number and chosen environments, and saves them as small files
 * under the output folder. The lookup helpers compare an id with a fixed list of predefined
 * environments and throw when none matches, so a misspelled variable stops the bake instead of
 * giving a default build. The client comes before the build environment, which is created from it,
 * and the signing is replaced last because its default is the one that the build brings along.
 */
#include "bake/BuildFactsBaker.h"

#include <boost/algorithm/string/replace.hpp>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <stdexcept>

#include "bake/Output.h"
#include "engine/core/Json.h"
#include "engine/data/Publication.h"
#include "foundation/build/BuildEnvironments.h"

namespace {

using namespace brisklane;

// A variable that is set but empty counts as missing, so the fallback applies then too.
std::string EnvironmentValue(const char* name, const std::string& fallback) {
    const char* value = std::getenv(name);
    return value && *value ? value : fallback;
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

// Returns the seconds since 1970 followed by a line break, or an empty text if git fails or the
// folder has no commits. The path is quoted for the shell: a folder named it's becomes 'it'\''s'.
std::string DateOfLastCommit(const std::filesystem::path& folder) {
    // Containers often build as another user than the owner of the files, which git rejects by default.
    const std::string command = "git -c safe.directory='*' -C '" +
                                boost::replace_all_copy(folder.string(), "'", "'\\''") +
                                "' log -1 --format=%ct 2>/dev/null";
    std::string date(20, '\0');
    FILE* git = popen(command.c_str(), "r");
    // The text shrinks to what was really read, or to nothing if the command didn't start. Without
    // this, the zero bytes would stay and the date would never look empty to DateOfRelease.
    date.resize(git ? std::fread(date.data(), 1, date.size(), git) : 0);
    if (git) pclose(git);
    return date;
}

std::string DateOfNewestFile(const std::filesystem::path& folder) {
    auto newest = std::filesystem::file_time_type::min();
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder))
        if (file.is_regular_file()) newest = std::max(newest, file.last_write_time());
    // The file clock may count from another epoch than the system clock, so the time is converted
    // before its seconds are counted.
    const auto date = std::chrono::file_clock::to_sys(newest).time_since_epoch();
    return std::to_string(std::chrono::floor<std::chrono::seconds>(date).count());
}

std::string DateOfRelease(const std::filesystem::path& content) {
    std::string date = EnvironmentValue("SOURCE_DATE_EPOCH", "");
    if (date.empty()) date = DateOfLastCommit(content);
    // Going through a number drops the line break from git, so "1700000000\n" is saved as
    // "1700000000". A text that doesn't start with a number throws.
    return std::to_string(std::stoll(date.empty() ? DateOfNewestFile(content) : date));
}

}  // namespace

void BakeBuildFacts(const std::filesystem::path& content, const std::filesystem::path& output) {
    WriteIfChanged(output / engine::releaseDateFile, DateOfRelease(content));
    Details details;
    details.BuildIdentifier = EnvironmentValue("BUILD_IDENTIFIER", details.BuildIdentifier);
    details.BuildNumber = std::stoi(EnvironmentValue("BUILD_NUMBER", std::to_string(details.BuildNumber)));
    const ClientEnvironment client = MakeClient(EnvironmentValue("CLIENT_ENVIRONMENT", ClientEnvironment::defaultId));
    WriteIfChanged(output / "GeneratedBuildResources/BuildDetails.json", engine::ToJson(details));
    WriteIfChanged(output / "environments/environment_client", engine::ToJson(client));
    BuildEnvironment build = MakeBuild(EnvironmentValue("BUILD_ENVIRONMENT", "adhoc"), client);
    build.iosSigning = MakeSigning(EnvironmentValue("IOS_SIGNING", build.iosSigning.id));
    WriteIfChanged(output / "environments/environment_build", engine::ToJson(build));
}
