#include "ViewTest.h"

#include <QDir>

/// Every control in every state, in both themes. To look at them, name a folder for the pictures in GALLERY.
class GalleryTest : public ViewTest, public testing::WithParamInterface<const char*> {};

TEST_P(GalleryTest, showsEveryControl) {
    showFile(QUrl::fromLocalFile(QFileInfo(SAMPLES).absoluteDir().filePath(QStringLiteral("Gallery.qml"))),
             {{QStringLiteral("dark"), GetParam() == QByteArrayView("dark")}});
    hover(find(QStringLiteral("hovered")));
    find(QStringLiteral("focused"))->forceActiveFocus(Qt::TabFocusReason);
    const QImage shown = picture();
    EXPECT_FALSE(shown.isNull());
    const QString folder = qEnvironmentVariable("GALLERY");
    if (!folder.isEmpty())
        EXPECT_TRUE(shown.save(QDir(folder).filePath(QStringLiteral("controls-%1.png").arg(GetParam()))));
}

INSTANTIATE_TEST_SUITE_P(Themes, GalleryTest, testing::Values("light", "dark"));
