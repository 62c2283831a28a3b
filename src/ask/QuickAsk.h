#pragma once

#include "AskVynDraft.h"

/// The question that is being written in its own window. There is only one at a time.
class QuickAsk : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the session.")
    /// Null while there is none.
    DERIVED(AskVynDraft*, draft)

public:
    using SessionPart::SessionPart;
    /// Also discards the question.
    void end() override;

    /// Begins a question, unless there already is one. Calls `sent` after it was sent.
    void begin(AskInput input = {}, std::function<void()> sent = {});
    /// Like `begin`, but also brings the window to the front.
    void open(AskInput input, std::function<void()> sent);
    Q_INVOKABLE void close();

private:
    std::shared_ptr<AskVynDraft> currentDraft;
};
