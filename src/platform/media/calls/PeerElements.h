#pragma once

#include "CallDescription.h"
#include "PeerIdentity.h"
#include "PictureRate.h"
#include "SampleBridge.h"
#include "ServerAddresses.h"
#include "VideoFrames.h"
#include "WebRTC.h"

#include <atomic>

struct PeerNews {
    enum Kind { State, Gathered, Picture, ChannelOpened, ChannelClosed, Text };
    Kind kind;
    /// As `CallPeer` counts them.
    int state = 0;
    QByteArray text;
};

/// What has passed a place, and when the latest of it did.
struct Meter {
    std::atomic<quint64> bytes = 0;
    /// In milliseconds, by the clock of GLib.
    std::atomic<qint64> latest = 0;

    static void measure(const std::shared_ptr<Meter>& meter, GstPad* pad);
};

/// One end of a call without its devices: sound both ways, then pictures both ways or a line for texts. Its
/// functions run on the thread of its pipeline.
class PeerElements : public std::enable_shared_from_this<PeerElements> {
public:
    /// Sound as it is between the devices and a call.
    static constexpr char plainSound[] = "audio/x-raw,format=S16LE,rate=48000,channels=1,layout=interleaved";
    /// Can be called on every thread; so can `Done`.
    using Tell = std::function<void(const PeerNews&)>;
    /// Whether it worked.
    using Done = std::function<void(bool)>;

    explicit PeerElements(Tell tell)
        : tell(std::move(tell)) {}

    ElementPointer make(const ServerAddresses& servers);
    void addSound(int line, int payload);
    void addPictures(int line, int payload);
    /// Whether there is one.
    bool openChannel(const QByteArray& label);

    /// Makes this end's own description, an "offer" or an "answer", and keeps to it.
    void describe(const char* kind, Done done);
    void apply(GstWebRTCSDPType kind, const CallDescription& description, Done done);
    /// This end's own as it is by now; empty without one.
    QString description() const;

    void setMuted(bool muted);
    /// Once a second, while pictures may go out: sends as much of them as gets through.
    void adaptPictures();
    void send(const QByteArray& text);
    /// Returns when the other side has all that was sent, 2 seconds later at the most.
    void closeChannel();

    /// The person's voice comes in here, the other's goes out there.
    SampleBridge spoken;
    /// In bytes, of a microphone.
    std::atomic<quint64> said = 0;
    const std::shared_ptr<SampleBridge> heard = std::make_shared<SampleBridge>();
    /// What the loudspeakers play at this moment, for the microphone to leave it out. Its name is `echo`.
    const std::shared_ptr<SampleBridge> played = std::make_shared<SampleBridge>();
    const QByteArray echo = nextName();
    const std::shared_ptr<VideoFrames> frames = std::make_shared<VideoFrames>();
    const std::shared_ptr<Meter> arrived = std::make_shared<Meter>();
    const std::shared_ptr<Meter> voice = std::make_shared<Meter>();

private:
    static QByteArray nextName();
    void adjust(GstElement* part);
    guint attach(const QByteArray& elements, const QByteArray& codec, int payload, int line);
    void follow(GObject* channel);
    void receive(GstPad* pad);
    void request(const char* signal, gpointer argument, std::function<void(const GstStructure*)> then);

    const Tell tell;
    const std::shared_ptr<PeerIdentity> identity = std::make_shared<PeerIdentity>();
    /// They belong to the pipeline.
    GstElement* pipeline = nullptr;
    GstElement* connection = nullptr;
    std::atomic<GstElement*> session = nullptr;
    ElementPointer encoder;
    guint picturesSource = 0;
    PictureRate pictureRate;
    ElementPointer loudspeaker;
    std::unique_ptr<GObject, Release> channel;
    bool muted = false;
    bool showsPictures = false;
};
