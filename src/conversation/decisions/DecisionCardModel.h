#pragma once

#include "DecisionModel.h"
#include "EmailDraft.h"

/// The texts and the controls on the card of a decision.
class DecisionCardModel : public DecisionModel {
    Q_OBJECT
    QML_ELEMENT
public:
    /// What is shown below the details.
    enum Action {
        Nothing,
        /// An answer is being sent.
        Wait,
        /// It isn't known whether the last answer was saved.
        Recheck,
        /// The person has to read more before they answer.
        Review,
        Approve,
        Reply,
        /// The options, without a way to select them.
        Options
    };
    Q_ENUM(Action)

    /// Empty for mails and connectors, which show their icon before the title.
    DERIVED(QString, kind)
    DERIVED(QString, icon)
    DERIVED(QString, title)
    /// The agent's question, if the title is the subject of a mail.
    DERIVED(QString, question)

    /// The outcome, or empty while the decision is open.
    DERIVED(QString, outcome)
    DERIVED(QString, outcomeIcon)
    DERIVED(QStringList, details)
    /// Only the beginning of the details is shown. The review shows everything.
    DERIVED(bool, shortened)
    DERIVED(QString, preview)

    DERIVED(Action, action)
    /// Each with `id`, `label` and `chosen`.
    DERIVED(QVariantList, options)
    DERIVED(bool, multiple)
    /// The text that the user has written instead of selecting an option.
    DERIVED(QString, text)
    DERIVED(bool, canReply)

    DecisionCardModel();

    Q_INVOKABLE void choose(const QString& option);
    Q_INVOKABLE void write(const QString& text);
    /// Sends the selected options or the text.
    Q_INVOKABLE void reply();

private:
    void showHeading();
    void showState();
    void showAnswer();
    Action nextAction(const ChatDecision& card) const;
    bool isReviewed(const ChatDecision& card) const { return mail.value() || card.connectorRequest(); }

    ObservedValue<std::optional<EmailDraft>> mail;
};
