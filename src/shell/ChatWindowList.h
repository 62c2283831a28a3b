#pragma once

#include "ChatStore.h"
#include "Follower.h"
#include "RowModel.h"
#include "ViewModel.h"

class AppStateViewModel;

/// A chat that has a window of its own.
struct ChatWindowRow {
    QString id;
    ChatStore* store = nullptr;
    Conversation* room = nullptr;

    bool operator==(const ChatWindowRow&) const = default;
};
BOOST_DESCRIBE_STRUCT(ChatWindowRow, (), (id, store, room))

/// The chats of the present account that have windows. Those of another one are gone with its session.
class ChatWindowList : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    using Rows = RowModel<ChatWindowRow, &ChatWindowRow::id>;
    /// Set once.
    OBSERVED(AppStateViewModel*, model)
    ROWS(Rows, rows)

Q_SIGNALS:
    /// The window of the chat in that row shall come to the front.
    void wanted(int row);

protected:
    void begin() override;

private:
    void follow();
    void update();

    ChatStore* store = nullptr;
    Follower windows{[this] { update(); }};
};
