#pragma once

#include "ManagedVyn.h"
#include "Observed.h"
#include "VynPhoneStatus.h"

#include <QPointer>

/// The phone line of one of the user's agents. Nothing is bought, called or released unless the service still
/// says what the person has agreed to.
class VynPhone : public QObject, public std::enable_shared_from_this<VynPhone> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with its page.")
    /// Something is loaded or done: nothing else begins meanwhile.
    DERIVED(bool, busy)
    /// What the person has agreed to is under way.
    DERIVED(bool, submitting)
    /// What has not worked; empty for nothing.
    DERIVED(QString, error)
    /// The agent will call, as the person wished.
    DERIVED(bool, callRequested)
    /// Where to look for numbers; empty for anywhere.
    DERIVED(QString, areaCode)
    DERIVED(bool, validCode)

public:
    /// What the person agrees to, with all that they have seen of it.
    struct Action {
        enum class Kind { buy, call, release };
        Kind kind;
        /// To buy, at this price.
        QString number = {};
        VynPhoneStatus::Price price = {};
        /// The one that calls this phone, or goes.
        VynPhoneStatus::Line line = {};
        std::optional<QString> ownerPhone = {};
    };

    /// Use `makeForViews`: the tasks hold it, so that what was agreed to ends although the page has closed.
    VynPhone(Session session, ManagedVyn vyn);

    /// None while it is not known.
    ObservedValue<std::optional<VynPhoneStatus>> status;
    /// Found for the area code; none before a search.
    ObservedValue<std::optional<PhoneChoices>> choices;

    Q_INVOKABLE void type(const QString& code);
    Q_INVOKABLE void load();
    Q_INVOKABLE void search();
    void confirm(const Action& action);

    /// Shows it. What fails once that has gone is told wherever the person is.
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
