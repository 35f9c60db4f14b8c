#include <fstream>

#include "engine/core/Content.h"
#include "engine/data/Bundles.h"
#include "engine/data/RemoteContent.h"
#include "tests/kit/LocalServer.h"
#include "tests/kit/UnreadableFile.h"
#include "tests/kit/WorldTest.h"

using namespace engine;
using kit::LocalServer;

using BundlesTest = kit::WorldTest;

TEST_F(BundlesTest, DownloadedBundlesAreAvailableOffline) {
    const std::string packed = Bundles::Pack({{"LEVELS.json", "{}"}, {"a picture.png", std::string("\0\n", 2)}});
    const std::uint32_t checksum = Bundles::Checksum(packed);
    std::string address;
    {
        LocalServer server({.Body = packed});
        address = server.Address() + "/levels";
        EXPECT_THROW(Finish(Bundles::Load(address, 3, checksum + 1)), Exception);
        const auto first = Bundles::Load(address, 3, checksum);
        const auto second = Bundles::Load(address, 3, 0);
        Finish(first);
        Finish(second);
        EXPECT_EQ(server.Requests().size(), 2u) << "the second download joins the first";
    }
    const WeakRef<Bundle> bundle = Finish(Bundles::Load(address, 3, checksum));
    EXPECT_EQ(bundle->Text("LEVELS"), "{}");
    EXPECT_EQ(bundle->File("a picture.png")->size(), 2u);
    EXPECT_FALSE(bundle->Text("STAGES"));
    EXPECT_THROW(Finish(Bundles::Load(address, 4, checksum)), Exception) << "another version, while offline";

    Bundles::Unload(bundle);
    EXPECT_FALSE(bundle);
}

TEST_F(BundlesTest, DamagedAndUnreadableBundlesAreDownloadedAgain) {
    LocalServer server({.Body = Bundles::Pack({{"a.txt", "whole"}})});
    Finish(Bundles::Load(server.Address(), 1, 0));
    const std::filesystem::path cached = std::filesystem::directory_iterator(data.folder / "bundles")->path();
    std::filesystem::resize_file(cached, 25);
    EXPECT_EQ(Finish(Bundles::Load(server.Address(), 1, 0))->Text("a"), "whole");
    const kit::UnreadableFile unreadable(cached);
    EXPECT_EQ(Finish(Bundles::Load(server.Address(), 1, 0))->Text("a"), "whole");
}

TEST_F(BundlesTest, InvalidBundlesAreNeitherLoadedNorCached) {
    const std::string opening = Bundles::Pack({});
    for (const std::string& response :
         {std::string("<html>"), opening + "5 a.txt\nabc", opening + "x a.txt\n", opening + "3", opening + "-1 a\n"}) {
        LocalServer server({.Body = response});
        EXPECT_THROW(Finish(Bundles::Load(server.Address(), 1, 0)), FormatException) << response;
        EXPECT_FALSE(Bundles::IsCached(server.Address(), 1)) << response;
    }
    LocalServer missing({.Status = 404, .Body = opening});
    EXPECT_THROW(Finish(Bundles::Load(missing.Address(), 1, 0)), Exception);
}

TEST_F(BundlesTest, ContentIsLoadedFromTheGameOrFromAPack) {
    const std::string packed = Bundles::Pack({{"arcade.txt", "from far"}});
    LocalServer server({.Body = packed});
    std::filesystem::create_directories(data.folder / "content/remote");
    Content::SetRoot(data.folder / "content");
    std::ofstream(data.folder / "content/remote/league.txt") << "at hand";
    std::ofstream(data.folder / "content/remote/catalogue.json")
        << R"([{"Address":")" << server.Address() << R"(","Version":1,"Checksum":)" << Bundles::Checksum(packed)
        << R"(,"Size":)" << packed.size() << R"(,"Keys":["arcade"]}])";

    EXPECT_EQ(Finish(RemoteContent::DownloadSize("league")), 0);
    EXPECT_EQ(Finish(RemoteContent::DownloadSize("arcade")), static_cast<std::int64_t>(packed.size()));
    EXPECT_THROW(Finish(RemoteContent::DownloadSize("..")), ArgumentException);
    const auto download = RemoteContent::DownloadKey("arcade");
    const TaskSource<> onItsWay;  // the real download may be complete by now
    const auto received = std::make_shared<std::atomic<std::int64_t>>(1);
    EXPECT_EQ((RemoteContent::Download{onItsWay.GetTask(), 4, received}).Fraction(), 0.25f);
    Finish(download.Done);
    EXPECT_EQ(download.Fraction(), 1);
    EXPECT_EQ(*download.Received, static_cast<std::int64_t>(packed.size()));
    EXPECT_EQ(Finish(RemoteContent::DownloadSize("arcade")), 0);

    ContentHandle near(RemoteContent::ReadFile("league", ".txt"));
    ContentHandle far(RemoteContent::ReadFile("arcade", ".txt"));
    EXPECT_EQ(Finish(near.Loading()), "at hand");
    EXPECT_EQ(Finish(far.Loading()), "from far");
    EXPECT_TRUE(far.Succeeded());
    far.Release();
    EXPECT_FALSE(far.IsValid());
    EXPECT_THROW(far.Release(), InvalidOperationException);
}
