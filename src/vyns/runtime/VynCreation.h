#pragma once

#include "LocalSetup.h"
#include "Observed.h"
#include "Session.h"

#include <QUuid>
#include <map>

class VynComputer;
struct Chat;
struct VynIdentity;
struct VynProfile;

/// Creates the account's agents, and keeps the status of their computers. A request is stored on the disk
/// until the agent exists, so that it can be repeated after a crash or a lost response without creating a
/// second agent.
class VynCreation : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It belongs to a session.")
    Q_PROPERTY(LocalSetup* localSetup READ read_localSetup CONSTANT)
    DERIVED(bool, working)

public:
    struct Attempt {
        /// By this id, the service recognizes a repeated request.
        QUuid request;
        QString name;
        /// Whether the agent should run on this computer instead of the cloud.
        bool local;

        bool operator==(const Attempt&) const = default;
        BOOST_DESCRIBE_CLASS(Attempt, (), (request, name, local), (), ())
    };

    explicit VynCreation(Session session);
    ~VynCreation() override;
    void end() override;

    /// The folder with the files about an account's unfinished agents.
    static QString directory(const QString& account);
    /// Whether an agent can have this name. Trim it first.
    static bool valid(const QString& name);

    const VynCLI cli;
    /// The last attempt, as long as its result is unknown.
    ObservedValue<std::optional<Attempt>> pending;
    LocalSetup* read_localSetup() { return &localSetup; }

    /// Creates an agent and returns its chat. This completes even if the page has closed. If an earlier
    /// attempt is `pending`, it has to be repeated with the same values.
    Task<Chat> create(QString name, bool local);

    /// Continues the setup of the agent whose chat is opened, if the program has ended during the setup.
    void resume(const Chat& chat);
    /// Returns the computer of this agent, which is created on first use.
    VynComputer* computer(const VynIdentity& vyn);
    /// Returns null if `computer` hasn't been called for the agent of this chat.
    VynComputer* knownComputer(const QString& chat) const;

private:
    /// Returns a function that restarts the agent of this chat; it is empty if the agent doesn't run on this
    /// computer.
    Task<std::function<Task<>()>> startHere(QString chat);
    Task<Chat> make(QString name, bool local);
    Task<VynProfile> requestCreation(Attempt attempt, bool fresh);
    Task<VynIdentity> identify(VynProfile made);
    void save(const Attempt& attempt);
    void forget();

    LocalSetup localSetup;
    const QString file;
    /// By the ids of the agents' chats.
    ObservedValue<std::map<QString, std::shared_ptr<VynComputer>>> computers;
};
