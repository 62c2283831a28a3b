#include "PeerConnection.h"

#include "CallCamera.h"
#include "Clock.h"
#include "PeopleCallRemoteVideo.h"

namespace {

/// After this time without any packet, the call counts as disconnected. An end that only sends reports can
/// pause for 7 s.
constexpr auto maxPause = 10s;

void require(bool worked, CallPeerFailure::Kind kind) {
    if (!worked)
        throw CallPeerFailure(kind);
}

} // namespace

PeerConnection::PeerConnection(CallPeer* peer, CallPeer::Setup setup)
    : peer(peer)
    , setup(std::move(setup)) {}

void PeerConnection::open() {
    const std::weak_ptr weak = weak_from_this();
    elements = std::make_shared<PeerElements>([weak](const PeerEvent& event) {
        onMain([weak, event] {
            if (const auto self = weak.lock(); self && self->pipeline)
                self->receive(event);
        });
    });
    pipeline = std::make_unique<Pipeline>(
        [elements = elements, servers = ServerAddresses(setup.servers),
         opened = opened](const Pipeline::EventHandler&) {
            auto whole = elements->make(servers);
            onMain([opened] { opened.resolve(true); });
            return whole;
        },
        // Ignore later failures, which are caused by the other side's data or its end. The state of the
        // connection says what matters.
        [this](const PipelineEvent& event) {
            if (event.kind == PipelineEvent::Failed)
                opened.resolve(false);
        });
    setMuted(setup.muted);
}

void PeerConnection::check() const {
    checkCancelled();
    require(bool(pipeline), CallPeerFailure::Kind::closed);
}

Task<> PeerConnection::start() {
    check();
    const bool works = co_await opened;
    check();
    require(works, CallPeerFailure::Kind::unavailable);
    if (sound)
        co_return;
    sound = std::make_unique<CallSound>(elements);
    pipeline->setState(GST_STATE_PLAYING);
}

Task<bool> PeerConnection::runOnPipeline(Work work) {
    check();
    const SharedPromise<bool> answer;
    std::erase_if(asked, [](const auto& each) { return each.isResolved(); });
    asked.push_back(answer);
    pipeline->run([work = std::move(work), answer](GstElement*) {
        const PeerElements::Done done = [answer](bool worked) {
            onMain([answer, worked] { answer.resolve(worked); });
        };
        try {
            work(done);
        } catch (const MediaFailure&) {
            done(false);
        }
    });
    const bool worked = co_await answer;
    check();
    co_return worked;
}

Task<QString> PeerConnection::describe(const char* kind) {
    const bool made = co_await runOnPipeline(
        [elements = elements, kind](const auto& done) { elements->describe(kind, done); });
    require(made, CallPeerFailure::Kind::missingSDP);
    const auto limit = scope.start([gathered = gathered]() -> Task<> {
        co_await sleepFor(5s);
        gathered.resolve(true);
    });
    co_await gathered;
    limit.cancel();
    const auto text = std::make_shared<QString>();
    co_await runOnPipeline([elements = elements, text](const auto& done) {
        *text = elements->description();
        done(true);
    });
    require(!text->isEmpty(), CallPeerFailure::Kind::missingSDP);
    co_return *text;
}

Task<> PeerConnection::add(std::vector<CallDescription::Line> lines) {
    const bool added = co_await runOnPipeline([elements = elements, lines](const auto& done) {
        for (int place = 0; place < int(lines.size()); ++place)
            if (lines[place].kind == CallDescription::Line::Sound)
                elements->addSound(place, lines[place].payload);
            else if (lines[place].kind == CallDescription::Line::Pictures)
                elements->addPictures(place, lines[place].payload);
        done(true);
    });
    require(added, CallPeerFailure::Kind::unavailable);
}

Task<QString> PeerConnection::offer(bool pictures) {
    using enum CallDescription::Line::Kind;
    co_await start();
    if (lines.empty()) {
        lines = {{Sound, 111}};
        if (pictures)
            lines.push_back({Pictures, 96});
        co_await add(lines);
        if (!label.isEmpty()) {
            const bool opened =
                co_await runOnPipeline([elements = elements, label = label](const auto& done) {
                    done(elements->openChannel(label));
                });
            require(opened, CallPeerFailure::Kind::unavailable);
            lines.push_back({Texts});
        }
    }
    const auto description = co_await describe("offer");
    awaitsAnswer = true;
    co_return description;
}

Task<QString> PeerConnection::answer(QString offer) {
    const auto description = CallDescription::read(offer);
    require(description && description->has(CallDescription::Line::Texts) == !label.isEmpty(),
            CallPeerFailure::Kind::refused);
    co_await start();
    co_await applyDescription(GST_WEBRTC_SDP_TYPE_OFFER, *description);
    co_await add(description->lines);
    co_return co_await describe("answer");
}

Task<> PeerConnection::apply(QString answer) {
    check();
    awaitsAnswer = false;
    const auto description = CallDescription::read(answer);
    require(description && description->lines == lines, CallPeerFailure::Kind::refused);
    co_await applyDescription(GST_WEBRTC_SDP_TYPE_ANSWER, *description);
}

Task<> PeerConnection::applyDescription(GstWebRTCSDPType kind, CallDescription description) {
    const bool taken = co_await runOnPipeline([elements = elements, kind, description](const auto& done) {
        elements->apply(kind, description, done);
    });
    require(taken, CallPeerFailure::Kind::refused);
}

void PeerConnection::receive(const PeerEvent& event) {
    switch (event.kind) {
    case PeerEvent::State:
        enter(CallPeer::State(event.state));
        break;
    case PeerEvent::Gathered:
        gathered.resolve(true);
        break;
    case PeerEvent::Picture:
        if (setup.remoteVideo)
            setup.remoteVideo->show(elements->frames->newest());
        break;
    case PeerEvent::ChannelOpened:
        if (!std::exchange(channelIsOpen, true))
            Q_EMIT peer->channelOpened();
        break;
    case PeerEvent::ChannelClosed:
        channelIsOpen = false;
        Q_EMIT peer->channelClosed();
        break;
    case PeerEvent::Text:
        Q_EMIT peer->received(event.text);
        break;
    }
}

void PeerConnection::enter(CallPeer::State next) {
    if (next == state)
        return;
    state = next;
    if (state == CallPeer::State::connected) {
        feedPictures();
        watch();
    }
    Q_EMIT peer->stateChanged(state);
}

void PeerConnection::watch() {
    if (watching)
        return;
    watching = scope.start([this]() -> Task<> {
        for (;;) {
            co_await sleepFor(1s);
            pipeline->run([elements = elements](GstElement*) { elements->adaptPictures(); });
            const auto pause =
                std::chrono::milliseconds(g_get_monotonic_time() / 1000 - elements->arrived->latest);
            if (state == CallPeer::State::connected && pause > maxPause)
                enter(CallPeer::State::disconnected);
            else if (state == CallPeer::State::disconnected && pause < 2s)
                enter(CallPeer::State::connected);
        }
    });
}

void PeerConnection::setCamera(CallCamera* next) {
    if (!pipeline)
        return;
    // Do this on the pipeline's thread, so that no picture of the old camera arrives afterwards.
    if (camera)
        pipeline->run([old = camera->outlet](GstElement*) { old->setOutput(nullptr); });
    camera = next;
    feedPictures();
}

void PeerConnection::feedPictures() {
    if (camera && state == CallPeer::State::connected)
        pipeline->run([outlet = camera->outlet](GstElement* whole) {
            outlet->setOutput(ElementPointer(gst.bin_get_by_name(GST_BIN_CAST(whole), "pictures")));
        });
}

void PeerConnection::setMuted(bool muted) {
    if (pipeline)
        pipeline->run([elements = elements, muted](GstElement*) { elements->setMuted(muted); });
}

CallPeer::AudioBytes PeerConnection::audioBytes() const {
    CallPeer::AudioBytes bytes;
    if (sound)
        bytes = {.sent = elements->microphoneBytes, .received = elements->voice->bytes};
    return bytes;
}

bool PeerConnection::send(const QByteArray& text) {
    if (channelIsOpen && pipeline)
        pipeline->run([elements = elements, text](GstElement*) { elements->send(text); });
    return channelIsOpen && pipeline;
}

void PeerConnection::close() {
    if (!pipeline)
        return;
    setCamera(nullptr);
    scope.cancelAll();
    sound.reset();
    if (channelIsOpen)
        pipeline->run([elements = elements](GstElement*) { elements->closeChannel(); });
    pipeline.reset();
    if (setup.remoteVideo)
        setup.remoteVideo->show({});
    opened.resolve(false);
    gathered.resolve(false);
    for (const auto& answer : std::exchange(asked, {}))
        answer.resolve(false);
}
