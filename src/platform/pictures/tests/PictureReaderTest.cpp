#include "PictureReader.h"
#include "PictureAnimation.h"
#include "PictureForm.h"
#include "PictureThreads.h"

#include "Awaiting.h"
#include "PeakMemory.h"

#include <QBuffer>
#include <QColorSpace>
#include <QElapsedTimer>
#include <QFile>
#include <QPainter>
#include <QScopeGuard>
#include <QTemporaryDir>
#include <fcntl.h>
#include <sanitizer/lsan_interface.h>
#include <sys/stat.h>
#include <unistd.h>

namespace {

QString sample(const char* name) {
    return QStringLiteral(SAMPLES "/%1").arg(name);
}

QByteArray encoded(const QImage& picture, const char* format) {
    QByteArray content;
    QBuffer buffer(&content);
    EXPECT_TRUE(picture.save(&buffer, format));
    return content;
}

QImage plain(const QSize& size, QColor color = Qt::red) {
    QImage picture(size, QImage::Format_RGB32);
    picture.fill(color);
    return picture;
}

/// Returns "red", "blue", "green", "clear", or the value of another colour.
std::string colorAt(const QImage& picture, int x, int y) {
    const auto color = picture.pixelColor(x, y);
    if (color.alpha() == 0)
        return "clear";
    const auto is = [&](int red, int green, int blue) {
        return std::abs(color.red() - red) + std::abs(color.green() - green) + std::abs(color.blue() - blue) <
               60;
    };
    return is(255, 0, 0)   ? "red"
           : is(0, 0, 255) ? "blue"
           : is(0, 255, 0) ? "green"
                           : color.name().toStdString();
}

class PictureReaderTest : public testing::Test {
protected:
    QString write(const char* name, const QByteArray& content) const {
        QFile file(folder.filePath(name));
        EXPECT_TRUE(file.open(QIODevice::WriteOnly) && file.write(content) == content.size());
        return file.fileName();
    }
    QTemporaryDir folder;
};

} // namespace

TEST_F(PictureReaderTest, ReadsAllSupportedFormats) {
    struct Case {
        const char* file;
        PictureFormat format;
        QSize size;
        int count;
        std::string first, last;
    };
    for (const auto& expected : {Case{"turned.jpg", PictureFormat::jpeg, {16, 32}, 1, "red", "blue"},
                                 Case{"photo.heic", PictureFormat::heif, {32, 16}, 1, "red", "blue"},
                                 Case{"photo.avif", PictureFormat::heif, {32, 16}, 1, "red", "blue"},
                                 Case{"moving.gif", PictureFormat::gif, {16, 16}, 2, "red", "red"},
                                 Case{"moving.webp", PictureFormat::webp, {16, 16}, 2, "red", "red"},
                                 Case{"moving.png", PictureFormat::png, {16, 16}, 3, "red", "red"}}) {
        SCOPED_TRACE(expected.file);
        const PictureReader reader(sample(expected.file));
        EXPECT_EQ(reader.format(), expected.format);
        EXPECT_EQ(reader.size(), expected.size);
        EXPECT_EQ(reader.count(), expected.count);
        const auto picture = reader.read();
        ASSERT_EQ(picture.size(), expected.size);
        EXPECT_EQ(colorAt(picture, 2, 2), expected.first);
        EXPECT_EQ(colorAt(picture, picture.width() - 3, picture.height() - 3), expected.last);
        EXPECT_TRUE(picture.textKeys().isEmpty()); // metadata may contain the place
    }
}

TEST_F(PictureReaderTest, ScalesToFitOrFillButNeverEnlarges) {
    const PictureReader reader(sample("turned.jpg"));
    EXPECT_EQ(reader.read({8, 8}).size(), QSize(4, 8));
    EXPECT_EQ(reader.read({8, 8}, Qt::KeepAspectRatioByExpanding).size(), QSize(8, 16));
    EXPECT_EQ(reader.read({999, 999}).size(), QSize(16, 32));
    EXPECT_EQ(PictureReader(encoded(plain({4000, 2}), "PNG")).read({100, 100}).size(), QSize(100, 1));
    EXPECT_EQ(PictureReader(sample("photo.heic")).read({8, 8}).size(), QSize(8, 4));
}

TEST(PictureFormTest, AddsABackgroundToWritingOnATransparentOne) {
    const auto drawn = [](std::initializer_list<std::pair<QRect, QColor>> parts) {
        QImage picture(100, 100, QImage::Format_ARGB32_Premultiplied);
        picture.fill(Qt::transparent);
        QPainter painter(&picture);
        // The edges of letters are translucent.
        painter.setOpacity(0.3);
        painter.fillRect(0, 0, 100, 8, parts.begin()->second);
        painter.setOpacity(1);
        for (const auto& [place, color] : parts)
            painter.fillRect(place, color);
        painter.end();
        return onOpaqueBackground(picture).pixelColor(99, 99);
    };
    EXPECT_EQ(drawn({{{10, 10, 60, 8}, Qt::black}}), Qt::white);
    EXPECT_EQ(drawn({{{10, 10, 60, 8}, Qt::white}}), Qt::black);
    EXPECT_EQ(drawn({{{10, 10, 60, 8}, Qt::red}}), Qt::white);
    // A box in a diagram, with its outline.
    EXPECT_EQ(drawn({{{10, 10, 60, 60}, Qt::black}, {{12, 12, 56, 56}, Qt::white}}), Qt::white);
    // A screenshot of a window with round corners.
    EXPECT_EQ(drawn({{{0, 0, 100, 90}, Qt::white}}), Qt::transparent);
}

TEST_F(PictureReaderTest, ReadsPhotosOf48MegapixelsButRefusesLargerOnes) {
    const auto photo = encoded(plain({8000, 6000}), "JPG");
    EXPECT_EQ(PictureReader(photo).read({720, 720}).size(), QSize(720, 540));
    EXPECT_EQ(PictureReader(photo).read().size(), QSize(8000, 6000));

    const PictureReader larger(encoded(QImage(10'000, 8'000, QImage::Format_Mono), "PNG"));
    EXPECT_EQ(larger.size(), QSize(10'000, 8'000));
    EXPECT_TRUE(larger.read({8, 8}).isNull());
    EXPECT_TRUE(PictureReader(encoded(QImage(1, 70'000, QImage::Format_Mono), "PNG")).read({8, 8}).isNull());
}

TEST_F(PictureReaderTest, ConvertsColorsToSRGB) {
    auto picture = plain({8, 8}, QColor(0, 200, 0));
    picture.setColorSpace(QColorSpace::DisplayP3);
    const auto color = PictureReader(encoded(picture, "PNG")).read().pixelColor(4, 4);
    EXPECT_EQ(color.red(), 0);
    EXPECT_GT(color.green(), 200);
}

TEST_F(PictureReaderTest, RefusesFormatsThatCanReferToOtherFiles) {
    const auto secret = write("secret.png", encoded(plain({8, 8}), "PNG"));
    const QByteArray drawing = "<svg xmlns='http://www.w3.org/2000/svg' "
                               "xmlns:xlink='http://www.w3.org/1999/xlink' width='8' height='8'>"
                               "<image width='8' height='8' xlink:href='" +
                               secret.toUtf8() + "'/></svg>";
    for (const auto& content : {drawing, "\xEF\xBB\xBF" + drawing, QByteArray("%PDF-1.4"),
                                QByteArray("BM\0\0"), QByteArray("/* XPM */"), QByteArray()}) {
        const PictureReader reader(write("photo.jpg", content));
        EXPECT_EQ(reader.format(), std::nullopt);
        EXPECT_TRUE(reader.size().isEmpty());
        EXPECT_TRUE(reader.read().isNull());
    }
    // The first bytes of a supported format don't help, either.
    EXPECT_TRUE(PictureReader("\xFF\xD8\xFF" + drawing).read().isNull());
    EXPECT_TRUE(PictureReader("GIF89a" + drawing).read().isNull());
}

TEST_F(PictureReaderTest, DoesNotBlockOnAPipeOrAFolder) {
    const auto pipe = folder.filePath("pipe.jpg");
    ASSERT_EQ(::mkfifo(pipe.toLocal8Bit().constData(), 0600), 0);
    EXPECT_TRUE(PictureReader(pipe).read().isNull());
    EXPECT_TRUE(PictureReader(folder.path()).read().isNull());
    EXPECT_TRUE(PictureReader(folder.filePath("none")).read().isNull());
}

TEST_F(PictureReaderTest, ClosesTheFileAfterReading) {
    const auto path = write("photo.png", encoded(plain({8, 8}), "PNG"));
    EXPECT_FALSE(PictureReader(path).read().isNull());
    QFile file(path);
    ASSERT_TRUE(file.open(QIODevice::ReadWrite));
    // The kernel only grants this lease if nobody else has the file open.
    EVENTUALLY(::fcntl(file.handle(), F_SETLEASE, F_WRLCK) == 0);
}

TEST_F(PictureReaderTest, RefusesIncompletePictures) {
    for (const char* format : {"JPEG", "PNG", "WEBP"}) {
        const auto whole = encoded(plain({400, 400}), format);
        EXPECT_FALSE(PictureReader(whole).read().isNull()) << format;
        EXPECT_TRUE(PictureReader(whole.first(whole.size() * 3 / 4)).read().isNull()) << format;
    }
}

TEST_F(PictureReaderTest, AcceptsPicturesWithoutAnEndMarker) {
    const auto jpeg = encoded(plain({400, 400}), "JPEG");
    const auto png = encoded(plain({400, 400}), "PNG");
    // JPEG files may contain padding before a marker.
    for (const auto& content : {jpeg.chopped(2), jpeg.chopped(4), jpeg.first(2) + '\xFF' + jpeg.sliced(2),
                                jpeg + "more", png.chopped(12), png + "more"}) {
        const PictureReader reader(content);
        EXPECT_TRUE(reader.isWhole());
        EXPECT_EQ(reader.read().size(), QSize(400, 400));
    }
}

TEST_F(PictureReaderTest, SurvivesDamagedFiles) {
#if __has_feature(address_sanitizer)
    const __lsan::ScopedDisabler disabler; // libheif leaks some bytes of damaged files
#endif
    for (const char* name :
         {"turned.jpg", "photo.heic", "photo.avif", "moving.gif", "moving.webp", "moving.png"}) {
        QFile file(sample(name));
        ASSERT_TRUE(file.open(QIODevice::ReadOnly));
        const auto whole = file.readAll();
        unsigned random = 1;
        for (int round = 0; round < 150; ++round) {
            auto damaged = whole.first(round % 5 == 0 ? whole.size() * round / 150 : whole.size());
            for (int change = 0; change < 4 && damaged.size() > 16; ++change) {
                random = random * 1'103'515'245 + 12'345;
                damaged[16 + (random >> 8) % unsigned(damaged.size() - 16)] = char(random >> 24);
            }
            const auto path = write("damaged", damaged);
            const PictureReader reader(path);
            reader.count();
            reader.read({8, 8});
            if (const auto animation = PictureAnimation::open(path, {{8, 8}}))
                for (int frame = 0; frame < 5 && !animation->next().picture.isNull(); ++frame) {
                }
        }
    }
}

TEST_F(PictureReaderTest, UnpacksHugeFilesOutsideOfThisProcess) {
    auto picture = plain({300, 200});
    for (int note = 0; note < 12; ++note)
        picture.setText(QString::number(note), QString(7'900'000, 'a'));
    const auto withNotes = encoded(picture, "PNG");
    picture = {};
    ASSERT_LT(withNotes.size(), 200'000);

    const PeakMemory memory;
    const PictureReader noted(withNotes);
    EXPECT_EQ(noted.size(), QSize(300, 200));
    EXPECT_EQ(noted.read().size(), QSize(300, 200));
    // This file claims to be small, but contains a picture of 16384x16000 pixels.
    EXPECT_TRUE(PictureReader(sample("gigantic.avif")).read({100, 100}).isNull());
    EXPECT_LT(memory.taken(), 50);
}

TEST_F(PictureReaderTest, RefusesAJpegWithThousandsOfScansQuickly) {
    // Each copy of these few bytes is another scan of all pixels.
    auto photo = encoded(plain({6000, 6000}), "JPG");
    const auto pass = photo.mid(photo.indexOf("\xFF\xDA"), 12);
    photo.chop(2);
    for (int count = 0; count < 20'000; ++count)
        photo += pass;
    QElapsedTimer timer;
    timer.start();
    EXPECT_TRUE(PictureReader(photo).read({100, 100}).isNull());
    EXPECT_LT(timer.elapsed(), 10'000);
}

TEST_F(PictureReaderTest, ReadsAnimationsFrameByFrame) {
    const PictureForm form{{16, 16}};
    for (const char* name : {"moving.gif", "moving.webp"}) {
        SCOPED_TRACE(name);
        const auto animation = PictureAnimation::open(sample(name), form);
        ASSERT_TRUE(animation);
        for (const char* color : {"red", "blue", "red", "blue", "red"}) {
            const auto frame = animation->next();
            EXPECT_EQ(colorAt(frame.picture, 4, 4), color);
            EXPECT_EQ(frame.duration.count(), 50);
        }
    }

    const auto drawn = PictureAnimation::open(sample("moving.png"), form);
    ASSERT_TRUE(drawn);
    for (int round = 0; round < 2; ++round) {
        EXPECT_EQ(colorAt(drawn->next().picture, 12, 4), "red");
        const auto second = drawn->next();
        EXPECT_EQ(colorAt(second.picture, 4, 4), "red");
        EXPECT_EQ(colorAt(second.picture, 12, 4), "blue");
        const auto third = drawn->next();
        EXPECT_EQ(colorAt(third.picture, 12, 4), "red");
        EXPECT_EQ(colorAt(third.picture, 4, 4), "green");
        EXPECT_EQ(third.duration.count(), 100);
    }
    EXPECT_TRUE(drawn->next().picture.isNull()); // the file limits the animation to two rounds

    EXPECT_FALSE(PictureAnimation::open(sample("turned.jpg"), form));
}

TEST(PictureThreads, DoNotStartCancelledWork) {
    const auto hold = std::make_shared<std::counting_semaphore<>>(0);
    std::atomic<int> begun = 0;
    TaskScope scope;
    for (int thread = 0; thread < pictureThreads().maxThreadCount(); ++thread)
        scope.start([&]() -> Task<> {
            co_await onPictureThread([&begun, hold] {
                ++begun;
                hold->acquire();
                return 0;
            });
        });
    const auto left = scope.start([&]() -> Task<> { co_await onPictureThread([&] { return ++begun; }); });
    EVENTUALLY(begun == pictureThreads().maxThreadCount());
    left.cancel();
    runReadyTasks();
    hold->release(pictureThreads().maxThreadCount());
    EXPECT_EQ(await(onPictureThread([] { return 7; })), 7);
    EXPECT_EQ(begun, pictureThreads().maxThreadCount());
}

TEST(PictureThreads, SkipDestructorsIfOneHangsAtTheEnd) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto end = [] {
        static const auto used = qScopeGuard([] { _exit(1); });
        pictureThreads().start([] { pause(); });
        qApp->~QCoreApplication();
        exit(7);
    };
    EXPECT_EXIT(end(), testing::ExitedWithCode(7), "");
}
