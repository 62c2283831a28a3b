#pragma once

#include "History.h"

/// A slice of older history that is shown apart from the newest messages.
class HistoryPassage {
public:
    virtual ~HistoryPassage() = default;

    History history;
    /// Ids that changed while the passage is checked; none at other times.
    std::optional<QSet<QString>> changed;

    void replace(const ChatMessage& message);
    void remove(const QString& id);
};
