#pragma once

#include "TextLook.h"

#include <QImage>
#include <QTextDocument>

/// A text of a message with its lines, ready to be painted. Its size leaves out the space above the first and
/// below the last letters.
class LaidOutText {
public:
    /// A part of the text, as positions in it.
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
    /// Some letters reach out of their lines, and the picture out of the text by this much.
    static constexpr int margin = 3;

    LaidOutText();

    void write(const StyledText& text, const TextLook& look);
    /// With lines of at most this width.
    void fit(qreal widest);
    QSizeF size() const { return laidOut; }

    QImage paint(qreal scale, const Colors& colors, const Part& selected) const;

    /// Empty where there is none.
    QString linkAt(const QPointF& place) const;
    /// Where that link leads; empty when its words say so.
    QString addressBehind(const QPointF& place) const;
    int positionAt(const QPointF& place) const;
    Part wordAt(int position) const;
    int end() const { return document.characterCount() - 1; }
    QString words(const Part& part) const;

private:
    QTextCursor select(const Part& part) const;

    QTextDocument document;
    qreal lineGap = 0;
    bool turned = false;
    QSizeF laidOut;
};
