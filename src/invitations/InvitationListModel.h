#pragma once

#include "ChatStore.h"
#include "CoalescedReload.h"
#include "Invitations.h"
#include "RowModel.h"
#include "ViewModel.h"

/// Pending invitations that the user has sent for a group, or has received.
class InvitationListModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Row {
        QString id;
        /// The name of the group or of the invited person, and two lines with details.
        QString title;
        QString subtitle;
        QString caption;
        /// The name and the picture of the other person.
        QString name;
        QString picture;
        bool showsVynBadge = false;
        QStringList actions;
        bool operator==(const Row&) const = default;
    };
    using Rows = RowModel<Row, &Row::id>;

    // `store` and `conversation` are set only once.
    OBSERVED(ChatStore*, store)
    /// The group for which the user has sent the invitations, or null for received ones.
    OBSERVED(Conversation*, conversation)
    ROWS(Rows, rows)
    DERIVED(bool, loading)
    /// The id of the invitation whose answer is being sent, or empty.
    DERIVED(QString, responding)
    /// Why the last request has failed, or empty.
    DERIVED(QString, failure)
    /// The result of accepting an invitation, such as "Joined group", or empty.
    DERIVED(QString, confirmation)

    InvitationListModel();

    Q_INVOKABLE void load();
    Q_INVOKABLE void answer(const QString& id, int action);

Q_SIGNALS:
    /// Emitted when the main window shows the group that was joined.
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
    CoalescedReload reloads{[this] { return reload(); }};
    RunningTask expiring;
    TaskScope scope;
};
BOOST_DESCRIBE_STRUCT(InvitationListModel::Row, (),
                      (id, title, subtitle, caption, name, picture, showsVynBadge, actions))
