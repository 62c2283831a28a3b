#pragma once

#include "TextWriter.h"

#include <QVariantList>

/// Writes a table into a TextEdit.
class TableWriter : public TextWriter {
    Q_OBJECT
    QML_ELEMENT
    /// A `MarkdownTable`.
    OBSERVED(QVariant, table)
    /// The `top` and `height` of the rows with a background, which are the first, the third and so on.
    DERIVED(QVariantList, stripes)
    /// The first column is at the right.
    DERIVED(bool, rightToLeft)

private:
    void componentComplete() override;
    void write(QTextCursor& cursor, const MessageTextStyle& look) override;
    void fit() override;
};
