#pragma once

#include "MarkdownDocument.h"

#include <QtQml/qqmlregistration.h>

/// The text of a message for a view, in paragraphs.
struct StyledText {
    Q_GADGET
    QML_VALUE_TYPE(styledText)
    /// Too long to be laid out as a whole.
    Q_PROPERTY(bool large READ isLarge)
    /// The text is written from right to left.
    Q_PROPERTY(bool rightToLeft READ isRightToLeft)
public:
    enum class Style { body, title, headline };
    struct Paragraph {
        MarkdownInlines runs;
        Style style = Style::body;
        /// The bullet, number or checkbox before the first line.
        QString marker;
        /// The length of the longest number in the list, so that all items have the same indentation. 0 for
        /// lists without numbers.
        int digits = 0;
        /// This is a later paragraph of a list item. It has no marker, but the same indentation as the first
        /// one.
        bool continuesItem = false;
        /// How many other lists contain the paragraph's own one.
        int depth = 0;
        bool operator==(const Paragraph&) const = default;
    };

    std::vector<Paragraph> paragraphs;
    bool operator==(const StyledText&) const = default;

    /// Takes a text literally, but creates links for the addresses in it.
    static StyledText plain(const QString& text);

    bool isLarge() const;
    bool isRightToLeft() const;
    /// Estimates the work for laying out the text, in letters.
    static qsizetype layoutCost(QStringView text);
    static qsizetype layoutCost(const MarkdownInlines& runs);
};
