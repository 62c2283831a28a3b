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

/// Makes the account's agents, and keeps what is known of their computers. What is asked of the service lies
/// on the disk until the agent is there: after a crash or a lost answer it can be asked again, without making
/// a second one.
class VynCreation : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It belongs to a session.")
    Q_PROPERTY(LocalSetup* localSetup READ read_localSetup CONSTANT)
    DERIVED(bool, working)

public:
    struct Attempt {
        /// The service knows a repeated one again by it.
        QUuid request;
        QString name;
        /// To run on this computer, not in the cloud.
        bool local;

        bool operator==(const Attempt&) const = default;
        BOOST_DESCRIBE_CLASS(Attempt, (), (request, name, local), (), ())
    };

    explicit VynCreation(Session session);
    ~VynCreation() override;
    void end() override;

    /// What an account's unfinished agents are remembered by.
    static QString directory(const QString& account);
    /// Whether an agent can have that name, without the space around it.
    static bool valid(const QString& name);

    const VynCLI cli;
    /// What has been asked for and is not known to have ended.
    ObservedValue<std::optional<Attempt>> pending;
    LocalSetup* read_localSetup() { return &localSetup; }

    /// Makes an agent and gives its chat, also when the page with the button has closed. An unfinished
    /// attempt has to be repeated as it was.
    Task<Chat> create(QString name, bool local);

    /// Goes on with setting up the agent whose chat is opened, where the program has ended in the middle.
    void resume(const Chat& chat);
    /// The one of that agent.
    VynComputer* computer(const VynIdentity& vyn);
    /// Null while nobody has asked for the computer of that chat's agent.
    VynComputer* knownComputer(const QString& chat) const;

private:
    /// Starts the agent of that chat; empty when it doesn't run on this computer.
    Task<std::function<Task<>()>> startHere(QString chat);
    Task<Chat> make(QString name, bool local);
    Task<VynProfile> ask(Attempt attempt, bool fresh);
    Task<VynIdentity> identify(VynProfile made);
    void save(const Attempt& attempt);
    void forget();

    LocalSetup localSetup;
    const QString file;
    /// By their agents' chats.
    ObservedValue<std::map<QString, std::shared_ptr<VynComputer>>> computers;
};
