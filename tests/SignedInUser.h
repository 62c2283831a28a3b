#pragma once

#include "AppStateViewModel.h"
#include "Awaiting.h"
#include "Json.h"
#include "TestService.h"

/// A person who is signed in to the local service.
struct SignedInUser {
    using Prepare = void (*)(Service& service);

    explicit SignedInUser(const QString& name = "nora", Prepare prepare = nullptr) {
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
    ~SignedInUser() { endSession(); }

    Session session() const { return begun ? *begun : app.session(); }
    /// Returns a new session, as after a restart of the program.
    Session restart() {
        endSession();
        begun.emplace(app, *app.account());
        return *begun;
    }

    TestService service;
    AppStateViewModel app;

private:
    void endSession() {
        if (!begun)
            return;
        begun->releaseParts();
        runReadyTasks();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }

    std::optional<Session> begun;
};
