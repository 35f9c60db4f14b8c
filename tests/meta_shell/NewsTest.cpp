/*
 * Checks the picture cache, the announcement popup and the news list by their effects on stored
 * files, a local server's request count, popups and the coin balance. Gifts go straight into the
 * player's profile, and what was shown or collected is remembered outside the popup and panel
 * objects. Two tests therefore repeat an action and expect no second gift. Announcements and
 * topics are written into the loaded data before the tested code reads them.
 */
#include "engine/data/Files.h"
#include "engine/draw/ImageFile.h"
#include "engine/draw/Label.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/AppNoticeData.h"
#include "meta_shell/CurrencyCounter.h"
#include "meta_shell/TopHudManager.h"
#include "meta_shell/news/AppAnnouncementPopup.h"
#include "meta_shell/news/ImageCache.h"
#include "meta_shell/news/NewsItemPanel.h"
#include "tests/kit/Edit.h"
#include "tests/kit/LocalServer.h"
#include "tests/kit/ShownNumber.h"
#include "tests/meta_shell/HomePopupsTest.h"

namespace brisklane {
namespace {

class NewsTest : public HomePopupsTest {
protected:
    // Counts from the starting balance, so a test can state the gift alone: 12 means a profile
    // with DEF_COINS + 12.
    int Coins() const { return player.CoinsCount - UserData::DEF_COINS; }
};

TEST_F(NewsTest, ImageIsDownloadedOnceAndOnlyImagesAreStored) {
    // Pins the file name derived from an address. If it changed, pictures stored under the old
    // name would no longer be found.
    EXPECT_EQ(ImageCache::FileOf("abc").filename(), "1099313834");
    WritePng(Pixels(3, 2), data.folder / "picture.png");
    std::string body = "<html>Log in first</html>";
    // The handler holds body by reference, so a later assignment changes the reply at the same
    // address. body is declared first and thus outlives the server.
    kit::LocalServer server([&body](const auto&) { return kit::LocalServer::Response{.Body = body}; });
    const std::string url = server.Address() + "/news.png";
    EXPECT_FALSE(Finish(ImageCache::Load(url)));
    EXPECT_FALSE(std::filesystem::exists(ImageCache::FileOf(url)));

    body = ReadFile(data.folder / "picture.png").value();
    EXPECT_EQ(Finish(ImageCache::Load(url)).Size(), (Vec2{3, 2}));
    EXPECT_EQ(Finish(ImageCache::Load(url)).Size(), (Vec2{3, 2}));
    // The web page took one request and the picture another. The third load was served from the
    // stored file.
    EXPECT_EQ(server.Requests().size(), 2u);
    // A full disk may have left an incomplete file.
    ReplaceFile(ImageCache::FileOf(url), body.substr(0, 20));
    EXPECT_TRUE(Finish(ImageCache::Load(url)));
    // A PNG cut after 20 bytes ends inside its header chunk, so the stored file is useless and the
    // picture is requested again.
    EXPECT_EQ(server.Requests().size(), 3u);
}

TEST_F(NewsTest, AnnouncementAppearsOnceWithItsGift) {
    AppAnnouncementData& announced = kit::Edit(LoadedGameConfigurations::Instance().appAnnouncementData);
    // Assigning a braced value replaces the whole record, so fields not named here fall back to
    // their defaults.
    announced = {.ShowPopup = true,
                 .Version = "spring",
                 .Titles = {{"English", "Spring"}},
                 .Messages = {{"French", "Le marché"}, {"English", "The market"}},
                 .Rewards = {.CoinReward = 10}};
    AppAnnouncementPopup::OpenIfNew();
    EXPECT_EQ(Top(), eGamePopups::NONE) << "the player is still in the first tutorials";
    EXPECT_EQ(Coins(), 0);

    player.UpdateFtueStageProgress(100);
    for (int time = 0; time < 2; ++time) AppAnnouncementPopup::OpenIfNew();
    // The coins are there before Collect is pressed, so opening the popup grants the gift. A
    // second opening would have made it 20.
    EXPECT_EQ(Coins(), 10);
    Run(1);
    // French comes first in the list, so the text is chosen by language and not by position.
    EXPECT_EQ(Part("Frame/Body/Message").Get<Label>()->text, "The market");
    Press("Frame/Collect");
    Run(1);
    EXPECT_EQ(Top(), eGamePopups::NONE);

    // Close the popup without collecting the gift.
    CreateFromTemplate("home/top_bar", &PopupManager::Instance()->Object());
    RunFrame();
    // Open skips the check for news already seen and grants the gift again: 10 + 10 = 20, although
    // Back closes the popup without collecting.
    AppAnnouncementPopup::Open(announced);
    Run(1);
    PressBack();
    Run(1);
    EXPECT_EQ(Coins(), 20);
    EXPECT_EQ(kit::ShownNumber(TopHudManager::Instance()->Counter(RewardKind::Coins).count->text), player.CoinsCount);
}

TEST_F(NewsTest, MissingImageLeavesNoWhiteBox) {
    kit::LocalServer server([](const auto&) { return kit::LocalServer::Response{.Body = "gone"}; });
    AppAnnouncementPopup::Open({.ImageURL = server.Address() + "/spring.png"});
    Run(1);
    Finish(ImageCache::Load(server.Address() + "/spring.png"));  // shares the popup's download
    EXPECT_TRUE(Await([] { return !Part("Frame/Body/Picture").IsActive(); }));
}

TEST_F(NewsTest, GiftInTheNewsCanBeCollectedOnlyOnce) {
    const NewsTopic topic{.TopicID = "news_test",
                          .CreatedOn = DateTime::Read("2026-02-28"),
                          .RewardList = {{"Gems", 5}, {"Bomb", 1}, {"Gems", 7}},
                          .ItemList = {{"text", eNewsItemCategory::paragraph, "Words"}}};
    NewsManager::Instance().TopicList = {topic};
    EXPECT_EQ(NewsManager::Instance().NewsItemCountWithRewardToCollect(), 1);
    // The second pass builds a new panel for the same topic, so a collected gift can't be
    // remembered in the panel itself.
    SceneObject& canvas = Build("<object><Canvas/></object>");
    for (int time = 0; time < 2; ++time) {
        auto& panel = *CreateFromTemplate("news/item", &canvas)->Get<NewsItemPanel>();
        panel.FillDetail(topic);
        EXPECT_EQ(panel.timerTxt->text, time == 0 ? "1m ago" : "1d 12h ago") << "to a new player, all news is new";
        EXPECT_EQ(panel.collectBtn->IsActiveSelf(), time == 0);
        panel.OnCollect();
        // The two Gems entries add up to 5 + 7 = 12. The second pass calls OnCollect although the
        // button is hidden, and the sum must stay 12.
        EXPECT_EQ(Coins(), 12);
        Run(1.1);
        EXPECT_FALSE(panel.rewardsPanel->IsActiveSelf());
        Clock::MoveWallClock(std::chrono::hours(36));
    }
    EXPECT_EQ(player.BoosterQuantity(BoostType::Rainbow), UserData::DEF_PREGAME_BOOSTERS + 1);
    EXPECT_EQ(NewsManager::Instance().NewsItemCountWithRewardToCollect(), 0);
}

TEST_F(NewsTest, BuiltInNewsHaveTextsAndValidGifts) {
    // With an empty list the loop below would pass without checking a thing.
    ASSERT_FALSE(NewsManager::Instance().TopicList.empty());
    for (const NewsTopic& topic : NewsManager::Instance().TopicList) {
        // An entry lost on the way from the list to the reward makes the two sizes differ.
        EXPECT_EQ(RewardItems(topic.Reward()).size(), topic.RewardList.size());
        // A text equal to its id counts as missing. Each topic also needs at least one item,
        // because at(0) throws on an empty list.
        for (const std::string& id : {topic.TopicTitle, topic.TopicSubTitle, topic.ItemList.at(0).ItemValue})
            EXPECT_NE(LanguageManager::Instance().GetTextFromID(id), id);
    }
}

}  // namespace
}  // namespace brisklane
