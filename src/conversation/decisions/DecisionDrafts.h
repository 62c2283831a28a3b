#pragma once

#include "DecisionTarget.h"
#include "Observed.h"

/// How far the user is with each decision, wherever its card is shown: cards come and go as somebody scrolls.
class DecisionDrafts : public SessionPart {
    Q_OBJECT
public:
    struct Draft {
        /// Ids of options.
        QStringList chosen;
        QString text;
        /// It is on its way to the service.
        bool checking = false;
        /// Why the last answer was not saved; empty for no reason.
        QString error;

        bool operator==(const Draft&) const = default;
    };

    using SessionPart::SessionPart;

    /// By the target's `pendingKey`. In a binding the result follows.
    Draft of(const QString& key) const;
    /// Choosing an option empties the text, and writing lets the options go.
    void choose(const DecisionTarget& target, const QString& option);
    void write(const QString& key, const QString& text);
    /// Answers, whatever becomes of the view. Without a reply it only asks whether the last one was saved.
    void send(const DecisionTarget& target, std::optional<DecisionReply> reply);

private:
    template <class Change>
    void edit(const QString& key, Change change);
    Task<> submit(DecisionTarget target, std::optional<DecisionReply> reply);

    QProperty<std::map<QString, Draft>> drafts;
};
