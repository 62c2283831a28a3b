#include "TextWriter.h"

#include "LongText.h"

#include <QQuickTextDocument>
#include <QTextBlock>
#include <QTextDocument>

TextWriter::TextWriter() = default;

TextWriter::~TextWriter() = default;

QTextDocument& TextWriter::document() const {
    return *view->property("textDocument").value<QQuickTextDocument*>()->textDocument();
}

QString TextWriter::hiddenAddress(const QString& link) const {
    // Bindings call this before there is a text.
    if (link.isEmpty())
        return {};
    for (auto block = document().begin(); block.isValid(); block = block.next())
        for (auto part = block.begin(); !part.atEnd(); ++part)
            // The same address may also be linked by a text that is the address.
            if (const auto format = part.fragment().charFormat();
                format.anchorHref() == link && !format.toolTip().isEmpty())
                return format.toolTip();
    return {};
}

void TextWriter::componentComplete() {
    document().setUndoRedoEnabled(false);
    follow(font);
    follow(codeFamily);
    for (auto* color : {&linkColor, &markerColor})
        color->onChange(this, [this] {
            if (isColored())
                rewrite();
        });
    rewrite();
}

void TextWriter::rewrite() {
    QTextCursor cursor(&document());
    cursor.beginEditBlock();
    cursor.select(QTextCursor::Document);
    cursor.removeSelectedText();
    write(cursor, {font, codeFamily, linkColor, markerColor});
    // Keep the positions of the letters. Otherwise, they would be calculated again for painting.
    for (auto block = document().begin(); block.isValid(); block = block.next())
        block.layout()->setCacheEnabled(true);
    cursor.endEditBlock();
    paintInSight(*view->property("textDocument").value<QQuickTextDocument*>());
    fit();
}

#include "moc_TextWriter.cpp"
