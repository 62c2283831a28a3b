#include "CallPeer.h"

#include "Awaiting.h"
#include "CallCamera.h"
#include "MediaDevices.h"
#include "PeopleCallRemoteVideo.h"

#include <QRegularExpression>
#include <QSignalSpy>

using State = CallPeer::State;

/// Two people in one program, without any device.
class CallPeerTest : public testing::Test {
protected:
    CallPeerTest() {
        MediaDevices::current() = {.microphone = "audiotestsrc is-live=true",
                                   .loudspeaker = "fakesink sync=true",
                                   .camera = "videotestsrc is-live=true"};
    }
    ~CallPeerTest() override { MediaDevices::current() = {}; }

    static void connect(CallPeer& caller, CallPeer& callee) {
        std::vector<State> states;
        QObject::connect(&caller, &CallPeer::stateChanged, &caller,
                         [&](State state) { states.push_back(state); });
        const auto offer = await(caller.offer());
        EXPECT_TRUE(caller.awaitsAnswer());
        await(caller.apply(await(callee.answer(offer))));
        EXPECT_FALSE(caller.awaitsAnswer());
        EVENTUALLY(!states.empty() && states.back() == State::connected);
    }
};

TEST_F(CallPeerTest, theyHearAndSeeEachOther) {
    PeopleCallRemoteVideo seenByCaller;
    PeopleCallRemoteVideo seenByCallee;
    CallPeer caller({.remoteVideo = &seenByCaller});
    CallPeer callee({.remoteVideo = &seenByCallee});
    connect(caller, callee);
    for (auto* peer : {&caller, &callee})
        EVENTUALLY(await(peer->audioBytes()).received > 3000);
    EXPECT_FALSE(seenByCallee.hasFrames);

    CallCamera camera;
    await(camera.start({}));
    caller.setCamera(&camera);
    EVENTUALLY(seenByCallee.hasFrames);
    EXPECT_FALSE(seenByCaller.hasFrames);
    caller.setCamera(nullptr);
    EVENTUALLY(!seenByCallee.hasFrames);
}

TEST_F(CallPeerTest, textsGoBothWays) {
    CallPeer person({});
    CallPeer agent({});
    QSignalSpy opened(&agent, &CallPeer::channelOpened);
    QSignalSpy ready(&person, &CallPeer::channelOpened);
    QSignalSpy heard(&agent, &CallPeer::received);
    QSignalSpy told(&person, &CallPeer::received);
    for (auto* peer : {&person, &agent})
        peer->openChannel(QStringLiteral("events"));
    await(person.apply(await(agent.answer(await(person.voiceOffer())))));
    EVENTUALLY(opened.size() == 1 && ready.size() == 1);
    EXPECT_TRUE(person.send("hello"));
    EXPECT_TRUE(agent.send("good day"));
    EVENTUALLY(heard.size() == 1 && told.size() == 1);
    EXPECT_EQ(heard[0][0].toByteArray(), "hello");
    EXPECT_EQ(told[0][0].toByteArray(), "good day");
}

/// Somebody on the way could answer in the other's place.
TEST_F(CallPeerTest, whoeverIsNotTheOneDescribedHearsNothing) {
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

TEST_F(CallPeerTest, strangersOpenNoLineForTexts) {
    CallPeer caller({});
    CallPeer callee({});
    caller.openChannel("events");
    const auto offer = await(caller.voiceOffer());
    EXPECT_THROW(await(callee.answer(offer)), CallPeerFailure);
}
