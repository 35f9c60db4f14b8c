#include <cstdio>
#include <fcntl.h>
#include <unistd.h>

#include "app/App.h"
#include "app/RemoteHand.h"
#include "app/ServicesAlone.h"
#include "board/LevelFaults.h"
#include "engine/core/Content.h"
#include "engine/core/Exception.h"

int main(int count, char** arguments) {
    using namespace brisklane;
    try {
        const Options options = Options::Read(count, arguments);
        if (options.help) {
            std::fputs(Options::Help(), stdout);
            return 0;
        }
        const auto program = std::filesystem::read_symlink("/proc/self/exe");
        engine::Content::SetRoot(program.parent_path().parent_path() / "content");
        if (!options.check.empty()) {
            const std::vector<std::string> faults = FindFaultyLevels(options.check);
            for (const std::string& fault : faults) std::fprintf(stderr, "%s\n", fault.c_str());
            return faults.empty() ? 0 : 1;
        }
        if (!options.publish.empty()) {
            Publish(options);
            return 0;
        }
        if (!options.services.empty()) {
            RunServicesAlone(options);
            return 0;
        }
        if (!options.script.empty() && options.script != "-") {
            const int file = open(options.script.c_str(), O_RDONLY);
            if (file < 0) throw engine::Exception("There is no script " + options.script);
            dup2(file, STDIN_FILENO);
            close(file);
        }
        App app(options);
        if (!options.script.empty()) return RemoteHand(app).Run() ? 0 : 1;
        while (!app.IsOver()) app.RunFrame();
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
