#include "Awaiting.h"
#include "Files.h"
#include "ViewTest.h"

#include <QTemporaryDir>

class FilePreviewTest : public ViewTest {};

TEST_F(FilePreviewTest, ShowsTheSameFileWhileOthersGo) {
    const QTemporaryDir folder;
    QStringList files;
    for (const QString name : {"First.txt", "Second.txt", "Third.txt"}) {
        files += folder.filePath(name);
        Files::write(files.last(), name.toUtf8());
    }
    auto* const shown = show(R"(
        Item {
            id: view
            property var files
            width: 800; height: 600
            Component.onCompleted: Theme.reducedMotion = true
            Window.onWindowChanged: Qt.callLater(() => preview.open())
            FilePreview { id: preview; files: view.files; index: 1 }
        })",
                             {{"files", files}});
    EVENTUALLY(named("Second.txt") && named("2 of 3"));
    files.removeFirst();
    shown->setProperty("files", files);
    EXPECT_TRUE(named("Second.txt") && named("1 of 2"));
    files.removeFirst();
    shown->setProperty("files", files);
    EVENTUALLY(!named("Close"));
    EXPECT_FALSE(named("Third.txt"));
}
