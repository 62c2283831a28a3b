#include "Awaiting.h"
#include "Files.h"
#include "PreviewedFile.h"
#include "ViewTest.h"

#include <QStringEncoder>
#include <QTemporaryDir>

class FilePreviewTest : public ViewTest {};

TEST_F(FilePreviewTest, ReadsTextsInSeveralEncodings) {
    const QTemporaryDir folder;
    const QString text = "Grüße – 5 €";
    const std::pair<QString, QByteArray> files[]{
        {"utf8.txt", text.toUtf8()},
        {"windows.txt", "Gr\xFC\xDF\x65 \x96 5 \x80"},
        {"excel.csv", "\xFF\xFE" + QByteArray(QStringEncoder(QStringEncoder::Utf16LE)(text))},
        // The end of the preview cuts a character in two.
        {"long.txt", text.toUtf8() + "\n" + QByteArray(49'981, 'a') + QString("ü").repeated(40).toUtf8()}};
    for (const auto& [name, content] : files) {
        SCOPED_TRACE(name.toStdString());
        PreviewedFile file;
        Files::write(folder.filePath(name), content);
        file.path = folder.filePath(name);
        EVENTUALLY(file.kind == PreviewedFile::Text);
        EXPECT_EQ(file.text.value().split('\n').first(), text);
    }
}

TEST_F(FilePreviewTest, KeepsTheCurrentFileWhenOthersAreRemoved) {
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
