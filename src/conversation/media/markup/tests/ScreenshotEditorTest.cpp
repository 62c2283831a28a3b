#include "Awaiting.h"
#include "NetworkError.h"
#include "PictureThreads.h"
#include "ScreenshotEditorModel.h"
#include "ViewTest.h"

#include <QPainter>
#include <QtTest>

namespace {

/// A page with a text to mark, 2000 by 1000 pixels.
QImage page() {
    QImage picture(2000, 1000, QImage::Format_RGB32);
    picture.fill(Qt::white);
    QPainter painter(&picture);
    QFont font("Inter");
    font.setPixelSize(90);
    painter.setFont(font);
    painter.drawText(150, 300, "Three mugs for launch week");
    painter.drawText(150, 700, "orders@example.com");
    return picture;
}

bool isMark(const QColor& color) {
    return color.red() > 200 && color.green() < 120 && color.blue() < 120;
}

/// A base class, so that the editor is deleted after its view.
struct Editing {
    std::unique_ptr<ScreenshotEditorModel> editor;
    QImage saved;
    bool refuses = false;
};

} // namespace

class ScreenshotEditorTest : protected Editing, public ViewTest {
protected:
    void open(bool editing = false) {
        editor = std::make_unique<ScreenshotEditorModel>(ChatScreenshot{.image = page()}, editing,
                                                         [this](QImage picture) { return keep(picture); });
        auto* const page = show(R"(
            Item {
                id: page
                required property ScreenshotEditorModel editor
                width: 800; height: 600
                Component.onCompleted: Theme.reducedMotion = true
                ScreenshotEditor { objectName: "sheet"; editor: page.editor }
            })",
                                {{"editor", QVariant::fromValue(editor.get())}});
        QMetaObject::invokeMethod(page->findChild<QObject*>("sheet"), "open");
        EVENTUALLY(!preview().isNull());
    }
    Task<> keep(QImage picture) {
        if (refuses)
            throw NetworkError::serverError("Choose a image under 10 MB.");
        saved = picture;
        co_return;
    }
    QImage preview() const { return editor->property("preview").value<QImage>(); }
    /// Drags the mouse over the photo. The points are fractions of its size.
    void drag(const QPointF& from, const QPointF& to) {
        auto* const photo = named("Photo");
        const auto at = [&](const QPointF& part) {
            return photo->mapToScene({part.x() * photo->width(), part.y() * photo->height()}).toPoint();
        };
        QTest::mousePress(&window, Qt::LeftButton, {}, at(from));
        QTest::mouseMove(&window, at((from + to) / 2));
        QTest::mouseMove(&window, at(to));
        QTest::mouseRelease(&window, Qt::LeftButton, {}, at(to));
    }
    bool isEnabled(const QString& name) { return named(name)->isEnabled(); }
};

TEST_F(ScreenshotEditorTest, DrawsMarksOnTheWholePicture) {
    open();
    EXPECT_EQ(preview().size(), QSize(1440, 720));
    EXPECT_TRUE(isEnabled("Attach"));
    EXPECT_FALSE(isEnabled("Undo"));

    click(named("Rectangle"));
    drag({0.05, 0.2}, {0.7, 0.35});
    EVENTUALLY(isMark(preview().pixelColor(500, 144)));
    click(named("Crop"));
    drag({0, 0}, {0.5, 0.002}); // too flat, so it is ignored
    drag({0, 0}, {0.5, 1});
    EVENTUALLY(preview().size() == QSize(1000, 1000));
    click(named("Arrow"));
    drag({0.9, 0.9}, {0.5, 0.5});

    click(named("Attach"));
    EVENTUALLY(!saved.isNull());
    EXPECT_NEAR(saved.width(), 1000, 4);
    EXPECT_TRUE(isMark(saved.pixelColor(500, 200)));
    EXPECT_TRUE(isMark(saved.pixelColor(700, 700)));
    EVENTUALLY(!named("Attach"));
}

TEST_F(ScreenshotEditorTest, IgnoresTheMouseUntilACropIsShown) {
    open();
    std::counting_semaphore<> others(0);
    const auto threads = pictureThreads().maxThreadCount();
    for (int thread = 0; thread < threads; ++thread)
        pictureThreads().start([&others] { others.acquire(); });
    click(named("Crop"));
    drag({0, 0}, {0.5, 1});
    drag({0, 0}, {0.5, 0.5});
    others.release(threads);
    EVENTUALLY(preview().size() == QSize(1000, 1000));
    press(Qt::Key_Z, Qt::ControlModifier);
    EXPECT_FALSE(isEnabled("Undo"));
    EVENTUALLY(preview().size() == QSize(1440, 720));
}

TEST_F(ScreenshotEditorTest, ATextIsTypedAndThenPlaced) {
    open(true);
    EXPECT_FALSE(isEnabled("Done"));
    click(named("Text"));
    named("Photo")->forceActiveFocus();
    drag({0.1, 0.5}, {0.1, 0.5});
    EXPECT_EQ(focusName(), "Type, then click the photo");
    EXPECT_FALSE(isEnabled("Undo"));

    type("Now");
    drag({0.1, 0.5}, {0.1, 0.5});
    EXPECT_EQ(editor->label.value(), "");
    press(Qt::Key_Z, Qt::ControlModifier); // the text field still has the focus
    EXPECT_FALSE(isEnabled("Undo"));

    // A text that wasn't placed doesn't get into the picture.
    drag({0.1, 0.5}, {0.1, 0.5});
    type("Here");
    EXPECT_FALSE(isEnabled("Done"));
    click(named("Rectangle"));
    drag({0.1, 0.1}, {0.2, 0.2});
    click(named("Done"));
    EVENTUALLY(!saved.isNull());
    EXPECT_EQ(saved.copy(1000, 500, 200, 100), page().copy(1000, 500, 200, 100));
}

TEST_F(ScreenshotEditorTest, EscapeAsksBeforeDiscardingMarks) {
    open();
    drag({0.1, 0.1}, {0.9, 0.9});
    press(Qt::Key_Escape);
    EVENTUALLY(named("Discard changes?"));
    press(Qt::Key_Escape);
    EVENTUALLY(!named("Discard changes?"));
    EXPECT_TRUE(isEnabled("Undo"));
    press(Qt::Key_Escape);
    EVENTUALLY(named("Discard"));
    click(named("Discard"));
    EVENTUALLY(!named("Attach"));

    show("Item {}");
    open();
    press(Qt::Key_Escape);
    EVENTUALLY(!named("Attach"));
}

TEST_F(ScreenshotEditorTest, KeepsTheMarksIfThePictureIsRefused) {
    open();
    drag({0.1, 0.1}, {0.9, 0.9});
    refuses = true;
    click(named("Attach"));
    EVENTUALLY(named("Choose a image under 10 MB."));
    refuses = false;
    click(named("Attach"));
    EVENTUALLY(!saved.isNull());
    EXPECT_TRUE(isMark(saved.pixelColor(1000, 500)));
}
