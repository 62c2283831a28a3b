#pragma once

#include "Http.h"
#include "LiveAppend.h"
#include "LiveTranscript.h"
#include "Log.h"
#include "Observed.h"
#include "PendingVoiceCall.h"
#include "Session.h"

#include <QQmlEngine>

class CallPeer;
class LiveCallEventParser;
struct LiveCallEvent;
struct LiveServerEvent;

/// A conversation between a person and their agent. Creates the transcript, and sends the person's requests
/// to the agent's chat.
class VynVoice : public QObject, public std::enable_shared_from_this<VynVoice> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with a call.")
    /// The last thing that was said.
    DERIVED(QString, caption)

public:
    VynVoice(Session session, QString conversation, QString assistant);
    ~VynVoice() override;

    /// Starts the conversation on a new peer. Call this only once. Throws if it can't be started.
    Task<> connect(std::shared_ptr<CallPeer> peer);
    void mute(bool muted);
    /// Ends the conversation. The rest, such as the upload of the transcript, doesn't need this object.
    void finish();

Q_SIGNALS:
    /// Emitted when the agent can hear and speak.
    void ready();
    void noticed(const QString& text);
    /// Asks the call to end, with the reason to show.
    void ended(const QString& reason);

private:
    bool isActive() const { return !finished && session.token(); }
    void checkActive() const;
    QJsonObject startRequest(const QString& offer) const;

    // The data channel to the voice
    void receive(const QByteArray& message);
    void handle(const LiveServerEvent& event);
    void control(const QString& type) const;
    void append(const QString& text, const std::optional<QString>& delegation, LiveAppend::Kind kind);

    // During the session
    Task<> charge();
    void begin();
    Task<> listen();
    Task<bool> followUpdates();
    std::optional<LiveCallEvent> read(LiveCallEventParser& parser, const QString& line);
    void relay(const LiveCallEvent& event);
    void schedule();
    Task<> pause();
    Task<> sendRequests();
    Task<> send(LiveTranscript::Request request);

    // Storing the transcript
    PendingVoiceCall record() const;
    void savePending();
    Task<> savePendingSoon();

    const Session session;
    const QString conversation;
    const QString assistant;
    const Log log{"VynVoice"};
    std::shared_ptr<CallPeer> peer;
    QUuid attempt;
    /// The token for closing the session; empty if there is nothing to close.
    QString closeToken;
    std::optional<QString> liveID;
    bool finished = false;
    /// Whether the agent can hear and speak.
    bool live = false;
    bool muted = false;
    LiveTranscript transcript;
    /// The ids of delegations, by the ids of their requests and of the messages with these requests.
    std::map<QString, QString> delegations;
    /// The id of the last update that was passed on to the voice.
    QString lastUpdate = "0-0";

    HttpSession web;
    RunningTask charging;
    RunningTask pausing;
    RunningTask sending;
    RunningTask keeping;
    TaskScope scope;
};
