#include "ChatMediaWindow.h"
#include "ChatDestination.h"
#include "ChatMediaWindowLayout.h"
#include "Clipboard.h"
#include "Clock.h"
#include "MediaChat.h"
#include "MediaDevices.h"
#include "MediaItems.h"
#include "MediaPlayer.h"
#include "PhotoSources.h"
#include "ViewTest.h"
#include "ViewedMedia.h"

#include <QGuiApplication>
#include <QStyleHints>
#include <QtQuickTest/quicktest.h>
#include <QtTest>

using namespace std::chrono_literals;

namespace {

struct TurnedClock {
    /// Only set by tests that control the time. It is in a base class because the session may wait for it
    /// until its end.
    std::unique_ptr<ManualClock> clock;
};

/// Photos and a video of Hana's, in a list, and the viewer that opens from it.
class ChatMediaWindowTest : public ViewTest, protected TurnedClock, protected MediaChat {
protected:
    ChatMediaWindowTest() { MediaDevices::current().loudspeaker = "fakesink sync=true"; }
    ~ChatMediaWindowTest() override {
        viewer().close();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        show("Item {}");
        MediaDevices::current() = {};
    }

    void open() {
        load();
        auto* const list = show(R"(Item {
                id: list
                required property Conversation conversation
                property int leaves: 0
                property alias sources: photos
                width: 300; height: 300
                TranscriptState {
                    id: state
                    conversation: list.conversation
                }
                PhotoSources {
                    id: photos
                    conversation: list.conversation
                    timeline: state
                    view: list
                    onCloseRequested: ++list.leaves
                }
            })",
                                {{"conversation", QVariant::fromValue(conversation.get())}});
        sources = list->findChild<PhotoSources*>();
    }
    const std::vector<ChatMediaItem>& items() { return conversation->get<MediaItems>().all(); }
    ChatMediaWindow& viewer() { return store->session.get<ChatMediaWindow>(); }
    QQuickWindow& shown() { return *viewer().shownWindow(); }
    void openItem(int index) {
        viewer().open(items()[size_t(index)], *sources);
        EVENTUALLY(QTest::qWaitForWindowActive(&shown()));
    }
    void type(int key, Qt::KeyboardModifiers modifiers = {}) {
        QTest::keyClick(&shown(), Qt::Key(key), modifiers);
    }
    /// Returns the control with this name in the viewer.
    QQuickItem* control(const QString& name) { return inside(shown().contentItem(), "text", name); }
    MediaPlayer* player() {
        auto* const view = inside(shown().contentItem(), "offersFullScreen", false);
        return view ? view->property("player").value<MediaPlayer*>() : nullptr;
    }
    void press(const QString& name) {
        auto* const item = control(name);
        ASSERT_NE(item, nullptr) << name.toStdString();
        // The entries of a menu only get their final positions when the window is polished.
        QQuickTest::qWaitForPolish(&shown());
        QTest::mouseClick(&shown(), Qt::LeftButton, {},
                          item->mapToScene({item->width() / 2, item->height() / 2}).toPoint());
    }

    PhotoSources* sources = nullptr;

private:
    static QQuickItem* inside(QQuickItem* item, const char* property, const QVariant& value) {
        if (!item->isVisible())
            return nullptr;
        if (item->property(property) == value)
            return item;
        for (auto* const child : item->childItems())
            if (auto* const found = inside(child, property, value))
                return found;
        return nullptr;
    }
};

} // namespace

TEST(ChatMediaWindowLayoutTest, FitsTheWindowToItsMedia) {
    const QRect room(0, 0, 1440, 900);
    const auto frame = [&](double width, double height, std::optional<QPoint> corner = {}) {
        return ChatMediaWindowLayout::frame({width, height}, room, corner);
    };
    EXPECT_EQ(frame(264, 240), QRect(342, 90, 757, 720));
    EXPECT_EQ(frame(4, 3), QRect(263, 90, 915, 720));
    EXPECT_EQ(frame(3, 1), QRect(144, 239, 1152, 422));
    EXPECT_EQ(frame(1, 10), QRect(570, 0, 300, 900));
    // The window keeps its corner, even if there is little space.
    EXPECT_EQ(frame(4, 3, QPoint(1300, 100)), QRect(1300, 100, 300, 259));
}

TEST_F(ChatMediaWindowTest, PagesThroughTheMediaOfTheChat) {
    talk.sendPhotos("hana", 3h, {"cake.jpg", "bridge.jpg"});
    talk.sendFile("hana", 2h, "video", "Ferry.mp4");
    talk.sendPhotos("hana", 1h, {"lighthouse.jpg"});
    open();
    ASSERT_EQ(items().size(), 4u);
    openItem(1);
    EXPECT_TRUE(control("2 of 4"));
    EVENTUALLY(!control("Image unavailable") && shown().property("photoPlace").toRectF().width() > 100);
    save("photo", shown());

    const auto corner = shown().position();
    type(Qt::Key_Left);
    type(Qt::Key_Left);
    EXPECT_TRUE(control("1 of 4"));
    EXPECT_FALSE(control("Previous")->isEnabled());
    type(Qt::Key_Right, Qt::ShiftModifier);
    EXPECT_TRUE(control("1 of 4"));
    press("Next");
    type(Qt::Key_Right);
    EXPECT_TRUE(control("Video"));
    EXPECT_FALSE(control("Zoom in"));
    EXPECT_EQ(shown().position(), corner);
    EVENTUALLY(player() && player()->position > 0.1);
    save("video", shown());

    // Another photo arrives, and then the current item is removed.
    talk.sendPhotos("hana", 0s, {"mugs.jpg"});
    await(conversation->historySync.load({}));
    EXPECT_TRUE(control("3 of 5"));
    const auto message = items()[2].id.message;
    conversation->history.remove(message);
    EXPECT_EQ(viewer().shownWindow(), nullptr);
}

TEST_F(ChatMediaWindowTest, AnimatesThePictureThatTheChatShows) {
    talk.sendPhotos("hana", 1h, {"cake.jpg", "bridge.jpg"});
    open();
    auto* const list = show(R"(Item {
            id: list
            required property Conversation conversation
            required property var media
            width: 300; height: 300
            MediaPicture { width: 200; height: 100; conversation: list.conversation; media: list.media }
            PhotoSources { conversation: list.conversation; view: list }
        })",
                            {{"conversation", QVariant::fromValue(conversation.get())},
                             {"media", QVariant::fromValue(items()[0])}});
    const auto* const drawn = list->findChild<PhotoSources*>();
    EVENTUALLY(drawn->picture(items()[0].id).size() == QSize(200, 100));
    EXPECT_TRUE(drawn->picture(items()[1].id).isNull());
}

TEST_F(ChatMediaWindowTest, EnlargesAPhoto) {
    talk.sendPhotos("hana", 1h, {"cake.jpg"});
    open();
    openItem(0);
    EVENTUALLY(shown().property("photoPlace").toRectF().width() > 100);
    const auto fitted = shown().property("photoPlace").toRectF();
    EXPECT_FALSE(control("Zoom out")->isEnabled());
    type(Qt::Key_Plus, Qt::ControlModifier);
    EXPECT_TRUE(control("150%"));
    const auto larger = shown().property("photoPlace").toRectF();
    EXPECT_NEAR(larger.width(), fitted.width() * 1.5, 1);
    EXPECT_NEAR(larger.center().x(), fitted.center().x(), 1);
    for (int step = 0; step < 6; ++step)
        type(Qt::Key_Equal, Qt::ControlModifier);
    EXPECT_TRUE(control("600%"));
    EXPECT_FALSE(control("Zoom in")->isEnabled());
    type(Qt::Key_0, Qt::ControlModifier);
    const QPoint middle(shown().width() / 2, shown().height() / 2);
    QTest::mouseDClick(&shown(), Qt::LeftButton, {}, middle);
    EVENTUALLY(control("200%"));
    QTest::qWait(QGuiApplication::styleHints()->mouseDoubleClickInterval() + 10);
    QTest::mouseDClick(&shown(), Qt::LeftButton, {}, middle);
    EVENTUALLY(control("100%"));
}

TEST_F(ChatMediaWindowTest, ZoomsAtTheMouseWithTheWheelAndByPinching) {
    talk.sendPhotos("hana", 1h, {"cake.jpg"});
    open();
    openItem(0);
    EVENTUALLY(shown().property("photoPlace").toRectF().width() > 100);
    const QPointF mouse(shown().width() * 0.3, shown().height() * 0.4);
    /// Returns the part of the photo that is under the mouse, from (0, 0) to (1, 1).
    const auto under = [&] {
        const auto photo = shown().property("photoPlace").toRectF();
        return QPointF((mouse.x() - photo.x()) / photo.width(), (mouse.y() - photo.y()) / photo.height());
    };
    const auto before = under();
    const auto expectZoom = [&](const char* zoom) {
        EXPECT_TRUE(control(zoom)) << zoom;
        EXPECT_NEAR(under().x(), before.x(), 0.01);
        EXPECT_NEAR(under().y(), before.y(), 0.01);
    };
    for (int turn = 0; turn < 4; ++turn) {
        QWheelEvent event(mouse, shown().mapToGlobal(mouse), {}, {0, 120}, Qt::NoButton, Qt::ControlModifier,
                          Qt::NoScrollPhase, false);
        QCoreApplication::sendEvent(&shown(), &event);
    }
    expectZoom("200%");

    const auto pinch = [&](Qt::NativeGestureType type, double growth = 0) {
        QNativeGestureEvent event(type, QPointingDevice::primaryPointingDevice(), 2, mouse, mouse,
                                  shown().mapToGlobal(mouse), growth, {});
        QCoreApplication::sendEvent(&shown(), &event);
    };
    for (const char* zoom : {"300%", "450%"}) {
        pinch(Qt::BeginNativeGesture);
        pinch(Qt::ZoomNativeGesture, 0.2);
        pinch(Qt::ZoomNativeGesture, 0.25);
        pinch(Qt::EndNativeGesture);
        expectZoom(zoom);
    }
}

TEST_F(ChatMediaWindowTest, CopiesAPhoto) {
    talk.sendPhotos("hana", 1h, {"cake.jpg"});
    open();
    openItem(0);
    const auto isCopied = [] { return Clipboard::files().size() == 1; };
    Clipboard().copy("text");
    type(Qt::Key_C, Qt::ControlModifier);
    EVENTUALLY(isCopied());

    Clipboard().copy("text");
    QTest::mouseClick(&shown(), Qt::RightButton, {}, QPoint(shown().width() / 2, shown().height() / 2));
    EVENTUALLY(control("Copy File"));
    press("Copy File");
    EVENTUALLY(isCopied());
}

TEST_F(ChatMediaWindowTest, RetriesAFailedPhoto) {
    talk.sendPhotos("hana", 1h, {"cake.jpg"});
    open();
    nora.service.server.fault("GET", "/media/{id}", {.kind = service::Fault::refused, .times = 1});
    openItem(0);
    EVENTUALLY(control("Image unavailable"));
    press("Retry original");
    EVENTUALLY(shown().property("photoPlace").toRectF().width() > 100);
    EXPECT_FALSE(control("Retry original"));
}

TEST_F(ChatMediaWindowTest, LoadsAFailedPhotoFromItsNewAddress) {
    talk.sendPhotos("hana", 1h, {"cake.jpg"});
    open();
    nora.service.server.fault("GET", "/media/{id}", {.kind = service::Fault::refused, .times = 1});
    openItem(0);
    EVENTUALLY(control("Retry original"));
    auto message = *conversation->history.rows().back();
    auto& address = *message.content.parts.front().url;
    address += "?renewed";
    conversation->history.replace(message);
    EVENTUALLY(shown().property("photoPlace").toRectF().width() > 100);
    EXPECT_FALSE(control("Retry original"));
    EXPECT_EQ(viewer().original.value(), address);
}

TEST_F(ChatMediaWindowTest, IsRestoredWhenAnotherPhotoIsOpened) {
    talk.sendPhotos("hana", 1h, {"cake.jpg", "bridge.jpg"});
    open();
    openItem(0);
    shown().showMinimized();
    viewer().open(items()[1], *sources);
    EXPECT_FALSE(shown().windowStates() & Qt::WindowMinimized);
}

TEST_F(ChatMediaWindowTest, EscapeLeavesFullScreenFirst) {
    talk.sendPhotos("hana", 1h, {"cake.jpg", "bridge.jpg", "lighthouse.jpg"});
    open();
    openItem(0);
    const auto corner = shown().position();
    viewer().toggleFullScreen();
    EVENTUALLY(viewer().fullScreen && control("Exit Full Screen"));
    type(Qt::Key_Right);
    type(Qt::Key_Right);
    save("full screen", shown());
    type(Qt::Key_Escape);
    EVENTUALLY(!viewer().fullScreen);
    ASSERT_NE(viewer().shownWindow(), nullptr);
    EXPECT_EQ(shown().position(), corner) << "The size has changed, but not the position.";
    type(Qt::Key_Escape);
    EXPECT_EQ(viewer().shownWindow(), nullptr);
    // The last photo is now in front of the others.
    EXPECT_EQ(sources->timeline->returnedPhoto.value(), items()[2].id);
    EXPECT_EQ(store->session.get<ViewedMedia>().front(items()[0].group), items()[2].id);
}

TEST_F(ChatMediaWindowTest, TheControlsHideInFullScreenOnly) {
    clock = std::make_unique<ManualClock>();
    talk.sendPhotos("hana", 1h, {"cake.jpg"});
    open();
    openItem(0);
    clock->advance(5s);
    EXPECT_TRUE(viewer().controlsVisible);
    viewer().toggleFullScreen();
    EVENTUALLY(viewer().fullScreen);
    clock->advance(1900ms);
    viewer().showControls();
    clock->advance(1900ms);
    EXPECT_TRUE(viewer().controlsVisible);
    clock->advance(200ms);
    EXPECT_FALSE(viewer().controlsVisible);
    // A mouse that doesn't move doesn't keep the controls visible.
    QTest::mouseMove(&shown(), {40, 40});
    EXPECT_TRUE(viewer().controlsVisible);
    clock->advance(1900ms);
    for (int frame = 0; frame < 3; ++frame) {
        shown().update();
        QTest::qWait(30);
    }
    clock->advance(200ms);
    EXPECT_FALSE(viewer().controlsVisible);
    viewer().toggleFullScreen();
    EVENTUALLY(viewer().controlsVisible);
}

TEST_F(ChatMediaWindowTest, ShowsTheMessageInItsChat) {
    talk.sendPhotos("hana", 1h, {"cake.jpg"});
    open();
    openItem(0);
    press("Show in Chat");
    EXPECT_EQ(viewer().shownWindow(), nullptr);
    EXPECT_EQ(sources->view->property("leaves"), 1);
    const ChatDestination::Place place{hana, items()[0].id.message};
    EXPECT_EQ(store->session.get<ChatDestination>().place.value(), place);
}

TEST_F(ChatMediaWindowTest, OpensTheMainWindowIfItIsClosed) {
    talk.sendPhotos("hana", 1h, {"cake.jpg"});
    open();
    conversation->historySync.readers.insert(sources->timeline->motion);
    for (const bool isClosed : {false, true}) {
        openItem(0);
        if (isClosed)
            window.close();
        press("Show in Chat");
        EXPECT_EQ(store->session.get<ChatDestination>().place.value().has_value(), isClosed);
    }
}

TEST_F(ChatMediaWindowTest, ClosesWhenTheHistoryIsReset) {
    talk.sendPhotos("hana", 1h, {"cake.jpg"});
    open();
    openItem(0);
    conversation->reset(Conversation::Reset::cleared);
    EXPECT_EQ(viewer().shownWindow(), nullptr);
}

TEST_F(ChatMediaWindowTest, IgnoresClicksAfterItHasClosed) {
    talk.sendPhotos("hana", 1h, {"cake.jpg"});
    open();
    openItem(0);
    const QPointer<QQuickWindow> window = &shown();
    auto* const button = control("Zoom in");
    const auto place = button->mapToScene({button->width() / 2, button->height() / 2}).toPoint();
    viewer().close();
    ASSERT_TRUE(window);
    QTest::mouseClick(window, Qt::LeftButton, {}, place);
}
