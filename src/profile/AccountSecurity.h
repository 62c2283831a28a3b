#pragma once

#include "AppStateViewModel.h"
#include "ViewModel.h"

struct APIRequest;

/// The account's sign-in methods, and changes of its phone number. Each change first checks that the page is
/// up to date, and afterwards that the service has made the change.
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
        /// Returns whether this is the account's verified number or, without one, whether it has no number.
        bool matches(const std::optional<QString>& number) const;
        /// Returns the names of all sign-in methods.
        QStringList methods(const QStringList& providers) const;
        BOOST_DESCRIBE_CLASS(Identity, (), (id, email, phone, hasPassword, phoneVerified), (), ())
    };

    // Set once.
    OBSERVED(AppStateViewModel*, app)

    // Values of the account, once it is loaded
    DERIVED(bool, loaded)
    DERIVED(QString, email)
    /// The formatted phone number, or empty.
    DERIVED(QString, phone)
    DERIVED(bool, phoneVerified)
    DERIVED(bool, hasPassword)
    DERIVED(bool, canRemove)
    /// The names of all sign-in methods; empty until they are loaded.
    DERIVED(QString, methods)

    DERIVED(bool, busy)
    DERIVED(QString, failure)

    // A number that is being entered
    OBSERVED(QString, number)
    DERIVED(bool, canSend)
    /// The formatted number that the code was sent to; otherwise empty.
    DERIVED(QString, sentTo)
    /// Seconds until another code may be sent.
    DERIVED(int, wait)

public:
    AccountSecurity();

    Q_INVOKABLE void load();
    /// Starts entering a number, with the one that still has to be verified.
    Q_INVOKABLE void beginEntry();
    Q_INVOKABLE void resetEntry();
    /// Formats the text of the number field after each edit.
    Q_INVOKABLE QString entry(const QString& text) const;
    Q_INVOKABLE void requestCode();
    Q_INVOKABLE void verify(const QString& code);
    Q_INVOKABLE void remove();

Q_SIGNALS:
    void verified();

protected:
    void begin() override;

private:
    /// The result of a change of the phone number, with the account's current sign-in details.
    struct Change {
        Identity now;
        enum { unconfirmed, outdated, done } outcome = unconfirmed;
    };

    /// Sets `busy`, which the task has to reset at its end. Check `isLocked` first.
    void start(Task<> work);
    Task<> read();
    Task<> send(QString phone);
    Task<> link(QString code);
    Task<> unlink();
    /// Returns whether the account has the expected number afterwards. It is absent if the number is removed.
    Task<bool> change(APIRequest request, std::optional<QString> expected);
    static Task<> carryOut(Session session, APIRequest request, std::optional<QString> expected,
                           std::shared_ptr<Change> change);
    static Task<Identity> identify(Session session);
    Task<> countDown(Clock::time_point end);
    /// Returns whether the session has ended or a task is running.
    bool isLocked() const;

    std::optional<Session> session;
    ObservedValue<std::optional<Identity>> identity;
    ObservedValue<std::optional<QStringList>> providers;
    /// The number that the code was sent to, in the format of the service.
    ObservedValue<QString> pendingCode;
    Log log{"AccountSecurity"};
    TaskScope scope;
};
