#include "Awaiting.h"
#include "LoadedPicture.h"
#include "TestService.h"
#include "ViewTest.h"

#include <QBuffer>

namespace {

QByteArray photo(const QColor& color) {
    QImage image(600, 300, QImage::Format_RGB32);
    image.fill(color);
    QBuffer file;
    image.save(&file, "PNG");
    return file.data();
}

class ChatAvatarTest : protected TestService, public ViewTest {
protected:
    QString keep(const QByteArray& file) {
        return server.host() + "/media/" +
               world.storeMedia({.id = service::newId(), .type = "image/png"}, file).id;
    }
    /// The colour of the avatar above the initials.
    QColor disc() { return picture().pixelColor(20, 5); }
};

} // namespace

TEST_F(ChatAvatarTest, ShowsThePhotoAfterItHasLoaded) {
    const auto address = keep(photo(Qt::green));
    auto* avatar = show("ChatAvatar { name: \"Maya Lindqvist\" }", {{"url", "https://" + address}});
    const auto initials = disc();
    EXPECT_NE(initials, QColor(Qt::white));
    EVENTUALLY(disc() == Qt::green);
    EXPECT_EQ(picture().pixelColor(1, 1), QColor(Qt::white));

    avatar->setProperty("url", "http://" + address);
    EXPECT_EQ(disc(), initials);
    // The photo is in memory now, also for other sizes.
    avatar->setProperty("url", "https://" + address);
    EXPECT_EQ(disc(), Qt::green);
    avatar->setProperty("size", 60);
    EXPECT_EQ(disc(), Qt::green);
}

TEST_F(ChatAvatarTest, ShowsTheInitialsIfThePictureIsInvalid) {
    const auto broken = "https://" + keep("no picture");
    auto* avatar = show("ChatAvatar { name: \"Maya Lindqvist\" }", {{"url", broken}});
    const auto initials = disc();
    // Start loading this picture, which isn't needed any more when the address changes.
    QCoreApplication::processEvents();
    avatar->setProperty("url", "https://" + keep(photo(Qt::green)));
    EVENTUALLY(disc() == Qt::green);
    avatar->setProperty("url", broken);
    EVENTUALLY(disc() == initials);
}

TEST_F(ChatAvatarTest, LoadsThePhotoAfterAnOutage) {
    ManualClock clock;
    using service::Fault;
    for (const auto& outage : {Fault{.kind = Fault::refused, .status = 503, .times = 1},
                               Fault{.kind = Fault::truncated, .times = 1}}) {
        server.fault("GET", "/media/{id}", outage);
        const auto address = "https://" + keep(photo(Qt::green));
        auto* const avatar = show("ChatAvatar { name: \"Maya Lindqvist\" }", {{"url", address}});
        const auto& picture = *avatar->findChild<LoadedPicture*>();
        EVENTUALLY(picture.failed);
        clock.advance(5s);
        EVENTUALLY(disc() == Qt::green);
    }
}
