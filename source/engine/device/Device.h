#pragma once

#include <optional>
#include <string>
#include <vector>

namespace engine {

enum class Reachability { None, Carrier, LocalNetwork };

// What there is to know about this machine and this build. Whoever opens a screen adds its facts and those of the
// graphics processor, which stay empty where there is none.
struct DeviceFacts {
    std::string Kind = "Handheld";
    std::string Model;
    std::string OperatingSystem;
    int ApiLevel = 33;     // of the phone that this machine stands for
    std::string Language;  // "English"; "Unknown" when it can't be told
    std::string Culture;   // "en-US"
    std::string Region;    // "US"; "ZZ" for none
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
    std::string MainActivity = "Main";       // the screen of the app that the system shows
    std::string InstallerId;                 // of the app, a store mostly, that installed this one; empty for none
    std::vector<std::string> InstalledApps;  // ids of other apps that can be opened
    std::optional<Reachability> Internet;    // if empty, the network interfaces decide
};

class Device {
public:
    // Gathered at the first use; main thread. Tests and the window write into it.
    static DeviceFacts& Facts();
    // "de_CH" in place of what the system says; "" for none of them.
    static void SetLocale(std::string locale);
    // Made once and kept in the data folder.
    static const std::string& UniqueId();

    static Reachability InternetReachability();
    // For playing offline without pulling the plug: no request gets through.
    static void SetOffline(bool offline);
    static bool IsSetOffline();

    // Off: the screen goes dark when the system's settings say so.
    static void KeepScreenOn(bool on);
    static bool IsScreenKeptOn();

    // For other apps, where there is a window.
    static void CopyToClipboard(const std::string& text);
};

}  // namespace engine
