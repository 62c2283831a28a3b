#include "ViewTest.h"

class HighlightedTextTest : public ViewTest {
protected:
    /// Returns the left edge of the highlighted words.
    int placeOf(const QString& words, const QString& text) {
        show("HighlightedLabel { width: 300; markColor: 'red' }", {{"text", text}, {"query", words}});
        const auto shown = picture();
        int place = 0;
        while (place < shown.width() && shown.pixelColor(place, shown.height() / 2) != Qt::red)
            ++place;
        return place;
    }
};

TEST_F(HighlightedTextTest, KeepsPhoneNumbersInOrderBetweenArabicWords) {
    const QString text = "اتصل بي على 052 123 4567 غدا";
    EXPECT_LT(placeOf("052", text), placeOf("4567", text));
    EXPECT_LT(placeOf("4567", text), placeOf("على", text));
    // The highlighted words may extend beyond the number.
    EXPECT_LT(placeOf("على 052", text), 300);
}
