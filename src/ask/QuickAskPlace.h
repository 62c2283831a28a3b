#pragma once

#include "QuickAsk.h"

/// Where a view finds the question that is being written to the agent, and begins one.
class QuickAskPlace : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// Set once.
    OBSERVED(ChatStore*, store)
    DERIVED(AskVynDraft*, draft)

public:
    QuickAskPlace();

    /// Begins a question, unless there is one.
    Q_INVOKABLE void begin();
    /// Opens the panel for one about messages of a chat, by their ids.
    Q_INVOKABLE void ask(const QStringList& messages, Conversation* room);
    Q_INVOKABLE void close();

Q_SIGNALS:
    /// The question about these messages is on its way.
    void asked(const QStringList& messages);
};
