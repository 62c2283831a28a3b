#pragma once

#include "LocalSetup.h"
#include "RuntimeSnapshot.h"
#include "VynConnection.h"
#include "VynPlacement.h"
#include "VynProfile.h"

#include <QPointer>

/// Where one of the user's agents runs, and what is being done about it. There is one for each agent, kept by
/// the account's `VynCreation`. What it has begun ends although nobody looks at it any longer.
class VynComputer : public QObject, public std::enable_shared_from_this<VynComputer> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It belongs to an agent.")

public:
    enum State {
        /// The last thing done has failed: see `problem`.
        Problem,
        Checking,
        /// The agent has no computer yet.
        Available,
        SettingUp,
        Cloud,
        /// On a person's computer, this one or another.
        Local,
        /// The service could not set up a computer in the cloud.
        RetryCloud,
        /// A move to the cloud has stopped halfway.
        Interrupted
    };
    Q_ENUM(State)

    DERIVED(State, state)
    /// One sentence for the person.
    DERIVED(QString, problem)
    /// The agent has just reached the service, and is about to say its first words.
    DERIVED(bool, waitingForGreeting)
    /// The agent's chat tells how far it is.
    DERIVED(bool, showInChat)
    DERIVED(bool, reconnecting)
    /// The agent can be moved from where it runs.
    DERIVED(bool, movable)
    /// Its person's computer is known, and can be asked how it is.
    DERIVED(bool, reachable)
    Q_PROPERTY(LocalSetup* localSetup READ read_localSetup CONSTANT)

public:
    /// What is being set up, on the disk until the agent has a computer. The next start of the program goes
    /// on with it when the agent's chat is opened.
    struct Intent {
        VynIdentity vyn;
        /// On this computer, not in the cloud.
        bool local;

        bool operator==(const Intent&) const = default;
        static QString file(const QString& chat, const QString& owner);
        void save(const QString& owner) const;
        /// None when there is none that can be read.
        static std::optional<Intent> load(const QString& chat, const QString& owner);
        BOOST_DESCRIBE_CLASS(Intent, (), (vyn, local), (), ())
    };

    /// Use `makeForViews`.
    VynComputer(VynIdentity vyn, Session session, VynCLI cli, LocalSetup& localSetup);

    const VynIdentity vyn;
    const VynCLI cli;
    const Session session;
    /// Where the agent runs, as it was last read; none while something is under way.
    ObservedValue<std::optional<VynPlacement>> placement;
    /// Its runtime client, on a person's computer.
    ObservedValue<std::optional<VynConnection>> target;
    LocalSetup* read_localSetup() const { return localSetup; }

    // One at a time: nothing happens while another one is at work.
    Q_INVOKABLE void check() { begin({}); }
    /// The agent has just been made.
    void checkCreated() { begin({.created = true}); }
    /// Lets the agent run on this computer, with that profile of the agent tool or else the account's.
    Q_INVOKABLE void connectHere(const QString& profile = {}) { begin({.local = true, .profile = profile}); }
    Q_INVOKABLE void retryCloud() { begin({.retry = true}); }
    Q_INVOKABLE void retry();
    void resume(const Intent& intent);
    /// To the cloud, or from there to this computer. Nothing happens when the agent is no longer where the
    /// person saw it.
    void move(const VynPlacement& from);
    /// Goes on with a move that has stopped halfway.
    Q_INVOKABLE void continueMove();

    /// Brings back the agent's process on this computer.
    Task<> reconnect();
    /// The same, wherever the agent was when it was last looked at.
    Task<> bringBack();
    /// Without a choice the computer only looks at its engines again. None when it has not confirmed that.
    Task<std::optional<RuntimeSnapshot>> chooseEngine(QString client, std::optional<VynRuntime> choice);

private:
    struct Start {
        bool local = false;
        QString profile;
        bool retry = false;
        bool created = false;
        /// The place that the agent leaves.
        std::optional<VynPlacement> move;
    };
    void begin(Start start);
    Task<> run(Start start);
    /// Does what the start asked for.
    Task<VynProfile> act(Start start);
    Task<VynProfile> moved(VynProfile profile, VynPlacement from);
    /// Waits while the service sets the agent's computer up.
    Task<VynProfile> followed(VynProfile profile);
    void settle(const VynProfile& profile);

    Task<VynProfile> read() const { return VynIdentity::profile(vyn, session); }
    /// Lets the agent run on this computer, maybe in place of one in the cloud.
    Task<VynProfile> pair(QString profile, std::optional<QUuid> replacing);
    Task<VynProfile> redeem(QString code, QString profile, QString workspace);
    Task<> restart(VynConnection connection);

    const QPointer<LocalSetup> localSetup;
    /// What is being done, for the log.
    QString step;
    /// What failed was to let the agent run on this computer.
    bool retryLocal = false;
    RunningTask task;
    const Log log{"VynComputer"};
    TaskScope scope;
};
