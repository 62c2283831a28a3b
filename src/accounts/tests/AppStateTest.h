#pragma once

#include "AppStateViewModel.h"
#include "Awaiting.h"
#include "TestService.h"

#include <gtest/gtest.h>

/// The program's sign-ins, with a local service and a keyring in memory.
class AppStateTest : public testing::Test {
protected:
    void signIn(const QString& name) {
        const auto email = name + "@example.com";
        ASSERT_TRUE(await(app->requestCode(email)));
        await(app->verify(email, service.code(email)));
        ASSERT_EQ(app->error.value(), QString());
    }
    /// Ends the program and starts it again.
    void restart() {
        app = std::make_unique<AppStateViewModel>();
        await(app->restore());
    }
    size_t requests(const QByteArray& method, const QByteArray& route) const {
        return service.server.requests(method, route).size();
    }

    static inline const QByteArray refreshRoute = "/api/v1/auth/refresh";
    static inline const QByteArray sessionRoute = "/api/v1/auth/me";

    const SecretItem item{bundleIdentifier, "session"};
    TestService service;
    std::unique_ptr<AppStateViewModel> app = std::make_unique<AppStateViewModel>();
};
