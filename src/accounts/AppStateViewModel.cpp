#include "AppStateViewModel.h"

#include "AppAppearance.h"
#include "AuthEndpoint.h"
#include "Clock.h"
#include "LocalData.h"
#include "NetworkError.h"
#include "PendingWork.h"
#include "ProgramShutdown.h"
#include "SecretsFailure.h"
#include "StartAndWait.h"
#include "UserInput.h"

#include <QCoreApplication>
#include <QScopeGuard>

// Start, switch and end of sessions. Signing in, requests and the person's own profile are in other files.

namespace {

/// Adds the sign-ins of this run to those that were already saved on this computer.
SavedSessions joined(SavedSessions earlier, const SavedSessions& present) {
    if (earlier.sessions.empty())
        return present;
    for (const auto& session : present.sessions)
        earlier.select(session);
    earlier.activeID = present.activeID;
    return earlier;
}

/// Returns true if another attempt can't help, because there is no keyring, or because its content isn't
/// readable for this program.
bool canNeverBeSaved(const std::exception& failure) {
    const auto* const secrets = dynamic_cast<const SecretsFailure*>(&failure);
    return !secrets || secrets->reason == SecretsFailure::Reason::missing;
}

std::optional<SecretsFailure::Reason> refusalIn(const std::exception& failure) {
    using enum SecretsFailure::Reason;
    const auto* const secrets = dynamic_cast<const SecretsFailure*>(&failure);
    const bool isRefusal = secrets && (secrets->reason == locked || secrets->reason == refused);
    return isRefusal ? std::optional(secrets->reason) : std::nullopt;
}

} // namespace

AppStateViewModel::AppStateViewModel()
    : AppStateViewModel(TokenManager(), std::make_shared<NetworkClient>()) {}

AppStateViewModel::AppStateViewModel(TokenManager keyring, std::shared_ptr<SessionNetwork> network)
    : keyring(std::move(keyring))
    , service(std::move(network)) {
    restoring = true;
    sessionID = QUuid::createUuid();
    beginSession();
    signedIn.setBinding([this] { return tokens().has_value(); });
    connect(qApp, &QCoreApplication::aboutToQuit, this, [this] {
        ProgramShutdown::shared().addLastRequest(activeSession->get<PendingWork>().ended(), 8s);
    });
}

AppStateViewModel::~AppStateViewModel() {
    activeSession->releaseParts();
    // Cancelled tasks use the session until they have finished, and others may send further requests.
    do {
        for (const auto& task : asking)
            task.cancel();
        runReadyTasks();
    } while (!asking.empty());
}

std::optional<Account> AppStateViewModel::account() const {
    const auto active = tokens();
    return active ? active->account : std::nullopt;
}

std::vector<Account> AppStateViewModel::accounts() const {
    std::vector<Account> accounts;
    for (const auto& session : saved.value().sessions)
        if (session.account)
            accounts.push_back(*session.account);
    return accounts;
}

AppAppearance* AppStateViewModel::appearance() const {
    return &activeSession->get<AppAppearance>();
}

std::optional<QString> AppStateViewModel::accessToken() const {
    const auto active = tokens();
    return active ? std::optional(active->accessToken) : std::nullopt;
}

void AppStateViewModel::requestNewChat() {
    if (signedIn)
        newChatRequest = sessionID.value();
}

void AppStateViewModel::startRestoring() {
    if (!restorable || busy)
        return;
    error = QString();
    restoreBegan = false;
    restoring = true;
    scope.start(restore());
}

void AppStateViewModel::startSwitch(const QString& id) {
    if (const auto known = saved.value().session(id))
        scope.start(switchAccount(*known->account));
}

void AppStateViewModel::startRemoval(const QString& id) {
    if (const auto known = saved.value().session(id))
        scope.start(removeSavedAccount(*known->account));
}

void AppStateViewModel::startSignOut() {
    const auto active = account();
    if (!active)
        return;
    // Remember the account, because another one may be active when the pending work has ended.
    scope.start([this, active = *active]() -> Task<> {
        co_await activeSession->get<PendingWork>().ended();
        co_await remove(active);
    });
}

void AppStateViewModel::startConfirming() {
    scope.start([this]() -> Task<> {
        try {
            co_await confirmAccount();
        } catch (const std::exception& failure) {
            log.error("Account read failed. Code %1", codeOf(failure));
        }
    });
}

void AppStateViewModel::startCountingUnread() {
    if (!counting.isRunning())
        counting = scope.start(countUnread());
}

void AppStateViewModel::checkSession(const QUuid& start) const {
    if (sessionID.value() == start)
        return;
    checkCancelled();
    throw Interrupted();
}

// Saved sign-ins

Task<> AppStateViewModel::change(std::function<void(SavedSessions&)> apply) {
    const auto lock = co_await savedMutex.lock();
    SavedSessions unread;
    const auto applied = [&] {
        auto sessions = joined(unread, saved);
        apply(sessions);
        return sessions;
    };
    SavedSessions stored;
    try {
        // Sign-ins that couldn't be read at the start may still exist. Read them again, don't overwrite them.
        if (!savedWasRead)
            unread = (co_await keyring.load()).value_or(SavedSessions());
        stored = applied();
        // If the person has refused to create a keyring, don't ask again.
        co_await keyring.save(stored, {.asks = refusal != SecretsFailure::Reason::refused});
        refusal.reset();
        savedWasRead = true;
        restorable = false;
    } catch (const std::exception& failure) {
        refusal = refusalIn(failure);
        // A sign-in that can't be saved is valid until the program ends.
        if (refusal != SecretsFailure::Reason::refused && (savedWasRead || !canNeverBeSaved(failure)))
            throw;
    }
    // Tokens may have been renewed while the desktop was saving.
    saved = applied();
    if ((saved.value() != stored || refusal) && !keeping.isRunning())
        keeping = scope.start(keepSaved());
}

void AppStateViewModel::use(SavedSessions sessions) {
    saved = std::move(sessions);
    if (!keeping.isRunning())
        keeping = scope.start(keepSaved());
}

Task<> AppStateViewModel::keepSaved() {
    bool told = false;
    for (auto delay = 5s; savedWasRead; delay = std::min(delay * 2, 300s)) {
        try {
            const auto lock = co_await savedMutex.lock();
            const auto present = saved.value();
            // Don't ask for the keyring's password again with each attempt.
            co_await keyring.save(present, {.asks = !refusal});
            refusal.reset();
            if (saved.value() == present)
                co_return;
            continue;
        } catch (const std::exception& failure) {
            log.error("Saving renewed tokens failed. Code %1", codeOf(failure));
            refusal = refusalIn(failure);
            if (refusal && !std::exchange(told, true))
                accountError =
                    tr("Your sign-in isn’t kept, because your desktop’s password store is closed. Unless "
                       "you open it, you’ll have to sign in again when Vyn OS next starts.");
        }
        co_await sleepFor(delay);
    }
}

// Start

Task<> AppStateViewModel::restore() {
    if (restoreBegan)
        co_return;
    restoreBegan = true;
    restorable = false;
    const auto start = sessionID.value();
    try {
        {
            const auto lock = co_await savedMutex.lock();
            const auto done = qScopeGuard([this] { restoring = false; });
            const auto loaded = co_await keyring.load();
            savedWasRead = true;
            if (!loaded)
                co_return;
            saved = *loaded;
            beginSession();
        }
        co_await confirmAccount();
    } catch (const std::exception& failure) {
        if (sessionID.value() != start)
            co_return;
        restorable = !savedWasRead && !canNeverBeSaved(failure);
        if (!account())
            error = describe(failure);
        log.error("Session restore failed. Code %1", codeOf(failure));
    }
}

/// Asks the service which account the active token belongs to. The saved account is already visible by then.
Task<> AppStateViewModel::confirmAccount() {
    const auto start = sessionID.value();
    const auto known = account();
    if (!known)
        co_return;
    const auto fresh = co_await authenticated<Account>(AuthEndpoint::me());
    if (sessionID.value() != start || !tokens())
        co_return;
    if (fresh.id != known->id) {
        co_await leave();
        error = tr("Sign in to %1 again.").arg(known->label());
        co_return;
    }
    if (account() != known || fresh == known)
        co_return;
    co_await storeProfile(fresh);
}

// Activating another account

Task<> AppStateViewModel::activate(TokenResponse tokens, QUuid start) {
    if (refresh) {
        try {
            co_await refresh.value();
        } catch (const std::exception&) {
        }
    }
    checkCancelled();
    checkSession(start);
    // Complete this even if the view closes while the desktop is saving the sign-in.
    co_await startAndWait(scope, [this, tokens]() -> Task<> {
        co_await change([tokens](SavedSessions& sessions) { sessions.select(tokens); });
        resetSession();
    });
}

Task<> AppStateViewModel::switchAccount(Account target) {
    const auto known = saved.value().session(target.id);
    const auto active = account();
    if (busy || !switchingID.value().isEmpty() || !known || (active && active->id == target.id))
        co_return;

    const auto start = sessionID.value();
    switchingID = target.id;
    const auto done = qScopeGuard([this] {
        switchingID = QString();
        switchingInBackground = false;
    });
    const UserAction userAction;
    accountError = QString();
    error = QString();
    const auto attempt = QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper();
    log.info("Checking saved account for switch %1", attempt);
    try {
        const auto tokens = co_await verifySession(target, start);
        co_await activeSession->get<PendingWork>().ended();
        if (!userAction.isLatest())
            co_await UserInput::shared().waitForPause();
        // Check this when the session begins, because the person may go on to something else while the
        // desktop is saving the sign-in.
        const QObject context;
        connect(this, &AppStateViewModel::sessionBegan, &context,
                [this, userAction] { switchingInBackground = !userAction.isLatest(); });
        co_await activate(tokens, start);
        log.info("Switched account %1", attempt);
    } catch (const std::exception& failure) {
        if (sessionID.value() != start)
            co_return;
        log.error("Switch %1 failed. Code %2", attempt, codeOf(failure));
        const auto message = NetworkError::is(failure, NetworkError::Kind::unauthorized)
                                 ? tr("Sign in to %1 again using Add another account.").arg(target.label())
                                 : tr("Couldn’t switch to %1. %2").arg(target.label(), describe(failure));
        (account() ? accountError : error) = message;
    }
}

/// Returns the tokens of a saved account after the service has confirmed them.
Task<TokenResponse> AppStateViewModel::verifySession(Account account, QUuid start) {
    const auto owner = (co_await sendFor(account.id, AuthEndpoint::me())).as<Account>();
    checkCancelled();
    checkSession(start);
    auto tokens = saved.value().session(account.id);
    if (!tokens || owner.id != account.id)
        throw NetworkError(NetworkError::Kind::unauthorized);
    tokens->account = owner;
    co_return *tokens;
}

void AppStateViewModel::resetSession() {
    activeSession->end();
    sessionID = QUuid::createUuid();
    usedCode.reset();
    refresh.cancel();
    refresh = {};
    browser.cancel();
    error = QString();
    accountError = QString();
    beginSession();
    Q_EMIT sessionEnded();
}

void AppStateViewModel::beginSession() {
    const auto old = std::exchange(activeSession, Session(*this, account().value_or(Account())));
    Q_EMIT appearanceChanged();
    Q_EMIT sessionBegan(*activeSession);
    // Release the old session later, because the views that use it are only about to close.
    if (old)
        QMetaObject::invokeMethod(qApp, [old] { old->releaseParts(); }, Qt::QueuedConnection);
}

// Signing out

Task<> AppStateViewModel::signOut() {
    if (const auto active = account())
        co_await startAndWait(scope, [this, active] { return remove(*active); });
}

Task<> AppStateViewModel::leave() {
    if (const auto active = account())
        co_await startAndWait(scope, [this, id = active->id]() -> Task<> {
            if (co_await forget(id))
                LocalData::remove(id, LocalData::Kind::copy);
        });
}

Task<> AppStateViewModel::removeSavedAccount(Account account) {
    const auto active = this->account();
    if (busy || !switchingID.value().isEmpty() || (active && active->id == account.id))
        co_return;
    (active ? accountError : error) = QString();
    if (const auto known = saved.value().session(account.id))
        co_await remove(*known->account);
}

Task<> AppStateViewModel::remove(Account account) {
    if (!co_await forget(account.id))
        co_return;
    if (const auto problem = LocalData::remove(account.id))
        (this->account() ? accountError : error) = *problem;
}

Task<bool> AppStateViewModel::forget(QString id) {
    // Several refused requests may sign out at the same time, but only the first one ends the session.
    bool wasActive = false;
    try {
        co_await change([id, &wasActive](SavedSessions& sessions) {
            wasActive = sessions.activeID == id;
            sessions.remove(id);
        });
    } catch (const std::exception& failure) {
        (account() ? accountError : error) = tr("Couldn’t sign out. %1").arg(describe(failure));
        co_return false;
    }
    if (wasActive)
        resetSession();
    co_return true;
}

#include "moc_AppStateViewModel.cpp"
