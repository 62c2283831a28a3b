#pragma once

#include "AsyncAction.h"
#include "ChatFeedback.h"
#include "Conversation.h"
#include "ProblemReport.h"
#include "ViewModel.h"

/// Feedback about a chat or a message, or a report of the message to an agent.
class ChatFeedbackModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // `conversation` and `messageId` are set only once.
    OBSERVED(Conversation*, conversation)
    /// Empty for the whole chat.
    OBSERVED(QString, messageId)

    DERIVED(QString, preview)
    /// The person is writing a report instead of feedback.
    OBSERVED(bool, reporting)
    OBSERVED(QString, feedback)
    OBSERVED(QString, comment)

    // Properties for reports
    DERIVED(QString, reportTitle)
    /// The names to choose from, or empty if there is no choice.
    DERIVED(QStringList, recipients)
    /// -1 if none has been selected yet.
    OBSERVED(int, recipient)
    /// The name of the recipient, if there is only one and it has to be shown.
    DERIVED(QString, onlyRecipient)
    DERIVED(QStringList, reasons)
    /// -1 if none has been selected yet.
    OBSERVED(int, reason)
    DERIVED(bool, loading)
    /// There should be reasons to choose from, but there are none.
    DERIVED(bool, unavailable)
    DERIVED(bool, tooLong)

    DERIVED(bool, ready)
    ASYNC_ACTION(sending)
    DERIVED(bool, sent)

public:
    ChatFeedbackModel();

    /// Looks up the possible recipients of a report again.
    Q_INVOKABLE void lookUp();
    Q_INVOKABLE void send();

protected:
    void begin() override;

private:
    /// Empty if none has been selected yet.
    QString agent() const;
    std::optional<ProblemReport::Kind> kind() const;
    Task<> find();
    Task<> submit();
    APIRequest request() const;

    std::optional<ChatFeedback> target;
    ObservedValue<std::optional<ChatFeedback>> resolvedTarget;
    QProperty<std::optional<ProblemReport::Ownership>> ownership;
    ObservedValue<bool> lookupFailed;
    TaskScope scope;
};
