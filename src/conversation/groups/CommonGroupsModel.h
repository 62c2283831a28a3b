#pragma once

#include "ChatStore.h"
#include "Follower.h"
#include "ProfileSubject.h"
#include "RowModel.h"
#include "ViewModel.h"

/// The groups that the inbox shows and this person is in, in its order.
QList<Chat> groupsInCommon(const QList<Chat>& chats, const QString& person);

/// The groups that the user shares with somebody.
class CommonGroupsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Row {
        QString chatId;
        QString name;
        Chat chat;
        ProfileSubject subject;
        bool operator==(const Row&) const = default;
    };
    using Rows = RowModel<Row, &Row::chatId>;

    // They stay as they are.
    OBSERVED(ChatStore*, store)
    OBSERVED(QString, person)
    ROWS(Rows, rows)

    /// In the main window, or in one of its own.
    Q_INVOKABLE void open(const Chat& chat, bool ownWindow);

protected:
    void begin() override { update(); }

private:
    void update();

    Follower change{[this] { update(); }};
};
BOOST_DESCRIBE_STRUCT(CommonGroupsModel::Row, (), (chatId, name, chat, subject))
