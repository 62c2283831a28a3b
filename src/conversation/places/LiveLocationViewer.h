#pragma once

#include "Conversation.h"
#include "LivePosition.h"
#include "ViewModel.h"

struct ChatEvent;

/// Follows where somebody is, for as long as they show it to a chat.
class LiveLocationViewer : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    enum State { Loading, Active, Ended, Unavailable };
    Q_ENUM(State)

    // The first two stay as they are.
    OBSERVED(Conversation*, room)
    OBSERVED(QString, user)
    /// One that a message names; empty for whatever they show.
    OBSERVED(QString, share)
    DERIVED(State, state)

    // Of an active one
    DERIVED(double, latitude)
    DERIVED(double, longitude)
    /// How far they may be from there, in metres; 0 when that isn't known.
    DERIVED(double, accuracy)
    DERIVED(bool, approximate)
    /// Of the day, when they were there.
    DERIVED(QString, time)

public:
    /// Looks again, and first of all things.
    Q_INVOKABLE void refresh();

protected:
    void begin() override;

private:
    void receive(const ChatEvent& event);
    /// Shows no place any more: it has ended, or can't be had now.
    void stop(State reason);
    Task<> load();
    void show(const LivePosition& position, const QDateTime& until);
    Task<> expire(QDateTime until);

    QPropertyNotifier denial;
    RunningTask loading;
    RunningTask expiry;
    TaskScope scope;
};
