#pragma once

#include "ComputerFileReference.h"

#include <QFlags>
#include <QUrl>
#include <variant>
#include <vector>

/// How a run of text is set.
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
    /// None for a list with bullets.
    std::optional<int> start;
    int itemCount;
    bool operator==(const MarkdownList&) const = default;
};
struct MarkdownListItem {
    int id;
    int index;
    /// None without a checkbox.
    std::optional<bool> isChecked;
    bool operator==(const MarkdownListItem&) const = default;
};
/// What a block lies in. A list adds two: itself, and the item.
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

/// The parsed form of a message's text: a flat list of blocks, each with what it lies in.
struct MarkdownDocument {
    std::vector<MarkdownBlock> blocks;
    bool operator==(const MarkdownDocument&) const = default;

    /// With `preserveSoftBreaks` a single line break in the text stays one.
    static MarkdownDocument parse(const QString& text, bool preserveSoftBreaks);
    /// The text in one plain line.
    static QString preview(const QString& text);
    /// The same for a quote: code is left out where words stand beside it.
    static QString quote(const QString& text);
    /// For screen readers: a line for each block, and for each row of a table.
    QString spoken() const;
};
