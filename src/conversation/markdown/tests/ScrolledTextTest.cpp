#include "Awaiting.h"
#include "FaceCodes.h"
#include "StyledText.h"
#include "ViewTest.h"

#include <QtTest>

/// Pieces that are painted later have to appear below the first ones, not in the corner of the window.
TEST_F(ViewTest, ALongTextIsPaintedInItsPlace) {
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

/// Lists reuse their rows for other messages.
TEST_F(ViewTest, ReplacesALongTextCompletely) {
    const auto written = [](int lines) {
        return QVariant::fromValue(StyledText::plain(QString("Word\n").repeated(lines)));
    };
    const auto isDrawn = [&] {
        const auto below = picture().copy(0, 200, 200, 300);
        auto blank = below;
        blank.fill(below.pixel(199, 0));
        return below != blank;
    };
    for (const bool isHidden : {false, true}) {
        auto* const page = show(R"(Item {
                id: page
                required property var words
                property alias place: text
                width: 400
                height: 600
                ScrolledText {
                    id: text
                    widest: 200
                    pixelSize: 14
                    family: Theme.textFamily
                    text: page.words
                }
            })",
                                {{"words", written(1000)}});
        auto* const text = page->property("place").value<QQuickItem*>();
        text->setY(-3000);
        EVENTUALLY(isDrawn());
        text->setVisible(!isHidden);
        page->setProperty("words", written(1));
        picture();
        text->setVisible(true);
        EVENTUALLY(!isDrawn());
    }
}

TEST_F(ViewTest, ALongTextOutOfViewRequestsNoFrames) {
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

TEST_F(ViewTest, ShowsTheAddressOfALinkUnderTheMouse) {
    for (const int letters : {1, 20'000}) {
        MarkdownInlines runs{{.text = "here", .link = QUrl("https://evil.example/a")},
                             {.text = QString(" a").repeated(letters)}};
        show("Item { id: page; required property var words; width: 400; height: 200\n"
             "MessageText { widest: 200; text: page.words } }",
             {{"words", QVariant::fromValue(StyledText{{{.runs = runs}}})}});
        const auto shown = [&] {
            const auto* const bubble = engine.property("tooltipBubble").value<QObject*>();
            return bubble && bubble->property("visible").toBool() ? bubble->property("text").toString()
                                                                  : QString();
        };
        EVENTUALLY((QTest::mouseMove(&window, {10, 8}), QTest::mouseMove(&window, {12, 8}),
                    QTest::qWaitFor([&] { return shown() == "https://evil.example/a"; }, 2000)));
        EVENTUALLY((QTest::mouseMove(&window, {300, 100}), shown().isEmpty()));
    }
}

TEST_F(ViewTest, ScreenReadersReadCustomEmoji) {
    show("SelectableMessageText { widest: 200 }",
         {{"text", QVariant::fromValue(StyledText::plain(FaceCodes::shown("Hooray [party]")))}});
    EXPECT_TRUE(named("Hooray 🎉"));
}
