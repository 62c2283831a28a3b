#include "ParagraphWriter.h"

#include "FaceCodes.h"
#include "PhoneNumberMarks.h"

#include <cmath>

void ParagraphWriter::componentComplete() {
    follow(text);
    widest.onChange(this, &ParagraphWriter::fit);
    TextWriter::componentComplete();
}

void ParagraphWriter::write(QTextCursor& cursor, const MessageTextStyle& look) {
    look.write(cursor, text);
    top = -look.lineGap();
    spoken = withoutPhoneNumberMarks(FaceCodes::plain(document().toPlainText()));
}

bool ParagraphWriter::isColored() const {
    return std::ranges::any_of(text.value().paragraphs, [](const auto& paragraph) {
        return !paragraph.marker.isEmpty() ||
               std::ranges::any_of(paragraph.runs, [](const auto& run) { return run.link.has_value(); });
    });
}

void ParagraphWriter::fit() {
    view->setWidth(widest);
    width = std::ceil(view->property("contentWidth").toReal());
    // A wider view would receive clicks that are meant for items beside the text.
    view->setWidth(width);
    height = view->property("contentHeight").toReal() - MessageTextStyle::leading;
}

#include "moc_ParagraphWriter.cpp"
