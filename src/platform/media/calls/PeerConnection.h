#pragma once

#include "CallDescription.h"
#include "CallPeer.h"
#include "CallSound.h"
#include "PeerElements.h"

#include <QPointer>

/// The implementation of `CallPeer`, which is kept alive by its tasks.
class PeerConnection : public std::enable_shared_from_this<PeerConnection> {
public:
    PeerConnection(CallPeer* peer, CallPeer::Setup setup);
    /// Call this right after the constructor.
    void open();

    Task<QString> offer(bool pictures);
    Task<QString> answer(QString offer);
    Task<> apply(QString answer);
    void setCamera(CallCamera* camera);
    void setMuted(bool muted);
    CallPeer::AudioBytes audioBytes() const;
    bool send(const QByteArray& text);
    void close();

    /// The label of the data channel, or empty for none.
    QByteArray label;
    bool awaitsAnswer = false;

private:
    using Work = std::function<void(const PeerElements::Done& done)>;

    void receive(const PeerEvent& event);
    void enter(CallPeer::State next);
    void feedPictures();
    void watch();
    /// Throws if the call has been closed.
    void check() const;
    /// Starts the sound when the pipeline has been created.
    Task<> start();
    Task<> add(std::vector<CallDescription::Line> lines);
    /// Passes the other side's description to the pipeline.
    Task<> applyDescription(GstWebRTCSDPType kind, CallDescription description);
    /// Runs `work` on the pipeline's thread, and returns whether it succeeded.
    Task<bool> runOnPipeline(Work work);
    Task<QString> describe(const char* kind);

    CallPeer* peer;
    CallPeer::Setup setup;
    std::shared_ptr<PeerElements> elements;
    std::unique_ptr<Pipeline> pipeline;
    std::unique_ptr<CallSound> sound;
    QPointer<CallCamera> camera;
    CallPeer::State state = CallPeer::State::fresh;
    /// The lines of this side's offer.
    std::vector<CallDescription::Line> lines;
    bool channelIsOpen = false;

    SharedPromise<bool> opened;
    SharedPromise<bool> gathered;
    /// Work that the pipeline hasn't finished yet.
    std::vector<SharedPromise<bool>> asked;
    RunningTask watching;
    TaskScope scope;
};
