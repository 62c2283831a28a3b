#include "FaceCodes.h"
#include "StyledText.h"
#include "ViewTest.h"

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

TEST_F(ViewTest, ScreenReadersHearOfCustomFacesInAMessage) {
    show("MessageWords { widest: 200 }",
         {{"text", QVariant::fromValue(StyledText::plain(FaceCodes::shown("Hooray [party]")))}});
    EXPECT_TRUE(named("Hooray 🎉"));
}
