#pragma once

#include "TableSection.h"
#include "TextWriter.h"

#include <QVariantList>

/// Writes a section of a table into a TextEdit.
class TableWriter : public TextWriter {
    Q_OBJECT
    QML_ELEMENT
    /// A `TableSection`.
    OBSERVED(QVariant, section)
    /// The `top` and `height` of the rows with a background, which are the first, the third and so on.
    DERIVED(QVariantList, stripes)

private:
    void componentComplete() override;
    void write(QTextCursor& cursor, const MessageTextStyle& look) override;
    void fit() override;
};
