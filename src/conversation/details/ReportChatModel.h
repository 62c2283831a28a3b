#pragma once

#include "ChatReport.h"
#include "Conversation.h"

#include <QQmlParserStatus>

/// A report about a chat or a person, from the choice of a reason to the service's answer.
class ReportChatModel : public QObject, public QQmlParserStatus {
    Q_OBJECT
    Q_INTERFACES(QQmlParserStatus)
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
    DERIVED(bool, loading)
    /// Nothing can be changed or closed now.
    DERIVED(bool, sending)
    DERIVED(bool, sent)
    /// What has not worked; empty for nothing.
    DERIVED(QString, error)

public:
    ReportChatModel();

    Q_INVOKABLE void load();
    Q_INVOKABLE void send();

protected:
    void classBegin() override {}
    void componentComplete() override { load(); }

private:
    Task<> fetch();
    Task<> submit();

    ObservedValue<std::vector<ChatReport::Reasons::Reason>> known;
    TaskScope scope;
};
