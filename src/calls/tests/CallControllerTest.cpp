#include "CallController.h"
#include "TestChats.h"

#include "CallPeer.h"
#include "ChatEvents.h"
#include "KeyValueStore.h"
#include "MediaDevices.h"
#include "SignedInUser.h"
#include "TestPortal.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// Nora's program, which receives signals from Hana's devices.
class CallControllerTest : public testing::Test {
protected:
    CallControllerTest() {
        service.calls.onSignal = [this](const service::Chat&, const QString& account,
                                        const service::CallSignal& signal) {
            if (account == service.id("nora"))
                told.push_back(signal);
        };
        bool isOpen = false;
        auto& events = session.get<ChatEvents>();
        const auto heard = QObject::connect(&events, &ChatEvents::received, [&](const ChatEvent& event) {
            isOpen |= event.type == u"connected";
        });
        session.get<ChatStore>().attachWindow();
        EVENTUALLY(isOpen);
        QObject::disconnect(heard);
    }

    ~CallControllerTest() override { KeyValueStore::standard().remove("peopleCalls"); }

    void hana(const QString& signal, const QString& device = "phone", std::optional<QString> to = {}) {
        service.calls.relaySignal(service.id("hana"), {.conversationId = chat,
                                                       .signal = signal,
                                                       .deviceId = device,
                                                       .toDeviceId = std::move(to),
                                                       .callType = "video"});
    }
    Call* call() const { return calls.current; }
    QStringList signalsTold() const {
        QStringList names;
        for (const auto& signal : told)
            names += signal.signal;
        return names;
    }
    /// Waits until all earlier signals have arrived.
    void settle() { await(session.get<ChatEvents>().watch({chat})); }

    ManualClock clock;
    SignedInUser nora;
    TestService& service = nora.service;
    const QString chat = service.direct("nora", "hana");
    const Session session = nora.session();
    CallController& calls = session.get<CallController>();
    std::vector<service::CallSignal> told;
};

} // namespace

TEST_F(CallControllerTest, StopsRingingWhenTheCallerGivesUp) {
    int fronts = 0;
    QObject::connect(&calls, &CallController::windowRequested, [&] { ++fronts; });
    hana("join");
    EVENTUALLY(call());
    EXPECT_EQ(call()->person.id, service.id("hana"));
    EXPECT_EQ(call()->status.value(), "Incoming video call");
    hana("join");
    hana("leave", "tablet");
    settle();
    EXPECT_TRUE(call() && call()->ringing);
    hana("leave");
    EVENTUALLY(!call());
    EXPECT_EQ(fronts, 1);
    EXPECT_THAT(told, IsEmpty());
}

TEST_F(CallControllerTest, PausesOtherSoundWhenACallBegins) {
    MediaPlayer voiceMessage;
    voiceMessage.playing = true;
    hana("join");
    EVENTUALLY(call());
    EXPECT_TRUE(voiceMessage.playing);
    call()->begin(false);
    EXPECT_FALSE(voiceMessage.playing);

    calls.close();
    voiceMessage.playing = true;
    calls.start(*loadedChat(session, chat), PeopleCallMode::voice);
    EXPECT_FALSE(voiceMessage.playing);
}

TEST_F(CallControllerTest, MissesACallThatIsNotAnswered) {
    hana("join");
    EVENTUALLY(call());
    clock.advance(60s);
    EXPECT_TRUE(call()->ended);
    EXPECT_EQ(call()->status.value(), "Missed call");
    calls.close();
    settle();
    EXPECT_THAT(told, IsEmpty());
}

TEST_F(CallControllerTest, RingsForANewCallWhileTheLastOneIsClosed) {
    hana("join", "first");
    EVENTUALLY(call());
    call()->end("Connection lost", {});
    const QByteArray route = "/api/v1/conversations/{id}";
    const auto before = service.server.requests("GET", route).size();
    service.server.fault("GET", route, {.kind = service::Fault::held});
    hana("join", "second");
    EVENTUALLY(service.server.requests("GET", route).size() > before);
    calls.close();
    service.server.removeFault("GET", route);
    EVENTUALLY(call() && call()->ringing);
}

// There is no keyboard or mouse input during a call, so the desktop could turn off the screen.
TEST_F(CallControllerTest, ACallKeepsTheComputerAwake) {
    TestPortal portal;
    const auto flags = [&] {
        std::vector<uint> all;
        for (const auto& [path, flag] : portal.inhibited)
            all.push_back(flag);
        return all;
    };
    constexpr uint suspend = 4, idle = 8;
    hana("join");
    EVENTUALLY(call());
    settle();
    EXPECT_THAT(flags(), IsEmpty());
    call()->begin(false);
    EVENTUALLY(flags() == std::vector{suspend | idle});
    call()->end("Call ended", {});
    EVENTUALLY(flags().empty());
}

TEST_F(CallControllerTest, DecliningNotifiesTheCallerOnce) {
    hana("join");
    EVENTUALLY(call());
    calls.close();
    EXPECT_FALSE(call());
    EVENTUALLY(!told.empty());
    settle();
    EXPECT_THAT(signalsTold(), ElementsAre("decline"));
    EXPECT_EQ(told.front().toDeviceId, "phone");
}

TEST_F(CallControllerTest, ACallAnsweredOnAnotherDeviceStopsRinging) {
    hana("join");
    EVENTUALLY(call());
    service.calls.relaySignal(
        service.id("nora"),
        {.conversationId = chat, .signal = "join", .deviceId = "noras phone", .toDeviceId = "phone"});
    EVENTUALLY(!call());
    told.clear();
    hana("join");
    settle();
    EXPECT_FALSE(call());
    EXPECT_THAT(told, IsEmpty());
}

TEST_F(CallControllerTest, DoesNotRingIfCallsAreNotAllowed) {
    hana("join");
    EVENTUALLY(call());
    calls.allowsPeopleCalls = false;
    EXPECT_FALSE(call());
    hana("join", "tablet");
    settle();
    EXPECT_FALSE(call());
    EXPECT_EQ(KeyValueStore::standard().value<bool>("peopleCalls"), false);
}

TEST_F(CallControllerTest, RepeatsTheCallUntilItTimesOut) {
    const auto conversation = loadedChat(session, chat);
    calls.start(*conversation, PeopleCallMode::video);
    ASSERT_TRUE(call());
    EVENTUALLY(told.size() == 1);
    EXPECT_EQ(told.front().callType, "video");
    EXPECT_EQ(call()->status.value(), "Calling…");
    auto* const first = call();
    calls.start(*conversation, PeopleCallMode::voice);
    EXPECT_EQ(call(), first);
    for (size_t joins = 2; joins <= 12; ++joins) {
        clock.advance(5s);
        EVENTUALLY(told.size() == joins);
    }
    EXPECT_FALSE(call()->ended);
    clock.advance(5s);
    EXPECT_EQ(call()->status.value(), "No answer");
    EVENTUALLY(signalsTold().count("leave") == 1);
}

TEST_F(CallControllerTest, ConnectsTwoPeopleUntilOneOfThemLeaves) {
    MediaDevices::current() = {.microphone = "audiotestsrc is-live=true", .loudspeaker = "fakesink"};
    const auto last = [this](const QString& signal) {
        EVENTUALLY(signalsTold().contains(signal));
        return told.back();
    };
    // The device with the smaller id makes the offer. With this id, that is Nora's device.
    const QString phone = "~phone";
    hana("join", phone);
    EVENTUALLY(call());
    call()->begin(false);
    const auto device = last("join").deviceId;
    EXPECT_EQ(told.back().toDeviceId, phone);
    hana("join", phone, device);
    CallPeer other({});
    const auto sdp = await(other.answer(last("offer").sdp.value()));
    EXPECT_EQ(call()->duration.value(), "");
    service.calls.relaySignal(
        service.id("hana"),
        {.conversationId = chat, .signal = "answer", .deviceId = phone, .toDeviceId = device, .sdp = sdp});
    EVENTUALLY(call()->duration.value() == "0:00");
    EXPECT_EQ(call()->status.value(), "");
    clock.advance(7s);
    EXPECT_EQ(call()->duration.value(), "0:07");
    hana("leave", phone);
    EVENTUALLY(call()->ended);
    EXPECT_EQ(call()->status.value(), "Call ended");
    MediaDevices::current() = {};
}

TEST_F(CallControllerTest, ADeclinedCallEnds) {
    calls.start(*loadedChat(session, chat), PeopleCallMode::voice);
    EVENTUALLY(!told.empty());
    hana("decline", "phone", told.front().deviceId);
    EVENTUALLY(call()->ended);
    EXPECT_EQ(call()->status.value(), "Call declined");
}

TEST_F(CallControllerTest, SigningOutEndsTheCall) {
    calls.start(*loadedChat(session, chat), PeopleCallMode::voice);
    EVENTUALLY(!told.empty());
    nora.app.startSignOut();
    EVENTUALLY(signalsTold().contains("leave"));
}
