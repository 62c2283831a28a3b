#pragma once

#include "Failure.h"
#include "Task.h"

#include <QStringList>
#include <chrono>
#include <functional>

struct ProgramCall;
struct VynConnection;
struct VynIdentity;

/// The agent tool of this computer: a program of its own that signs in to the service and runs agents here.
/// Its commands are run, and the files that it keeps are read. Views and models copy this handle.
struct VynCLI {
    /// Shown to the person, and numbered in the log, in this order.
    class Failure;
    /// An agent's own process, as the tool tells of it.
    struct Runtime {
        std::optional<bool> clientRunning;
        /// Whether it takes requests.
        std::optional<bool> ipcReady;
        /// "stopped", and others that mean it is not.
        QString state;

        bool operator==(const Runtime&) const = default;
    };
    struct Command {
        QStringList arguments;
        std::chrono::seconds timeout;
        /// Another program to run in place of the tool, with its whole path.
        QString tool;
        /// For a sign-in: the agent that the new profile begins with.
        QString loginDefault;
        /// What it has begun comes to its end even when this program ends before.
        bool outlivesUs = false;
        /// Held until the command has really ended.
        std::shared_ptr<const void> keeps;
    };

    /// The tool's folder.
    QString home;

    /// That of the person who runs this program. In Qt's test mode it lies among the tests' files.
    static VynCLI ofThisUser();

    // Where it is installed.
    QString executable() const;
    /// What `install` has put there, with the Node.js that runs it.
    QString localTools() const;
    bool installed() const;
    static Task<> install(VynCLI cli);

    /// Gives what the command has written, once it has ended well.
    static Task<QByteArray> run(VynCLI cli, Command command);
    /// For commands that nobody waits for.
    ProgramCall call(Command command) const;

    // Its sign-ins. Each account of this program has a profile of the tool.
    static Task<QString> profile(VynCLI cli, QString account);
    /// The profile that the agent's workspace here belongs to, else the account's.
    static Task<QString> pairingProfile(VynCLI cli, QString agent, QString account);
    /// In the person's browser.
    static Task<> login(VynCLI cli, QString account);

    // Its workspaces: one for each agent that has run here.
    /// The agent's own; throws when another agent has it.
    QString workspace(const QString& agent) const;
    /// Whether the agent runs on this computer.
    bool isHere(const VynConnection& connection) const;
    /// The profile that the agent's workspace belongs to, still signed in to that account.
    static Task<QString> verifiedBinding(VynCLI cli, VynConnection connection, QString owner);
    /// Throws when the agent's workspace belongs to another profile by now.
    void validate(const VynConnection& connection, const QString& profile) const;

    // What runs there.
    /// None when the tool doesn't tell of exactly this agent.
    static Task<std::optional<Runtime>> runtime(VynCLI cli, VynConnection connection, QString profile);
    static Task<bool> stopped(VynCLI cli, VynConnection connection, QString profile);
    /// Starts the agent's stopped process anew. Asks right before that whether it is still wanted.
    static Task<> reconnect(VynCLI cli, VynConnection connection, QString profile,
                            std::function<bool()> stillCurrent);
    /// Makes the agent's workspace here and binds the agent to it, with a code of the service. Gives the id
    /// of this computer.
    static Task<QString> pair(VynCLI cli, VynIdentity vyn, QString profile, QString code);

private:
    QString boundProfile(const VynConnection& connection) const;
    /// Without a name the tool's current one is asked for.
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
