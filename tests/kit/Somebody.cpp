/*
 * Registers a guest, links the sign-in, then saves a profile that carries the guest's new id and a
 * foreign device id.
 */
#include "tests/kit/Somebody.h"

#include <gtest/gtest.h>

#include "backend/wire/ProfileBody.h"
#include "engine/core/Json.h"

namespace kit {

TestClient Somebody(const std::string& signIn, std::vector<brisklane::DataItem> game) {
    TestClient one;
    // "google:bob" posts to /v1.0/auth/google/connect, with the whole text as the token.
    const std::string path = "/v1.0/auth/" + signIn.substr(0, signIn.find(':')) + "/connect";
    EXPECT_EQ(one.Post(path, engine::WriteJson(engine::Value::Map{{"token", signIn}})), 200);
    game.push_back({"LastDataSyncDeviceId", "other"});
    game.push_back({"QuvoUserID", one.id});
    EXPECT_EQ(one.Post("/v1.0/profile", brisklane::WriteProfileBody({std::move(game)})), 200);
    return one;
}

}  // namespace kit
