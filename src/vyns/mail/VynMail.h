#pragma once

#include "ManagedVyn.h"
#include "VynMailFolder.h"

struct APIRequest;

/// Whether an agent has a mailbox.
struct VynMailbox {
    QString agentUserId;
    bool enabled;
    /// The agent has got the address.
    bool issued;
    std::optional<QString> address;
    bool operator==(const VynMailbox&) const = default;
};
BOOST_DESCRIBE_STRUCT(VynMailbox, (), (agentUserId, enabled, issued, address))

/// The mailbox of one of the user's agents, to read. What it does next makes all before it stale.
class VynMail : public QObject, public std::enable_shared_from_this<VynMail> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with its page.")
    Q_PROPERTY(VynMailFolder* inbox READ read_inbox CONSTANT)
    Q_PROPERTY(VynMailFolder* sent READ read_sent CONSTANT)
    // What is known of the mailbox.
    DERIVED(bool, known)
    DERIVED(bool, issued)
    DERIVED(bool, enabled)
    DERIVED(QString, address)
    /// Why mail can't be turned on; empty for no reason.
    DERIVED(QString, setupIssue)

    /// The folder that is shown.
    DERIVED(VynMailFolder*, folder)
    /// The message that was read last; without an id none.
    DERIVED(VynEmail, message)

    DERIVED(bool, busy)
    /// Mail is being turned on or off: nobody leaves the page now.
    DERIVED(bool, switching)
    DERIVED(bool, loadsOlder)
    /// Why the last step has failed; empty for no reason.
    DERIVED(QString, error)

public:
    static constexpr int pageSize = 50;

    /// Use `makeForViews`: the tasks hold it, so that mail is turned on or off although the page has closed.
    VynMail(Session session, ManagedVyn vyn);

    VynMailFolder* read_inbox() { return &inbox; }
    VynMailFolder* read_sent() { return &sent; }

    Q_INVOKABLE void refresh() { start({Step::refresh}); }
    Q_INVOKABLE void turn(bool on) { start({on ? Step::turnOn : Step::turnOff}); }
    Q_INVOKABLE void loadOlder() { start({Step::older}); }
    Q_INVOKABLE void read(const QString& mail) { start({Step::read, mail}); }
    Q_INVOKABLE void select(VynMailFolder* wanted);
    /// Does again what has failed.
    Q_INVOKABLE void retry();
    /// The person has left a message, the settings or all of it.
    Q_INVOKABLE void leavePage();

    VynMailFolder inbox{"inbox"};
    VynMailFolder sent{"sent"};

private:
    enum class Step { refresh, newest, older, read, turnOn, turnOff };
    struct Action {
        Step step;
        /// The message to read.
        QString mail = {};
        bool operator==(const Action&) const = default;
    };

    void start(Action action) { scope.start(perform(std::move(action))); }
    Task<> perform(Action action);
    Task<> carryOut(Action action, int run);
    Task<> askStatus(APIRequest request, Action action, int run);
    Task<> askPage(bool older, int run);
    Task<> askMessage(QString id, int run);
    void fail(const Action& action, const std::exception& failure);

    const Session session;
    const ManagedVyn vyn;
    const QString path;
    ObservedValue<std::optional<VynMailbox>> mailbox;
    ObservedValue<std::optional<Action>> pending;
    /// To be done again, where that may help.
    std::optional<Action> failed;
    /// Counts the steps: an older one changes nothing any more.
    int generation = 0;
    TaskScope scope;
};
