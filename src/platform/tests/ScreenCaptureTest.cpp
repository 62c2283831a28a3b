#include "ScreenCapture.h"

#include "Awaiting.h"
#include "DesktopFailure.h"
#include "TestPortal.h"

#include <QFileInfo>
#include <QTemporaryDir>

TEST(ScreenCapture, UsesTheScreenshotDialogOfTheDesktop) {
    const QTemporaryDir folder;
    const auto path = folder.filePath("Screenshot.png");
    const auto address = QUrl::fromLocalFile(path).toString();
    QImage picture(4, 3, QImage::Format_RGB32);
    picture.fill(Qt::red);
    picture.save(path);

    TestPortal portal;
    portal.answer({{"uri", address}});
    EXPECT_EQ(await(captureScreen()), picture);
    EXPECT_EQ(portal.method, "Screenshot");
    EXPECT_EQ(portal.options["interactive"], true);
    EXPECT_FALSE(QFileInfo::exists(path));
    EXPECT_THROW(await(captureScreen()), DesktopFailure);
}

TEST(ScreenCapture, CancellingIsNoError) {
    TestPortal portal;
    EXPECT_TRUE(await(captureScreen()).isNull());
}
