#pragma once

#include "ChatStore.h"
#include "Invitations.h"
#include "RowModel.h"
#include "ViewModel.h"

/// The invitations that wait for an answer: those that the user has sent for a group, or has received.
class InvitationListModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Row {
        QString id;
        /// The group, or who is invited, and what there is to say of it.
        QString title;
        QString subtitle;
        QString caption;
        /// Of the other side.
        QString name;
        QString picture;
        bool showsVynBadge = false;
        QStringList actions;
        bool operator==(const Row&) const = default;
    };
    using Rows = RowModel<Row, &Row::id>;

    // They stay as they are.
    OBSERVED(ChatStore*, store)
    /// The group; null for the received ones.
    OBSERVED(Conversation*, room)
    ROWS(Rows, rows)
    DERIVED(bool, loading)
    /// The invitation whose answer is on its way; empty for none.
    DERIVED(QString, responding)
    /// What has not worked; empty for nothing.
    DERIVED(QString, failure)
    /// What came of joining.
    DERIVED(QString, confirmation)

    InvitationListModel();

    Q_INVOKABLE void load();
    Q_INVOKABLE void answer(const QString& id, int action);

Q_SIGNALS:
    /// The main window shows the chat that was joined.
    void opened();

protected:
    void begin() override;

private:
    using Action = ChatInvitation::Action;

    Invitations& invitations() const { return store->session.get<Invitations>(); }
    std::optional<QString> chat() const;
    Task<> reload();
    Task<> respond(ChatInvitation invitation, Action action);
    void show();
    Task<> expire(QDateTime end);
    Row rowOf(const ChatInvitation& invitation, const Person& party) const;

    std::vector<ChatInvitation> items;
    QPropertyNotifier change;
    RunningTask running;
    RunningTask expiring;
    TaskScope scope;
};
BOOST_DESCRIBE_STRUCT(InvitationListModel::Row, (),
                      (id, title, subtitle, caption, name, picture, showsVynBadge, actions))
