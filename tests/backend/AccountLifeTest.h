#pragma once

#include <optional>
#include <string>

#include "backend/accounts/AccountSearch.h"
#include "backend/accounts/PreviousAccount.h"
#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/profile/CloudProfileDataManager.h"
#include "backend/session/Outbox.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/data/DataFolder.h"
#include "game/interfaces/Consent.h"
#include "server/framework/Database.h"
#include "tests/kit/ChooseProgress.h"
#include "tests/kit/PlayerTest.h"
#include "tests/kit/RealBackend.h"

namespace brisklane {

// Follows accounts from the first start on, with the real game server.
class AccountLifeTest : public kit::PlayerTest {
protected:
    // Starts the game as if in a new process. Returns the player's id.
    std::string Start() {
        QuvoBackendService::Reset();
        Outbox::Reset();
        PreviousAccount::Reset();
        Restart();
        if (!CloudProfileDataManager::Instance()) SceneObject::Create("Cloud").Add<CloudProfileDataManager>();
        adult.emplace();
        AccountLinks().AuthServiceInitialise();
        Finish(AccountLinks().LoadUserIdentity());
        return Session().userID;
    }
    // Starts the game and compares the profile with the server's copy.
    std::string StartWithProfile() {
        Start();
        RunAndChoose(CloudProfileDataManager::Instance()->DownloadProfileData());
        RunAndChoose(AccountSearch::ReturnToEarlierAccount());
        CloudProfileDataManager::Instance()->FinishUploads();
        return Session().userID;
    }
    // Runs until the task is done, and chooses the progress if the game asks.
    virtual void RunAndChoose(const TaskBase& task) {
        EXPECT_TRUE(Await([&] {
            if (ChoosePlayerProgressionPopup::Instance()) kit::ChooseProgress(choice);
            return task.IsDone();
        }));
    }
    // Returns a client with the token of the game's own player.
    kit::TestClient Self() {
        kit::TestClient self;
        self.token = Session().authIdentityToken.Token;
        return self;
    }
    // If the sign-in belongs to another account, these functions also change to it.
    AccountResult LinkWithGoogle(const std::string& user) {
        return Enter(AccountLinks().LinkWithGoogle("google:" + user));
    }
    AccountResult LinkWithFacebook(const std::string& user) {
        return Enter(AccountLinks().LinkWithFacebook("facebook:" + user, user, user));
    }
    AccountResult Enter(const Task<AccountResult>& linking) {
        const AccountResult result = Finish(linking);
        if (result != AccountResult::ACCOUNT_LOGIN) return result;
        const Task<AccountChange> change = AccountLinks().EnterLinkedAccount();
        RunAndChoose(change);
        return change.Result() == AccountChange::Changed ? result : AccountResult::FAILED;
    }
    bool UnlinkGoogle() { return Finish(AccountLinks().LogoutWithGoogle()); }
    bool LeaveAccount() {
        const Task<bool> leaving = AccountLinks().LeaveAccount();
        RunAndChoose(leaving);
        return leaving.Result();
    }
    bool DeleteUser() { return Finish(AccountLinks().DeleteUser()); }

    // Connects the game to the server with this name. Creates a new server if there is none.
    void GoTo(const std::string& name) {
        if (name == current) return;
        services.reset();
        const std::filesystem::path folder = data.folder / "services";
        std::filesystem::rename(folder, data.folder / current);
        if (std::filesystem::exists(data.folder / name)) std::filesystem::rename(data.folder / name, folder);
        current = name;
        services.emplace();
    }

    // Restarts the server, and reads from its database or changes it in between.
    std::optional<server::Fields> Query(const std::string& sql, const std::vector<Value>& values = {}) {
        services.reset();
        const std::optional<server::Fields> row =
            server::Database(data.folder / "services/services.db").Row(sql, values);
        const std::filesystem::path root = DataFolder::Root();
        DataFolder::SetRoot(data.folder);
        services.emplace();
        DataFolder::SetRoot(root);
        return row;
    }

    struct Adult : Consent {
        Adult() { Register(); }
        bool IsCoppaUser() override { return false; }
    };
    std::optional<Adult> adult;
    ProgressionType choice = ProgressionType::Local;
    std::optional<kit::RealBackend> services{std::in_place};
    std::string current = "first";
};

}  // namespace brisklane
