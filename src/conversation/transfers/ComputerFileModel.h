#pragma once

#include "ChatFileRequest.h"
#include "Conversation.h"

/// A file on an agent's computer that a message mentions.
class ComputerFileModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, conversation)
    OBSERVED(QString, messageId)
    OBSERVED(QString, path)

    /// The title of the button that requests the file, or empty if that isn't possible.
    DERIVED(QString, title)
    DERIVED(bool, canAsk)

public:
    ComputerFileModel();

    Q_INVOKABLE void requestFile();

private:
    ChatFileRequest request() const { return {messageId, path}; }

    /// The id of the message whose delivery to the agent has to be checked, or empty.
    ObservedValue<QString> uncheckedMessage;
};
