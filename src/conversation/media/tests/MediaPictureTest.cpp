#include "MediaPicture.h"
#include "AttachmentActions.h"
#include "MediaChat.h"
#include "MediaItems.h"
#include "ViewTest.h"

using namespace std::chrono_literals;
using service::Fault;

namespace {

class MediaPictureTest : public ViewTest, protected MediaChat {
protected:
    MediaPictureTest() {
        talk.sendPhotos("hana", 1h, {"cake.jpg"});
        load();
    }
    ~MediaPictureTest() override { show("Item {}"); }

    MediaPicture& showPicture() {
        const auto& photo = conversation->get<MediaItems>().all().front();
        return *qobject_cast<MediaPicture*>(show("MediaPicture { width: 90; height: 90 }",
                                                 {{"conversation", QVariant::fromValue(conversation.get())},
                                                  {"media", QVariant::fromValue(photo)}}));
    }
    size_t requests() const { return nora.service.server.requests("GET", "/media/{id}").size(); }
};

} // namespace

TEST_F(MediaPictureTest, RetriesOnlyWhenThePersonAsksForIt) {
    nora.service.server.fault("GET", "/media/{id}", {.kind = Fault::refused});
    auto* picture = &showPicture();
    EVENTUALLY(picture->failed);
    const auto asked = requests();
    // Scrolling deletes the row and creates it again.
    picture = &showPicture();
    EVENTUALLY(picture->failed);
    EXPECT_EQ(requests(), asked);

    nora.service.server.removeFault("GET", "/media/{id}");
    picture->retry();
    EVENTUALLY(picture->loaded);
}

TEST_F(MediaPictureTest, RetriesAfterAnOutageEvenIfTheRealtimeChannelHasSurvivedIt) {
    ManualClock clock;
    auto& server = nora.service.server;
    server.fault("GET", "/media/{id}", {.kind = Fault::refused, .status = 503});
    auto& picture = showPicture();
    EVENTUALLY(picture.failed);
    const auto before = requests();
    server.fault("GET", "/media/{id}", {.kind = Fault::cut});
    EVENTUALLY((clock.advance(1s), requests() > before));
    server.removeFault("GET", "/media/{id}");
    EVENTUALLY((clock.advance(1s), picture.loaded));
}

TEST_F(MediaPictureTest, LoadsWhenItsAddressHasChanged) {
    nora.service.server.fault("GET", "/media/{id}", {.kind = Fault::refused});
    auto& picture = showPicture();
    EVENTUALLY(picture.failed);
    nora.service.server.removeFault("GET", "/media/{id}");
    auto photo = conversation->get<MediaItems>().all().front();
    *photo.part.url += "?renewed";
    photo.url = QUrl(*photo.part.url);
    picture.media = photo;
    EVENTUALLY(picture.loaded);
}

TEST_F(MediaPictureTest, ReportsTheDownloadOfItsFile) {
    const auto& photo = conversation->get<MediaItems>().all().front();
    auto& picture = showPicture();
    EVENTUALLY(picture.loaded);
    EXPECT_FALSE(picture.downloading);
    nora.service.server.fault("GET", "/media/{id}", {.kind = Fault::held});
    conversation->get<AttachmentActions>().preview(photo.part);
    EVENTUALLY(picture.downloading);
    nora.service.server.removeFault("GET", "/media/{id}");
    EVENTUALLY(!picture.downloading);
}

TEST_F(MediaPictureTest, OnlyTheLeftButtonOpensAPhoto) {
    auto* const photo = show(R"(MessagePhoto {
                                    property int opens: 0
                                    size: Qt.size(90, 90)
                                    name: "Cake"
                                    attachment: 0
                                    onOpened: ++opens
                                })",
                             {{"conversation", QVariant::fromValue(conversation.get())},
                              {"media", QVariant::fromValue(conversation->get<MediaItems>().all().front())}});
    // It becomes draggable when the mouse is over it.
    hover(photo);
    for (const auto button : {Qt::MiddleButton, Qt::RightButton})
        click(photo, button);
    EXPECT_EQ(photo->property("opens"), 0);
    clickOnce(photo);
    EXPECT_EQ(photo->property("opens"), 1);
}
