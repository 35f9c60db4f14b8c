#include "app/DesktopPrograms.h"

#include <SDL.h>
#include <algorithm>
#include <string>

#include "engine/core/Log.h"
#include "sdk/Browser.h"
#include "sdk/ShareSheet.h"
#include "social/Mail.h"

namespace brisklane {

namespace {

// Opens only web and mail addresses. The game server can also send addresses, and other kinds could start any program.
void OpenExternally(const std::string& address) {
    constexpr std::string_view known[] = {"https://", "http://", "mailto:"};
    const auto begins = [&address](std::string_view scheme) { return address.starts_with(scheme); };
    if (std::ranges::none_of(known, begins))
        LogWarning("Can't open {}: only web and mail addresses are allowed", address);
    else if (SDL_OpenURL(address.c_str()) != 0)
        LogWarning("Can't find a program that opens {}: {}", address.substr(0, address.find('?')), SDL_GetError());
}

}  // namespace

void UseDesktopPrograms() {
    Browser::Instance().opened.Add(OpenExternally);
    ShareSheet::Instance().opened.Add([](const ShareSheet::Message& message) {
        OpenExternally(MailtoLink("", message.title, message.text + "\n" + message.link));
    });
}

}  // namespace brisklane
