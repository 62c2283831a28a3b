#pragma once

#include "Conversation.h"
#include "HistoryPage.h"
#include "Observed.h"

/// Provides the message that another one replies to, and loads it if necessary.
class QuoteLabelModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, conversation)
    /// The id of the original message, or empty.
    OBSERVED(QString, messageId)
    /// The name of the original message's author; empty unless the message is loaded.
    DERIVED(QString, name)
    /// The original message in one line, without formatting.
    DERIVED(QString, text)

public:
    QuoteLabelModel();

private:
    std::optional<SharedMessage> original() const;
    void fetch();

    /// Changes when the chat's history was reset. The original message then has to be loaded again.
    ObservedValue<int> revision;
    ObservedValue<bool> isMissing;
    RunningTask fetching;
    TaskScope scope;
};
