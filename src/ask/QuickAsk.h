#pragma once

#include "AskVynDraft.h"

/// The question that is being written in the panel of its own, one at a time.
class QuickAsk : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the session.")
    /// Null while there is none.
    DERIVED(AskVynDraft*, draft)

public:
    using SessionPart::SessionPart;
    /// The question goes with its account.
    void end() override;

    /// Begins a question, unless there is one.
    void begin(AskInput input = {}, std::function<void()> sent = {});
    /// The same, and brings its window to the front.
    void open(AskInput input, std::function<void()> sent);
    Q_INVOKABLE void close();

private:
    std::shared_ptr<AskVynDraft> held;
};
