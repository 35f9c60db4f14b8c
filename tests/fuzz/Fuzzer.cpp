// The functions that libFuzzer calls. BRISKLANE_FUZZ selects a target. Without it, lists all targets and their seeds.
#include <cstdio>
#include <cstdlib>
#include <filesystem>

#include "engine/core/Clock.h"
#include "engine/core/Exception.h"
#include "engine/core/Log.h"
#include "engine/data/DataFolder.h"
#include "tests/fuzz/Fuzz.h"

static const FuzzTarget* target = nullptr;

// This library leaks a few bytes when it rejects a damaged file.
extern "C" const char* __lsan_default_suppressions() { return "leak:libvorbisfile"; }

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    const char* name = std::getenv("BRISKLANE_FUZZ");
    const auto found = FuzzTarget::All().find(name ? name : "");
    if (found == FuzzTarget::All().end()) {
        for (const auto& [known, one] : FuzzTarget::All()) std::printf("%s %s\n", known.c_str(), one.seeds);
        std::exit(name != nullptr);
    }
    target = &found->second;
    engine::SetLogEnabled(false);
    engine::DataFolder::SetRoot(std::filesystem::temp_directory_path() / "brisklane-fuzz" / found->first);
    engine::Clock::UseManualTime(std::chrono::sys_days(std::chrono::year(2026) / 3 / 1));
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* bytes, std::size_t size) {
    try {
        target->read({reinterpret_cast<const char*>(bytes), size});
    } catch (const engine::Exception&) {
    }
    return 0;
}
