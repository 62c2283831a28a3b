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

/// A person talks with their agent: what is said becomes a transcript, what is asked for goes to the agent's
/// chat.
class VynVoice : public QObject, public std::enable_shared_from_this<VynVoice> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with a call.")
    /// What was said last.
    DERIVED(QString, caption)

public:
    VynVoice(Session session, QString room, QString assistant);
    ~VynVoice() override;

    /// Once, on a new peer. Throws when the session can't begin.
    Task<> connect(std::shared_ptr<CallPeer> peer);
    void mute(bool muted);
    /// For good. The rest, such as the upload of the transcript, goes on without this object.
    void finish();

Q_SIGNALS:
    /// The agent hears and speaks.
    void ready();
    void noticed(const QString& text);
    /// Asks the call to end, with the reason to show.
    void ended(const QString& reason);

private:
    bool isActive() const { return !finished && session.token(); }
    void checkActive() const;
    QJsonObject startRequest(const QString& offer) const;

    // The voice's own line
    void receive(const QByteArray& message);
    void handle(const LiveServerEvent& event);
    void control(const QString& type) const;
    void append(const QString& text, const std::optional<QString>& delegation, LiveAppend::Kind kind);

    // While the session lasts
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

    // What is left of it
    PendingVoiceCall record() const;
    void keep();
    Task<> keepSoon();

    const Session session;
    const QString room;
    const QString assistant;
    const Log log{"VynVoice"};
    std::shared_ptr<CallPeer> peer;
    QUuid attempt;
    /// Empty while there is nothing to close.
    QString closeToken;
    std::optional<QString> liveID;
    bool finished = false;
    /// The agent hears and speaks.
    bool live = false;
    bool muted = false;
    LiveTranscript transcript;
    /// The work that a request was sent for, by the request's id and by that of its message.
    std::map<QString, QString> delegations;
    /// The last update that the agent's voice has got.
    QString lastUpdate = "0-0";

    HttpSession web;
    RunningTask charging;
    RunningTask pausing;
    RunningTask sending;
    RunningTask keeping;
    TaskScope scope;
};
