#pragma once

#include "Failure.h"
#include "PeopleCallICEServer.h"
#include "Task.h"

#include <QObject>

class CallCamera;
class PeerConnection;
class PeopleCallRemoteVideo;

class CallPeerFailure : public Failure {
public:
    /// The last: of what the other side sent.
    enum class Kind { unavailable, closed, missingSDP, refused };
    explicit CallPeerFailure(Kind kind);
    QString description() const override;
    int code() const override { return int(kind); }
    const Kind kind;
};

/// One end of a call: the microphone and the loudspeakers, with pictures both ways or a line for texts. Each
/// side's whole description is exchanged once. It is the only door to what makes calls work.
class CallPeer : public QObject {
    Q_OBJECT
public:
    /// Their numbers stand in the log.
    enum class State { fresh, connecting, connected, disconnected, failed, closed };
    struct Setup {
        bool muted = false;
        /// Outlives this.
        PeopleCallRemoteVideo* remoteVideo = nullptr;
        std::vector<PeopleCallICEServer> servers;
    };

    /// Returns at once: what can't be had shows when it is needed.
    explicit CallPeer(Setup setup);
    ~CallPeer() override;

    // Each throws `CallPeerFailure`, and gives this side's whole description.
    Task<QString> offer();
    Task<QString> answer(QString offer);
    /// Sound and the texts of `openChannel`, no pictures.
    Task<QString> voiceOffer();
    Task<> apply(QString answer);
    /// It has made an offer that nobody has answered yet.
    bool awaitsAnswer() const;

    /// Null for none. Its pictures go out once this is connected, without a new offer.
    void setCamera(CallCamera* camera);
    void setMuted(bool muted);

    struct AudioBytes {
        /// Of the microphone: it stands still without one. None before this side has begun.
        std::optional<quint64> sent;
        quint64 received = 0;
    };
    Task<AudioBytes> audioBytes();

    /// Before `voiceOffer`, or before an answer to one: then the other side opens it.
    void openChannel(QString label);
    /// Whether the line took it.
    bool send(const QByteArray& text);

    /// For good. What was sent before still gets out.
    void close();

Q_SIGNALS:
    // None of them comes after `close`.
    void stateChanged(CallPeer::State state);
    void channelOpened();
    void channelClosed();
    void received(const QByteArray& text);

private:
    const std::shared_ptr<PeerConnection> connection;
};
