#include "ProfilePhotoModel.h"
#include "SignedInUser.h"
#include "TestPortal.h"

#include <QTemporaryDir>

TEST(ProfilePhotoTest, TheCircleNeverExtendsBeyondThePicture) {
    const std::tuple<QSize, double, QPointF, QRect> cases[] = {
        {{2048, 1365}, 1, {}, {342, 0, 1365, 1365}},  {{2048, 1365}, 2, {}, {683, 341, 683, 683}},
        {{2048, 1365}, 4, {}, {854, 512, 341, 341}},  {{2048, 1365}, 1, {1000, 0}, {0, 0, 1365, 1365}},
        {{100, 400}, 1, {0, 50}, {0, 127, 100, 100}}, {{1, 1}, 4, {}, {0, 0, 1, 1}}};
    for (const auto& [picture, zoom, offset, part] : cases)
        EXPECT_EQ(ProfilePhotoModel::crop(picture, zoom, offset), part) << picture.width() << ' ' << zoom;
}

TEST(ProfilePhotoTest, IsSavedAfterItsPageHasClosed) {
    const QTemporaryDir folder;
    const auto path = folder.filePath("me.png");
    QImage(400, 300, QImage::Format_RGB32).save(path);
    TestPortal portal;
    portal.choose({QUrl::fromLocalFile(path)});
    SignedInUser nora;
    auto photo = std::make_unique<ProfilePhotoModel>();
    photo->choosePhoto();
    EVENTUALLY(!photo->picture.value().isNull() && !photo->busy);
    QByteArray saved;
    photo->save(nora.session(), [&](const QByteArray& picture) -> Task<> {
        saved = picture;
        co_return;
    });
    QCoreApplication::processEvents();
    photo.reset();
    EVENTUALLY(!saved.isEmpty());
}
