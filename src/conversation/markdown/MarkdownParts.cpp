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

/// Returns whether a row is too long to be laid out at once.
bool hasLongRow(const MarkdownTable& table) {
    constexpr qsizetype maxLetters = 10'000;
    const auto isLong = [](const MarkdownTable::Row& row) {
        qsizetype letters = 0;
        for (const auto& cell : row)
            letters += StyledText::layoutCost(cell);
        return letters > maxLetters;
    };
    return isLong(table.header) || std::ranges::any_of(table.rows, isLong);
}

/// How much of a table is laid out at once, in letters.
constexpr qsizetype lettersInTable = 3000;

/// An estimate of how much there is to lay out.
struct Extent {
    int lines = 1;
    qsizetype letters = 0;
};

class Parts {
public:
    /// Each part needs its own views, and it would take too long to create thousands of them.
    static constexpr int maximum = 300;
    /// If a message has more parts or letters, the rest is only laid out when it comes into view.
    static constexpr int maxAtOnce = 20;
    static constexpr qsizetype maxLettersAtOnce = 10'000;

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
        addView({{"kind", "computerFile"}, {"path", file.path}, {"label", file.label}}, {.lines = 3});
    }
    void add(const MarkdownCode& code) {
        const StyledText text{{{.runs = {{.text = code.code}}}}};
        // The box has a title, and its lines aren't wrapped.
        addView({{"kind", "code"},
                 {"language", code.language.value_or(QString())},
                 {"code", code.code},
                 {"text", QVariant::fromValue(text)}},
                {.lines = int(code.code.count('\n')) + 3, .letters = StyledText::layoutCost(code.code)});
    }
    void add(const MarkdownTable& table) {
        if (hasLongRow(table)) {
            addRow(table.header);
            std::ranges::for_each(table.rows, [this](const auto& row) { addRow(row); });
            return;
        }
        addView({{"kind", "table"}, {"table", QVariant::fromValue(table)}},
                {.lines = int(table.rows.size()) * 3 / 2, .letters = lettersInTable});
    }
    void add(const MarkdownImage& image) {
        addView({{"kind", "image"}, {"url", image.url}, {"alt", image.alt}}, {});
    }
    void add(const MarkdownRule&) { addView({{"kind", "rule"}}, {}); }

    /// Adds a row of a table as a line of text.
    void addRow(const MarkdownTable::Row& row) {
        MarkdownInlines runs;
        for (const auto& cell : row) {
            if (!runs.empty())
                runs.push_back({.text = " | "});
            runs.insert(runs.end(), cell.begin(), cell.end());
        }
        addText(runs, StyledText::Style::body);
        marker.continuesItem = true;
    }
    void addText(const MarkdownInlines& runs, StyledText::Style style) {
        if (!text.paragraphs.empty() && marker.quote != quoted)
            finishText();
        quoted = marker.quote;
        text.paragraphs.push_back({runs, style, marker.text, marker.digits, marker.continuesItem, depth});
    }
    void finishText() {
        if (!text.paragraphs.empty()) {
            constexpr int lettersInLine = 70;
            Extent extent{.lines = 0};
            for (const auto& paragraph : text.paragraphs) {
                const auto letters = StyledText::layoutCost(paragraph.runs);
                extent.letters += letters;
                extent.lines += 1 + int(letters / lettersInLine);
            }
            put({{"kind", "text"}, {"text", QVariant::fromValue(text)}}, quoted, extent);
        }
        text = {};
    }
    void addView(QVariantMap view, const Extent& extent) {
        finishText();
        if (marker.text.isEmpty()) {
            put(view, marker.quote, extent);
            return;
        }
        view["quoted"] = false;
        const StyledText sign{{{.marker = marker.text, .digits = marker.digits, .depth = depth}}};
        put({{"kind", "listItem"},
             {"marker", QVariant::fromValue(sign)},
             {"continued", marker.continuesItem},
             {"parts", QVariantList{view}}},
            false, extent);
    }
    void put(QVariantMap view, bool isQuoted, const Extent& extent) {
        if (!isQuoted)
            finishQuote();
        view["quoted"] = isQuoted;
        if (count >= maxAtOnce || letters > maxLettersAtOnce) {
            constexpr int lineHeight = 20;
            view["estimatedHeight"] = extent.lines * lineHeight;
        }
        (isQuoted ? quote : list).append(view);
        ++count;
        letters += extent.letters;
    }
    void finishQuote() {
        if (quote.isEmpty())
            return;
        QVariantMap view{{"kind", "quote"}};
        if (quote.front().toMap().contains("estimatedHeight")) {
            int height = 0;
            for (const auto& part : quote)
                height += part.toMap()["estimatedHeight"].toInt();
            view["estimatedHeight"] = height;
        }
        view["parts"] = std::exchange(quote, {});
        list.append(view);
    }

    /// The letters in all parts so far.
    qsizetype letters = 0;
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
