#pragma once

#include "MessageTextStyle.h"

#include <QImage>
#include <QTextDocument>

/// A text that is laid out and ready to be painted. Its size doesn't include the space above the letters of
/// the first line and below those of the last.
class LaidOutText {
public:
    /// A range of positions in the text.
    struct Part {
        int from = 0;
        int to = 0;
        bool operator==(const Part&) const = default;
    };
    struct Colors {
        QColor text;
        QColor selection;
        QColor selectedText;
    };
    /// Some letters extend beyond their lines, so the picture is larger than the text by this much on each
    /// side.
    static constexpr int margin = 3;

    LaidOutText();

    void write(const StyledText& text, const MessageTextStyle& look);
    /// Breaks the text into lines of at most this width.
    void fit(qreal widest);
    QSizeF size() const { return laidOut; }

    QImage paint(qreal scale, const Colors& colors, const Part& selected) const;

    /// The link at this point, or empty.
    QString linkAt(const QPointF& place) const;
    /// The address of the link at this point, or empty if the link's text is the address.
    QString hiddenAddress(const QPointF& place) const;
    int positionAt(const QPointF& place) const;
    Part wordAt(int position) const;
    int end() const { return document.characterCount() - 1; }
    QString words(const Part& part) const;

private:
    QTextCursor select(const Part& part) const;

    QTextDocument document;
    qreal lineGap = 0;
    bool rightToLeft = false;
    QSizeF laidOut;
};
