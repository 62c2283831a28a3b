#pragma once

#include "ChatStore.h"
#include "DeferredObserver.h"
#include "RowModel.h"
#include "ViewModel.h"

class AppStateViewModel;

/// A chat that has a window of its own.
struct ChatWindowRow {
    QString id;
    ChatStore* store = nullptr;
    Conversation* conversation = nullptr;

    bool operator==(const ChatWindowRow&) const = default;
};
BOOST_DESCRIBE_STRUCT(ChatWindowRow, (), (id, store, conversation))

/// The chats of the current account that have windows of their own. The windows close when the session ends.
class ChatWindowList : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    using Rows = RowModel<ChatWindowRow, &ChatWindowRow::id>;
    /// Set only once.
    OBSERVED(AppStateViewModel*, model)
    ROWS(Rows, rows)

Q_SIGNALS:
    /// Emitted to bring the window of the chat in this row to the front.
    void activationRequested(int row);

protected:
    void begin() override;

private:
    void follow();
    void update();

    ChatStore* store = nullptr;
    DeferredObserver windows{[this] { update(); }};
};
