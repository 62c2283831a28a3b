#pragma once

#include "ChatStore.h"
#include "Follower.h"
#include "MessageFilters.h"
#include "ViewModel.h"

class QueryEditor;

/// Narrows a search by sender and days.
class MessageFilterModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// Set once, like the next two.
    OBSERVED(QueryEditor*, search)
    OBSERVED(ChatStore*, store)
    /// The one chat that is searched; null for all.
    OBSERVED(Conversation*, room)
    /// The names to choose from, anybody first.
    DERIVED(QStringList, senders)
    DERIVED(int, sender)

    // The first and the last day of the range. Without one, a day that it could begin or end with.
    DERIVED(bool, begins)
    DERIVED(QDateTime, first)
    DERIVED(bool, ends)
    DERIVED(QDateTime, last)

public:
    Q_INVOKABLE void chooseSender(int index);
    Q_INVOKABLE void setFirst(const QDateTime& day);
    Q_INVOKABLE void setLast(const QDateTime& day);
    /// Opens the range at that end.
    Q_INVOKABLE void clearFirst();
    Q_INVOKABLE void clearLast();
    Q_INVOKABLE void clear();

protected:
    void begin() override;

private:
    void update();
    void change(const std::function<void(MessageFilters&)>& change);

    Follower sources{[this] { update(); }};
    std::vector<MessageFilters::Sender> people;
};
