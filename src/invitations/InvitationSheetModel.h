#pragma once

#include "ChatStore.h"
#include "ContactsStore.h"
#include "Invitation.h"
#include "ViewModel.h"

/// The content of `InvitationSheet`.
class InvitationSheetModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    // `store` and `directory` are set only once.
    OBSERVED(ChatStore*, store)
    /// The list of contacts, which is updated when one is added; null in a chat.
    OBSERVED(ContactsStore*, directory)

    /// The link to a contact or a group; empty until there is one.
    OBSERVED(QString, link)
    /// Whether the link leads to a group.
    DERIVED(bool, group)
    /// The name of the account that will follow the link.
    DERIVED(QString, account)
    /// Data about the group, which is empty until it is loaded.
    DERIVED(QString, name)
    DERIVED(QString, members)
    DERIVED(bool, needsApproval)
    /// Whether the user is already in the group. Following the link then only opens its chat.
    DERIVED(bool, joined)
    DERIVED(bool, checkingGroup)
    /// Whether a QR code is being read or the link is being followed. Meanwhile, nothing else can start.
    DERIVED(bool, busy)
    /// The result of following the link, or empty.
    DERIVED(QString, result)
    DERIVED(QString, failure)

public:
    Q_INVOKABLE void paste();
    Q_INVOKABLE void choose();
    /// Reads a dropped link or picture. Returns false if it isn't accepted.
    Q_INVOKABLE bool drop(const QList<QUrl>& addresses);
    Q_INVOKABLE void preview();
    Q_INVOKABLE void accept();

Q_SIGNALS:
    /// Emitted when the sheet should close.
    void done();

protected:
    void begin() override;

private:
    std::optional<Invitation> invitation() const { return Invitation::of(link); }
    void read(const QUrl& address);
    Task<> chooseFile();
    Task<> scan(Task<Invitation> work);
    Task<> loadPreview(Invitation invitation);
    Task<> follow(Invitation invitation);
    Task<> openJoined(QString chat);
    Task<> showResult(bool added);
    Task<> showChat(QString chat);

    /// The id of the group, if the user is already in it.
    std::optional<QString> joinedChat;
    TaskScope scope;
};
