#pragma once

#include "ChatFileRequest.h"
#include "Conversation.h"

/// A file on an agent's computer that a message names.
class ComputerFileModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, room)
    OBSERVED(QString, messageId)
    OBSERVED(QString, path)

    /// Of the button that asks the agent for the file; empty where it can't be asked.
    DERIVED(QString, title)
    DERIVED(bool, canAsk)

public:
    ComputerFileModel();

    Q_INVOKABLE void ask();

private:
    ChatFileRequest request() const { return {messageId, path}; }

    /// The message whose way to the agent has to be asked for; empty for none.
    ObservedValue<QString> unsettled;
    QPropertyNotifier change;
};
