#pragma once

#include "AsyncAction.h"
#include "ChatReport.h"
#include "Conversation.h"
#include "ViewModel.h"

/// The form for reporting a group or a person.
class ReportChatModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // Set only once.
    OBSERVED(Conversation*, conversation)
    OBSERVED(ChatReport, report)
    /// The labels of the reasons; empty until they have been loaded.
    DERIVED(QStringList, reasons)
    /// The index of the selected reason, or -1.
    OBSERVED(int, reason)
    OBSERVED(QString, detail)
    DERIVED(bool, tooLong)
    DERIVED(bool, ready)
    /// Loads the reasons.
    ASYNC_ACTION(loading)
    /// Sends the report. Meanwhile, the form can't be changed or closed.
    ASYNC_ACTION(sending)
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
