#include "Initials.h"

#include "PictureNode.h"

#include <QLinearGradient>
#include <QPainter>
#include <QTextBoundaryFinder>

namespace {

constexpr int colors = 7;

/// The first letter as a reader sees it, with its accents and joined signs.
QString firstLetter(const QString& text) {
    QTextBoundaryFinder letters(QTextBoundaryFinder::Grapheme, text);
    return text.left(letters.toNextBoundary());
}

QString initials(const QString& text) {
    if (text.isEmpty())
        return QStringLiteral("?");
    const QStringList words = text.simplified().split(u' ', Qt::SkipEmptyParts);
    if (words.size() < 2)
        return firstLetter(text).toUpper();
    return (firstLetter(words.first()) + firstLetter(words.last())).toUpper();
}

int colorFor(const QString& text) {
    quint64 hash = 5381;
    for (const char32_t letter : text.toLower().toStdU32String())
        hash = hash * 33 + letter;
    return int(hash % colors);
}

} // namespace

Initials::Initials(QQuickItem* parent)
    : QQuickItem(parent) {
    letters.setBinding([this] { return initials(text); });
    colorIndex.setBinding([this] { return colorFor(text); });
    setFlag(ItemHasContents);
    m_colorChange = discColor.addNotifier([this] { update(); });
}

QSGNode* Initials::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    const QColor color = discColor;
    return updatePictureNode(old, *this, width(), QStringLiteral("disc %1").arg(color.rgba(), 0, 16),
                             [&](QPainter& painter, int side) {
                                 QLinearGradient light(0, 0, 0, side);
                                 light.setColorAt(0, color.lighter(116));
                                 light.setColorAt(1, color);
                                 painter.setPen(Qt::NoPen);
                                 painter.setBrush(light);
                                 painter.drawEllipse(QRect(0, 0, side, side));
                             });
}

#include "moc_Initials.cpp"
