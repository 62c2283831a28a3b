#include "LiveLocationViewer.h"

#include "ChatStore.h"
#include "Clock.h"
#include "Inbox.h"
#include "SignedInUser.h"

#include <gtest/gtest.h>

using service::Fault;
using State = LiveLocationViewer::State;

namespace {

const QByteArray locationRoute = "/api/v1/conversations/{id}/live-location";

/// Hana shares her location with Nora.
class LiveLocationTest : public SignedInUser, public testing::Test {
protected:
    LiveLocationTest() {
        // The service only sends events about chats that are open.
        service.say(chat, "hana", "On my way");
        store.attachWindow();
        EVENTUALLY(store.inbox.row(chat));
        store.select(*store.inbox.row(chat));
        conversation = store.active;
        EVENTUALLY(service.hub.isWatched(*service.world.chats.find(chat)));
    }

    QString start(double accuracy = 5, std::chrono::seconds span = std::chrono::hours(1)) {
        return service.locations.share(*service.world.chats.find(chat), service.id("hana"),
                                       {38.7, -9.1, accuracy}, span);
    }
    void open(const QString& share = {}) {
        viewer = std::make_unique<LiveLocationViewer>();
        viewer->conversation = conversation;
        viewer->user = service.id("hana");
        viewer->share = share;
        viewer->componentComplete();
    }

    const QString chat = service.direct("nora", "hana");
    ChatStore& store = session().get<ChatStore>();
    Conversation* conversation = nullptr;
    std::unique_ptr<LiveLocationViewer> viewer;
};

} // namespace

TEST_F(LiveLocationTest, FollowsALocationUntilItsShareEnds) {
    const auto share = start();
    open(share);
    EVENTUALLY(viewer->state == State::Active);
    service.locations.move(share, {38.8, -9.2, 60});
    EVENTUALLY(viewer->latitude == 38.8);
    EXPECT_TRUE(viewer->approximate);
    service.locations.end(share);
    EVENTUALLY(viewer->state == State::Ended);
    viewer->refresh();
    EXPECT_EQ(viewer->state, State::Ended);
}

TEST_F(LiveLocationTest, FindsTheCurrentShareOfAPerson) {
    open();
    EVENTUALLY(viewer->state == State::Ended);
    EXPECT_EQ(viewer->share, "");
    const auto share = start();
    open();
    EVENTUALLY(viewer->share == share);
}

TEST_F(LiveLocationTest, CanBeRefreshedAfterAFailure) {
    start();
    service.server.fault("GET", locationRoute, {.kind = Fault::refused});
    open();
    EVENTUALLY(viewer->state == State::Unavailable);
    service.server.removeFault("GET", locationRoute);
    viewer->refresh();
    EVENTUALLY(viewer->state == State::Active);
    conversation->accessDenied = true;
    EXPECT_EQ(viewer->state, State::Ended);
}

TEST(LivePositionTest, RejectsInvalidPositions) {
    const LivePosition sound{.userId = "u",
                             .shareId = "s",
                             .latitude = 90,
                             .longitude = -180,
                             .takenAt = "2025-01-31T09:30:00Z",
                             .horizontalAccuracyMeters = 0,
                             .expiresInSeconds = 1};
    EXPECT_TRUE(sound.valid());
    const std::function<void(LivePosition&)> faults[]{
        [](auto& position) { position.latitude = 90.0001; }, [](auto& position) { position.longitude = NAN; },
        [](auto& position) { position.takenAt = "today"; },
        [](auto& position) { position.horizontalAccuracyMeters = -1; }};
    for (const auto& fault : faults) {
        auto position = sound;
        fault(position);
        EXPECT_FALSE(position.valid());
    }
}
