#pragma once

#include "AsyncMutex.h"
#include "Log.h"
#include "Observed.h"
#include "Session.h"
#include "SharedPromise.h"
#include "TokenManager.h"

#include <QtQml/qqmlregistration.h>
#include <list>

class AppAppearance;

/// Manages the accounts that are signed in on this computer, and the session of the active one.
///
/// `sessionID` changes whenever another account becomes active or the active one is signed out. An operation
/// that has waited compares it afterwards, and discards its result if the id has changed.
class AppStateViewModel : public QObject, public SessionOwner {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Created once, when the program starts.")

    /// The saved sign-ins are still being read.
    DERIVED(bool, restoring)
    /// The saved sign-ins couldn't be read, but another attempt may succeed.
    DERIVED(bool, restorable)
    DERIVED(QUuid, sessionID)
    /// The account that the program is switching to, or empty.
    DERIVED(QString, switchingID)
    /// An account operation is running: a sign-in, or a change of the profile or the password.
    DERIVED(bool, busy)
    /// The appearance settings of the active account, or those of this computer without a sign-in.
    Q_PROPERTY(AppAppearance* appearance READ appearance NOTIFY appearanceChanged)
    /// An error message for the welcome pages, or empty.
    OBSERVED(QString, error)
    /// An error message for the main window, or empty.
    OBSERVED(QString, accountError)
    /// The page that the settings window shows when it next opens.
    OBSERVED(QString, requestedSettingsPage)
    /// The session in whose main window a new chat should be started, or null.
    OBSERVED(QUuid, newChatRequest)
    DERIVED(bool, signedIn)
    /// The session is ending, but not because the person has asked for it.
    DERIVED(bool, expiring)
    /// Another account is becoming active, while the person has already gone on to something else.
    DERIVED(bool, switchingInBackground)
    /// A sign-in is waiting for the web browser.
    DERIVED(bool, browserWaiting)

public:
    AppStateViewModel();
    AppStateViewModel(TokenManager keyring, std::shared_ptr<SessionNetwork> network);
    ~AppStateViewModel() override;

    std::optional<Account> account() const override;
    /// The saved accounts, in the order of their first sign-in.
    std::vector<Account> accounts() const;
    std::shared_ptr<SessionNetwork> network() const override { return service; }
    /// The current session. Its account is empty before a sign-in.
    const Session& session() const { return *activeSession; }
    AppAppearance* appearance() const;
    QUuid currentSession() const override { return sessionID; }
    std::optional<QString> accessToken() const override;

    // Start, switch and end of sessions
    /// Shows the saved account, then confirms it with the service. Only the first call has an effect.
    Task<> restore();
    Task<> switchAccount(Account account);
    Task<> signOut();
    Task<> removeSavedAccount(Account account);

    // Signing in
    Task<bool> requestCode(QString email);
    Task<> verify(QString email, QString code);
    Q_INVOKABLE void startBrowser();
    Q_INVOKABLE void cancelBrowser() { browser.cancel(); }
    /// Shows a code through `display`, and waits until a phone has approved it.
    Task<> signInWithQR(std::function<void(const QString& qrUrl)> display);

    /// Sends a request of the signed-in account. All of them go through this function. A request that changes
    /// something continues after its page has closed, and only stops if the calling task is cancelled.
    Task<NetworkReply> send(Endpoint endpoint) override;
    template <class T>
    Task<T> authenticated(Endpoint endpoint) {
        const auto start = sessionID.value();
        auto answer = co_await decoded<T>(co_await send(std::move(endpoint)));
        checkSession(start);
        co_return answer;
    }

    // The person's own profile
    struct ProfileChange {
        std::optional<QString> name;
        std::optional<QString> username;
        std::optional<QByteArray> photo;
    };
    Task<> updateProfile(QString id, ProfileChange change);
    Task<> updatePassword(QString id, QString current, QString fresh);

    void requestNewChat();

    // For views, which may close before the operation has finished
    /// Tries again to read the saved sign-ins.
    Q_INVOKABLE void startRestoring();
    void startVerifying(const QString& email, const QString& code);
    Q_INVOKABLE void startSwitch(const QString& id);
    Q_INVOKABLE void startRemoval(const QString& id);
    Q_INVOKABLE void startSignOut();
    /// Reloads the account's names and photo, which another device may have changed.
    void startConfirming();
    /// Counts the unread messages of the inactive accounts.
    Q_INVOKABLE void startCountingUnread();
    /// The result of the last count, by account.
    ObservedValue<QHash<QString, int>> unreadElsewhere;

Q_SIGNALS:
    void appearanceChanged();
    /// Emitted when a new session has begun, to start what works in the background for its account.
    void sessionBegan(const Session& session);
    /// Emitted when a session has ended, to stop everything that belongs to its account.
    void sessionEnded();
    /// Emitted when the person returns from the web browser or starts the program again, to bring its window
    /// to the front.
    void activationRequested();

private:
    std::optional<TokenResponse> tokens() const { return saved.value().active(); }

    /// Changes the saved sign-ins, after all pending changes. The result is saved before it takes effect.
    Task<> change(std::function<void(SavedSessions&)> apply);
    /// Changes the sign-ins immediately, and saves them later.
    void use(SavedSessions sessions);
    /// Saves the current sign-ins in the desktop's keyring. Retries until that succeeds.
    Task<> keepSaved();

    Task<> confirmAccount();
    Task<> activate(TokenResponse tokens, QUuid start);
    Task<TokenResponse> verifySession(Account account, QUuid start);
    Task<> signIn(TokenResponse tokens);
    Task<> signInWithBrowser();

    /// Sends a request of a saved account that isn't active.
    Task<NetworkReply> sendFor(QString account, Endpoint endpoint);
    /// If the token is refused, renews it once for all requests that wait for it, and repeats the request.
    Task<NetworkReply> sendRenewing(Endpoint endpoint);
    Task<> countUnread();
    /// Returns nothing if the service has refused the token.
    Task<std::optional<NetworkReply>> trySend(Endpoint endpoint, QString token);
    Task<std::optional<TokenResponse>> renew(TokenResponse tokens);
    Task<TokenResponse> renewNow(QString refreshToken);
    /// Requests new tokens. Keeps the old refresh token if the service sends no new one.
    Task<TokenResponse> exchange(QString refreshToken);

    /// Returns the active account, or throws if its profile can't be changed now.
    Account editableAccount(const QString& id) const;
    Task<> sendProfile(Account old, ProfileChange changes);
    Task<> storeProfile(Account account);

    /// Signs out the active account after the service has ended its session.
    Task<> leave();
    Task<> remove(Account account);
    /// Removes a saved sign-in from this computer. On failure, shows an error and returns false.
    Task<bool> forget(QString id);
    void resetSession();
    void beginSession();
    /// Throws `Interrupted` if another session has begun in the meantime.
    void checkSession(const QUuid& start) const;

    /// A code can be used only once. If the sign-in fails after that, the next attempt uses the tokens that
    /// the code has provided.
    struct UsedCode {
        QString email;
        QString code;
        TokenResponse tokens;
    };
    std::optional<UsedCode> usedCode;

    QProperty<SavedSessions> saved;
    /// The saved sign-ins have been read. Don't overwrite them before that.
    bool savedWasRead = false;
    /// Set if the person has refused to unlock the desktop's keyring, or to create one.
    std::optional<SecretsFailure::Reason> refusal;
    bool restoreBegan = false;
    AsyncMutex savedMutex;
    /// Lets inactive accounts send one request at a time, because a refresh token can be used only once.
    AsyncMutex othersMutex;
    TokenManager keyring;
    std::shared_ptr<SessionNetwork> service;
    std::optional<Session> activeSession;
    SharedTask<TokenResponse> refresh;
    RunningTask browser;
    RunningTask keeping;
    RunningTask counting;
    /// The tasks that are waiting for a response in `send`. They are cancelled before this object is deleted,
    /// because `send` uses it until the end.
    std::list<RunningTask> asking;
    Log log{"Accounts"};
    TaskScope scope;
};
