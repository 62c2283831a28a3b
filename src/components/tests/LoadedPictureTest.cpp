#include "LoadedPicture.h"
#include "Awaiting.h"
#include "FileIcon.h"
#include "ViewTest.h"

#include <QFileInfo>
#include <QTemporaryDir>

class LoadedPictureTest : public ViewTest {
protected:
    QQuickItem* showFile(const QString& path) {
        return show("Item { width: 64; height: 64; property alias failed: picture.failed; required property "
                    "string path\n"
                    "LoadedPicture { id: picture; anchors.fill: parent; file: parent.path; moves: true } }",
                    {{"path", QFileInfo(path).absoluteFilePath()}});
    }
    QColor shown() { return picture().pixelColor(32, 32); }
};

TEST_F(LoadedPictureTest, ContinuesAnAnimationWhenItBecomesVisibleAgain) {
    for (const char* name : {"moving.gif", "moving.webp"}) {
        auto* const item = showFile(QStringLiteral("src/platform/pictures/tests/samples/") + name);
        EVENTUALLY(shown() == Qt::red);
        EVENTUALLY(shown() == Qt::blue);
        item->setX(500);
        EVENTUALLY(shown() == Qt::white);
        item->setX(0);
        EVENTUALLY(shown() == Qt::red);
        EVENTUALLY(shown() == Qt::blue);
    }
}

TEST_F(LoadedPictureTest, RejectsADrawingThatContainsLocalFiles) {
    const QTemporaryDir folder;
    QImage secret(8, 8, QImage::Format_RGB32);
    secret.fill(Qt::red);
    ASSERT_TRUE(secret.save(folder.filePath("secret.png")));
    QFile drawing(folder.filePath("photo.jpg"));
    ASSERT_TRUE(drawing.open(QIODevice::WriteOnly));
    drawing.write(
        "<svg xmlns='http://www.w3.org/2000/svg' xmlns:xlink='http://www.w3.org/1999/xlink' width='8' "
        "height='8'><image width='8' height='8' xlink:href='" +
        folder.filePath("secret.png").toUtf8() + "'/></svg>");
    drawing.close();
    auto* const item = showFile(drawing.fileName());
    EVENTUALLY(item->property("failed").toBool());
    EXPECT_EQ(shown(), QColor(Qt::white));
}

namespace {

/// A picture that is loaded when the test provides it.
class ManualPicture : public LoadedPicture {
public:
    using LoadedPicture::load;
    SharedPromise<QImage> answer;

private:
    bool isSet() const override { return true; }
    QImage cached(const PictureForm&) const override { return {}; }
    Task<QImage> read(PictureForm) override { co_return co_await answer; }
};

} // namespace

TEST_F(LoadedPictureTest, IgnoresAPictureThatArrivesAfterTheNextRequest) {
    ManualPicture item;
    item.setSize({8, 8});
    item.setParentItem(window.contentItem());
    const auto give = [&](const QColor& color) {
        runReadyTasks();
        QImage picture(8, 8, QImage::Format_RGB32);
        picture.fill(color);
        std::exchange(item.answer, {}).resolve(picture);
    };
    give(Qt::red);
    // For example, a row that is reused for another person.
    item.load();
    give(Qt::blue);
    runReadyTasks();
    EXPECT_EQ(item.shown().pixelColor(4, 4), Qt::blue);
}

TEST(FileIcon, DependsOnTheSuffixOfTheName) {
    const std::pair<const char*, const char*> icons[] = {{"Sunrise.JPG", "photo"},
                                                         {"Kiln.mp4", "film"},
                                                         {"Tune.m4a", "music.note"},
                                                         {"Notes.pdf", "doc.richtext"},
                                                         {"Invoices.csv", "doc.text"},
                                                         {"Photos.zip", "doc"},
                                                         {"Letter", "doc"},
                                                         {"", "doc"}};
    for (const auto& [name, icon] : icons)
        EXPECT_EQ(iconForFile(name), icon) << name;
}
