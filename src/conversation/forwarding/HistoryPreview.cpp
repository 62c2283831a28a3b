#include "HistoryPreview.h"

#include "FaceCodes.h"
#include "ForwardedHistory.h"
#include "MessageSummary.h"
#include "SharedPart.h"
#include "ShownName.h"
#include "Translated.h"

#include <QLocale>

namespace {

QString textOf(const ForwardedHistory::Item& item) {
    if (item.chatHistory)
        return displayTitle(*item.chatHistory);
    if (const auto text = item.content.displayText(); !text.isEmpty())
        return FaceCodes::shown(plainLine(text));
    if (const auto shared = cards(item.content.sharedParts); !shared.empty())
        if (const auto title = shared.front().title())
            return *title;
    const auto attachments = item.content.attachments();
    return attachments.empty() ? translated("Message unavailable") : attachments.front().label();
}

} // namespace

QString displayTitle(const ForwardedHistory& history) {
    constexpr int maximum = 3;
    QStringList names;
    for (const auto& item : history.items) {
        const auto name = item.sender ? item.sender->displayName.value_or(QString()) : QString();
        if (!name.isEmpty() && !names.contains(name))
            names.append(name);
        if (names.size() == maximum)
            break;
    }
    if (!history.title.isEmpty() && (names.isEmpty() || names.size() == maximum))
        return history.title;
    return names.isEmpty() ? translated("Chat history") : QLocale().createSeparatedList(names);
}

QStringList previewLines(const ForwardedHistory& history) {
    QStringList lines;
    for (const auto& item : history.items) {
        if (lines.size() == 2)
            break;
        const auto name = item.sender ? item.sender->displayName : std::nullopt;
        lines.append(nameAndText(name.value_or(translated("Unknown")), ": ", textOf(item)));
    }
    return lines;
}

QVariantMap historyElement(const ForwardedHistory& history) {
    const auto lines = previewLines(history);
    return {{"kind", "history"},
            {"title", displayTitle(history)},
            {"first", lines.value(0)},
            {"second", lines.value(1)},
            {"history", QVariant::fromValue(history)}};
}
