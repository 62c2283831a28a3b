#include "Awaiting.h"
#include "Files.h"
#include "PhotoLibrary.h"
#include "ViewTest.h"

#include <QDateTime>
#include <QFile>
#include <QImage>
#include <QStandardPaths>

namespace {

class RecentPhotosTest : public ViewTest {
protected:
    RecentPhotosTest() {
        Files::makeFolder(folder);
        for (int age = 0; age < 3; ++age) {
            const auto path = folder + QStringLiteral("/%1.png").arg(age);
            QImage picture(40, 30, QImage::Format_RGB32);
            picture.fill(Qt::red);
            picture.save(path);
            QFile file(path);
            file.open(QIODevice::ReadWrite);
            file.setFileTime(QDateTime::currentDateTime().addSecs(-100 * age),
                             QFileDevice::FileModificationTime);
        }
    }
    ~RecentPhotosTest() override {
        show("Item {}");
        Files::remove(folder);
    }

    const QString folder = PhotoLibrary::standardFolders().constFirst() + "/vyn-os-test";
};

} // namespace

TEST_F(RecentPhotosTest, ShowsThatThereAreNoPhotos) {
    Files::remove(folder);
    auto* const page = show(R"(Item { width: 700; height: 500; RecentPhotos { objectName: "sheet" } })");
    QMetaObject::invokeMethod(page->findChild<QObject*>("sheet"), "open");
    EVENTUALLY(named("No recent photos or videos"));
}

TEST_F(RecentPhotosTest, AddsPhotosInTheOrderOfTheirSelection) {
    auto* const page = show(R"(
        Item {
            id: page
            property var files: []
            width: 700; height: 500
            RecentPhotos {
                objectName: "sheet"
                onChosen: files => page.files = files
                onClosed: page.closed = true
            }
            property bool closed: false
            Component.onCompleted: Theme.reducedMotion = true
        })");
    QMetaObject::invokeMethod(page->findChild<QObject*>("sheet"), "open");
    EVENTUALLY(named(QRegularExpression("^Photo, ")));
    EXPECT_FALSE(named("Add")->isEnabled());
    // By keyboard, select the third, the first and the second, and deselect the first.
    for (const int key : {Qt::Key_Right, Qt::Key_Right, Qt::Key_Space, Qt::Key_Left, Qt::Key_Left,
                          Qt::Key_Space, Qt::Key_Right, Qt::Key_Space, Qt::Key_Left, Qt::Key_Space})
        press(key);
    EXPECT_TRUE(named("Add 2"));
    press(Qt::Key_Return);
    EVENTUALLY(page->property("closed").toBool());
    EXPECT_EQ(page->property("files").value<QList<QUrl>>(),
              QList({QUrl::fromLocalFile(folder + "/2.png"), QUrl::fromLocalFile(folder + "/1.png")}));
}
