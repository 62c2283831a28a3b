#pragma once

#include <QHash>
#include <QString>
#include <optional>

/// Caches the heights of a chat's rows, so that the chat opens again without measuring them.
class TranscriptMeasurements {
public:
    /// What else a row's height depends on.
    struct Shape {
        int width = 0;
        /// The row includes the unread marker.
        bool unread = false;
        bool operator==(const Shape&) const = default;
    };

    std::optional<int> height(const QString& message, Shape shape) const;
    void store(const QString& message, Shape shape, int height);
    void clear() { rows.clear(); }

private:
    struct Row {
        Shape shape;
        int height = 0;
    };
    QHash<QString, Row> rows;
};
