#include "MarkdownParts.h"

#include "StyledText.h"

namespace {

/// What is shown before a block. It depends on the innermost quote or list item that contains the block.
struct Marker {
    bool quote = false;
    bool continuesItem = false;
    QString text;
    int digits = 0;
};

bool lieIn(const MarkdownListItem& item, const MarkdownBlock& block) {
    return std::ranges::find(block.containers, MarkdownContainer(item)) != block.containers.end();
}

Marker markerOf(const MarkdownListItem& item, const MarkdownList& list) {
    if (item.isChecked)
        return {.text = *item.isChecked ? u"☑"_qs : u"☐"_qs};
    if (!list.start)
        return {.text = u"•"_qs};
    return {.text = QString::number(*list.start + item.index) + '.',
            .digits = int(QString::number(*list.start + list.itemCount - 1).size())};
}

Marker markerOf(const MarkdownBlock& block, const MarkdownBlock* previous) {
    Marker marker;
    MarkdownList list{};
    for (const auto& container : block.containers) {
        if (const auto* const around = std::get_if<MarkdownList>(&container)) {
            list = *around;
        } else if (const auto* const item = std::get_if<MarkdownListItem>(&container)) {
            marker = markerOf(*item, list);
            marker.continuesItem = previous && lieIn(*item, *previous);
        } else {
            marker = {.quote = true};
        }
    }
    return marker;
}

class Parts {
public:
    /// Each part needs its own views, and it would take too long to create thousands of them.
    static constexpr int maximum = 300;

    explicit Parts(const MarkdownDocument& document) {
        const MarkdownBlock* previous = nullptr;
        for (const auto& block : document.blocks) {
            if (count > maximum)
                return;
            marker = markerOf(block, previous);
            depth = std::max(int(block.containers.size()) / 2 - 1, 0);
            std::visit([this](const auto& content) { add(content); }, block.content);
            previous = &block;
        }
        finishText();
        finishQuote();
    }

    QVariantList list;
    /// The number of parts, including those in quotes.
    int count = 0;

private:
    void add(const MarkdownParagraph& paragraph) { addText(paragraph.runs, StyledText::Style::body); }
    void add(const MarkdownHeading& heading) {
        addText(heading.runs, heading.level < 3 ? StyledText::Style::title : StyledText::Style::headline);
    }
    void add(const ComputerFileReference& file) {
        addView({{"kind", "computerFile"}, {"path", file.path}, {"label", file.label}});
    }
    void add(const MarkdownCode& code) {
        const StyledText text{{{.runs = {{.text = code.code}}}}};
        addView({{"kind", "code"},
                 {"language", code.language.value_or(QString())},
                 {"code", code.code},
                 {"text", QVariant::fromValue(text)}});
    }
    void add(const MarkdownTable& table) {
        addView({{"kind", "table"}, {"table", QVariant::fromValue(table)}});
    }
    void add(const MarkdownImage& image) {
        addView({{"kind", "image"}, {"url", image.url}, {"alt", image.alt}});
    }
    void add(const MarkdownRule&) { addView({{"kind", "rule"}}); }

    void addText(const MarkdownInlines& runs, StyledText::Style style) {
        if (!text.paragraphs.empty() && marker.quote != quoted)
            finishText();
        quoted = marker.quote;
        text.paragraphs.push_back({runs, style, marker.text, marker.digits, marker.continuesItem, depth});
    }
    void finishText() {
        if (!text.paragraphs.empty())
            put({{"kind", "text"}, {"text", QVariant::fromValue(text)}}, quoted);
        text = {};
    }
    void addView(QVariantMap view) {
        finishText();
        if (marker.text.isEmpty()) {
            put(view, marker.quote);
            return;
        }
        view["quoted"] = false;
        const StyledText sign{{{.marker = marker.text, .digits = marker.digits, .depth = depth}}};
        put({{"kind", "listItem"},
             {"marker", QVariant::fromValue(sign)},
             {"continued", marker.continuesItem},
             {"parts", QVariantList{view}}},
            false);
    }
    void put(QVariantMap view, bool isQuoted) {
        if (!isQuoted)
            finishQuote();
        view["quoted"] = isQuoted;
        (isQuoted ? quote : list).append(view);
        ++count;
    }
    void finishQuote() {
        if (!quote.isEmpty())
            list.append(QVariantMap{{"kind", "quote"}, {"parts", std::exchange(quote, {})}});
    }

    Marker marker;
    int depth = 0;
    StyledText text;
    bool quoted = false;
    QVariantList quote;
};

} // namespace

QVariantList markdownParts(const MarkdownDocument& document, const QString& text) {
    if (const Parts parts(document); parts.count > 0 && parts.count <= Parts::maximum)
        return parts.list;
    return textParts(StyledText::plain(text));
}

QVariantList textParts(const StyledText& text) {
    return {QVariantMap{{"kind", "text"}, {"text", QVariant::fromValue(text)}, {"quoted", false}}};
}
