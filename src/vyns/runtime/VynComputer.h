#pragma once

#include "LocalSetup.h"
#include "RuntimeSnapshot.h"
#include "VynConnection.h"
#include "VynPlacement.h"
#include "VynProfile.h"

#include <QPointer>

/// Where one of the user's agents runs, and the actions that change that. The account's `VynCreation` keeps
/// one object for each agent. Actions complete even if no view shows them any more.
class VynComputer : public QObject, public std::enable_shared_from_this<VynComputer> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It belongs to an agent.")

public:
    enum State {
        /// The last action has failed: see `problem`.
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
    /// The error message in the state `Problem`.
    DERIVED(QString, problem)
    /// Whether the agent has just connected to the service, and is about to send its first message.
    DERIVED(bool, waitingForGreeting)
    /// Whether the agent's chat shows the progress of the setup.
    DERIVED(bool, showInChat)
    DERIVED(bool, reconnecting)
    /// Whether the agent can be moved from where it runs.
    DERIVED(bool, movable)
    /// Whether the agent runs on a known computer of a person, whose status can be requested.
    DERIVED(bool, reachable)
    Q_PROPERTY(LocalSetup* localSetup READ read_localSetup CONSTANT)

public:
    /// An unfinished setup. It is stored on the disk until the agent has a computer. After a restart of the
    /// program, the setup continues when the agent's chat is opened.
    struct Intent {
        VynIdentity vyn;
        /// On this computer instead of the cloud.
        bool local;

        bool operator==(const Intent&) const = default;
        static QString file(const QString& chat, const QString& owner);
        void save(const QString& owner) const;
        /// Returns nothing if there is no readable file.
        static std::optional<Intent> load(const QString& chat, const QString& owner);
        BOOST_DESCRIBE_CLASS(Intent, (), (vyn, local), (), ())
    };

    /// Use `makeSharedDeletedLater`.
    VynComputer(VynIdentity vyn, Session session, VynCLI cli, LocalSetup& localSetup);

    const VynIdentity vyn;
    const VynCLI cli;
    const Session session;
    /// Where the agent ran when it was last checked; absent during an action, or if the agent can't be moved.
    ObservedValue<std::optional<VynPlacement>> placement;
    /// The runtime client of an agent that runs on a person's computer.
    ObservedValue<std::optional<VynConnection>> target;
    LocalSetup* read_localSetup() const { return localSetup; }

    // Only one of these actions can run at a time. A call during another action does nothing.
    Q_INVOKABLE void check() { begin({}); }
    /// Like `check`, for an agent that has just been created.
    void checkCreated() { begin({.created = true}); }
    /// Makes the agent run on this computer. `profile` is a profile of the agent tool; if it is empty, the
    /// one of the account is used.
    Q_INVOKABLE void connectHere(const QString& profile = {}) { begin({.local = true, .profile = profile}); }
    Q_INVOKABLE void retryCloud() { begin({.retry = true}); }
    Q_INVOKABLE void retry();
    void resume(const Intent& intent);
    /// Moves the agent to the cloud, or from there to this computer. Does nothing if the agent isn't at
    /// `from` any more, where the person has seen it.
    void move(const VynPlacement& from);
    /// Continues a move to the cloud that has stopped halfway.
    Q_INVOKABLE void continueMove();

    /// Restarts the agent's process on this computer if it is offline.
    Task<> reconnect();
    /// Like `reconnect`, but first checks where the agent runs.
    Task<> bringBack();
    /// Switches the engine. Without a `choice`, the computer only checks its engines again. Returns nothing
    /// if the computer hasn't confirmed it.
    Task<std::optional<RuntimeSnapshot>> chooseEngine(QString client, std::optional<VynRuntime> choice);

private:
    struct Start {
        bool local = false;
        QString profile;
        bool retry = false;
        bool created = false;
        /// For a move: the place that the agent leaves.
        std::optional<VynPlacement> move;
    };
    void begin(Start start);
    Task<> run(Start start);
    /// Performs the action that `start` describes.
    Task<VynProfile> perform(Start start);
    Task<VynProfile> moveFrom(VynProfile profile, VynPlacement from);
    /// Waits while the service sets up the agent's computer.
    Task<VynProfile> waitForSetup(VynProfile profile);
    void showProfile(const VynProfile& profile);

    Task<VynProfile> read() const { return VynIdentity::profile(vyn, session); }
    /// Makes the agent run on this computer. If `replacing` is given, it replaces that cloud computer.
    Task<VynProfile> pair(QString profile, std::optional<QUuid> replacing);
    Task<VynProfile> redeem(QString code, QString profile, QString workspace);
    Task<> restart(VynConnection connection);

    const QPointer<LocalSetup> localSetup;
    /// The current step, for the log.
    QString step;
    /// Whether `retry` has to repeat the setup on this computer.
    bool retryLocal = false;
    RunningTask task;
    const Log log{"VynComputer"};
    TaskScope scope;
};
