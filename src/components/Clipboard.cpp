#include "Clipboard.h"

#include <QClipboard>
#include <QGuiApplication>

void Clipboard::copy(const QString& text) const {
    QGuiApplication::clipboard()->setText(text);
}

#include "moc_Clipboard.cpp"
