#pragma once

#include "DecisionModel.h"
#include "EmailDraft.h"

/// What the card of a decision shows, and what can be done with it there.
class DecisionCardModel : public DecisionModel {
    Q_OBJECT
    QML_ELEMENT
public:
    /// What stands below the details.
    enum Action {
        Nothing,
        /// An answer is on its way.
        Wait,
        /// Nobody knows whether the last one was saved.
        Recheck,
        /// There is more to read before an answer.
        Review,
        Approve,
        Reply,
        /// The options, only to be read.
        Options
    };
    Q_ENUM(Action)

    /// Empty for mail and connectors, whose icon stands before the title.
    DERIVED(QString, kind)
    DERIVED(QString, icon)
    DERIVED(QString, title)
    /// What the agent asks, where the title is that of a mail.
    DERIVED(QString, question)

    /// How it has ended; empty while it is open.
    DERIVED(QString, outcome)
    DERIVED(QString, outcomeIcon)
    DERIVED(QStringList, details)
    /// Only the beginning of the details is shown: a review has it all.
    DERIVED(bool, shortened)
    DERIVED(QString, preview)

    DERIVED(Action, action)
    /// Each with `id`, `label` and `chosen`.
    DERIVED(QVariantList, options)
    DERIVED(bool, multiple)
    /// What the user has written in place of a choice.
    DERIVED(QString, text)
    DERIVED(bool, canReply)

    DecisionCardModel();

    Q_INVOKABLE void choose(const QString& option);
    Q_INVOKABLE void write(const QString& text);
    /// Sends what is chosen or written.
    Q_INVOKABLE void reply();

private:
    void showHeading();
    void showState();
    void showAnswer();
    Action nextAction(const ChatDecision& card) const;
    bool isReviewed(const ChatDecision& card) const { return mail.value() || card.connectorRequest(); }

    ObservedValue<std::optional<EmailDraft>> mail;
    QPropertyNotifier arrival;
};
