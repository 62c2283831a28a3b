#include "PeerElements.h"

#include <QDeadlineTimer>
#include <QHostAddress>
#include <QNetworkInterface>
#include <QThread>

namespace {

template <class Value>
Value valueOf(gpointer object, const char* name) {
    Value value{};
    g_object_get(object, name, &value, nullptr);
    return value;
}

using ObjectPointer = std::unique_ptr<GObject, Release>;

ObjectPointer objectOf(gpointer object, const char* name) {
    return ObjectPointer(valueOf<GObject*>(object, name));
}

/// Larger than the pictures of any camera, but small enough that a caller can't fill the memory.
constexpr int maxPixels = 4096 * 2304;

/// Drops pictures that are too large. Only key frames contain the size, so it also applies to the frames
/// after them.
class SizeGuard {
public:
    GstPadProbeReturn check(GstBuffer* frame) {
        uchar head[10];
        if (gst.buffer_extract(frame, 0, head, sizeof head) == sizeof head && !(head[0] & 1)) {
            const int width = (head[6] | head[7] << 8) & 0x3fff;
            const int height = (head[8] | head[9] << 8) & 0x3fff;
            refuses = width * height > maxPixels;
        }
        return refuses ? GST_PAD_PROBE_DROP : GST_PAD_PROBE_OK;
    }

private:
    bool refuses = false;
};

void atBuffers(GstPad* pad, std::function<GstPadProbeReturn(GstPadProbeInfo*)> work) {
    using Work = decltype(work);
    gst.pad_add_probe(
        pad, GstPadProbeType(GST_PAD_PROBE_TYPE_BUFFER | GST_PAD_PROBE_TYPE_BUFFER_LIST),
        [](GstPad*, GstPadProbeInfo* info, gpointer work) { return (*static_cast<Work*>(work))(info); },
        new Work(std::move(work)), [](gpointer work) { delete static_cast<Work*>(work); });
}

/// Whether there is no network. The two ends of a call can still be on this computer.
bool isOffline() {
    return std::ranges::all_of(QNetworkInterface::allAddresses(), &QHostAddress::isLoopback);
}

bool isFine(const GstStructure* reply) {
    return !reply || !gst.structure_has_field(reply, "error");
}

} // namespace

void Meter::measure(const std::shared_ptr<Meter>& meter, GstPad* pad) {
    atBuffers(pad, [meter](GstPadProbeInfo* info) {
        meter->latest = g_get_monotonic_time() / 1000;
        if (info->type & GST_PAD_PROBE_TYPE_BUFFER)
            meter->bytes += gst.buffer_get_size(GST_PAD_PROBE_INFO_BUFFER(info));
        return GST_PAD_PROBE_OK;
    });
}

QByteArray PeerElements::nextName() {
    static std::atomic<int> number = 0;
    return "echo" + QByteArray::number(++number);
}

ElementPointer PeerElements::make(const ServerAddresses& servers) {
    startWebRTC();
    auto whole = makeElement("pipeline");
    pipeline = whole.get();
    connection = makeElement("webrtcbin bundle-policy=max-bundle").release();
    gst.bin_add(GST_BIN_CAST(pipeline), connection);
    gst.object_unref(connection);

    // Enough for sound and pictures, and an additional stream for each. More streams would use two threads
    // each.
    g_object_set(ElementPointer(gst.bin_get_by_name(GST_BIN_CAST(connection), "rtpbin")).get(), "max-streams",
                 8, nullptr);
    if (!servers.finder.isEmpty())
        g_object_set(connection, "stun-server", servers.finder.constData(), nullptr);
    gboolean added = false;
    for (const auto& relay : servers.relays)
        g_signal_emit_by_name(connection, "add-turn-server", relay.constData(), &added);
    const auto agent = objectOf(connection, "ice-agent");
    g_object_set(objectOf(agent.get(), "agent").get(), "upnp", FALSE, "keepalive-conncheck", TRUE, nullptr);
    if (isOffline())
        g_signal_emit_by_name(agent.get(), "add-local-ip-address", "127.0.0.1", &added);

    // `errorignore` keeps the stream running if the other side sends invalid data. `clocksync` delays the
    // sound before it is decoded, because opusdec adds 0.12 s of latency to everything before it.
    loudspeaker =
        makeBin(QByteArray("errorignore convert-to=ok ! rtpopusdepay ! clocksync ! "
                           "opusdec plc=true use-inband-fec=true ! audioconvert ! audioresample ! ") +
                plainSound + " ! appsink name=heard sync=false");
    onSample(partOf(loudspeaker, "heard").get(),
             [heard = heard](SamplePointer sample) { heard->pushSample(std::move(sample)); });

    // Create the probe for the echo first, because the microphone needs it.
    auto echoes = makeBin("appsrc name=played is-live=true format=time ! webrtcechoprobe name=" + echo +
                          " ! fakesink sync=false async=false");
    played->setOutput(partOf(echoes, "played"));
    gst.bin_add(GST_BIN_CAST(pipeline), echoes.get());

    atSignal(connection, "notify::connection-state",
             std::function([onEvent = onEvent, identity = identity, from = connection](GParamSpec*) {
                 const int state = valueOf<int>(from, "connection-state");
                 const bool isOther =
                     state == GST_WEBRTC_PEER_CONNECTION_STATE_CONNECTED && !identity->isKnown();
                 onEvent({.kind = PeerEvent::State,
                          .state = isOther ? int(GST_WEBRTC_PEER_CONNECTION_STATE_FAILED) : state});
             }));
    atSignal(connection, "notify::ice-gathering-state",
             std::function([onEvent = onEvent, from = connection](GParamSpec*) {
                 if (valueOf<int>(from, "ice-gathering-state") == GST_WEBRTC_ICE_GATHERING_STATE_COMPLETE)
                     onEvent({.kind = PeerEvent::Gathered});
             }));
    const std::weak_ptr weak = weak_from_this();
    atSignal(connection, "pad-added", std::function([weak](GstPad* pad) {
                 if (const auto self = weak.lock(); self && GST_PAD_DIRECTION(pad) == GST_PAD_SRC)
                     self->receive(pad);
             }));
    atSignal(connection, "on-data-channel", std::function([weak](GObject* channel) {
                 if (const auto self = weak.lock(); self && !self->channel)
                     self->follow(channel);
             }));
    atSignal(connection, "deep-element-added", std::function([weak](GstBin*, GstElement* part) {
                 if (const auto self = weak.lock())
                     self->adjust(part);
             }));
    return whole;
}

/// Configures the elements that webrtcbin creates.
void PeerElements::adjust(GstElement* part) {
    const std::string_view name = GST_OBJECT_NAME(part);
    // All packets pass through nicesrc and nicesink, including reports.
    const bool isEntrance = name.starts_with("nicesrc");
    if (isEntrance)
        Meter::measure(arrived, padOf(part, "src").get());
    if (isEntrance || name.starts_with("nicesink"))
        atBuffers(padOf(part, isEntrance ? "src" : "sink").get(),
                  [identity = identity](GstPadProbeInfo* packet) {
                      return identity->allowsPacket(packet) ? GST_PAD_PROBE_OK : GST_PAD_PROBE_DROP;
                  });
    else if (name.starts_with("dtlsdec"))
        atSignal(part, "notify::peer-pem", std::function([identity = identity, part](GParamSpec*) {
                     char* const certificate = valueOf<char*>(part, "peer-pem");
                     identity->verifyCertificate(certificate);
                     g_free(certificate);
                 }));
    if (name.starts_with("rtpsession")) {
        // Lost packets are requested with the next report, and after a few seconds that would be too late.
        // The frequency of the reports also depends on `bandwidth`.
        g_object_set(part, "rtcp-min-interval", guint64(100 * GST_MSECOND), "bandwidth", 8e6, nullptr);
        session = part;
    }
}

void PeerElements::addSound(int line, int payload) {
    attach("appsrc name=spoken is-live=true format=time max-latency=1000000000 max-time=200000000 "
           "leaky-type=downstream ! volume name=volume ! "
           "opusenc audio-type=voice bitrate=32000 inband-fec=true packet-loss-percentage=10 ! rtpopuspay",
           "media=audio,encoding-name=OPUS,encoding-params=(string)2,clock-rate=48000", payload, line);
    setMuted(muted);
    spoken.setOutput(ElementPointer(gst.bin_get_by_name(GST_BIN_CAST(pipeline), "spoken")));
}

void PeerElements::addPictures(int line, int payload) {
    picturesSource = attach(
        "appsrc name=pictures is-live=true format=time max-latency=1000000000 max-buffers=2 "
        "leaky-type=downstream ! "
        // Keep the bitrate even, and reduce the size of the pictures before dropping any.
        "vp8enc name=encoder deadline=1 cpu-used=-8 threads=1 end-usage=cbr keyframe-max-dist=300 "
        "buffer-initial-size=500 buffer-optimal-size=600 buffer-size=1000 undershoot=100 overshoot=15 "
        "max-quantizer=56 max-intra-bitrate=300 resize-allowed=true dropframe-threshold=30 "
        "min-force-key-unit-interval=200000000 ! rtpvp8pay picture-id-mode=15-bit",
        "media=video,encoding-name=VP8,clock-rate=90000,rtcp-fb-nack-pli=(boolean)true", payload, line);
    encoder.reset(gst.bin_get_by_name(GST_BIN_CAST(pipeline), "encoder"));
    g_object_set(encoder.get(), "target-bitrate", VideoBitrate::first, nullptr);
}

/// Returns the SSRC of the new source. Sets the codec in advance, because creating an offer can take forever
/// while the format of a line is unknown.
guint PeerElements::attach(const QByteArray& elements, const QByteArray& codec, int payload, int line) {
    const auto source = guint(g_random_int_range(1, G_MAXINT));
    const auto number = QByteArray::number(payload), sourceNumber = QByteArray::number(source);
    const auto format = "application/x-rtp," + codec + ",payload=" + number + ",ssrc=(uint)" + sourceNumber;
    auto* bin = makeBin(elements + " pt=" + number + " ssrc=" + sourceNumber + " ! capsfilter caps=\"" +
                        format + "\"")
                    .release();
    gst.bin_add(GST_BIN_CAST(pipeline), bin);
    gst.object_unref(bin);
    const PadPointer place(
        gst.element_request_pad_simple(connection, ("sink_" + QByteArray::number(line)).constData()));
    const CapsPointer preferred(gst.caps_from_string(format.constData()));
    g_object_set(objectOf(place.get(), "transceiver").get(), "codec-preferences", preferred.get(), "do-nack",
                 gboolean(codec.startsWith("media=video")), nullptr);
    gst.pad_link(padOf(bin, "src").get(), place.get());
    gst.element_sync_state_with_parent(bin);
    return source;
}

bool PeerElements::openChannel(const QByteArray& label) {
    GObject* made = nullptr;
    g_signal_emit_by_name(connection, "create-data-channel", label.constData(), nullptr, &made);
    if (const ObjectPointer held(made); made)
        follow(made);
    return made;
}

void PeerElements::follow(GObject* opened) {
    channel.reset(G_OBJECT(gst.object_ref(opened)));
    atSignal(opened, "on-message-string", std::function([onEvent = onEvent](const char* text) {
                 onEvent({.kind = PeerEvent::Text, .text = text});
             }));
    const auto report = [onEvent = onEvent, opened](GParamSpec*) {
        const int state = valueOf<int>(opened, "ready-state");
        if (state == GST_WEBRTC_DATA_CHANNEL_STATE_OPEN)
            onEvent({.kind = PeerEvent::ChannelOpened});
        else if (state == GST_WEBRTC_DATA_CHANNEL_STATE_CLOSED)
            onEvent({.kind = PeerEvent::ChannelClosed});
    };
    atSignal(opened, "notify::ready-state", std::function(report));
    report(nullptr);
}

void PeerElements::receive(GstPad* pad) {
    const CapsPointer format(gst.pad_get_current_caps(pad));
    const auto media = QLatin1String(
        format ? gst.structure_get_string(gst.caps_get_structure(format.get(), 0), "media") : nullptr);
    const auto add = [this](GstElement* element) { gst.bin_add(GST_BIN_CAST(pipeline), element); };
    ElementPointer first;
    if (media == QLatin1String("audio") && loudspeaker) {
        first = std::move(loudspeaker);
        Meter::measure(voice, pad);
        add(first.get());
    } else if (media == QLatin1String("video") && !showsPictures) {
        showsPictures = true;
        first = makeBin("errorignore convert-to=ok ! "
                        "rtpvp8depay name=parts request-keyframe=true wait-for-keyframe=true ! "
                        // Let the pictures wait for their sound before decoding them. Decoded ones would take
                        // too much memory.
                        "queue ! vp8dec");
        const auto end = VideoFrames::makeSink(
            frames, [onEvent = onEvent](const PipelineEvent&) { onEvent({.kind = PeerEvent::Picture}); });
        atBuffers(padOf(partOf(first, "parts").get(), "src").get(),
                  [guard = SizeGuard()](GstPadProbeInfo* info) mutable {
                      return info->type & GST_PAD_PROBE_TYPE_BUFFER
                                 ? guard.check(GST_PAD_PROBE_INFO_BUFFER(info))
                                 : GST_PAD_PROBE_DROP;
                  });
        add(first.get());
        add(end.get());
        gst.element_link(first.get(), end.get());
        gst.element_sync_state_with_parent(end.get());
    } else {
        first = makeElement("fakesink async=false");
        add(first.get());
    }
    gst.pad_link(pad, padOf(first.get(), "sink").get());
    gst.element_sync_state_with_parent(first.get());
}

void PeerElements::request(const char* signal, gpointer argument,
                           std::function<void(const GstStructure*)> then) {
    using Then = decltype(then);
    auto* promise = gst.promise_new_with_change_func(
        [](GstPromise* promise, gpointer then) {
            (*static_cast<Then*>(then))(gst.promise_get_reply(promise));
        },
        new Then(std::move(then)), [](gpointer then) { delete static_cast<Then*>(then); });
    g_signal_emit_by_name(connection, signal, argument, promise);
    // The receiver of the signal has its own reference. If the call has already ended, there is no receiver.
    gst.mini_object_unref(GST_MINI_OBJECT_CAST(promise));
}

void PeerElements::describe(const char* kind, Done done) {
    const auto keep = [self = shared_from_this(), kind, done](const GstStructure* reply) {
        const auto* made = reply ? gst.structure_get_value(reply, kind) : nullptr;
        if (!made)
            return done(false);
        self->request("set-local-description", g_value_get_boxed(made),
                      [done](const GstStructure* reply) { done(isFine(reply)); });
    };
    request(QByteArray("create-").append(kind).constData(), nullptr, keep);
}

void PeerElements::apply(GstWebRTCSDPType kind, const CallDescription& description, Done done) {
    identity->setFingerprint(description.fingerprint);
    GstSDPMessage* message = nullptr;
    if (webrtc.sdp_message_new_from_text(description.text.constData(), &message) != GST_SDP_OK) {
        webrtc.sdp_message_free(message);
        return done(false);
    }
    auto* whole = webrtc.session_description_new(kind, message);
    request("set-remote-description", whole, [done](const GstStructure* reply) { done(isFine(reply)); });
    webrtc.session_description_free(whole);
}

QString PeerElements::description() const {
    auto* whole = valueOf<GstWebRTCSessionDescription*>(connection, "local-description");
    if (!whole)
        return {};
    char* text = webrtc.sdp_message_as_text(whole->sdp);
    const auto description = QString::fromUtf8(text);
    g_free(text);
    webrtc.session_description_free(whole);
    return description;
}

void PeerElements::setMuted(bool muted) {
    this->muted = muted;
    if (const ElementPointer volume(gst.bin_get_by_name(GST_BIN_CAST(pipeline), "volume")); volume)
        g_object_set(volume.get(), "mute", gboolean(muted), nullptr);
}

void PeerElements::send(const QByteArray& text) {
    if (channel)
        g_signal_emit_by_name(channel.get(), "send-string", text.constData());
}

void PeerElements::adaptPictures() {
    if (!session || !encoder)
        return;
    const std::unique_ptr<GstStructure, Release> statistics(valueOf<GstStructure*>(session, "stats"));
    const auto* sources = static_cast<const GValueArray*>(
        g_value_get_boxed(gst.structure_get_value(statistics.get(), "source-stats")));
    VideoBitrate::Report report;
    for (guint i = 0; i < sources->n_values; ++i) {
        const auto* source = static_cast<const GstStructure*>(g_value_get_boxed(&sources->values[i]));
        const auto number = [&](const char* name) {
            guint value = 0;
            gst.structure_get_uint(source, name, &value);
            return value;
        };
        if (number("ssrc") == picturesSource) {
            guint64 sent = 0;
            gst.structure_get_uint64(source, "packets-sent", &sent);
            report.sent = sent;
            report.missed = number("recv-nack-count");
        }
        report.roundTrip =
            std::max(report.roundTrip, std::chrono::duration<double>(number("rb-round-trip") / 65536.0));
    }
    g_object_set(encoder.get(), "target-bitrate", pictureRate.next(report), nullptr);
}

void PeerElements::closeChannel() {
    if (!channel)
        return;
    const QDeadlineTimer end(2000);
    while (valueOf<guint64>(channel.get(), "buffered-amount") > 0 && !end.hasExpired())
        QThread::msleep(5);
    // Closing the channel would drop a text that is still being sent.
    QThread::msleep(100);
    g_signal_emit_by_name(channel.get(), "close");
    while (valueOf<int>(channel.get(), "ready-state") != GST_WEBRTC_DATA_CHANNEL_STATE_CLOSED &&
           !end.hasExpired())
        QThread::msleep(20);
}
