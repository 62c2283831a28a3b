#pragma once

#include "Answer.h"
#include "Gate.h"
#include "Log.h"
#include "Observed.h"
#include "Session.h"
#include "TokenManager.h"

#include <QtQml/qqmlregistration.h>
#include <list>

class AppAppearance;

/// Who is signed in on this computer, and the session that follows from it.
///
/// `sessionID` names the session. It changes whenever another account becomes active or the active one is
/// signed out; an operation that waited compares it afterwards, and drops its result when it has changed.
class AppStateViewModel : public QObject, public SessionOwner {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("There is one, made at start.")

    /// The saved sign-ins are still being read.
    DERIVED(bool, restoring)
    /// They could not be read; trying again may help.
    DERIVED(bool, restorable)
    DERIVED(QUuid, sessionID)
    /// The account that a switch is making active; empty for none.
    DERIVED(QString, switchingID)
    /// An account operation runs: a sign-in, or a change of profile or password.
    DERIVED(bool, busy)
    /// The look that the active account has chosen, or the one chosen while nobody is signed in.
    Q_PROPERTY(AppAppearance* appearance READ appearance NOTIFY appearanceChanged)
    /// Shown by the welcome screens; empty for none.
    OBSERVED(QString, error)
    /// Shown by the main window; empty for none.
    OBSERVED(QString, accountError)
    /// The page that the settings window shows when it next opens.
    OBSERVED(QString, requestedSettingsPage)
    /// The session whose main window shall start a new chat; null for none.
    OBSERVED(QUuid, newChatRequest)
    DERIVED(bool, signedIn)
    /// The session is ending although nobody has asked for it.
    DERIVED(bool, expiring)
    /// Another account takes its place while the person is at something else.
    DERIVED(bool, unawaited)
    /// A browser sign-in waits for the browser to come back.
    DERIVED(bool, browserWaiting)

public:
    AppStateViewModel();
    AppStateViewModel(TokenManager keyring, std::shared_ptr<SessionNetwork> network);
    ~AppStateViewModel() override;

    std::optional<Account> account() const override;
    /// In the order of their first sign-in.
    std::vector<Account> accounts() const;
    std::shared_ptr<SessionNetwork> network() const override { return service; }
    /// The present one; without an account while nobody is signed in.
    const Session& session() const { return *present; }
    AppAppearance* appearance() const;
    QUuid currentSession() const override { return sessionID; }
    std::optional<QString> accessToken() const override;

    // Start, switch and end of sessions
    /// Shows the saved account, then confirms it with the service. Only the first call does anything.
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

    /// The one road by which a request of the signed-in account reaches the service. What changes something
    /// there ends although its page has closed: only who is cancelled takes it back.
    Task<NetworkReply> send(Endpoint endpoint) override;
    template <class T>
    Task<T> authenticated(Endpoint endpoint) {
        const auto start = sessionID.value();
        auto answer = co_await decoded<T>(co_await send(std::move(endpoint)));
        checkSession(start);
        co_return answer;
    }

    // The own profile
    struct ProfileChange {
        std::optional<QString> name;
        std::optional<QString> username;
        std::optional<QByteArray> photo;
    };
    Task<> updateProfile(QString id, ProfileChange change);
    Task<> updatePassword(QString id, QString current, QString fresh);

    void requestNewChat();

    // Begun by views, which may be gone before it has ended
    /// Once more, after they could not be read.
    Q_INVOKABLE void startRestoring();
    void startVerifying(const QString& email, const QString& code);
    Q_INVOKABLE void startSwitch(const QString& id);
    Q_INVOKABLE void startRemoval(const QString& id);
    Q_INVOKABLE void startSignOut();
    /// Another device may have changed the account's names or photo.
    void startConfirming();
    /// Asks how many messages wait in the accounts that aren't the active one.
    Q_INVOKABLE void startCountingUnread();
    /// As last counted, by account.
    ObservedValue<QHash<QString, int>> unreadElsewhere;

Q_SIGNALS:
    void appearanceChanged();
    /// There is another session: whatever works unseen for an account begins.
    void sessionBegan(const Session& session);
    /// The session has ended: whatever shows or does something for its account stops now.
    void sessionEnded();
    /// The person comes back to the program, from the web browser or by starting it again: its window comes
    /// to the front.
    void broughtBack();

private:
    std::optional<TokenResponse> tokens() const { return saved.value().active(); }

    /// Applies a change to the saved sign-ins, after those that already wait: written first, then shown.
    Task<> change(std::function<void(SavedSessions&)> apply);
    /// At once, without waiting until it is written.
    void use(SavedSessions sessions);
    /// Writes what is in use, again and again until it stands in the desktop's secrets.
    Task<> keepSaved();

    Task<> confirmAccount();
    Task<> activate(TokenResponse tokens, QUuid start);
    Task<TokenResponse> prove(Account account, QUuid start);
    Task<> signIn(TokenResponse tokens);
    Task<> signInWithBrowser();

    /// A request of a saved account that isn't the active one.
    Task<NetworkReply> sendFor(QString account, Endpoint endpoint);
    /// A refused token is renewed once for all requests that wait for it, and the request repeated.
    Task<NetworkReply> sendRenewing(Endpoint endpoint);
    Task<> countUnread();
    /// None when the service refused the token.
    Task<std::optional<NetworkReply>> attempt(Endpoint endpoint, QString token);
    Task<std::optional<TokenResponse>> renew(TokenResponse tokens);
    Task<TokenResponse> renewNow(QString refreshToken);
    /// New tokens, with the old refresh token when the service gives none.
    Task<TokenResponse> exchange(QString refreshToken);

    /// Throws when the account's profile can't be changed now.
    Account editableAccount(const QString& id) const;
    Task<> sendProfile(Account old, ProfileChange changes);
    Task<> storeProfile(Account account);

    /// The service has ended the active account's session.
    Task<> leave();
    Task<> remove(Account account);
    /// Takes the sign-in off this computer. False when that fails, which the person is shown.
    Task<bool> forget(QString id);
    void resetSession();
    void beginSession();
    /// Throws `Interrupted` when another session has begun since.
    void checkSession(const QUuid& start) const;

    /// A code serves only once. When something goes wrong after that, the next try goes on with what it gave.
    struct UsedCode {
        QString email;
        QString code;
        TokenResponse tokens;
    };
    std::optional<UsedCode> usedCode;

    QProperty<SavedSessions> saved;
    /// The saved sign-ins were read; until then nothing may be written over them.
    bool savedWasRead = false;
    /// The person was asked to open the desktop's secrets, or to have some, and didn't want to.
    std::optional<SecretsFailure::Reason> refusal;
    bool restoreBegan = false;
    Gate savedGate;
    /// For requests of accounts that aren't active: a refresh token serves only once.
    Gate othersGate;
    TokenManager keyring;
    std::shared_ptr<SessionNetwork> service;
    std::optional<Session> present;
    SharedTask<TokenResponse> refresh;
    RunningTask browser;
    RunningTask keeping;
    RunningTask counting;
    /// Tasks of others that wait for an answer. They end with this object, which the rest of `send` needs.
    std::list<RunningTask> asking;
    Log log{"Accounts"};
    TaskScope scope;
};
