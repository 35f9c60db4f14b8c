/*
 * Checks how the content of later areas is downloaded, retried and demanded, with a local server
 * in place of the real one. The fixture builds the manager with its progress, status and retry
 * parts, then writes a catalogue that points to the server and makes that folder the content root.
 * Tests start a download, run frames until the parts on screen change, and compare what is visible
 * with what has arrived.
 */
#include <fmt/core.h>

#include "engine/core/Content.h"
#include "engine/data/Bundles.h"
#include "engine/data/Files.h"
#include "engine/device/Device.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/ui/Slider.h"
#include "game/interfaces/LiveEvents.h"
#include "game/texts/TextBrisklane.h"
#include "game_data/AddressableManager.h"
#include "tests/kit/LocalServer.h"
#include "tests/kit/UiTest.h"

namespace brisklane {
namespace {

// Puts the player in the first area that needs downloaded content. Creating the object registers
// it, so a test creates it at the moment when the content becomes necessary.
class FarAhead : public CurrentArea {
public:
    FarAhead() { Register(); }
    int Index() override { return AddressableManager::FirstAreaWithContent; }
};

// The content of the later areas has to be downloaded from a server.
class AddressableManagerTest : public kit::UiTest {
protected:
    AddressableManagerTest()
        : manager(*Build(R"(
            <object>
              <Canvas/><AddressableManager progress="Progress" statusText="Status" retyBtn="Retry"/>
              <object name="Progress"><Slider/></object>
              <object name="Status"><Label/><TextBrisklane/></object>
              <object name="Retry"/>
            </object>)")
                       .Get<AddressableManager>()) {
        RunFrame();
        const std::string pack = Bundles::Pack({{"arcade_parlour.txt", "a parlour"}});
        // Each request gets the same pack, whatever its path. The silent flag is read when a
        // request arrives, so a test can switch it while the server runs.
        server = std::make_unique<kit::LocalServer>([this, pack](const kit::LocalServer::Request&) {
            return kit::LocalServer::Response{.Body = pack, .Silent = silent};
        });
        // The address, checksum and size must belong to the pack served above, so the server has
        // to exist before the catalogue is written.
        ReplaceFile(data.folder / "package/remote/catalogue.json",
                    fmt::format(R"([{{"Address":"{}","Version":1,"Checksum":{},"Size":{},"Keys":["arcade_parlour"]}}])",
                                server->Address(), Bundles::Checksum(pack), pack.size()));
        Content::SetRoot(data.folder / "package");
    }
    // Being offline is a state of the device and not of this fixture, so it would carry over to
    // the next test.
    ~AddressableManagerTest() override { Device::SetOffline(false); }

    // Returns the names of the visible parts, such as "Status Retry".
    std::string Shown() const {
        std::string shown;
        for (const auto& child : manager.Object().Children())
            if (child->IsActive()) shown += (shown.empty() ? "" : " ") + child->name;
        return shown;
    }
    // Runs frames as long as exactly the progress and the status are visible, which is the look of
    // a download under way. The limit of 2000 turns keeps a hanging download from blocking the
    // tests.
    void Download() {
        manager.DownloadAddressable([this] { ++arrived; });
        for (int turn = 0; turn < 2000 && Shown() == "Progress Status"; ++turn) {
            // A silent server sends nothing worth waiting for. The frames alone then have to bring
            // the clock to the time limit.
            if (!silent) MainQueue::WaitForOutsideWork(std::chrono::milliseconds(100));
            RunFrame();
        }
    }

    AddressableManager& manager;
    std::unique_ptr<kit::LocalServer> server;
    std::atomic<bool> silent = false;
    int arrived = 0;
};

TEST_F(AddressableManagerTest, PlayerCanRetryAFailedDownload) {
    EXPECT_EQ(Shown(), "");
    Device::SetOffline(true);
    Download();
    EXPECT_EQ(Shown(), "Status Retry");

    Device::SetOffline(false);
    silent = true;
    const double began = Clock::RealTime();
    Download();
    // A server that never replies is given up after 10 seconds, with the same parts on screen as
    // when the device is offline.
    EXPECT_NEAR(Clock::RealTime() - began, 10, 0.1);
    EXPECT_EQ(Shown(), "Status Retry");
    EXPECT_FALSE(Finish(AddressableManager::CheckAddressableDownloaded()));
    EXPECT_EQ(arrived, 0);
}

TEST_F(AddressableManagerTest, ContentIsDownloadedOnce) {
    Finish(AddressableManager::DownloadAddressable());
    EXPECT_TRUE(Finish(AddressableManager::CheckAddressableDownloaded()));
    EXPECT_TRUE(Finish(AddressableManager::AddressableResourceReadyToLoad("arcade_parlour")));
    EXPECT_FALSE(Finish(AddressableManager::AddressableResourceReadyToLoad("unheard_of")));
    // The content is already on the device: the callback still runs and no part stays visible, but
    // the server has seen a single request in the whole test.
    Download();
    EXPECT_EQ(arrived, 1);
    EXPECT_EQ(Shown(), "");
    EXPECT_EQ(server->Requests().size(), 1u);
}

TEST_F(AddressableManagerTest, MissingContentRestartsTheGameOnReturn) {
    // An empty scene is enough, as the test looks only at whether the splash scene gets loaded.
    ReplaceFile(data.folder / "package/scenes/splash.xml", "<scene/>");
    const auto comeBack = [this] {
        World::SendPaused(true);
        World::SendPaused(false);
        RunFrames(3);
        return Scenes::IsLoaded("splash");
    };
    EXPECT_FALSE(comeBack()) << "the content isn't needed yet";
    const FarAhead area;
    EXPECT_TRUE(comeBack());
}

}  // namespace
}  // namespace brisklane
