#pragma once

#include "TextWriter.h"

#include <QVariantList>

/// Writes a table.
class TableWriter : public TextWriter {
    Q_OBJECT
    QML_ELEMENT
    /// A `MarkdownTable`.
    OBSERVED(QVariant, table)
    /// The first row and every other one lie on a stripe: `top` and `height` of each.
    DERIVED(QVariantList, stripes)

private:
    void componentComplete() override;
    void write(QTextCursor& cursor, const TextLook& look) override;
    void fit() override;
};
