#pragma once

#include <optional>
#include <string>
#include <vector>

namespace engine {

enum class Reachability { None, Carrier, LocalNetwork };

// Facts about this device and this build. Without a window, those about the screen and the graphics processor are
// empty.
struct DeviceFacts {
    std::string Kind = "Handheld";
    std::string Model;
    std::string OperatingSystem;
    int ApiLevel = 33;     // of the phone that this computer simulates
    std::string Language;  // for example "English", or "Unknown"
    std::string Culture;   // for example "en-US"
    std::string Region;    // for example "US", or "ZZ" if unknown
    std::string Cpu;
    int CpuFrequency = 0;  // MHz
    int CpuThreads = 0;
    int SystemMemory = 0;  // MB
    std::string Gpu;
    std::string GpuApi;
    int GpuMemory = 0;  // MB
    int GpuShaderLevel = 0;
    int GpuMaxTextureSize = 0;
    int ScreenWidth = 0;
    int ScreenHeight = 0;
    float ScreenDpi = 0;
    std::string AppId = "brisklane";
    std::string AppVersion = "1.0.0";
    std::string ProductName = "Brisklane";
    std::string MainActivity = "Main";
    std::string InstallerId;                 // id of the app that installed this one, usually a store; may be empty
    std::vector<std::string> InstalledApps;  // ids of other apps that can be opened
    std::optional<Reachability> Internet;    // if empty, the network interfaces decide
};

class Device {
public:
    // Collected when first used. Main thread only. The window and tests may change them.
    static DeviceFacts& Facts();
    // Replaces the system's locale, for example with "de_CH". With "", the language and region are unknown.
    static void SetLocale(std::string locale);
    // Created once, and then kept in the data folder.
    static const std::string& UniqueId();

    static Reachability InternetReachability();
    // Simulates a missing connection.
    static void SetOffline(bool offline);
    static bool IsSimulatedOffline();

    static void KeepScreenOn(bool on);
    static bool IsScreenKeptOn();

    // Does nothing without a window.
    static void CopyToClipboard(const std::string& text);
};

}  // namespace engine
