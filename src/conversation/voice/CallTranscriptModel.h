#pragma once

#include "DeferredObserver.h"
#include "RowModel.h"
#include "TranscriptState.h"
#include "ViewModel.h"

/// The transcript of a call with an agent, and the requests that followed from it.
class CallTranscriptModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Line {
        QString message;
        QString speaker;
        /// The time since the call began, or empty if the line wasn't spoken.
        QString time;
        QString text;
        /// The first line that wasn't spoken.
        bool beginsRequests;
        bool operator==(const Line&) const = default;
        BOOST_DESCRIBE_CLASS(Line, (), (message, speaker, time, text, beginsRequests), (), ())
    };
    using Lines = RowModel<Line, &Line::message>;

    // All are set only once.
    OBSERVED(Conversation*, conversation)
    /// Belongs to the view that shows the chat.
    OBSERVED(TranscriptState*, timeline)
    OBSERVED(QString, session)
    ROWS(Lines, lines)
    /// There may be more lines in messages before or after the loaded ones.
    DERIVED(bool, hasEarlier)
    DERIVED(bool, hasLater)
    DERIVED(bool, loading)

    Q_INVOKABLE void loadEarlier();
    Q_INVOKABLE void loadLater();
    Q_INVOKABLE void refresh();

protected:
    void begin() override;

private:
    void update();
    Line lineOf(const ChatMessage& message) const;

    DeferredObserver changes{[this] { update(); }};
    TaskScope scope;
};
