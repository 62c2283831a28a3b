#include "Delivery.h"

#include "Dates.h"

#include <algorithm>

Delivery Delivery::confirmed(const QString& excluding, const std::optional<Delivery>& previous) const {
    std::vector<Reader> readers;
    for (const auto& reader : readBy)
        if (reader.userId != excluding &&
            std::ranges::find(readers, reader.userId, &Reader::userId) == readers.end())
            readers.push_back(reader);
    if (!previous || previous->messageId != messageId)
        return {messageId, readers};

    const auto place = [&](const Reader& reader) {
        return std::ranges::find(previous->readBy, reader.userId, &Reader::userId) - previous->readBy.begin();
    };
    std::ranges::stable_sort(readers, {}, place);
    return {messageId, readers};
}

std::optional<QDateTime> Delivery::readTime() const {
    std::optional<QDateTime> latest;
    for (const auto& reader : readBy)
        if (const auto time = reader.readAt ? dateFromIso(*reader.readAt) : std::nullopt)
            latest = latest ? std::max(*latest, *time) : *time;
    return latest;
}
