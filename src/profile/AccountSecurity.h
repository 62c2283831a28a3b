#pragma once

#include "AppStateViewModel.h"
#include "ViewModel.h"

struct APIRequest;

/// How the account can be signed in to, and the phone number that belongs to it.
///
/// Each change is checked: before it, whether the page still shows what holds, and after it, whether the
/// service agrees.
class AccountSecurity : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Identity {
        QString id;
        std::optional<QString> email;
        std::optional<QString> phone;
        bool hasPassword;
        bool phoneVerified;

        bool canRemove() const;
        /// Whether that is the account's verified phone; none when it has no phone at all.
        bool matches(const std::optional<QString>& number) const;
        /// For people to read.
        QStringList methods(const QStringList& providers) const;
        BOOST_DESCRIBE_CLASS(Identity, (), (id, email, phone, hasPassword, phoneVerified), (), ())
    };

    // It stays as it is.
    OBSERVED(AppStateViewModel*, app)

    // Of the account, once it is known
    DERIVED(bool, loaded)
    DERIVED(QString, email)
    /// For people to read; empty when there is none.
    DERIVED(QString, phone)
    DERIVED(bool, phoneVerified)
    DERIVED(bool, hasPassword)
    DERIVED(bool, canRemove)
    /// All in one line; empty while they aren't known.
    DERIVED(QString, methods)

    DERIVED(bool, busy)
    DERIVED(QString, failure)

    // A number that is being entered
    OBSERVED(QString, number)
    DERIVED(bool, canSend)
    /// Where the code went, for people to read; empty before that.
    DERIVED(QString, sentTo)
    /// Seconds until another code may be sent.
    DERIVED(int, wait)

public:
    AccountSecurity();

    Q_INVOKABLE void load();
    /// Begins anew, with the number that still has to be verified.
    Q_INVOKABLE void beginEntry();
    Q_INVOKABLE void resetEntry();
    /// What stands in the field for a number after it was edited.
    Q_INVOKABLE QString entry(const QString& text) const;
    Q_INVOKABLE void requestCode();
    Q_INVOKABLE void verify(const QString& code);
    Q_INVOKABLE void remove();

Q_SIGNALS:
    void verified();

protected:
    void begin() override;

private:
    /// What has become of a change of the number, and how the account is signed in to now.
    struct Change {
        Identity now;
        enum { unconfirmed, outdated, done } outcome = unconfirmed;
    };

    /// One at a time.
    void start(Task<> work);
    Task<> read();
    Task<> send(QString phone);
    Task<> link(QString code);
    Task<> unlink();
    /// Whether the account has that number afterwards, none for a removal.
    Task<bool> change(APIRequest request, std::optional<QString> expected);
    static Task<> carryOut(Session session, APIRequest request, std::optional<QString> expected,
                           std::shared_ptr<Change> change);
    static Task<Identity> identify(Session session);
    Task<> countDown(Clock::time_point end);
    /// The session is over, or something runs.
    bool isLocked() const;

    std::optional<Session> session;
    ObservedValue<std::optional<Identity>> identity;
    ObservedValue<std::optional<QStringList>> providers;
    /// As the service knows the number.
    ObservedValue<QString> awaited;
    Log log{"AccountSecurity"};
    TaskScope scope;
};
