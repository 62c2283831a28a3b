#include "ViewTest.h"

#include <QProcess>

using WholeRectangleTest = ViewTest;

TEST_F(WholeRectangleTest, HasNoGapsBetweenThePixelsOfAScreen) {
    // How large the views are on the screen is settled before a program starts: another one looks.
    if (!qEnvironmentVariableIsSet("QT_SCALE_FACTOR")) {
        QProcess scaled;
        auto environment = QProcessEnvironment::systemEnvironment();
        environment.insert("QT_SCALE_FACTOR", "1.25");
        scaled.setProcessEnvironment(environment);
        scaled.setProcessChannelMode(QProcess::ForwardedChannels);
        scaled.start(QCoreApplication::applicationFilePath(), {"--gtest_filter=WholeRectangleTest.*"});
        ASSERT_TRUE(scaled.waitForFinished());
        EXPECT_EQ(scaled.exitCode(), 0);
        return;
    }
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
        })"_qs);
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
