#pragma once

#include "ChatStore.h"
#include "DeferredObserver.h"
#include "MessageFilters.h"
#include "ViewModel.h"

class QueryEditor;

/// Filters a search by sender and date.
class MessageFilterModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// Set only once, like the next two properties.
    OBSERVED(QueryEditor*, search)
    OBSERVED(ChatStore*, store)
    /// The chat that is searched, or null for all chats.
    OBSERVED(Conversation*, conversation)
    /// The names to choose from. The first entry stands for anyone.
    DERIVED(QStringList, senders)
    DERIVED(int, sender)

    // The first and the last day of the range. If `begins` or `ends` is false, the day is only a suggestion.
    DERIVED(bool, begins)
    DERIVED(QDateTime, first)
    DERIVED(bool, ends)
    DERIVED(QDateTime, last)

public:
    Q_INVOKABLE void chooseSender(int index);
    Q_INVOKABLE void setFirst(const QDateTime& day);
    Q_INVOKABLE void setLast(const QDateTime& day);
    /// Removes the limit at this end of the range.
    Q_INVOKABLE void clearFirst();
    Q_INVOKABLE void clearLast();
    Q_INVOKABLE void clear();

protected:
    void begin() override;

private:
    void update();
    void change(const std::function<void(MessageFilters&)>& change);

    DeferredObserver sources{[this] { update(); }};
    std::vector<MessageFilters::Sender> people;
};
