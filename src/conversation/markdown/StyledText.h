#pragma once

#include "MarkdownDocument.h"

#include <QtQml/qqmlregistration.h>

/// Text of a message as a view takes it: paragraphs below each other.
struct StyledText {
    Q_GADGET
    QML_VALUE_TYPE(styledText)
    /// Too long to be laid out as a whole.
    Q_PROPERTY(bool large READ isLarge)
    /// Its lines begin at the right.
    Q_PROPERTY(bool turned READ isTurned)
public:
    enum class Style { body, title, headline };
    struct Paragraph {
        MarkdownInlines runs;
        Style style = Style::body;
        /// Stands before the first line: a bullet, a number, a box.
        QString marker;
        /// Of the longest number in its list, which all of them take the room of. None in a list without
        /// numbers.
        int digits = 0;
        /// A later paragraph of the same list item has no marker, but begins where its first one does.
        bool continuesItem = false;
        /// How many lists the paragraph's own one lies in.
        int depth = 0;
        bool operator==(const Paragraph&) const = default;
    };

    std::vector<Paragraph> paragraphs;
    bool operator==(const StyledText&) const = default;

    /// A text as it stands, but with links where it names addresses.
    static StyledText plain(const QString& text);

    bool isLarge() const;
    bool isTurned() const;
    /// What it takes to lay a text out, in letters.
    static qsizetype effort(QStringView text);
};
