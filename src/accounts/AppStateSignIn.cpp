#include "AppStateViewModel.h"
#include "AuthEndpoint.h"
#include "BrowserLogin.h"
#include "Desktop.h"
#include "NetworkError.h"
#include "QRLogin.h"

#include <QScopeGuard>

// The three ways of signing in: a code by e-mail, the web browser, a phone that scans a code.

namespace {

struct Receipt {
    QString message;
};
BOOST_DESCRIBE_STRUCT(Receipt, (), (message))

struct Login {
    TokenResponse tokens;
};
BOOST_DESCRIBE_STRUCT(Login, (), (tokens))

} // namespace

Task<> AppStateViewModel::signIn(TokenResponse tokens) {
    const auto start = sessionID.value();
    tokens.account = co_await service->request<Account>(AuthEndpoint::me(), tokens.accessToken);
    co_await activate(tokens, start);
}

Task<bool> AppStateViewModel::requestCode(QString email) {
    if (busy)
        co_return false;
    busy = true;
    const auto done = qScopeGuard([this] { busy = false; });
    error = QString();
    try {
        co_await service->request<Receipt>(AuthEndpoint::requestCode(email));
        co_return true;
    } catch (const std::exception& failure) {
        error = describe(failure);
    }
    co_return false;
}

Task<> AppStateViewModel::verify(QString email, QString code) {
    if (busy)
        co_return;
    busy = true;
    const auto done = qScopeGuard([this] { busy = false; });
    error = QString();
    const auto start = sessionID.value();
    try {
        if (!usedCode || usedCode->email != email || usedCode->code != code) {
            const auto login = co_await service->request<Login>(AuthEndpoint::login(email, code));
            checkSession(start);
            usedCode = {email, code, login.tokens};
        }
        co_await signIn(usedCode->tokens);
    } catch (const Interrupted&) {
        // Another sign-in was faster.
    } catch (const std::exception& failure) {
        const bool isRefused = NetworkError::is(failure, NetworkError::Kind::unauthorized);
        if (isRefused)
            usedCode.reset();
        error =
            isRefused ? tr("Invalid or expired code. Try again or request another code.") : describe(failure);
    }
}

void AppStateViewModel::startVerifying(const QString& email, const QString& code) {
    scope.start(verify(email, code));
}

void AppStateViewModel::startBrowser() {
    if (busy)
        return;
    error = QString();
    busy = true;
    browserWaiting = true;
    browser = scope.start(signInWithBrowser());
}

Task<> AppStateViewModel::signInWithBrowser() {
    const auto done = qScopeGuard([this] {
        browserWaiting = false;
        busy = false;
    });
    const auto start = sessionID.value();
    try {
        BrowserLogin login(QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper());
        const auto tokens = co_await login.tokens(!accounts().empty(), openAddress);
        browserWaiting = false;
        Q_EMIT activationRequested();
        checkSession(start);
        co_await signIn(tokens);
    } catch (const Interrupted&) {
        // Another sign-in was faster.
    } catch (const std::exception& failure) {
        error = describe(failure);
    }
}

Task<> AppStateViewModel::signInWithQR(std::function<void(const QString&)> display) {
    const auto start = sessionID.value();
    const auto tokens = co_await QRLogin::authorize(service, std::move(display));
    checkSession(start);
    if (busy || !switchingID.value().isEmpty())
        throw Interrupted();
    busy = true;
    const auto done = qScopeGuard([this] { busy = false; });
    co_await signIn(tokens);
}
