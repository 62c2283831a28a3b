#include "TextWriter.h"

#include <QQuickTextDocument>
#include <QTextDocument>

TextWriter::TextWriter() = default;

TextWriter::~TextWriter() = default;

QTextDocument& TextWriter::document() const {
    return *view->property("textDocument").value<QQuickTextDocument*>()->textDocument();
}

void TextWriter::componentComplete() {
    document().setUndoRedoEnabled(false);
    follow(font);
    follow(codeFamily);
    follow(linkColor);
    follow(markerColor);
    rewrite();
}

void TextWriter::rewrite() {
    QTextCursor cursor(&document());
    cursor.beginEditBlock();
    cursor.select(QTextCursor::Document);
    cursor.removeSelectedText();
    write(cursor, {font, codeFamily, linkColor, markerColor});
    cursor.endEditBlock();
    fit();
}

#include "moc_TextWriter.cpp"
