#pragma once

#include "ManagedVyn.h"
#include "VynMailFolder.h"

struct APIRequest;

/// The status of an agent's mailbox.
struct VynMailbox {
    QString agentUserId;
    bool enabled;
    /// Whether the agent has been given the address. Until then, `address` is the one that it would get.
    bool issued;
    std::optional<QString> address;
    bool operator==(const VynMailbox&) const = default;
};
BOOST_DESCRIBE_STRUCT(VynMailbox, (), (agentUserId, enabled, issued, address))

/// The mailbox of one of the user's agents. Each action makes it ignore the results of earlier ones.
class VynMail : public QObject, public std::enable_shared_from_this<VynMail> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with its page.")
    Q_PROPERTY(VynMailFolder* inbox READ read_inbox CONSTANT)
    Q_PROPERTY(VynMailFolder* sent READ read_sent CONSTANT)
    // The status of the mailbox. If it isn't `known`, the other values are empty.
    DERIVED(bool, known)
    DERIVED(bool, issued)
    DERIVED(bool, enabled)
    DERIVED(QString, address)
    /// Why mail can't be turned on, or empty.
    DERIVED(QString, setupIssue)

    /// The folder that is shown.
    DERIVED(VynMailFolder*, folder)
    /// The open message. Its id is empty until it is loaded.
    DERIVED(VynEmail, message)

    DERIVED(bool, busy)
    /// Whether mail is being turned on or off. Meanwhile, the page can't be closed.
    DERIVED(bool, switching)
    DERIVED(bool, loadsOlder)
    /// The error message of the last action, or empty.
    DERIVED(QString, error)

public:
    static constexpr int pageSize = 50;

    /// Use `makeSharedDeletedLater`: tasks keep the object alive, so that mail is turned on or off even if
    /// the page has closed.
    VynMail(Session session, ManagedVyn vyn);

    VynMailFolder* read_inbox() { return &inbox; }
    VynMailFolder* read_sent() { return &sent; }

    Q_INVOKABLE void refresh() { start({Step::refresh}); }
    Q_INVOKABLE void setEnabled(bool on) { start({on ? Step::turnOn : Step::turnOff}); }
    Q_INVOKABLE void loadOlder() { start({Step::older}); }
    Q_INVOKABLE void read(const QString& mail) { start({Step::read, mail}); }
    Q_INVOKABLE void select(VynMailFolder* wanted);
    /// Repeats the action that has failed.
    Q_INVOKABLE void retry();
    /// Call this when the person closes a message, the settings or the mailbox. The results of running
    /// actions are then ignored.
    Q_INVOKABLE void leavePage();

    VynMailFolder inbox{"inbox"};
    VynMailFolder sent{"sent"};

private:
    enum class Step { refresh, newest, older, read, turnOn, turnOff };
    struct Action {
        Step step;
        /// The id of the message to read.
        QString mail = {};
        bool operator==(const Action&) const = default;
    };

    void start(Action action) { scope.start(perform(std::move(action))); }
    Task<> perform(Action action);
    Task<> carryOut(Action action, int run);
    Task<> askStatus(APIRequest request, Action action, int run);
    Task<> askPage(bool older, int run);
    /// `before` is empty for the newest messages.
    Task<std::vector<VynEmail>> fetchPage(QString folder, QString before) const;
    Task<> askMessage(QString id, int run);
    void fail(const Action& action, const std::exception& failure);

    const Session session;
    const ManagedVyn vyn;
    const QString path;
    ObservedValue<std::optional<VynMailbox>> mailbox;
    ObservedValue<std::optional<Action>> pending;
    /// The action that `retry` repeats.
    std::optional<Action> failed;
    /// Incremented with each action, so that the results of older ones can be ignored.
    int generation = 0;
    TaskScope scope;
};
