#pragma once

#include <optional>
#include <string>

#include "backend/accounts/PreviousAccount.h"
#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/profile/CloudProfileDataManager.h"
#include "backend/session/Outbox.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/data/DataFolder.h"
#include "server/framework/Database.h"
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
        AccountLinks().AuthServiceInitialise();
        Finish(AccountLinks().LoadUserIdentity());
        return Session().userID;
    }
    // Starts the game and compares the profile with the server's copy.
    std::string StartWithProfile() {
        Start();
        SceneObject::Create("Cloud").Add<CloudProfileDataManager>();
        Finish(CloudProfileDataManager::Instance()->DownloadProfileData());
        CloudProfileDataManager::Instance()->FinishUploads();
        return Session().userID;
    }
    // Returns a client with the token of the game's own player.
    kit::TestClient Self() {
        kit::TestClient self;
        self.token = Session().authIdentityToken.Token;
        return self;
    }
    AccountResult LinkWithGoogle(const std::string& user) {
        return Finish(AccountLinks().LinkWithGoogle("google:" + user));
    }
    AccountResult LinkWithFacebook(const std::string& user) {
        return Finish(AccountLinks().LinkWithFacebook("facebook:" + user, user, user));
    }
    bool UnlinkGoogle() { return Finish(AccountLinks().LogoutWithGoogle()); }
    bool LeaveAccount() {
        return CallAndWait([this](auto callback) { AccountLinks().LeaveAccount(callback); });
    }
    bool DeleteUser() {
        return CallAndWait([this](auto callback) { AccountLinks().DeleteUser(callback); });
    }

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

    std::optional<kit::RealBackend> services{std::in_place};
    std::string current = "first";
};

}  // namespace brisklane
