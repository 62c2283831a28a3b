#pragma once

#include <QStringList>
#include <optional>

/// The user's reply to a decision. Only one of the fields is set.
struct DecisionReply {
    /// The id of the chosen option, for a request for approval.
    std::optional<QString> choice;
    /// The ids of the chosen options, for a question.
    std::optional<QStringList> selected;
    std::optional<QString> text;

    /// The maximum length of `text`, in code points.
    static constexpr int maxTextLength = 10'000;

    bool operator==(const DecisionReply&) const = default;
};
