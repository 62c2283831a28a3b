#include "ViewTest.h"

#include <QProcess>

using namespace Qt::StringLiterals;

namespace {

struct EnlargedScreenTest : ViewTest {
    /// Returns whether the test runs at a scale of 125 %. If not, runs it again in another process with that
    /// scale, because it has to be set before the program starts.
    static bool isEnlarged() {
        if (qEnvironmentVariableIsSet("QT_SCALE_FACTOR"))
            return true;
        QProcess enlarged;
        auto environment = QProcessEnvironment::systemEnvironment();
        environment.insert("QT_SCALE_FACTOR", "1.25");
        enlarged.setProcessEnvironment(environment);
        enlarged.setProcessChannelMode(QProcess::ForwardedChannels);
        const auto* const test = testing::UnitTest::GetInstance()->current_test_info();
        enlarged.start(QCoreApplication::applicationFilePath(),
                       {u"--gtest_filter=EnlargedScreenTest.%1"_s.arg(QLatin1String(test->name()))});
        EXPECT_TRUE(enlarged.waitForFinished());
        EXPECT_EQ(enlarged.exitCode(), 0);
        return false;
    }
};

} // namespace

TEST_F(EnlargedScreenTest, RoundShapesHaveNoGaps) {
    if (!isEnlarged())
        return;
    show(uR"(
        Item {
            width: 400
            height: 100
            Repeater {
                model: 8
                Rectangle {
                    required property int index
                    x: 10 + index * 41
                    y: 10 + index
                    width: 24 + index
                    height: 18
                    radius: 9
                    color: "black"
                }
            }
        })"_s);
    const auto shown = picture();
    ASSERT_EQ(shown.width(), 500);
    for (int index = 0; index < 8; ++index) {
        const QRectF inner(14 + index * 41, 14 + index, 16 + index, 10);
        const auto part = shown.copy(QRectF(inner.topLeft() * 1.25, inner.size() * 1.25).toRect());
        for (int y = 0; y < part.height(); ++y)
            for (int x = 0; x < part.width(); ++x)
                ASSERT_EQ(part.pixelColor(x, y), Qt::black) << index << ": " << x << ", " << y;
    }
}

TEST_F(EnlargedScreenTest, ClipsRoundShapes) {
    if (!isEnlarged())
        return;
    show(uR"(
        Rectangle {
            width: 100
            height: 100
            color: "white"
            Item {
                width: 100
                height: 50
                clip: true
                Rectangle { y: 40; width: 30; height: 30; radius: 15; color: "black" }
                Rectangle { y: 60; x: 50; width: 30; height: 30; radius: 15; color: "black" }
            }
        })"_s);
    const auto shown = picture();
    EXPECT_EQ(shown.pixelColor(19, 58), Qt::black);
    for (int y = 64; y < shown.height(); ++y)
        for (int x = 0; x < shown.width(); ++x)
            ASSERT_EQ(shown.pixelColor(x, y), Qt::white) << x << ", " << y;
}

TEST_F(EnlargedScreenTest, DotsAreRoundAtEveryPosition) {
    if (!isEnlarged())
        return;
    show(uR"(
        Rectangle {
            width: 160
            height: 160
            color: "white"
            Repeater {
                model: 16
                Dot {
                    required property int index
                    x: 10 + index % 4 * 41
                    y: 10 + Math.floor(index / 4) * 41
                    width: 7
                    height: 7
                    color: "black"
                }
            }
        })"_s);
    const auto shown = picture();
    for (int index = 0; index < 16; ++index) {
        const QRectF around(5 + index % 4 * 41, 5 + index / 4 * 41, 17, 17);
        const auto dot = shown.copy(QRectF(around.topLeft() * 1.25, around.size() * 1.25).toRect());
        QRect dark;
        for (int y = 0; y < dot.height(); ++y)
            for (int x = 0; x < dot.width(); ++x)
                if (dot.pixelColor(x, y).value() < 128)
                    dark |= QRect(x, y, 1, 1);
        EXPECT_EQ(dark.size(), QSize(9, 9)) << index;
    }
}
