#include "EditablePhoto.h"
#include "Attachment.h"
#include "Awaiting.h"
#include "NetworkError.h"

#include <QFileInfo>
#include <QRandomGenerator>
#include <QTemporaryDir>

namespace {

class EditablePhotoTest : public testing::Test {
protected:
    Attachment photo(const char* name, const QImage& picture, const char* format) const {
        const auto file = folder.filePath(name);
        EXPECT_TRUE(picture.save(file, format));
        return {.url = QUrl::fromLocalFile(file)};
    }
    static QString refusal(const Attachment& attachment) {
        try {
            await(editablePhoto(attachment));
            return {};
        } catch (const NetworkError& error) {
            return error.description();
        }
    }
    QTemporaryDir folder;
};

} // namespace

TEST_F(EditablePhotoTest, OpensStillPhotosInALimitedSize) {
    const QImage large(8000, 6000, QImage::Format_RGB32);
    EXPECT_EQ(await(editablePhoto(photo("a.jpg", large, "JPG"))).image.width(), 5163);
    const QImage small(40, 30, QImage::Format_RGB32);
    EXPECT_EQ(await(editablePhoto(photo("a.png", small, "PNG"))).image.size(), small.size());

    EXPECT_FALSE(photo("a.GIF", small, "PNG").canEditPhoto());
    const QString still = "Choose a still photo to edit.";
    EXPECT_EQ(refusal(photo("b.GIF", small, "PNG")), still);
    const QString moving = "src/platform/pictures/tests/samples/moving.webp";
    EXPECT_EQ(refusal({.url = QUrl::fromLocalFile(QFileInfo(moving).absoluteFilePath())}), still);
    EXPECT_EQ(refusal({.url = QUrl::fromLocalFile(folder.filePath("none.jpg"))}), still);
}

TEST_F(EditablePhotoTest, SavesLargePicturesAsJpeg) {
    QImage noise(2000, 2000, QImage::Format_RGB32);
    const auto small = Attachment::edited(noise.copy(0, 0, 20, 20));
    EXPECT_EQ(small.url.fileName(), "Edited.png");
    auto* const pixels = reinterpret_cast<quint32*>(noise.bits());
    QRandomGenerator(1).fillRange(pixels, noise.sizeInBytes() / 4);
    const auto large = Attachment::edited(noise);
    EXPECT_EQ(large.url.fileName(), "Edited.jpg");

    const QFileInfo kept(large.url.toLocalFile());
    EXPECT_TRUE(kept.exists());
    EXPECT_FALSE(QFileInfo::exists(kept.path() + "/Edited.png"));
    large.discardOwnedFile();
    small.discardOwnedFile();
    EXPECT_FALSE(QFileInfo::exists(kept.path()));
}
