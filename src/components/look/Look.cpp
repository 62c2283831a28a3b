#include "Look.h"

#include "FaceCatalog.h"
#include "FaceCodes.h"

#include <QFont>
#include <QFontDatabase>
#include <QGuiApplication>
#include <QQuickWindow>

void applyTypeface() {
    // Without these fonts, another one draws some of the emoji in black and white.
    QFontDatabase::addApplicationFont(QStringLiteral(":/faces/Faces.ttf"));
    QFont::insertSubstitutions(QStringLiteral("Inter"), {FaceCatalog::family, emojiFamily});
    // Other programs don't have the font of the custom emoji, so copied texts must contain their codes.
    FaceCodes::watchClipboard();
    QFont font(QStringLiteral("Inter"));
    font.setPixelSize(14);
    font.setHintingPreference(QFont::PreferNoHinting);
    font.setStyleStrategy(QFont::NoSubpixelAntialias);
    QGuiApplication::setFont(font);
    QQuickWindow::setTextRenderType(QQuickWindow::NativeTextRendering);
}
