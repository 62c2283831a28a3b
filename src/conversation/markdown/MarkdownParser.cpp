#include "InlineBuilder.h"

#include "LinkDetector.h"

#include <QRegularExpression>
#include <algorithm>
#include <cmark-gfm-core-extensions.h>
#include <cmark-gfm-extension_api.h>
#include <cmark-gfm/parser.h>
#include <memory>
#include <set>

namespace {

/// Quotes and lists that are nested deeper are shown at this level.
constexpr size_t maxContainerDepth = 24;

using Containers = std::vector<MarkdownContainer>;

using Tree = std::unique_ptr<cmark_node, decltype([](cmark_node* node) { cmark_node_free(node); })>;
using Parser =
    std::unique_ptr<cmark_parser, decltype([](cmark_parser* parser) { cmark_parser_free(parser); })>;

/// Counts the lines that could follow a table's header. For each of them, the parser reads the whole
/// paragraph before it.
int headCount(const QString& text, int maximum) {
    static const QRegularExpression line(R"((*ANYCRLF)^(?=[^-\r\n]*-)[ \t>|:-]++$)",
                                         QRegularExpression::MultilineOption);
    int count = 0;
    for (auto found = line.globalMatch(text); count <= maximum && found.hasNext(); found.next())
        ++count;
    return count;
}

/// Each row gets all columns of its table, even if it is written shorter, so a few lines could create
/// millions of cells.
bool hasAcceptableTables(const QString& text) {
    constexpr int maxTables = 100;
    constexpr qsizetype maxColumns = 200;
    constexpr qsizetype maxCells = 20'000;
    qsizetype lines = 1;
    qsizetype columns = 0;
    qsizetype widest = 0;
    for (const QChar letter : text) {
        if (letter == '|') {
            widest = std::max(widest, ++columns);
        } else if (letter == '\n' || letter == '\r') {
            ++lines;
            columns = 0;
        }
    }
    return widest <= maxColumns && widest * lines <= maxCells &&
           (widest == 0 || headCount(text, maxTables) <= maxTables);
}

/// For each tilde, the parser searches all the text before it. A hundred pages of them would block the window
/// for seconds.
constexpr qsizetype maxTildes = 2000;

bool hasAcceptableMarks(const QByteArray& text) {
    constexpr qsizetype maxImages = 2000;
    // For each of these, the parser reads the rest of the paragraph.
    constexpr qsizetype maxInstructions = 200;
    // For each link the parser goes through the emphasis before it.
    constexpr qsizetype maxSteps = 50'000'000;
    return text.count("![") <= maxImages && text.count("<?") <= maxInstructions &&
           text.count(']') * (text.count('*') + text.count('_')) <= maxSteps;
}

/// Parses the text line by line. Each line takes a step for every open list and quote. Returns false if that
/// becomes too slow.
bool feedLines(cmark_parser& parser, QByteArrayView text) {
    constexpr int maxSteps = 2'000'000;
    int steps = 0;
    while (!text.isEmpty() && steps <= maxSteps) {
        const auto end =
            std::ranges::find_if(text, [](char letter) { return letter == '\n' || letter == '\r'; });
        const auto length = std::min<qsizetype>(end - text.begin() + 1, text.size());
        cmark_parser_feed(&parser, text.data(), size_t(length));
        text = text.sliced(length);
        for (auto* open = parser.current; open; open = cmark_node_parent(open))
            ++steps;
    }
    return steps <= maxSteps;
}

/// Limits the memory for reference links: each of them gets a copy of the address and the title in its
/// definition.
bool hasAcceptableReferences(cmark_parser& parser, QByteArrayView text) {
    constexpr qsizetype maxMemory = 4'000'000;
    constexpr qsizetype linkItself = 400;
    // Definitions in a paragraph are only known after its end.
    if (cmark_node_get_type(parser.current) == CMARK_NODE_PARAGRAPH)
        cmark_parser_feed(&parser, "\n\n", 2);
    qsizetype longest = 0;
    for (const auto* entry = parser.refmap->refs; entry; entry = entry->next) {
        const auto& defined = *reinterpret_cast<const cmark_reference*>(entry);
        longest = std::max<qsizetype>(longest, defined.url.len + defined.title.len);
    }
    return longest == 0 || (linkItself + longest) * text.count('[') <= maxMemory;
}

/// Returns whether the text is short enough to be parsed, except for its code, which is fast. The rest would
/// block the window.
bool hasAcceptableLength(cmark_node* blocks) {
    constexpr qsizetype maxLength = 110'000;
    qsizetype length = 0;
    auto* const walk = cmark_iter_new(blocks);
    for (auto event = cmark_iter_next(walk); event != CMARK_EVENT_DONE; event = cmark_iter_next(walk)) {
        const auto* const node = cmark_iter_get_node(walk);
        if (event == CMARK_EVENT_ENTER && node->type != CMARK_NODE_CODE_BLOCK)
            length += node->content.size + 1; // The node itself takes time, too.
    }
    cmark_iter_free(walk);
    return length <= maxLength;
}

/// Hides "*", "_" and "~" in addresses from the parser, which would take "__init__" for emphasis. Meanwhile,
/// they are replaced by characters that don't occur in texts.
class LinkEscaping {
public:
    QString hide(QString text) {
        for (const auto& link : detectLinks(text)) {
            if (link.url.scheme() == u"mailto")
                continue;
            for (auto place = link.start; place < link.start + link.length; ++place) {
                // The border of a table cell ends the address.
                if (text[place] == u'|')
                    break;
                const auto sign = signs.indexOf(text[place].toLatin1());
                if (sign < 0 || text[place - 1] == u'\\')
                    continue;
                text[place] = letterFor(sign);
                hidden = true;
            }
        }
        return text;
    }

    void bringBack(cmark_node* tree) const {
        if (!hidden)
            return;
        auto* const walk = cmark_iter_new(tree);
        for (auto event = cmark_iter_next(walk); event != CMARK_EVENT_DONE; event = cmark_iter_next(walk)) {
            if (event != CMARK_EVENT_ENTER)
                continue;
            auto* const node = cmark_iter_get_node(walk);
            bringBack(node, cmark_node_get_literal, cmark_node_set_literal);
            bringBack(node, cmark_node_get_url, cmark_node_set_url);
        }
        cmark_iter_free(walk);
    }

private:
    static constexpr QByteArrayView signs = "*_~";

    static QChar letterFor(qsizetype sign) { return char16_t(0xfdd0 + sign); }

    static void bringBack(cmark_node* node, const char* (*get)(cmark_node*),
                          int (*set)(cmark_node*, const char*)) {
        const auto* const written = get(node);
        if (!written || !strstr(written, "\xef\xb7"))
            return;
        auto text = QString::fromUtf8(written);
        for (qsizetype sign = 0; sign < signs.size(); ++sign)
            text.replace(letterFor(sign), QLatin1Char(signs[sign]));
        set(node, text.toUtf8().constData());
    }

    bool hidden = false;
};

/// Returns null for texts that would take too much time or memory.
Tree parseTree(const QString& text) {
    static const bool registered = (cmark_gfm_core_extensions_ensure_registered(), true);
    Q_UNUSED(registered);
    const Parser parser(cmark_parser_new(CMARK_OPT_DEFAULT));
    LinkEscaping signs;
    auto bytes = signs.hide(text).toUtf8();
    // The parser only handles complete lines.
    if (!bytes.endsWith('\n'))
        bytes += '\n';
    const auto attach = [&](const char* extension) {
        cmark_parser_attach_syntax_extension(parser.get(), cmark_find_syntax_extension(extension));
    };
    attach("tasklist");
    if (bytes.count('~') <= maxTildes)
        attach("strikethrough");
    if (hasAcceptableTables(text))
        attach("table");
    if (!hasAcceptableMarks(bytes) || !feedLines(*parser, bytes) ||
        !hasAcceptableReferences(*parser, bytes) || !hasAcceptableLength(parser->root))
        return nullptr;
    Tree tree(cmark_parser_finish(parser.get()));
    signs.bringBack(tree.get());
    return tree;
}

bool isContainer(cmark_node* node) {
    const auto type = cmark_node_get_type(node);
    return type == CMARK_NODE_BLOCK_QUOTE || type == CMARK_NODE_LIST || type == CMARK_NODE_ITEM ||
           type == CMARK_NODE_DOCUMENT;
}

std::vector<cmark_node*> childrenOf(cmark_node* parent) {
    std::vector<cmark_node*> children;
    for (auto* node = cmark_node_first_child(parent); node; node = cmark_node_next(node))
        children.push_back(node);
    return children;
}

std::optional<QString> languageOf(cmark_node* code) {
    const auto words =
        QString::fromUtf8(cmark_node_get_fence_info(code)).simplified().split(' ', Qt::SkipEmptyParts);
    return words.isEmpty() ? std::nullopt : std::optional(words.first());
}

MarkdownTable::Row cellsOf(cmark_node* row) {
    MarkdownTable::Row cells;
    for (auto* const cell : childrenOf(row))
        cells.push_back(InlineBuilder::inlines(cell));
    return cells;
}

MarkdownTable tableOf(cmark_node* node) {
    using Alignment = MarkdownTable::Alignment;
    MarkdownTable table;
    const auto* const alignments = cmark_gfm_extensions_get_table_alignments(node);
    for (int column = 0; column < cmark_gfm_extensions_get_table_columns(node); ++column)
        table.alignments.push_back(alignments[column] == 'l'   ? Alignment::left
                                   : alignments[column] == 'c' ? Alignment::center
                                   : alignments[column] == 'r' ? Alignment::right
                                                               : Alignment::none);
    for (auto* const row : childrenOf(node)) {
        if (cmark_gfm_extensions_get_table_row_is_header(row))
            table.header = cellsOf(row);
        else
            table.rows.push_back(cellsOf(row));
    }
    return table;
}

std::vector<ComputerFileReference> filesOf(const MarkdownTable& table) {
    std::vector<ComputerFileReference> files;
    std::set<std::pair<QString, QString>> known;
    const auto collect = [&](const MarkdownTable::Row& row) {
        for (const auto& cell : row)
            for (const auto& run : cell)
                if (const auto& file = run.computerFile;
                    file && known.emplace(file->path, file->label).second)
                    files.push_back(*file);
    };
    collect(table.header);
    std::ranges::for_each(table.rows, collect);
    return files;
}

/// Returns whether there is nothing but the punctuation at the end of a sentence or clause.
bool isPunctuation(const MarkdownInlines& runs) {
    return std::ranges::all_of(runs, [](const MarkdownInline& run) {
        return std::ranges::all_of(run.text, [](QChar letter) {
            return letter.isSpace() || QStringView(u".,;:!)。，、；：！）").contains(letter);
        });
    });
}

class BlockBuilder {
public:
    explicit BlockBuilder(bool preserveSoftBreaks)
        : preserveSoftBreaks(preserveSoftBreaks) {}

    void visitChildren(cmark_node* parent, const Containers& containers) {
        for (auto* const node : childrenOf(parent))
            visit(node, containers);
    }

    std::vector<MarkdownBlock> blocks;

private:
    void visit(cmark_node* node, const Containers& containers) {
        if (isContainer(node) && containers.size() >= maxContainerDepth) {
            flatten(node, containers);
            return;
        }
        switch (cmark_node_get_type(node)) {
        case CMARK_NODE_PARAGRAPH:
            appendText(node, containers, std::nullopt);
            return;
        case CMARK_NODE_HEADING:
            appendText(node, containers, cmark_node_get_heading_level(node));
            return;
        case CMARK_NODE_CODE_BLOCK: {
            auto code = QString::fromUtf8(cmark_node_get_literal(node));
            if (code.endsWith('\n'))
                code.chop(1);
            append(containers, MarkdownCode{.language = languageOf(node), .code = code});
            return;
        }
        case CMARK_NODE_BLOCK_QUOTE: {
            auto inside = containers;
            inside.push_back(MarkdownQuote{++lastID});
            visitChildren(node, inside);
            return;
        }
        case CMARK_NODE_LIST:
            appendList(node, containers);
            return;
        case CMARK_NODE_THEMATIC_BREAK:
            append(containers, MarkdownRule());
            return;
        case CMARK_NODE_HTML_BLOCK:
            return;
        default:
            if (QByteArrayView(cmark_node_get_type_string(node)) == "table")
                appendTable(tableOf(node), containers);
            else
                visitChildren(node, containers);
        }
    }

    /// Adds the content of elements that are nested too deep, without their nesting. Not recursive, because
    /// there may be thousands of levels.
    void flatten(cmark_node* node, const Containers& containers) {
        auto* const walk = cmark_iter_new(node);
        for (auto event = cmark_iter_next(walk); event != CMARK_EVENT_DONE; event = cmark_iter_next(walk)) {
            auto* const below = cmark_iter_get_node(walk);
            if (event == CMARK_EVENT_ENTER && !isContainer(below) && isContainer(cmark_node_parent(below)))
                visit(below, containers);
        }
        cmark_iter_free(walk);
    }

    void append(const Containers& containers, MarkdownBlock::Content content) {
        blocks.push_back({containers, std::move(content)});
    }

    /// Adds a paragraph or a heading. Images and files within the text become blocks between its parts.
    void appendText(cmark_node* node, const Containers& containers, std::optional<int> headingLevel) {
        MarkdownInlines pending;
        bool isBegun = false;
        const auto flush = [&] {
            auto runs = InlineBuilder::finish(std::exchange(pending, {}));
            const bool isRest = std::exchange(isBegun, true);
            // Omit a full stop that would be alone on its line.
            if (runs.empty() || (isRest && isPunctuation(runs)))
                return;
            if (headingLevel)
                append(containers, MarkdownHeading{*headingLevel, std::move(runs)});
            else
                append(containers, MarkdownParagraph{std::move(runs)});
        };
        const InlineBuilder::Options options{
            .allowImages = !headingLevel, .fileViews = true, .preserveSoftBreaks = preserveSoftBreaks};
        for (auto& item : InlineBuilder::items(node, options)) {
            if (auto* run = std::get_if<MarkdownInline>(&item)) {
                pending.push_back(std::move(*run));
                continue;
            }
            flush();
            if (const auto* image = std::get_if<MarkdownImage>(&item))
                append(containers, *image);
            else
                append(containers, std::get<ComputerFileReference>(item));
        }
        flush();
    }

    void appendList(cmark_node* node, const Containers& containers) {
        const auto items = childrenOf(node);
        const MarkdownList list{.id = ++lastID,
                                .start = cmark_node_get_list_type(node) == CMARK_ORDERED_LIST
                                             ? std::optional(cmark_node_get_list_start(node))
                                             : std::nullopt,
                                .itemCount = int(items.size())};
        for (size_t index = 0; index < items.size(); ++index) {
            auto* const item = items[index];
            const bool isTask = QByteArrayView(cmark_node_get_type_string(item)) == "tasklist";
            auto inside = containers;
            inside.push_back(list);
            inside.push_back(MarkdownListItem{
                .id = ++lastID,
                .index = int(index),
                .isChecked = isTask ? std::optional(cmark_gfm_extensions_get_tasklist_item_checked(item))
                                    : std::nullopt});
            const auto before = blocks.size();
            visitChildren(item, inside);
            if (blocks.size() == before)
                append(inside, MarkdownParagraph()); // an empty item still has a marker
        }
    }

    void appendTable(const MarkdownTable& table, const Containers& containers) {
        append(containers, table);
        for (const auto& file : filesOf(table))
            append(containers, file);
    }

    const bool preserveSoftBreaks;
    int lastID = 0;
};

} // namespace

MarkdownDocument MarkdownDocument::parse(const QString& text, bool preserveSoftBreaks) {
    BlockBuilder builder(preserveSoftBreaks);
    if (const auto tree = parseTree(text))
        builder.visitChildren(tree.get(), {});
    return {std::move(builder.blocks)};
}
