#pragma once

#include "CallConnection.h"
#include "CallPeer.h"
#include "ChatEvents.h"
#include "MediaPlayer.h"
#include "OwnCamera.h"
#include "PeopleCallRemoteVideo.h"
#include "PeopleCallRules.h"
#include "Person.h"
#include "ProfileSubject.h"
#include "SleepInhibitor.h"
#include "VynVoice.h"

/// A call with another person or with an agent, from the first ring to the end. Each call has its own object.
class Call : public QObject, public std::enable_shared_from_this<Call> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("CallController makes it.")

    // The other person or the agent
    Q_PROPERTY(QString name READ name CONSTANT)
    Q_PROPERTY(QString avatar READ avatar CONSTANT)
    Q_PROPERTY(ProfileSubject subject READ subject CONSTANT)
    /// Whether it was started as a video call.
    Q_PROPERTY(bool isVideo READ isVideo CONSTANT)
    /// The conversation with an agent; null for a call between people.
    Q_PROPERTY(VynVoice* vyn READ readVyn CONSTANT)

    /// Whether it is an incoming call that hasn't been answered yet.
    DERIVED(bool, ringing)
    DERIVED(bool, ended)
    /// A text such as "Connecting…"; empty while both sides can talk.
    DERIVED(QString, status)
    /// A problem that doesn't end the call, such as a missing camera, or empty.
    DERIVED(QString, notice)
    /// How long the call has been connected, or empty.
    DERIVED(QString, duration)
    DERIVED(bool, muted)
    /// Whether no sound from the microphone is being sent, although it isn't muted.
    DERIVED(bool, audioStalled)

    Q_PROPERTY(PeopleCallRemoteVideo* video READ readVideo CONSTANT)
    /// The user's own camera, or null while it is off.
    DERIVED(CallCamera*, camera)
    /// The id of the camera that was chosen for this call; empty for the first one.
    DERIVED(QString, cameraID)
    DERIVED(bool, changingCamera)

public:
    struct Setup {
        QString conversation;
        Person person;
        PeopleCallMode mode = PeopleCallMode::voice;
        /// The id of the device that calls; absent for an outgoing call.
        std::optional<QString> caller;
        /// The assistant id of the agent; absent for a call between people.
        std::optional<QString> assistant;
    };
    Call(Session session, Setup setup);
    ~Call() override;

    const PeopleCallID local;
    /// The caller's end of an incoming call.
    const std::optional<PeopleCallID> invitation;
    const Person person;
    const PeopleCallMode mode;

    /// Returns the state of this call for `PeopleCallRules`.
    PeopleCallRules::Call rulesState() const;
    bool isJoined() const { return joined; }

    QString name() const { return person.name(); }
    QString avatar() const { return person.avatarUrl.value_or(QString()); }
    ProfileSubject subject() const { return ProfileSubject::of(person); }
    bool isVideo() const { return mode == PeopleCallMode::video; }
    VynVoice* readVyn() const { return vyn.get(); }
    PeopleCallRemoteVideo* readVideo() const { return remoteVideo.get(); }

    void ring();
    /// Answers an incoming call, or starts an outgoing one. Has no effect the second time.
    Q_INVOKABLE void begin(bool video);
    void handle(PeopleCallRules::Action action, const PeopleCallSignal& signal);
    /// Sends a join signal to the other person's devices.
    void announce();
    struct Ending {
        /// Whether to notify the other side.
        bool notify = false;
    };
    void end(const QString& reason, Ending options);

    Q_INVOKABLE void toggleMute();
    Q_INVOKABLE void toggleCamera() { ownCamera.toggle(); }
    Q_INVOKABLE void selectCamera(const QString& id) { ownCamera.select(id); }

private:
    bool isActive() const;

    // Joining
    Task<> repeatRing();
    Task<> join(bool video);
    Task<> talk();
    Task<> announceJoin();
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
    SleepInhibitor awake{tr("A call is running")};

    /// The id of the other person's device to which this call is bound.
    std::optional<QString> remote;
    CallConnection connection;
    bool begun = false;
    bool negotiating = false;
    bool joined = false;
    /// Whether a join signal has been sent.
    bool announced = false;
    std::optional<Clock::time_point> started;

    RunningTask timeout, reconnectTimeout, audioCheck, ringAgain;
    TaskScope scope;
};
