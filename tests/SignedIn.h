#pragma once

#include "Awaiting.h"
#include "Json.h"
#include "MacSession.h"
#include "TestService.h"

/// A person who is signed in to the local service.
struct SignedIn {
    using Prepare = void (*)(Service& service);

    explicit SignedIn(const QString& name = "nora", Prepare prepare = nullptr) {
        if (prepare)
            prepare(service);
        const auto tokens = service.signIn(name);
        const auto id = service.id(name);
        service.secrets.items[{bundleIdentifier, "session"}] =
            encodeJson(SavedSessions{.sessions = {{.accessToken = tokens.accessToken,
                                                   .refreshToken = tokens.refreshToken,
                                                   .account = Account{.id = id, .displayName = name}}},
                                     .activeID = id});
        await(app.restore());
    }
    MacSession session() { return {app, *app.account()}; }

    TestService service;
    AppStateViewModel app;
};
