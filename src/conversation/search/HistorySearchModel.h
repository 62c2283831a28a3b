#pragma once

#include "ChatStore.h"
#include "QueryEditor.h"
#include "ViewModel.h"

/// The search in one chat. Its text is kept as long as the chat is visible.
class HistorySearchModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// Set only once, like the next two properties.
    OBSERVED(ChatStore*, store)
    OBSERVED(Conversation*, conversation)
    /// The chat has a window of its own. Only the main window can go back and forward.
    OBSERVED(bool, ownWindow)
    Q_PROPERTY(QueryEditor* query READ read_query CONSTANT)
    /// There is a history in which days can be searched.
    DERIVED(bool, hasDays)

public:
    QueryEditor query;
    QueryEditor* read_query() { return &query; }

    /// Called before the chat shows a message that was found.
    Q_INVOKABLE void leave();
    Q_INVOKABLE void goBack();
    Q_INVOKABLE void goForward();

protected:
    void begin() override;

Q_SIGNALS:
    /// Emitted when the window has gone back to a search in this chat.
    void restored();
    /// Emitted when the window has gone back or forward.
    void moved();

private:
    Task<> move(bool back);

    RunningTask moving;
    TaskScope scope;
};
