#pragma once

#include "Conversation.h"
#include "LivePosition.h"
#include "ViewModel.h"

struct ChatEvent;

/// Follows the live location that a person shares with a chat.
class LiveLocationViewer : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    enum State { Loading, Active, Ended, Unavailable };
    Q_ENUM(State)

    // The first two are set only once.
    OBSERVED(Conversation*, conversation)
    OBSERVED(QString, user)
    /// The share that a message belongs to, or empty for the person's current one.
    OBSERVED(QString, share)
    DERIVED(State, state)

    // Only valid in the state `Active`
    DERIVED(double, latitude)
    DERIVED(double, longitude)
    /// How far the person may be from this position, in metres; 0 if it isn't known.
    DERIVED(double, accuracy)
    DERIVED(bool, approximate)
    /// The time of day at which the person was there.
    DERIVED(QString, time)

public:
    /// Loads the location again. Also called at the start.
    Q_INVOKABLE void refresh();

protected:
    void begin() override;

private:
    void receive(const ChatEvent& event);
    /// Hides the location, because the share has ended or can't be loaded.
    void stop(State reason);
    Task<> load();
    void show(const LivePosition& position, const QDateTime& until);
    Task<> expire(QDateTime until);

    RunningTask loading;
    RunningTask expiry;
    TaskScope scope;
};
