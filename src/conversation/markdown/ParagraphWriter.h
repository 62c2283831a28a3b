#pragma once

#include "TextWriter.h"

/// Writes paragraphs and makes their view as wide as they need. Their size leaves out the space above the
/// first and below the last letters.
class ParagraphWriter : public TextWriter {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(StyledText, text)
    /// The most that a line can take.
    OBSERVED(qreal, widest)
    /// Where the view has to stand.
    DERIVED(qreal, top)
    /// For screen readers, which know no custom faces.
    DERIVED(QString, spoken)

private:
    void componentComplete() override;
    void write(QTextCursor& cursor, const TextLook& look) override;
    bool isColored() const override;
    void fit() override;
};
