#pragma once

#include "ComputerFileReference.h"

#include <QFlags>
#include <QUrl>
#include <variant>
#include <vector>

/// The formatting of a run of text.
enum class MarkdownTrait { bold = 1, italic = 2, strikethrough = 4, code = 8 };
Q_DECLARE_FLAGS(MarkdownTraits, MarkdownTrait)
Q_DECLARE_OPERATORS_FOR_FLAGS(MarkdownTraits)

/// A run of text in one style. A line separator (U+2028) in it breaks the line.
struct MarkdownInline {
    QString text;
    MarkdownTraits traits;
    std::optional<QUrl> link;
    /// Only in tables: elsewhere a file is a block of its own.
    std::optional<ComputerFileReference> computerFile;
    bool operator==(const MarkdownInline&) const = default;
};
using MarkdownInlines = std::vector<MarkdownInline>;

QString plainText(const MarkdownInlines& runs);

struct MarkdownQuote {
    int id;
    bool operator==(const MarkdownQuote&) const = default;
};
struct MarkdownList {
    int id;
    /// The number of the first item; absent for lists with bullets.
    std::optional<int> start;
    int itemCount;
    bool operator==(const MarkdownList&) const = default;
};
struct MarkdownListItem {
    int id;
    int index;
    /// Absent for items without a checkbox.
    std::optional<bool> isChecked;
    bool operator==(const MarkdownListItem&) const = default;
};
/// An element that contains the block. For a list, there are two: the list and its item.
using MarkdownContainer = std::variant<MarkdownQuote, MarkdownList, MarkdownListItem>;

struct MarkdownParagraph {
    MarkdownInlines runs;
    bool operator==(const MarkdownParagraph&) const = default;
};
struct MarkdownHeading {
    int level;
    MarkdownInlines runs;
    bool operator==(const MarkdownHeading&) const = default;
};
struct MarkdownCode {
    std::optional<QString> language;
    QString code;
    bool operator==(const MarkdownCode&) const = default;
};
struct MarkdownTable {
    enum class Alignment { none, left, center, right };
    using Row = std::vector<MarkdownInlines>;

    std::vector<Alignment> alignments;
    Row header;
    std::vector<Row> rows;
    bool operator==(const MarkdownTable&) const = default;

    size_t columnCount() const;
};
struct MarkdownImage {
    QUrl url;
    QString alt;
    bool operator==(const MarkdownImage&) const = default;
};
struct MarkdownRule {
    bool operator==(const MarkdownRule&) const = default;
};

struct MarkdownBlock {
    using Content = std::variant<MarkdownParagraph, MarkdownHeading, MarkdownCode, MarkdownTable,
                                 MarkdownImage, ComputerFileReference, MarkdownRule>;
    /// Outermost first.
    std::vector<MarkdownContainer> containers;
    Content content;
    bool operator==(const MarkdownBlock&) const = default;
};

/// The parsed text of a message: a flat list of blocks, each with the elements that contain it.
struct MarkdownDocument {
    std::vector<MarkdownBlock> blocks;
    bool operator==(const MarkdownDocument&) const = default;

    /// With `preserveSoftBreaks`, single line breaks in the text are kept.
    static MarkdownDocument parse(const QString& text, bool preserveSoftBreaks);
    /// Returns the text in one line, without formatting.
    static QString preview(const QString& text);
    /// Like `preview`, but for quotes: code is left out if there is other text.
    static QString quote(const QString& text);
    /// For screen readers: a line for each block, and for each row of a table.
    QString spoken() const;
};
