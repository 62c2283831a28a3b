#include "CallSound.h"

#include "Clock.h"
#include "MediaDevices.h"
#include "PeerElements.h"

namespace {

/// The sizes of the buffers, in microseconds. They are small to keep the latency low.
constexpr char shortPieces[] = " buffer-time=40000 latency-time=10000";

/// Sent without a microphone. If both ends sent nothing, each would consider the other one dead.
constexpr char silence[] = "audiotestsrc is-live=true wave=silence";

ElementPointer makeLoudspeaker(const std::shared_ptr<PeerElements>& call, const QByteArray& device) {
    auto line = makeElement("appsrc name=heard is-live=true format=time max-time=40000000 "
                            "leaky-type=downstream ! tee name=both ! audioconvert ! audioresample ! " +
                            device + " both. ! appsink name=played sync=false async=false");
    onSample(partOf(line, "played").get(),
             [played = call->played](SamplePointer sample) { played->pushSample(std::move(sample)); });
    call->heard->setOutput(partOf(line, "heard"));
    return line;
}

ElementPointer makeMicrophone(const std::shared_ptr<PeerElements>& call, const QByteArray& device) {
    auto line =
        makeElement(device + " ! queue max-size-time=200000000 leaky=downstream ! audioconvert ! " +
                    "audioresample ! " + PeerElements::plainSound +
                    // A real microphone also picks up the loudspeakers, so remove the echo.
                    (device.startsWith("pulsesrc") ? " ! webrtcdsp delay-agnostic=true gain-control=false "
                                                     "echo-suppression-level=high probe=" +
                                                         call->echo
                                                   : QByteArray()) +
                    " ! appsink name=spoken sync=false");
    onSample(partOf(line, "spoken").get(), [call, isSilence = device == silence](SamplePointer sample) {
        if (auto* buffer = gst.sample_get_buffer(sample.get()); buffer && !isSilence)
            call->microphoneBytes += gst.buffer_get_size(buffer);
        call->spoken.pushSample(std::move(sample));
    });
    return line;
}

} // namespace

CallDevice::CallDevice(Make make, QByteArray substitute)
    : make(std::move(make))
    , substitute(std::move(substitute)) {
    open(this->substitute);
}

void CallDevice::use(const QByteArray& next) {
    if (next == device)
        return;
    device = next;
    retry.reset();
    open(device.isEmpty() ? substitute : device);
}

void CallDevice::open(const QByteArray& source) {
    pipeline.reset();
    if (source.isEmpty())
        return;
    pipeline = std::make_unique<Pipeline>(
        [make = make, source](const Pipeline::EventHandler&) { return make(source); },
        [this](const PipelineEvent& event) {
            if (event.kind != PipelineEvent::Failed && event.kind != PipelineEvent::Ended)
                return;
            open(substitute);
            retry = scope.start([this]() -> Task<> {
                co_await sleepFor(3s);
                open(device);
            });
        });
    pipeline->setState(GST_STATE_PLAYING);
}

CallSound::CallSound(const std::shared_ptr<PeerElements>& call)
    : loudspeaker([call](const QByteArray& device) { return makeLoudspeaker(call, device); }, {})
    , microphone([call](const QByteArray& device) { return makeMicrophone(call, device); }, silence) {
    const auto& devices = MediaDevices::current();
    loudspeaker.use(devices.loudspeaker);
    microphone.use(devices.microphone);
    if (devices.loudspeaker.isEmpty() || devices.microphone.isEmpty())
        server = std::make_unique<SoundServer>(
            [this](const std::optional<SoundRoutes>& routes) { follow(routes.value_or(SoundRoutes())); });
}

void CallSound::follow(const SoundRoutes& routes) {
    const auto& devices = MediaDevices::current();
    // Don't synchronize, because the sound already arrives at the right time.
    if (devices.loudspeaker.isEmpty())
        loudspeaker.use(routes.outputs.empty() ? "" : QByteArray("pulsesink sync=false").append(shortPieces));
    if (!devices.microphone.isEmpty())
        return;
    // Without a device, pulsesrc uses the desktop's default. If that isn't a microphone but records what the
    // loudspeakers play, use the first microphone.
    QByteArray source = QByteArray("pulsesrc").append(shortPieces);
    if (routes.input.isEmpty() && !routes.inputs.empty())
        source += " device=\"" + routes.inputs.front().id.toUtf8() + "\"";
    microphone.use(routes.inputs.empty() ? "" : source);
}
