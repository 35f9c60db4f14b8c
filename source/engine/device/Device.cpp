/*
 * Collects facts about the computer from uname, sysconf, /proc and the environment, and wraps a
 * few SDL services. Facts gathers them once, on first use, and hands out one shared object that
 * callers can change. SetLocale writes to that object, and InternetReachability lets its value
 * override the real network. KeepScreenOn and CopyToClipboard do nothing until SDL's video part is
 * initialised.
 */
#include "engine/device/Device.h"

#include <SDL.h>
#include <atomic>
#include <cstdlib>
#include <fstream>
#include <ifaddrs.h>
#include <map>
#include <net/if.h>
#include <random>
#include <sys/utsname.h>
#include <thread>
#include <unistd.h>

#include "engine/core/Log.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "engine/draw/DisplayLoss.h"

namespace engine {
namespace {

std::atomic<bool> offline = false;

// Skips leading white space, including blank lines. A file that can't be opened gives an empty
// string, on which Gather falls back to the machine type.
std::string FirstLine(const char* path) {
    std::string line;
    std::getline(std::ifstream(path) >> std::ws, line);
    return line;
}

void ReadCpu(DeviceFacts& facts) {
    facts.CpuThreads = static_cast<int>(std::thread::hardware_concurrency());
    std::ifstream file("/proc/cpuinfo");
    // Stops at the first blank line, which ends the block of the first processor.
    for (std::string line; std::getline(file, line) && !line.empty();) {
        const std::size_t colon = line.find(": ");
        if (colon == line.npos) continue;
        if (line.starts_with("model name")) facts.Cpu = line.substr(colon + 2);
        // atoi stops at the decimal point, so "2400.123" gives 2400.
        if (line.starts_with("cpu MHz")) facts.CpuFrequency = std::atoi(line.c_str() + colon + 2);
    }
}

std::string LocaleOfSystem() {
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(variable); value && *value) return value;
    return {};
}

// Reads the language, region and culture from a locale such as "de_CH.UTF-8".
void ReadLocale(std::string locale, DeviceFacts& facts) {
    static const std::map<std::string, std::string> names = {
        {"en", "English"}, {"fr", "French"},     {"de", "German"},   {"it", "Italian"},
        {"es", "Spanish"}, {"pt", "Portuguese"}, {"nl", "Dutch"},    {"pl", "Polish"},
        {"ru", "Russian"}, {"tr", "Turkish"},    {"ja", "Japanese"}, {"ko", "Korean"},
    };
    // "de_CH.UTF-8" becomes "de_CH", which gives German, "CH" and "de-CH". "de" alone gives the
    // region "ZZ" and the culture "de". "sv_SE" is not in the table, so it gives "Unknown" and no
    // culture, but keeps the region "SE".
    locale = locale.substr(0, locale.find_first_of(".@"));
    const std::size_t split = locale.find('_');
    const auto name = names.find(locale.substr(0, split));
    facts.Language = name == names.end() ? "Unknown" : name->second;
    facts.Region = split == locale.npos ? "ZZ" : locale.substr(split + 1);
    facts.Culture = name == names.end() ? "" : name->first + (split == locale.npos ? "" : "-" + facts.Region);
}

DeviceFacts Gather() {
    DeviceFacts facts;
    utsname system{};
    if (uname(&system) == 0) facts.OperatingSystem = std::string(system.sysname) + " " + system.release;
    facts.Model = FirstLine("/sys/class/dmi/id/product_name");
    if (facts.Model.empty()) facts.Model = system.machine;
    // Multiplied as long long, because the number of bytes can exceed 32 bits: 2097152 pages of
    // 4096 bytes are 8192 MB.
    facts.SystemMemory =
        static_cast<int>(static_cast<long long>(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) / (1024 * 1024));
    ReadCpu(facts);
    ReadLocale(LocaleOfSystem(), facts);
    return facts;
}

std::string NewId() {
    std::random_device random;
    std::string id;
    // Padding each part to eight hex digits makes the id 32 characters long, even if a number is
    // small.
    for (int part = 0; part < 4; ++part) id += fmt::format("{:08x}", random());
    return id;
}

}  // namespace

DeviceFacts& Device::Facts() {
    static DeviceFacts facts = Gather();
    return facts;
}

void Device::SetLocale(std::string locale) { ReadLocale(std::move(locale), Facts()); }

const std::string& Device::UniqueId() {
    static std::filesystem::path file;
    static std::string id;
    if (file == DataFolder::Root() / "device_id") return id;
    // Set before the attempt, so that after a failure the next call returns the same id instead of
    // trying again. The id is looked up anew only if the data folder changes.
    file = DataFolder::Root() / "device_id";
    try {
        id = ReadFile(file).value_or("");
        if (id.empty()) ReplaceFile(file, id = NewId());
    } catch (const std::exception&) {
        LogCurrentException("the device's id");
        if (id.empty()) id = NewId();
    }
    return id;
}

Reachability Device::InternetReachability() {
    // The simulated loss wins over a value in Facts, and that wins over the interfaces.
    if (offline) return Reachability::None;
    if (Facts().Internet) return *Facts().Internet;
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return Reachability::None;
    bool up = false;
    // One running interface with an address is enough, apart from loopback. No server is
    // contacted.
    for (const ifaddrs* one = all; one; one = one->ifa_next)
        up |= one->ifa_addr && (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK);
    freeifaddrs(all);
    return up ? Reachability::LocalNetwork : Reachability::None;
}

void Device::SetOffline(bool value) { offline = value; }
bool Device::IsSimulatedOffline() { return offline; }

void Device::KeepScreenOn(bool on) {
    if (!SDL_WasInit(SDL_INIT_VIDEO) || IsDisplayLost()) return;
    if (on)
        SDL_DisableScreenSaver();
    else
        SDL_EnableScreenSaver();
}

bool Device::IsScreenKeptOn() { return !SDL_IsScreenSaverEnabled(); }

void Device::CopyToClipboard(const std::string& text) {
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
}

}  // namespace engine
