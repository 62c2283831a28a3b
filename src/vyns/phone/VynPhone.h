#pragma once

#include "ManagedVyn.h"
#include "Observed.h"
#include "VynPhoneStatus.h"

#include <QPointer>

/// The phone line of one of the user's agents. Before it buys a number, calls or releases the line, it checks
/// that the number and the price are still those that the person has agreed to.
class VynPhone : public QObject, public std::enable_shared_from_this<VynPhone> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with its page.")
    /// Whether something is being loaded or changed. Meanwhile, nothing else can start.
    DERIVED(bool, busy)
    /// Whether an action that the person has confirmed is running.
    DERIVED(bool, submitting)
    /// The error message of the last load or action, or empty.
    DERIVED(QString, error)
    /// Whether the service has accepted the request that the agent calls its owner.
    DERIVED(bool, callRequested)
    /// The area code in which to search for numbers; empty for any.
    DERIVED(QString, areaCode)
    DERIVED(bool, validCode)

public:
    /// An action that the person confirms, with the data that was shown to them.
    struct Action {
        enum class Kind { buy, call, release };
        Kind kind;
        /// The number to buy, and its price.
        QString number = {};
        VynPhoneStatus::Price price = {};
        /// The line to release or to call from, and the phone number to call.
        VynPhoneStatus::Line line = {};
        std::optional<QString> ownerPhone = {};
    };

    /// Use `makeSharedDeletedLater`: tasks keep the object alive, so that a confirmed action completes even
    /// if the page has closed.
    VynPhone(Session session, ManagedVyn vyn);

    /// Absent while it isn't loaded.
    ObservedValue<std::optional<VynPhoneStatus>> status;
    /// The numbers that were found for the area code; absent before a search.
    ObservedValue<std::optional<PhoneChoices>> choices;

    Q_INVOKABLE void type(const QString& text);
    Q_INVOKABLE void load();
    Q_INVOKABLE void search();
    void confirm(const Action& action);

    /// The page that shows errors. Once it is closed, they are shown in the window in use.
    QPointer<const QObject> page;

private:
    struct Call {
        QString lineId;
        BOOST_DESCRIBE_CLASS(Call, (), (lineId), (), ())
    };
    Task<VynPhoneStatus> readStatus();
    Task<> reload();
    Task<> find(QString code);
    Task<> carryOut(Action action);
    Task<> buy(Action action, bool hadLine);
    Task<> call(Action action);
    Task<> release(Action action);

    const Session session;
    const ManagedVyn vyn;
    const QString path;
    TaskScope scope;
};
