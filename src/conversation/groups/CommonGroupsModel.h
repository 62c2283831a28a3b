#pragma once

#include "ChatStore.h"
#include "DeferredObserver.h"
#include "ProfileSubject.h"
#include "RowModel.h"
#include "ViewModel.h"

/// Returns the groups of the inbox in which this person is a member, in the same order.
QList<Chat> groupsInCommon(const QList<Chat>& chats, const QString& person);

/// The groups that the user has in common with a person.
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

    // Both are set only once.
    OBSERVED(ChatStore*, store)
    OBSERVED(QString, person)
    ROWS(Rows, rows)

    /// Opens the chat in the main window, or in a window of its own.
    Q_INVOKABLE void open(const Chat& chat, bool ownWindow);

protected:
    void begin() override { update(); }

private:
    void update();

    DeferredObserver change{[this] { update(); }};
};
BOOST_DESCRIBE_STRUCT(CommonGroupsModel::Row, (), (chatId, name, chat, subject))
