#include "LineSpacing.h"

#include <QTextBlock>
#include <QTextCursor>

LineSpacing::LineSpacing() {
    documentChange = document.addNotifier([this] { follow(); });
    lineChange = line.addNotifier([this] { follow(); });
}

void LineSpacing::follow() {
    disconnect(edits);
    if (!document.value() || line == 0)
        return;
    const auto space = [this] {
        auto& text = *document->textDocument();
        // A new text has taken the place of all that there was.
        if (text.firstBlock().blockFormat().lineHeight() != line)
            apply(text, line);
    };
    edits = connect(document->textDocument(), &QTextDocument::contentsChanged, this, space);
    space();
}

void LineSpacing::apply(QTextDocument& text, int line) {
    text.setUndoRedoEnabled(false);
    QTextBlockFormat format;
    format.setLineHeight(line, QTextBlockFormat::FixedHeight);
    QTextCursor all(&text);
    all.select(QTextCursor::Document);
    all.mergeBlockFormat(format);
    text.setUndoRedoEnabled(true);
}

#include "moc_LineSpacing.cpp"
