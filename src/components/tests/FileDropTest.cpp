#include "FileDrag.h"
#include "ViewTest.h"

#include "Awaiting.h"

#include <QMimeData>

namespace {

class FileDropTest : public ViewTest {
protected:
    FileDropTest() {
        show(uR"(
            FileDrop {
                property var files: []
                width: 300
                height: 200
                onDropped: files => this.files = files
                Sheet { objectName: "sheet"; contentItem: Button { focus: true; text: "Done" } }
            })"_qs);
    }
    QQuickItem* area() const { return window.contentItem()->childItems().constFirst(); }
    bool isTargeted() const { return area()->property("targeted").toBool(); }

    bool enter(const QList<QUrl>& urls, Qt::DropActions actions = Qt::CopyAction | Qt::MoveAction) {
        data.setUrls(urls);
        QDragEnterEvent event({100, 100}, actions, &data, Qt::LeftButton, Qt::NoModifier);
        QCoreApplication::sendEvent(&window, &event);
        return isTargeted();
    }
    void drop() {
        QDropEvent event({100, 100}, Qt::CopyAction, &data, Qt::LeftButton, Qt::NoModifier);
        QCoreApplication::sendEvent(&window, &event);
    }
    void leave() {
        QDragLeaveEvent event;
        QCoreApplication::sendEvent(&window, &event);
    }

    QMimeData data;
    const QUrl file = QUrl::fromLocalFile("/home/kim/a.txt");
    const QUrl page{"https://example.com/a.txt"};
};

} // namespace

TEST_F(FileDropTest, AcceptsOnlyCopiesOfFiles) {
    EXPECT_FALSE(enter({page}));
    leave();
    EXPECT_FALSE(enter({file}, Qt::MoveAction));
    leave();
    EXPECT_TRUE(enter({page, file}));
    QWindow other;
    other.show();
    other.requestActivate();
    EVENTUALLY(other.isActive());
    drop();
    EVENTUALLY(window.isActive());
    EXPECT_FALSE(isTargeted());
    EXPECT_EQ(area()->property("files").value<QList<QUrl>>(), QList({file}));

    EXPECT_TRUE(enter({file}));
    leave();
    EXPECT_FALSE(isTargeted());
    area()->setEnabled(false);
    EXPECT_FALSE(enter({file}));

    // The chat stops accepting messages while a file is being held over it.
    area()->setEnabled(true);
    area()->setProperty("files", QVariant());
    EXPECT_TRUE(enter({file}));
    area()->setEnabled(false);
    drop();
    EXPECT_FALSE(area()->property("files").isValid());
}

TEST_F(FileDropTest, AcceptsNoFilesBelowASheet) {
    auto* const sheet = area()->findChild<QObject*>("sheet");
    QMetaObject::invokeMethod(sheet, "open");
    EVENTUALLY(sheet->property("opened").toBool());
    EXPECT_FALSE(enter({file}));
    leave();
    // The file comes from another window, which is active.
    QWindow other;
    other.show();
    other.requestActivate();
    EVENTUALLY(other.isActive());
    EXPECT_FALSE(enter({file}));
    leave();
    QMetaObject::invokeMethod(sheet, "close");
    EVENTUALLY(enter({file}));
}
