#include "Awaiting.h"
#include "FaceCodes.h"
#include "StyledText.h"
#include "ViewTest.h"

#include <QtTest>

/// What comes later than the first lines of a long text takes its place below them, not in the window's
/// corner.
TEST_F(ViewTest, ALongTextStaysInItsPlace) {
    const QString line = QString("😀").repeated(20) + '\n';
    show(R"(Item {
                id: page
                required property var words
                width: 400
                height: 600
                ScrolledText {
                    x: 200
                    width: implicitWidth
                    height: implicitHeight
                    widest: 200
                    pixelSize: 14
                    family: Theme.textFamily
                    text: page.words
                }
            })",
         {{"words", QVariant::fromValue(StyledText::plain(line.repeated(5000)))}});
    const auto isDrawn = [](const QImage& picture, const QRect& part) {
        const auto shown = picture.copy(part);
        auto blank = shown;
        blank.fill(shown.pixel(0, 0));
        return shown != blank;
    };
    for (int frame = 0; frame < 30; ++frame)
        picture();
    const auto shown = picture();
    EXPECT_TRUE(isDrawn(shown, {205, 300, 100, 300}));
    EXPECT_FALSE(isDrawn(shown, {0, 0, 190, 600}));
}

TEST_F(ViewTest, ALongTextOutOfSightLetsTheWindowRest) {
    auto* const page =
        show("ScrolledText { widest: 200; pixelSize: 14; family: Theme.textFamily }",
             {{"text", QVariant::fromValue(StyledText::plain(QString("Word ").repeated(3000)))}});
    int frames = 0;
    QObject::connect(&window, &QQuickWindow::frameSwapped, page, [&frames] { ++frames; });
    const auto rests = [&] {
        frames = 0;
        QTest::qWait(100);
        return frames == 0;
    };
    EVENTUALLY(rests());
    page->setY(-page->height() - 10);
    EVENTUALLY(frames > 0);
    EVENTUALLY(rests());
}

TEST_F(ViewTest, ScreenReadersHearOfCustomFacesInAMessage) {
    show("MessageWords { widest: 200 }",
         {{"text", QVariant::fromValue(StyledText::plain(FaceCodes::shown("Hooray [party]")))}});
    EXPECT_TRUE(named("Hooray 🎉"));
}
