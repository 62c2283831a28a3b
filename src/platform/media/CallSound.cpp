#include "CallSound.h"

#include "Clock.h"
#include "MediaDevices.h"
#include "PeerElements.h"

namespace {

constexpr char plainSound[] = "audio/x-raw,format=S16LE,rate=48000,channels=1,layout=interleaved";

/// What is said has to be there at once: these are the sizes of its pieces, in microseconds.
constexpr char shortPieces[] = " buffer-time=40000 latency-time=10000";

ElementPointer makeLoudspeaker(const std::shared_ptr<PeerElements>& call, const QByteArray& device) {
    auto line = makeElement("appsrc name=heard is-live=true do-timestamp=true format=time max-time=200000000 "
                            "leaky-type=downstream ! audioconvert ! audioresample ! " +
                            (device.isEmpty() ? QByteArray("pulsesink").append(shortPieces) : device));
    call->heard->leadTo(partOf(line, "heard"));
    return line;
}

/// Hands on what comes from a source.
ElementPointer makeVoice(const QByteArray& source, std::function<void(SamplePointer)> take) {
    auto line = makeElement(source + " ! appsink name=spoken sync=false");
    takeSamples(partOf(line, "spoken").get(), std::move(take));
    return line;
}

ElementPointer makeMicrophone(const std::shared_ptr<PeerElements>& call, const QByteArray& device) {
    const auto take = [call](SamplePointer sample) {
        if (auto* buffer = gst.sample_get_buffer(sample.get()))
            call->said += gst.buffer_get_size(buffer);
        call->spoken.carry(std::move(sample));
    };
    const auto plain = QByteArray(" ! queue max-size-time=200000000 leaky=downstream ! audioconvert ! "
                                  "audioresample ! ")
                           .append(plainSound);
    if (!device.isEmpty())
        return makeVoice(device + plain, take);
    const auto microphone = findMicrophone();
    // One without a name follows what the person chooses for the desktop.
    return makeVoice(QByteArray("pulsesrc").append(shortPieces) +
                         (microphone.isDefault ? "" : " device=" + microphone.name) + plain +
                         " ! webrtcdsp delay-agnostic=true gain-control=false "
                         "echo-suppression-level=high probe=" +
                         call->echo,
                     take);
}

} // namespace

CallDevice::CallDevice(Make make, Make substitute)
    : make(std::move(make))
    , substitute(std::move(substitute)) {
    use(true);
}

void CallDevice::use(bool device) {
    pipeline.reset();
    if (const auto& source = device ? make : substitute) {
        pipeline = std::make_unique<Pipeline>(
            [source](const Pipeline::Tell&) { return source(); },
            [this, device](const PipelineNews& news) {
                if (device && (news.kind == PipelineNews::Failed || news.kind == PipelineNews::Ended))
                    use(false);
            });
        pipeline->setState(GST_STATE_PLAYING);
    }
    if (!device)
        scope.start([this]() -> Task<> {
            co_await sleepFor(3s);
            use(true);
        });
}

CallSound::CallSound(const std::shared_ptr<PeerElements>& call)
    : loudspeaker(
          [call, device = MediaDevices::current().loudspeaker] { return makeLoudspeaker(call, device); })
    , microphone([call, device = MediaDevices::current().microphone] { return makeMicrophone(call, device); },
                 // Two ends that both send nothing would seem dead to each other.
                 [call] {
                     return makeVoice(
                         QByteArray("audiotestsrc is-live=true wave=silence ! ").append(plainSound),
                         [call](SamplePointer sample) { call->spoken.carry(std::move(sample)); });
                 }) {}
