#pragma once

#include "CallDescription.h"
#include "PeerIdentity.h"
#include "SampleBridge.h"
#include "ServerAddresses.h"
#include "VideoBitrate.h"
#include "VideoFrames.h"
#include "WebRTC.h"

#include <atomic>

struct PeerEvent {
    enum Kind { State, Gathered, Picture, ChannelOpened, ChannelClosed, Text };
    Kind kind;
    /// A `CallPeer::State`.
    int state = 0;
    QByteArray text;
};

/// Counts the data that passes a pad, and remembers when it last did.
struct Meter {
    std::atomic<quint64> bytes = 0;
    /// In milliseconds, by GLib's monotonic clock.
    std::atomic<qint64> latest = 0;

    static void measure(const std::shared_ptr<Meter>& meter, GstPad* pad);
};

/// The pipeline of a call without its devices: sound in both directions, and either video in both directions
/// or a data channel for texts. Its functions run on the pipeline's thread.
class PeerElements : public std::enable_shared_from_this<PeerElements> {
public:
    /// The format of the sound between the devices and the call.
    static constexpr char plainSound[] = "audio/x-raw,format=S16LE,rate=48000,channels=1,layout=interleaved";
    /// `EventHandler` and `Done` can be called on any thread.
    using EventHandler = std::function<void(const PeerEvent&)>;
    /// Called with true if the work succeeded.
    using Done = std::function<void(bool)>;

    explicit PeerElements(EventHandler onEvent)
        : onEvent(std::move(onEvent)) {}

    ElementPointer make(const ServerAddresses& servers);
    void addSound(int line, int payload);
    void addPictures(int line, int payload);
    /// Returns whether the channel could be created.
    bool openChannel(const QByteArray& label);

    /// Creates this end's description, which is an "offer" or an "answer", and applies it.
    void describe(const char* kind, Done done);
    void apply(GstWebRTCSDPType kind, const CallDescription& description, Done done);
    /// This end's current description, or empty if there is none.
    QString description() const;

    void setMuted(bool muted);
    /// Adapts the bitrate of the pictures to the network. Call this once a second while pictures may be sent.
    void adaptPictures();
    void send(const QByteArray& text);
    /// Closes the channel after everything has been sent, or after about 2 seconds.
    void closeChannel();

    /// The sound of the microphone. That of the other side is `heard`.
    SampleBridge spoken;
    /// The bytes that came from a microphone, without the silence that replaces it.
    std::atomic<quint64> microphoneBytes = 0;
    const std::shared_ptr<SampleBridge> heard = std::make_shared<SampleBridge>();
    /// What the loudspeakers are playing, so that the microphone can remove it. The name of the probe is
    /// `echo`.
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

    const EventHandler onEvent;
    const std::shared_ptr<PeerIdentity> identity = std::make_shared<PeerIdentity>();
    /// These elements belong to the pipeline.
    GstElement* pipeline = nullptr;
    GstElement* connection = nullptr;
    std::atomic<GstElement*> session = nullptr;
    ElementPointer encoder;
    guint picturesSource = 0;
    VideoBitrate pictureRate;
    ElementPointer loudspeaker;
    std::unique_ptr<GObject, Release> channel;
    bool muted = false;
    bool showsPictures = false;
};
