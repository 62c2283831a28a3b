#pragma once

#include "TextWriter.h"

/// Writes paragraphs into a TextEdit and makes it as wide as they need. The size doesn't include the space
/// above the letters of the first line and below those of the last.
class ParagraphWriter : public TextWriter {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(StyledText, text)
    /// The maximum width of a line.
    OBSERVED(qreal, widest)
    /// The `y` for the view.
    DERIVED(qreal, top)
    /// The text for screen readers, with common emoji instead of the program's own ones.
    DERIVED(QString, spoken)

private:
    void componentComplete() override;
    void write(QTextCursor& cursor, const MessageTextStyle& look) override;
    bool isColored() const override;
    void fit() override;
};
