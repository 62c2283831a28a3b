#include "CallPeer.h"

#include "Awaiting.h"
#include "CallCamera.h"
#include "MediaDevices.h"
#include "PeopleCallRemoteVideo.h"

#include <QRegularExpression>
#include <QSignalSpy>
#include <QTemporaryFile>
#include <cmath>

using namespace std::chrono_literals;
using State = CallPeer::State;

namespace {

/// Returns 30 s of a tone, in the format of a microphone.
QByteArray tone() {
    QByteArray sound(30 * 48000 * 2, '\0');
    auto* samples = reinterpret_cast<qint16*>(sound.data());
    for (int i = 0; i < sound.size() / 2; ++i)
        samples[i] = qint16(12000 * std::sin(i * 2 * M_PI * 440 / 48000));
    return sound;
}

/// Calls between two peers in this process, without real devices.
class CallPeerTest : public testing::Test {
protected:
    CallPeerTest() {
        MediaDevices::current() = {.microphone = "audiotestsrc is-live=true",
                                   .loudspeaker = "fakesink sync=true",
                                   .camera = "videotestsrc is-live=true"};
    }
    ~CallPeerTest() override { MediaDevices::current() = {}; }

    static void connect(CallPeer& caller, CallPeer& callee) {
        State state{};
        const auto following =
            QObject::connect(&caller, &CallPeer::stateChanged, [&](State next) { state = next; });
        const auto offer = await(caller.offer());
        EXPECT_TRUE(caller.awaitsAnswer());
        await(caller.apply(await(callee.answer(offer))));
        EXPECT_FALSE(caller.awaitsAnswer());
        EVENTUALLY(state == State::connected);
        QObject::disconnect(following);
    }

    static CallPeerFailure::Kind failureOf(Task<QString> task) {
        try {
            await(std::move(task));
        } catch (const CallPeerFailure& failure) {
            return failure.kind;
        }
        ADD_FAILURE() << "It did not fail.";
        return {};
    }
};

} // namespace

TEST_F(CallPeerTest, SendsPicturesWhileACameraIsOn) {
    PeopleCallRemoteVideo seenByCaller;
    PeopleCallRemoteVideo seenByCallee;
    CallPeer caller({.remoteVideo = &seenByCaller});
    CallPeer callee({.remoteVideo = &seenByCallee});
    CallCamera camera;
    await(camera.start({}));
    // The camera can be set before the call is connected.
    caller.setCamera(&camera);
    connect(caller, callee);
    for (int times = 0; times < 2; ++times) {
        EVENTUALLY(seenByCallee.hasFrames);
        EXPECT_FALSE(seenByCallee.picture().isNull());
        caller.setCamera(nullptr);
        EVENTUALLY(!seenByCallee.hasFrames);
        caller.setCamera(&camera);
    }
    EXPECT_FALSE(seenByCaller.hasFrames);
    EVENTUALLY(seenByCallee.hasFrames);
    callee.close();
    EXPECT_FALSE(seenByCallee.hasFrames);
}

TEST_F(CallPeerTest, SendsSoundUnlessMuted) {
    QTemporaryFile said;
    QTemporaryFile heard;
    ASSERT_TRUE(said.open() && heard.open());
    said.write(tone());
    said.flush();
    said.seek(0);
    MediaDevices::current().microphone =
        "fdsrc fd=" + QByteArray::number(said.handle()) +
        " ! rawaudioparse pcm-format=s16le sample-rate=48000 num-channels=1 ! clocksync";
    CallPeer speaker({.muted = true});
    const auto offer = await(speaker.offer());
    MediaDevices::current() = {.microphone = "audiotestsrc is-live=true wave=silence",
                               .loudspeaker = "audio/x-raw,format=S16LE,rate=48000,channels=1 ! fdsink fd=" +
                                              QByteArray::number(heard.handle())};
    CallPeer listener({});
    await(speaker.apply(await(listener.answer(offer))));

    // Returns the loudness of the last 0.1 s.
    const auto loudness = [&] {
        QFile file(heard.fileName());
        if (!file.open(QIODevice::ReadOnly) || file.size() < 48000 || !file.seek(file.size() / 2 * 2 - 9600))
            return -1;
        const auto sound = file.read(9600);
        const auto* samples = reinterpret_cast<const qint16*>(sound.constData());
        return int(*std::max_element(samples, samples + sound.size() / 2));
    };
    EVENTUALLY(loudness() >= 0);
    EXPECT_LT(loudness(), 100);
    speaker.setMuted(false);
    EVENTUALLY(loudness() > 8000);
    EXPECT_GT(await(speaker.audioBytes()).sent, 10000U);
    speaker.setMuted(true);
    EVENTUALLY(loudness() < 100);
}

TEST_F(CallPeerTest, ContinuesWithoutDevices) {
    MediaDevices::current().loudspeaker = "pulsesink server=/nowhere";
    for (const auto* microphone :
         {"pulsesrc server=/nowhere", "nothing", "audiotestsrc is-live=true num-buffers=5"}) {
        MediaDevices::current().microphone = microphone;
        CallPeer caller({});
        CallPeer callee({});
        connect(caller, callee);
        const auto received = await(callee.audioBytes()).received;
        EVENTUALLY(await(callee.audioBytes()).received > received + 1000);
        // By this number, the call detects that the microphone is missing.
        const auto sent = await(caller.audioBytes()).sent;
        EXPECT_LT(sent, 20000U) << microphone;
    }
}

TEST_F(CallPeerTest, DeliversTextsInBothDirectionsUntilItIsClosed) {
    CallPeer person({});
    CallPeer agent({});
    QSignalSpy opened(&agent, &CallPeer::channelOpened);
    QSignalSpy ready(&person, &CallPeer::channelOpened);
    QSignalSpy closed(&agent, &CallPeer::channelClosed);
    QSignalSpy heard(&agent, &CallPeer::received);
    QSignalSpy told(&person, &CallPeer::received);
    for (auto* peer : {&person, &agent})
        peer->openChannel(QStringLiteral("events"));
    EXPECT_FALSE(person.send("too early"));
    await(person.apply(await(agent.answer(await(person.voiceOffer())))));
    EVENTUALLY(opened.size() == 1 && ready.size() == 1);
    const auto longText = QByteArray(60000, 'x') + "é";
    EXPECT_TRUE(agent.send(longText));
    EVENTUALLY(told.size() == 1);
    EXPECT_EQ(told[0][0].toByteArray(), longText);

    EXPECT_TRUE(person.send("goodbye"));
    person.close();
    EXPECT_FALSE(person.send("too late"));
    EVENTUALLY(closed.size() == 1);
    ASSERT_EQ(heard.size(), 1);
    EXPECT_EQ(heard[0][0].toByteArray(), "goodbye");
}

TEST_F(CallPeerTest, RefusesInvalidDescriptions) {
    CallPeer caller({});
    auto offer = await(caller.offer());
    const auto without = [&](const char* line) {
        auto lines = offer.split(u'\n');
        lines.removeIf([&](const QString& each) { return each.startsWith(QLatin1String(line)); });
        return lines.join(u'\n');
    };
    for (const auto& nonsense :
         {QString(), QStringLiteral("hello"), without("a=fingerprint"), without("a=ice-pwd"),
          offer + QStringLiteral("m=audio 9 UDP/TLS/RTP/SAVPF 111\n").repeated(1000)})
        EXPECT_EQ(failureOf(CallPeer({}).answer(nonsense)), CallPeerFailure::Kind::refused)
            << nonsense.left(200).toStdString();
    EXPECT_THROW(await(caller.apply(QStringLiteral("hello"))), CallPeerFailure);
}

TEST_F(CallPeerTest, CanBeClosedAtAnyMoment) {
    for (const auto time : {0ms, 20ms, 100ms, 300ms}) {
        auto caller = std::make_unique<CallPeer>(CallPeer::Setup{});
        QSignalSpy states(caller.get(), &CallPeer::stateChanged);
        std::optional<CallPeerFailure::Kind> failure;
        bool done = false;
        TaskScope scope;
        scope.start([&, peer = caller.get()]() -> Task<> {
            try {
                co_await peer->offer();
            } catch (const CallPeerFailure& error) {
                failure = error.kind;
            }
            done = true;
        });
        const QDeadlineTimer deadline(time);
        EVENTUALLY(deadline.hasExpired());
        const bool wasDone = done;
        const auto before = states.size();
        caller->close();
        EVENTUALLY(done);
        EXPECT_EQ(failure, wasDone ? std::optional<CallPeerFailure::Kind>() : CallPeerFailure::Kind::closed);
        EXPECT_EQ(states.size(), before);
        EXPECT_EQ(failureOf(caller->offer()), CallPeerFailure::Kind::closed);
        caller.reset();
    }
}

TEST(PeopleCallRemoteVideo, HasNoFramesAfter1500MillisecondsWithoutAPicture) {
    ManualClock clock;
    PeopleCallRemoteVideo video;
    QImage picture(4, 4, QImage::Format_RGB32);
    int changes = 0;
    const auto following = video.hasFrames.addNotifier([&] { ++changes; });
    for (int i = 0; i < 30; ++i) {
        video.show(picture);
        clock.advance(100ms);
        EXPECT_TRUE(video.hasFrames);
    }
    clock.advance(1399ms);
    EXPECT_TRUE(video.hasFrames);
    clock.advance(1ms);
    EXPECT_FALSE(video.hasFrames);
    video.show(picture);
    EXPECT_TRUE(video.hasFrames);
    video.show({});
    EXPECT_FALSE(video.hasFrames);
    clock.advance(10s);
    EXPECT_EQ(changes, 4);
}

/// An attacker in the network could answer instead of the other person.
TEST_F(CallPeerTest, SendsNothingToAPeerWithAnotherCertificate) {
    CallPeer caller({});
    CallPeer callee({});
    QSignalSpy states(&callee, &CallPeer::stateChanged);
    auto offer = await(caller.offer());
    static const QRegularExpression fingerprint("sha-256 ..:..:..");
    await(caller.apply(await(callee.answer(offer.replace(fingerprint, "sha-256 00:11:22")))));
    EVENTUALLY(!states.isEmpty() && states.back()[0].value<State>() == State::failed);
    EXPECT_EQ(await(callee.audioBytes()).received, 0u);
    EXPECT_EQ(await(caller.audioBytes()).received, 0u);
}

TEST_F(CallPeerTest, RefusesAnUnexpectedDataChannel) {
    CallPeer caller({});
    CallPeer callee({});
    caller.openChannel("events");
    const auto offer = await(caller.voiceOffer());
    EXPECT_THROW(await(callee.answer(offer)), CallPeerFailure);
}
