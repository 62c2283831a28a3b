#pragma once

#include "Failure.h"
#include "Task.h"

#include <QStringList>
#include <chrono>
#include <functional>

struct ProgramCall;
struct VynConnection;
struct VynIdentity;

/// The agent tool of this computer: a separate program that signs in to the service and runs agents here.
/// This class runs its commands and reads its files. It is only a handle, which can be copied.
struct VynCLI {
    /// An error message for the person. Its code in the log is the number of its `Kind`.
    class Failure;
    /// The status of an agent's process, as the agent tool reports it.
    struct Runtime {
        std::optional<bool> clientRunning;
        /// Whether the process accepts requests.
        std::optional<bool> ipcReady;
        /// "stopped"; any other value means that it isn't.
        QString state;

        bool operator==(const Runtime&) const = default;
    };
    struct Command {
        QStringList arguments;
        std::chrono::seconds timeout;
        /// The absolute path of another program to run instead of the agent tool.
        QString tool;
        /// For a sign-in: the default agent of the new profile.
        QString loginDefault;
        /// Whether the command continues if this program ends.
        bool detached = false;
        /// An object that is kept alive until the command has really ended, even after a cancellation.
        std::shared_ptr<const void> keeps;
    };

    /// The folder of the agent tool.
    QString home;

    /// Returns the agent tool of the current user. In Qt's test mode, its folder is among the files of the
    /// tests.
    static VynCLI ofThisUser();

    // Installation
    QString executable() const;
    /// The folder into which `install` puts the agent tool, and the Node.js that runs it.
    QString localTools() const;
    bool installed() const;
    static Task<> install(VynCLI cli);

    /// Runs a command and returns its output. Throws if the command fails.
    static Task<QByteArray> run(VynCLI cli, Command command);
    /// Describes a command for `RunningProgram`, if it shouldn't be awaited.
    ProgramCall call(Command command) const;

    // Sign-ins. Each account of this program has a profile in the agent tool.
    static Task<QString> profile(VynCLI cli, QString account);
    /// Returns the profile to which the agent's workspace on this computer belongs, or else the account's
    /// profile.
    static Task<QString> pairingProfile(VynCLI cli, QString agent, QString account);
    /// Signs in with the person's browser.
    static Task<> login(VynCLI cli, QString account);

    // Workspaces. Each agent that has run on this computer has one.
    /// Returns the name of the agent's workspace. Throws if it belongs to another agent.
    QString workspace(const QString& agent) const;
    /// Whether the agent runs on this computer.
    bool isHere(const VynConnection& connection) const;
    /// Returns the profile to which the agent's workspace belongs. Throws if it isn't signed in to the
    /// owner's account any more.
    static Task<QString> verifiedBinding(VynCLI cli, VynConnection connection, QString owner);
    /// Throws if the agent's workspace doesn't belong to this profile.
    void validate(const VynConnection& connection, const QString& profile) const;

    // Processes
    /// Returns nothing unless the agent tool reports exactly this agent.
    static Task<std::optional<Runtime>> runtime(VynCLI cli, VynConnection connection, QString profile);
    static Task<bool> stopped(VynCLI cli, VynConnection connection, QString profile);
    /// Restarts the stopped process of an agent. Throws if it isn't stopped, or if `stillCurrent` returns
    /// false just before the restart.
    static Task<> reconnect(VynCLI cli, VynConnection connection, QString profile,
                            std::function<bool()> stillCurrent);
    /// Creates the agent's workspace on this computer, and binds the agent to it with a code from the
    /// service. Returns the id of this computer.
    static Task<QString> pair(VynCLI cli, VynIdentity vyn, QString profile, QString code);

private:
    QString boundProfile(const VynConnection& connection) const;
    /// Returns the name of the profile. Throws if it isn't signed in to this account. An empty name means the
    /// agent tool's current profile.
    static Task<QString> verifiedProfile(VynCLI cli, QString account, QString name = {});
};

class VynCLI::Failure final : public ::Failure {
public:
    enum class Kind { missing, signIn, occupied, setup, install };

    explicit Failure(Kind kind)
        : kind(kind) {}
    QString description() const override;
    int code() const override { return static_cast<int>(kind); }
    bool operator==(const Failure& other) const { return kind == other.kind; }

    Kind kind;
};
