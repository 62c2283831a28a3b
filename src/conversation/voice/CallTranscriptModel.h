#pragma once

#include "Follower.h"
#include "RowModel.h"
#include "TranscriptState.h"
#include "ViewModel.h"

/// What was said in a voice session with an agent, and what came of it.
class CallTranscriptModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Line {
        QString message;
        QString speaker;
        /// Since the session began; empty for what was not spoken.
        QString time;
        QString text;
        /// The first that was not spoken.
        bool beginsRequests;
        bool operator==(const Line&) const = default;
        BOOST_DESCRIBE_CLASS(Line, (), (message, speaker, time, text, beginsRequests), (), ())
    };
    using Lines = RowModel<Line, &Line::message>;

    // All are set once.
    OBSERVED(Conversation*, room)
    /// Of the screen that shows the chat.
    OBSERVED(TranscriptState*, timeline)
    OBSERVED(QString, session)
    ROWS(Lines, lines)
    /// There may be more in messages before, or after, those that are loaded.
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

    Follower changes{[this] { update(); }};
    TaskScope scope;
};
