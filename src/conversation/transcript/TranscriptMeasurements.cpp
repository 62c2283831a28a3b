#include "TranscriptMeasurements.h"

std::optional<int> TranscriptMeasurements::height(const QString& message, Shape shape) const {
    const auto row = rows.constFind(message);
    return row != rows.end() && row->shape == shape ? std::optional(row->height) : std::nullopt;
}

void TranscriptMeasurements::store(const QString& message, Shape shape, int height) {
    rows.insert(message, {shape, height});
}
