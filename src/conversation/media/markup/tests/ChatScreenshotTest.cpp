#include "ChatScreenshot.h"
#include "NetworkError.h"

#include <QPainter>
#include <gtest/gtest.h>

using Tool = ScreenshotMark::Tool;

namespace {

ChatScreenshot white(int width, int height) {
    ChatScreenshot picture{.image = QImage(width, height, QImage::Format_RGB32)};
    picture.image.fill(Qt::white);
    return picture;
}

/// Black and white lines, one pixel wide.
ChatScreenshot striped(int width, int height) {
    auto picture = white(width, height);
    for (int x = 0; x < width; x += 2)
        QPainter(&picture.image).fillRect(x, 0, 1, height, Qt::black);
    return picture;
}

/// The smallest rectangle around everything that isn't white.
QRect drawn(const QImage& picture) {
    QRect place;
    for (int y = 0; y < picture.height(); ++y)
        for (int x = 0; x < picture.width(); ++x)
            if (picture.pixelColor(x, y).green() < 200)
                place |= QRect(x, y, 1, 1);
    return place;
}

} // namespace

TEST(ScreenshotMark, OutlinesAndPlaces) {
    const QSizeF canvas(200, 100);
    const ScreenshotMark box{Tool::box, {{0.75, 0.5}, {0.1, 0.1}, {0.25, 0.1}}};
    EXPECT_EQ(box.path(canvas).boundingRect(), QRectF(50, 10, 100, 40));
    EXPECT_EQ(box.rect({200, 100}), QRect(50, 10, 100, 40));
    EXPECT_EQ((ScreenshotMark{Tool::blur, {{0.001, 0.001}, {1, 1}}}.rect({200, 100})), QRect(0, 0, 200, 100));
    EXPECT_TRUE(ScreenshotMark{Tool::pen}.path(canvas).isEmpty());

    // The head is five times as long as the line is wide, but at most 45 % of the arrow.
    const auto head = [&](double length) {
        const auto path = ScreenshotMark{Tool::arrow, {{0, 0.5}, {length, 0.5}}}.path(canvas);
        const QPointF end(length * 200, 50), tip(path.elementAt(3));
        return QLineF(end, tip).length();
    };
    EXPECT_NEAR(head(0.5), 5, 0.01);
    EXPECT_NEAR(head(0.05), 4.5, 0.01);
}

TEST(ChatScreenshot, MarksAfterACropReferToTheCroppedPicture) {
    const auto picture = white(400, 200);
    EXPECT_EQ(picture.render({}), picture.image);
    const ScreenshotMark crop{Tool::crop, {{0.5, 0.5}, {1, 1}}};
    EXPECT_EQ(picture.render({crop, crop}).size(), QSize(100, 50));
    const auto marked = picture.render({crop, {Tool::pen, {{0.5, 0}, {0.5, 1}}}});
    EXPECT_EQ(marked.size(), QSize(200, 100));
    EXPECT_NEAR(drawn(marked).center().x(), 100, 1);
    EXPECT_THROW(picture.render({{Tool::crop}}), NetworkError);
}

TEST(ChatScreenshot, TextStaysInsideThePicture) {
    const auto place = [](const ChatScreenshot& picture, const QPointF& corner, const QString& text) {
        return drawn(picture.render({{Tool::text, {corner}, text}}));
    };
    const auto picture = white(400, 400);
    const auto free = place(picture, {0.25, 0.25}, "Hg");
    EXPECT_NEAR(free.left(), 102, 3);
    EXPECT_NEAR(free.top(), 107, 4);
    EXPECT_NEAR(free.height(), 29, 4);
    const auto held = place(picture, {1, 1}, "Hg");
    EXPECT_EQ(held.size(), free.size());
    EXPECT_GE(held.right(), 392);
    EXPECT_GE(held.bottom(), 390);
    const auto wide = place(picture, {0.5, 0.5}, QString(60, 'H'));
    EXPECT_LE(wide.left(), 3);
    EXPECT_GE(wide.right(), 396);
    EXPECT_TRUE(place(picture, {0.5, 0.5}, QString()).isNull());
}

TEST(ChatScreenshot, ABlurDoesNotDarkenEdges) {
    const auto picture = striped(400, 200);
    const auto marked = picture.render({{Tool::blur, {{0.25, 0}, {0.75, 1}}}});
    for (const QPoint& point : {QPoint(200, 0), QPoint(200, 100), QPoint(200, 199)})
        EXPECT_NEAR(marked.pixelColor(point).green(), 128, 16);
    EXPECT_EQ(marked.pixelColor(98, 5), QColor(Qt::black));
    EXPECT_EQ(marked.pixelColor(301, 5), QColor(Qt::white));
}

TEST(ChatScreenshot, ThePreviewIsAsBlurredAsTheFinalPicture) {
    auto picture = white(5760, 2880);
    QPainter(&picture.image).fillRect(0, 0, 2880, 2880, Qt::black);
    const auto preview = picture.preview();
    ASSERT_EQ(preview.image.size(), QSize(1440, 720));
    EXPECT_EQ(white(1000, 800).preview().image.size(), QSize(1000, 800));
    // The width of the blurred edge between black and white, as a fraction of the picture.
    const auto edge = [](const QImage& marked) {
        int width = 0;
        for (int x = 0; x < marked.width(); ++x)
            width += std::abs(marked.pixelColor(x, marked.height() / 2).green() - 128) < 100;
        return double(width) / marked.width();
    };
    const std::vector<ScreenshotMark> blur{{Tool::blur, {{0, 0.4}, {1, 0.6}}}};
    EXPECT_NEAR(edge(preview.render(blur)), edge(picture.render(blur)), 0.003);
}
