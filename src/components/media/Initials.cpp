#include "Initials.h"

#include "PictureNode.h"

#include <QLinearGradient>
#include <QPainter>
#include <QRegularExpression>
#include <QTextBoundaryFinder>

namespace {

constexpr int colors = 7;

/// Returns the first character as people see it, including its accents (a grapheme).
QString firstLetter(const QString& text) {
    QTextBoundaryFinder letters(QTextBoundaryFinder::Grapheme, text);
    return text.left(letters.toNextBoundary());
}

QString initials(const QString& text) {
    if (text.isEmpty())
        return QStringLiteral("?");
    // Skip punctuation before a word, so that "Ria (Berlin)" becomes "RB".
    static const QRegularExpression gap(QStringLiteral("(?:^|\\s)[\\s\\p{P}]*"),
                                        QRegularExpression::UseUnicodePropertiesOption);
    const QStringList words = text.split(gap, Qt::SkipEmptyParts);
    if (words.size() < 2)
        return firstLetter(words.value(0, text)).toUpper();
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
    setFlag(ItemHasContents);
    letters.setBinding([this] { return initials(text); });
    colorIndex.setBinding([this] { return colorFor(text); });
    letters.onChange(this, &Initials::update);
    discColor.onChange(this, &Initials::update);
}

QSGNode* Initials::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    const QString written = letters;
    const QColor color = discColor;
    const QString key = QStringLiteral("initials %1 %2").arg(written).arg(color.rgba(), 0, 16);
    return updatePictureNode(old, *this, width(), key, [&](QPainter& painter, int side) {
        const QRectF disc(0, 0, side, side);
        QLinearGradient light(disc.topLeft(), disc.bottomLeft());
        light.setColorAt(0, color.lighter(116));
        light.setColorAt(1, color);
        painter.setPen(Qt::NoPen);
        painter.setBrush(light);
        painter.drawEllipse(disc);

        QFont font = painter.font();
        font.setPixelSize(std::max(1, qRound(side * (written == firstLetter(written) ? 0.41 : 0.34))));
        font.setWeight(QFont::DemiBold);
        painter.setFont(font);
        painter.setPen(Qt::white);
        painter.drawText(disc, Qt::AlignCenter, written);
    });
}

#include "moc_Initials.cpp"
