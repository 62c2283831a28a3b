#pragma once

#include <QStringList>
#include <optional>

/// What the user answers to a decision: one of these.
struct DecisionReply {
    /// An option of a request for approval.
    std::optional<QString> choice;
    /// Options of a question.
    std::optional<QStringList> selected;
    std::optional<QString> text;

    /// In characters.
    static constexpr int longestText = 10'000;

    bool operator==(const DecisionReply&) const = default;
};
