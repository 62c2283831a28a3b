#include "InlineBuilder.h"

#include "FaceCodes.h"
#include "LinkDetector.h"
#include "LinkWords.h"

#include <algorithm>
#include <cmark-gfm-core-extensions.h>
#include <cmark-gfm.h>

namespace {

constexpr QChar lineSeparator(0x2028);
/// Text that is nested deeper loses its formatting. Only malicious messages contain such text.
constexpr int maxStyleDepth = 64;

QString literal(cmark_node* node) {
    return QString::fromUtf8(cmark_node_get_literal(node));
}

/// Returns the text below a node. Not recursive, because the tree may be very deep.
QString textBelow(cmark_node* node) {
    QString text;
    auto* const walk = cmark_iter_new(node);
    for (auto event = cmark_iter_next(walk); event != CMARK_EVENT_DONE; event = cmark_iter_next(walk)) {
        auto* const below = cmark_iter_get_node(walk);
        const auto type = cmark_node_get_type(below);
        if (event != CMARK_EVENT_ENTER)
            continue;
        if (type == CMARK_NODE_TEXT || type == CMARK_NODE_CODE)
            text += literal(below);
        else if (type == CMARK_NODE_SOFTBREAK || type == CMARK_NODE_LINEBREAK)
            text += ' ';
    }
    cmark_iter_free(walk);
    return text;
}

bool isWebURL(const QUrl& url) {
    return url.scheme() == u"http" || url.scheme() == u"https";
}

/// Only web and mail addresses become links.
std::optional<QUrl> safeLink(const char* destination) {
    const auto text = QString::fromUtf8(destination).trimmed();
    const QUrl url(text);
    if (text.isEmpty() || !url.isValid())
        return std::nullopt;
    if (isWebURL(url))
        return url.host().isEmpty() ? std::nullopt : std::optional(url);
    return url.scheme() == u"mailto" && text.size() > 7 ? std::optional(url) : std::nullopt;
}

/// Reduces white space to single spaces, and removes it at both ends and after line breaks.
void collapseSpace(MarkdownInlines& runs) {
    bool afterBreak = true;
    for (auto& run : runs) {
        QString text;
        for (const auto character : std::as_const(run.text)) {
            const bool isSpace = character == ' ' || character == '\t' || character == '\n';
            if (!isSpace || !afterBreak)
                text += isSpace ? QChar(' ') : character;
            afterBreak = isSpace || character == lineSeparator;
        }
        run.text = text;
    }
    std::erase_if(runs, [](const MarkdownInline& run) { return run.text.isEmpty(); });
    while (!runs.empty() && runs.back().text.endsWith(' ')) {
        runs.back().text.chop(1);
        if (runs.back().text.isEmpty())
            runs.pop_back();
    }
}

/// Replaces the text of links by their address if it names another one.
void correctWords(MarkdownInlines& runs) {
    const auto isLink = [](const MarkdownInline& run) { return run.link.has_value(); };
    for (auto run = std::ranges::find_if(runs, isLink); run != runs.end();
         run = std::find_if(run, runs.end(), isLink)) {
        const auto end = std::find_if_not(run, runs.end(), isLink);
        QList<QUrl> links;
        std::transform(run, end, std::back_inserter(links), [](const auto& part) { return *part.link; });
        if (!LinkWords::isMisleading(plainText({run, end}), links)) {
            run = end;
            continue;
        }
        const auto last =
            std::unique(run, end, [](const auto& a, const auto& b) { return a.link == b.link; });
        for (; run != last; ++run)
            run->text = LinkWords::placeOf(*run->link);
        run = runs.erase(last, end);
    }
}

void appendLinked(MarkdownInlines& result, const MarkdownInline& run) {
    qsizetype end = 0;
    const auto piece = [&](qsizetype start, qsizetype length, const std::optional<QUrl>& link) {
        if (length <= 0)
            return;
        const auto text =
            link && LinkWords::imitates(*link) ? LinkWords::placeOf(*link) : run.text.mid(start, length);
        result.push_back({.text = text, .traits = run.traits, .link = link});
    };
    for (const auto& link : detectLinks(run.text)) {
        piece(end, link.start - end, std::nullopt);
        piece(link.start, link.length, link.url);
        end = link.start + link.length;
    }
    piece(end, run.text.size() - end, std::nullopt);
}

} // namespace

std::vector<InlineBuilder::Item> InlineBuilder::items(cmark_node* parent, const Options& options) {
    InlineBuilder builder(options);
    builder.visitChildren(parent, {});
    return std::move(builder.found);
}

MarkdownInlines InlineBuilder::inlines(cmark_node* parent) {
    MarkdownInlines runs;
    for (const auto& item : items(parent, {}))
        if (const auto* run = std::get_if<MarkdownInline>(&item))
            runs.push_back(*run);
    return finish(std::move(runs));
}

MarkdownInlines InlineBuilder::finish(MarkdownInlines runs) {
    collapseSpace(runs);
    correctWords(runs);
    MarkdownInlines result;
    for (auto& run : runs) {
        const bool isPlain = !run.link && !run.computerFile && !run.traits.testFlag(MarkdownTrait::code);
        if (isPlain)
            run.text = FaceCodes::shown(run.text);
        if (isPlain && (run.text.contains('.') || run.text.contains('@')))
            appendLinked(result, run);
        else
            result.push_back(std::move(run));
    }
    return result;
}

/// The parser splits texts into many pieces, so those in the same style are joined.
void InlineBuilder::append(const MarkdownInline& run) {
    if (run.text.isEmpty())
        return;
    auto* const last = found.empty() ? nullptr : std::get_if<MarkdownInline>(&found.back());
    if (last && last->traits == run.traits && last->link == run.link &&
        last->computerFile == run.computerFile)
        last->text += run.text;
    else
        found.push_back(run);
}

void InlineBuilder::append(const QString& text, const Style& style) {
    append({.text = text, .traits = style.traits, .link = style.link});
}

void InlineBuilder::visitChildren(cmark_node* parent, const Style& style) {
    for (auto* node = cmark_node_first_child(parent); node; node = cmark_node_next(node))
        visit(node, style);
}

void InlineBuilder::visit(cmark_node* node, Style style) {
    if (++style.depth > maxStyleDepth) {
        append(textBelow(node), style);
        return;
    }
    switch (cmark_node_get_type(node)) {
    case CMARK_NODE_TEXT:
        append(literal(node), style);
        return;
    case CMARK_NODE_SOFTBREAK:
        append(options.preserveSoftBreaks ? lineSeparator : QChar(' '), style);
        return;
    case CMARK_NODE_LINEBREAK:
        append(lineSeparator, style);
        return;
    case CMARK_NODE_CODE:
        style.traits |= MarkdownTrait::code;
        append(literal(node), style);
        return;
    case CMARK_NODE_HTML_INLINE:
        return;
    case CMARK_NODE_LINK:
        visitLink(node, style);
        return;
    case CMARK_NODE_IMAGE:
        visitImage(node, style);
        return;
    case CMARK_NODE_EMPH:
        style.traits |= MarkdownTrait::italic;
        break;
    case CMARK_NODE_STRONG:
        style.traits |= MarkdownTrait::bold;
        break;
    default:
        if (QByteArrayView(cmark_node_get_type_string(node)) == "strikethrough")
            style.traits |= MarkdownTrait::strikethrough;
    }
    visitChildren(node, style);
}

void InlineBuilder::visitLink(cmark_node* node, Style style) {
    const auto* const destination = cmark_node_get_url(node);
    if (const auto path = ComputerFileReference::pathFrom(QString::fromUtf8(destination))) {
        const ComputerFileReference file{.path = *path, .label = textBelow(node)};
        if (options.fileViews)
            found.push_back(file);
        else
            append({.text = file.label, .traits = style.traits, .computerFile = file});
        return;
    }
    style.link = safeLink(destination);
    style.insideLink = true;
    visitChildren(node, style);
}

void InlineBuilder::visitImage(cmark_node* node, const Style& style) {
    const auto source = safeLink(cmark_node_get_url(node));
    auto alt = textBelow(node);
    if (source && LinkWords::isMisleading(alt, {*source}))
        alt = LinkWords::placeOf(*source);
    if (options.allowImages && !style.insideLink && source && isWebURL(*source)) {
        found.push_back(MarkdownImage{.url = *source, .alt = alt});
        return;
    }
    auto linked = style;
    if (!linked.link)
        linked.link = source;
    append(alt.isEmpty() && source ? source->toString(QUrl::FullyEncoded) : alt, linked);
}
