#pragma once

#include "ChatStore.h"
#include "QueryEditor.h"
#include "ViewModel.h"

/// The search of one chat. What was typed stays as long as the chat is on the screen.
class HistorySearchModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// Set once, like the next two.
    OBSERVED(ChatStore*, store)
    OBSERVED(Conversation*, room)
    /// Going back and forward is for the main window.
    OBSERVED(bool, ownWindow)
    Q_PROPERTY(QueryEditor* query READ read_query CONSTANT)
    /// There is a history that days can be looked for in.
    DERIVED(bool, hasDays)

public:
    QueryEditor query;
    QueryEditor* read_query() { return &query; }

    /// The chat is about to show a message that was found.
    Q_INVOKABLE void leave();
    Q_INVOKABLE void goBack();
    Q_INVOKABLE void goForward();

protected:
    void begin() override;

Q_SIGNALS:
    /// The window has gone back to a place where the chat was searched.
    void restored();
    /// The window shows another place.
    void moved();

private:
    Task<> move(bool back);

    RunningTask moving;
    TaskScope scope;
};
