#include "Awaiting.h"
#include "MarkdownDocument.h"
#include "ViewTest.h"

/// Only the visible part is laid out and painted.
TEST_F(ViewTest, LongTablesArePaintedWhereverTheyAreScrolled) {
    const auto text = "|a|b|\n|-|-|\n" + QString("|Harbour|Boat|\n").repeated(500);
    auto* const page = show(R"(Flickable {
                id: page
                required property var table
                width: 300
                height: 300
                contentHeight: grid.height
                MessageTable {
                    id: grid
                    widest: 300
                    ink: "red"
                    table: page.table
                }
            })",
                            {{"table", QVariant::fromValue(std::get<MarkdownTable>(
                                           MarkdownDocument::parse(text, true).blocks.front().content))}});
    const auto isWritten = [](const QImage& picture) {
        for (int x = 0; x < picture.width(); ++x)
            for (int y = 0; y < picture.height(); ++y)
                if (const auto color = picture.pixelColor(x, y); color.red() > 200 && color.green() < 100)
                    return true;
        return false;
    };
    for (const int place : {0, 5000, 12'000, 700}) {
        page->setProperty("contentY", place);
        EVENTUALLY(isWritten(picture().copy(0, 0, 300, 100)));
        EVENTUALLY(isWritten(picture().copy(0, 200, 300, 100)));
    }
}
