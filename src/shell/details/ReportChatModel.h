#pragma once

#include "Attempt.h"
#include "ChatReport.h"
#include "Conversation.h"
#include "ViewModel.h"

/// A report about a chat or a person, from the choice of a reason to the service's answer.
class ReportChatModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // They stay as they are.
    OBSERVED(Conversation*, room)
    OBSERVED(ChatReport, report)
    /// The labels of the reasons; empty while they are not known.
    DERIVED(QStringList, reasons)
    /// -1 for none yet.
    OBSERVED(int, reason)
    OBSERVED(QString, detail)
    DERIVED(bool, tooLong)
    DERIVED(bool, ready)
    /// The reasons.
    ATTEMPT(loading)
    /// Nothing can be changed or closed now.
    ATTEMPT(sending)
    DERIVED(bool, sent)

public:
    ReportChatModel();

    Q_INVOKABLE void load();
    Q_INVOKABLE void send();

protected:
    void begin() override { load(); }

private:
    Task<> fetch();
    Task<> submit();

    ObservedValue<std::vector<ChatReport::Reasons::Reason>> known;
    TaskScope scope;
};
