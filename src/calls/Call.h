#pragma once

#include "CallConnection.h"
#include "CallPeer.h"
#include "ChatEvents.h"
#include "KeptAwake.h"
#include "MediaPlayer.h"
#include "OwnCamera.h"
#include "PeopleCallRemoteVideo.h"
#include "PeopleCallRules.h"
#include "Person.h"
#include "ProfileSubject.h"
#include "VynVoice.h"

/// One call, from its first ring to its end: with another person, or with an agent. The next call is another
/// one.
class Call : public QObject, public std::enable_shared_from_this<Call> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("CallController makes it.")

    // Who it is with
    Q_PROPERTY(QString name READ name CONSTANT)
    Q_PROPERTY(QString avatar READ avatar CONSTANT)
    Q_PROPERTY(ProfileSubject subject READ subject CONSTANT)
    /// It was meant with pictures from the start.
    Q_PROPERTY(bool isVideo READ isVideo CONSTANT)
    /// Null for a call between people.
    Q_PROPERTY(VynVoice* vyn READ readVyn CONSTANT)

    /// The other person calls, and nobody has answered yet.
    DERIVED(bool, ringing)
    DERIVED(bool, ended)
    /// How the call stands; empty while one can talk.
    DERIVED(QString, status)
    /// Something went wrong beside the call; empty for nothing.
    DERIVED(QString, notice)
    /// How long one has talked; empty before.
    DERIVED(QString, duration)
    DERIVED(bool, muted)
    /// Nothing of the microphone gets out.
    DERIVED(bool, audioStalled)

    Q_PROPERTY(PeopleCallRemoteVideo* video READ readVideo CONSTANT)
    /// The own one; null while it is off.
    DERIVED(CallCamera*, camera)
    /// The one that was chosen for this call; empty for the first.
    DERIVED(QString, cameraID)
    DERIVED(bool, changingCamera)

public:
    struct Setup {
        QString room;
        Person person;
        PeopleCallMode mode = PeopleCallMode::voice;
        /// The device that calls; none for a call that begins here.
        std::optional<QString> caller;
        /// The agent that is called; none for a person.
        std::optional<QString> assistant;
    };
    Call(Session session, Setup setup);
    ~Call() override;

    const PeopleCallID local;
    /// What this call answers.
    const std::optional<PeopleCallID> invitation;
    const Person person;
    const PeopleCallMode mode;

    /// As the rules see it.
    PeopleCallRules::Call open() const;
    bool isJoined() const { return joined; }

    QString name() const { return person.name(); }
    QString avatar() const { return person.avatarUrl.value_or(QString()); }
    ProfileSubject subject() const { return ProfileSubject::of(person); }
    bool isVideo() const { return mode == PeopleCallMode::video; }
    VynVoice* readVyn() const { return vyn.get(); }
    PeopleCallRemoteVideo* readVideo() const { return remoteVideo.get(); }

    void ring();
    /// Answers, or calls. Once.
    Q_INVOKABLE void begin(bool video);
    void handle(PeopleCallRules::Action action, const PeopleCallSignal& signal);
    /// Tells the other person's devices that this one is there.
    void announce();
    struct Ending {
        /// The other side hears of it.
        bool notify = false;
    };
    void end(const QString& reason, Ending options);

    Q_INVOKABLE void toggleMute();
    Q_INVOKABLE void toggleCamera() { ownCamera.toggle(); }
    Q_INVOKABLE void selectCamera(const QString& id) { ownCamera.select(id); }

private:
    bool isActive() const;

    // The way into the call
    Task<> repeatRing();
    Task<> join(bool video);
    Task<> talk();
    Task<> tellJoin();
    Task<> sendJoin();
    Task<> joinBack();
    Task<> repeatJoin();
    void expire(std::chrono::seconds time, const QString& reason);
    void showProgress();

    // The connection
    std::shared_ptr<CallPeer> makePeer(std::vector<PeopleCallICEServer> servers);
    Task<> negotiate(PeopleCallSignal incoming);
    Task<> applyAnswer(QString sdp);
    void transition(CallPeer::State state);
    void showConnectedIfReady();
    void fail(const QString& step, int code = 0);
    Task<> monitorAudio(std::shared_ptr<CallPeer> line);
    Task<> count();

    const Session session;
    Log log{"Calls"};
    const std::shared_ptr<VynVoice> vyn;
    const std::shared_ptr<PeopleCallRemoteVideo> remoteVideo;
    OwnCamera ownCamera{[this] { return !vyn && isActive(); }};
    std::shared_ptr<CallPeer> peer;
    std::unique_ptr<MediaPlayer> ringtone;
    KeptAwake awake{tr("A call is running")};

    /// The other person's device that this call is bound to.
    std::optional<QString> remote;
    CallConnection connection;
    bool begun = false;
    bool negotiating = false;
    bool joined = false;
    /// At least one join has gone out.
    bool announced = false;
    std::optional<Clock::time_point> started;

    QPropertyNotifier cameraChange;
    RunningTask timeout, reconnectTimeout, audioCheck, ringAgain;
    TaskScope scope;
};
