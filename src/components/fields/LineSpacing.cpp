#include "LineSpacing.h"

#include <QTextBlock>
#include <QTextCursor>

namespace {

bool isSpaced(const QTextDocument& text, int line) {
    for (auto block = text.begin(); block.isValid(); block = block.next())
        if (block.blockFormat().lineHeight() != line)
            return false;
    return true;
}

} // namespace

LineSpacing::LineSpacing() {
    document.onChange(this, &LineSpacing::follow);
    line.onChange(this, &LineSpacing::follow);
}

void LineSpacing::follow() {
    disconnect(edits);
    if (!document.value() || line == 0)
        return;
    edits = connect(document->textDocument(), &QTextDocument::contentsChanged, this, &LineSpacing::space);
    space();
}

/// Typed lines inherit the line height, but pasted ones and those of a new text don't.
void LineSpacing::space() const {
    auto& text = *document->textDocument();
    if (isSpaced(text, line))
        return;
    QTextBlockFormat format;
    format.setLineHeight(line, QTextBlockFormat::FixedHeight);
    QTextCursor all(&text);
    all.select(QTextCursor::Document);
    if (text.isUndoAvailable()) {
        // Join this with the step that has added the lines, so that both are undone together.
        all.joinPreviousEditBlock();
        all.mergeBlockFormat(format);
        all.endEditBlock();
        return;
    }
    text.setUndoRedoEnabled(false);
    all.mergeBlockFormat(format);
    text.setUndoRedoEnabled(true);
}

#include "moc_LineSpacing.cpp"
