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
    /// `refused` means that the other side's description isn't accepted.
    enum class Kind { unavailable, closed, missingSDP, refused };
    explicit CallPeerFailure(Kind kind);
    QString description() const override;
    int code() const override { return int(kind); }
    const Kind kind;
};

/// One end of a call: the microphone and the loudspeakers, and either video in both directions or a data
/// channel for texts. Each side sends one complete description. Other code only uses this class for calls.
class CallPeer : public QObject {
    Q_OBJECT
public:
    /// The numbers are those of GStreamer's connection states, and appear in the log.
    enum class State { fresh, connecting, connected, disconnected, failed, closed };
    struct Setup {
        bool muted = false;
        /// Must exist for longer than the `CallPeer`.
        PeopleCallRemoteVideo* remoteVideo = nullptr;
        std::vector<PeopleCallICEServer> servers;
    };

    /// Returns immediately. If something is missing, the functions that need it fail.
    explicit CallPeer(Setup setup);
    ~CallPeer() override;

    // These return the complete description of this side, and throw `CallPeerFailure`.
    Task<QString> offer();
    Task<QString> answer(QString offer);
    /// Creates an offer for sound and the channel of `openChannel`, without video.
    Task<QString> voiceOffer();
    Task<> apply(QString answer);
    /// Whether this side has made an offer that hasn't been answered yet.
    bool awaitsAnswer() const;

    /// Changes the camera, or removes it if null. Its pictures are sent once the call is connected, without a
    /// new offer.
    void setCamera(CallCamera* camera);
    void setMuted(bool muted);

    struct AudioBytes {
        /// The sound from the microphone. The number doesn't increase without a microphone, and isn't set
        /// before this side has started.
        std::optional<quint64> sent;
        quint64 received = 0;
    };
    Task<AudioBytes> audioBytes();

    /// Adds a data channel for texts. Call this before `voiceOffer`, or before answering one: the other side
    /// opens the channel then.
    void openChannel(QString label);
    /// Returns false if the channel isn't open.
    bool send(const QByteArray& text);

    /// Ends the call forever. Texts that were sent before still arrive.
    void close();

Q_SIGNALS:
    // No signal is emitted after `close`.
    void stateChanged(CallPeer::State state);
    void channelOpened();
    void channelClosed();
    void received(const QByteArray& text);

private:
    const std::shared_ptr<PeerConnection> connection;
};
