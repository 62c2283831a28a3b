#pragma once

#include "QuickAsk.h"

/// Provides the question that is being written to views, and begins new ones.
class QuickAskModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// Set only once.
    OBSERVED(ChatStore*, store)
    DERIVED(AskVynDraft*, draft)

public:
    QuickAskModel();

    /// Begins a question, unless there already is one.
    Q_INVOKABLE void begin();
    /// Opens the panel for a question about messages of a chat, which are given by their ids.
    Q_INVOKABLE void ask(const QStringList& messages, Conversation* conversation);
    Q_INVOKABLE void close();

Q_SIGNALS:
    /// Emitted after the question about these messages was sent.
    void asked(const QStringList& messages);
};
