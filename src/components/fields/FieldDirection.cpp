#include "FieldDirection.h"

#include <QGuiApplication>
#include <QInputMethod>
#include <QQuickTextDocument>
#include <QTextDocument>
#include <QtQuick/private/qquicktextinput_p_p.h>
#include <algorithm>

namespace {

bool isNumber(const QString& text) {
    return std::ranges::none_of(text, [](QChar character) { return character.isLetter(); }) &&
           std::ranges::any_of(text, [](QChar character) { return character.isDigit(); });
}

} // namespace

// Qt doesn't export the type information of its private classes, which this sanitizer needs.
[[clang::no_sanitize("vptr")]]
void FieldDirection::follow(QQuickItem* field, const QString& written) const {
    auto& line = *static_cast<QQuickTextInputPrivate*>(QObjectPrivate::get(field));
    const auto direction = isNumber(written) ? Qt::LeftToRight : Qt::LayoutDirectionAuto;
    if (line.m_layoutDirection == direction)
        return;
    line.m_layoutDirection = direction;
    line.updateLayout();
}

void FieldDirection::followLines(QQuickTextDocument* field) const {
    auto* const text = field->textDocument();
    const auto* const keyboard = QGuiApplication::inputMethod();
    const auto follow = [text, keyboard] {
        // For texts with letters, Qt sets the direction itself after each change.
        if (keyboard->inputDirection() == Qt::LeftToRight || !isNumber(text->toPlainText()))
            return;
        auto option = text->defaultTextOption();
        option.setTextDirection(Qt::LeftToRight);
        text->setDefaultTextOption(option);
    };
    connect(text, &QTextDocument::contentsChanged, text, follow);
    connect(keyboard, &QInputMethod::inputDirectionChanged, text, follow);
    follow();
}

#include "moc_FieldDirection.cpp"
