#pragma once

#include "Attempt.h"
#include "ChatFeedback.h"
#include "Conversation.h"
#include "ProblemReport.h"
#include "ViewModel.h"

/// Feedback about a chat, or about one message of it, or a report of that message to an agent.
class ChatFeedbackModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // They stay as they are.
    OBSERVED(Conversation*, room)
    /// Empty for the chat as a whole.
    OBSERVED(QString, messageId)

    DERIVED(QString, preview)
    /// The person writes a report, not feedback.
    OBSERVED(bool, reporting)
    OBSERVED(QString, feedback)
    OBSERVED(QString, comment)

    // What a report needs
    DERIVED(QString, reportTitle)
    /// To choose from; empty when there is nothing to choose.
    DERIVED(QStringList, recipients)
    /// -1 for none yet.
    OBSERVED(int, recipient)
    /// The one to whom it goes, where that has to be said.
    DERIVED(QString, onlyRecipient)
    DERIVED(QStringList, reasons)
    /// -1 for none yet.
    OBSERVED(int, reason)
    DERIVED(bool, loading)
    /// There are no reasons to choose from, and there should be.
    DERIVED(bool, unavailable)
    DERIVED(bool, tooLong)

    DERIVED(bool, ready)
    ATTEMPT(sending)
    DERIVED(bool, sent)

public:
    ChatFeedbackModel();

    /// Asks once more who could get a report.
    Q_INVOKABLE void lookUp();
    Q_INVOKABLE void send();

protected:
    void begin() override;

private:
    /// Empty for none yet.
    QString agent() const;
    std::optional<ProblemReport::Kind> kind() const;
    Task<> find();
    Task<> submit();
    APIRequest request() const;

    std::optional<ChatFeedback> target;
    ObservedValue<std::optional<ChatFeedback>> resolvedTarget;
    QProperty<std::optional<ProblemReport::Ownership>> ownership;
    ObservedValue<bool> lookupFailed;
    std::vector<QPropertyNotifier> changes;
    TaskScope scope;
};
