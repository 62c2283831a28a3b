#pragma once

#include "DecisionTarget.h"
#include "Observed.h"

/// The user's unsent answers, shared by all cards of a decision. They are kept here because cards are deleted
/// when the list scrolls.
class DecisionDrafts : public SessionPart {
    Q_OBJECT
public:
    struct Draft {
        /// The ids of the selected options.
        QStringList chosen;
        QString text;
        /// The answer is being sent or checked.
        bool checking = false;
        /// Why the last answer wasn't saved, or empty.
        QString error;

        bool operator==(const Draft&) const = default;
    };

    using SessionPart::SessionPart;

    /// Returns the draft for a target's `pendingKey`. Can be used in bindings.
    Draft of(const QString& key) const;
    /// Selecting an option clears the text, and writing clears the options.
    void choose(const DecisionTarget& target, const QString& option);
    void write(const QString& key, const QString& text);
    /// Sends a reply, even if the view is closed. Without a reply, only asks whether the last one was saved.
    void send(const DecisionTarget& target, std::optional<DecisionReply> reply);

private:
    template <class Change>
    void edit(const QString& key, Change change);
    Task<> submit(DecisionTarget target, std::optional<DecisionReply> reply);

    QProperty<std::map<QString, Draft>> drafts;
};
