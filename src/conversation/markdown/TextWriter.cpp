#include "TextWriter.h"

#include <QQuickTextDocument>
#include <QTextBlock>
#include <QTextDocument>

namespace {

/// Characters from which on only those in sight are painted: the letters of a megabyte take gigabytes.
constexpr int longText = 10'000;

} // namespace

TextWriter::TextWriter() = default;

TextWriter::~TextWriter() = default;

QTextDocument& TextWriter::document() const {
    return *view->property("textDocument").value<QQuickTextDocument*>()->textDocument();
}

void TextWriter::componentComplete() {
    document().setUndoRedoEnabled(false);
    follow(font);
    follow(codeFamily);
    for (auto* color : {&linkColor, &markerColor})
        changes.push_back(color->addNotifier([this] {
            if (isColored())
                rewrite();
        }));
    rewrite();
}

void TextWriter::rewrite() {
    QTextCursor cursor(&document());
    cursor.beginEditBlock();
    cursor.select(QTextCursor::Document);
    cursor.removeSelectedText();
    write(cursor, {font, codeFamily, linkColor, markerColor});
    // Painting takes the letters' places from the layout, which would otherwise work them out again.
    for (auto block = document().begin(); block.isValid(); block = block.next())
        block.layout()->setCacheEnabled(true);
    cursor.endEditBlock();
    // TextEdit does this only for a text that it is given as such.
    view->setFlag(QQuickItem::ItemObservesViewport, document().characterCount() > longText);
    fit();
}

#include "moc_TextWriter.cpp"
