#pragma once

#include "CallDescription.h"
#include "CallPeer.h"
#include "CallSound.h"
#include "PeerElements.h"

#include <QPointer>

/// What a `CallPeer` does, kept by the tasks that run for it.
class PeerConnection : public std::enable_shared_from_this<PeerConnection> {
public:
    PeerConnection(CallPeer* peer, CallPeer::Setup setup);
    /// Right after it is made.
    void open();

    Task<QString> offer(bool pictures);
    Task<QString> answer(QString offer);
    Task<> apply(QString answer);
    void setCamera(CallCamera* camera);
    void setMuted(bool muted);
    CallPeer::AudioBytes audioBytes() const;
    bool send(const QByteArray& text);
    void close();

    /// Of the line for texts; empty for none.
    QByteArray label;
    bool awaitsAnswer = false;

private:
    using Work = std::function<void(const PeerElements::Done& done)>;

    void receive(const PeerNews& news);
    void enter(CallPeer::State next);
    void feedPictures();
    void watch();
    /// Throws when this is closed.
    void check() const;
    /// Begins the sound, once the rest is there.
    Task<> start();
    Task<> add(std::vector<CallDescription::Line> lines);
    /// Tells the pipeline what the other side says of itself.
    Task<> take(GstWebRTCSDPType kind, CallDescription description);
    /// Runs on the pipeline's thread.
    Task<bool> ask(Work work);
    Task<QString> describe(const char* kind);

    CallPeer* peer;
    CallPeer::Setup setup;
    std::shared_ptr<PeerElements> elements;
    std::unique_ptr<Pipeline> pipeline;
    std::unique_ptr<CallSound> sound;
    QPointer<CallCamera> camera;
    CallPeer::State state = CallPeer::State::fresh;
    /// What was offered.
    std::vector<CallDescription::Line> lines;
    bool channelIsOpen = false;

    Answer<bool> opened;
    Answer<bool> gathered;
    /// What the pipeline was asked and has yet to tell.
    std::vector<Answer<bool>> asked;
    RunningTask watching;
    TaskScope scope;
};
