#pragma once

#include "ChatStore.h"
#include "ContactsStore.h"
#include "Invitation.h"
#include "ViewModel.h"

/// Follows a link or a QR code to a contact or into a group.
class InvitationSheetModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    // They stay as they are.
    OBSERVED(ChatStore*, store)
    /// Shows those who are added; null in a chat.
    OBSERVED(ContactsStore*, directory)

    /// The link that is known; empty while one is waited for.
    OBSERVED(QString, link)
    /// It leads into a group.
    DERIVED(bool, group)
    /// The account that will use it.
    DERIVED(QString, account)
    /// What is known of the group; empty until then.
    DERIVED(QString, name)
    DERIVED(QString, members)
    DERIVED(bool, needsApproval)
    DERIVED(bool, checkingGroup)
    /// A code is being read, or the link used: nothing else can begin.
    DERIVED(bool, busy)
    /// What came of it; empty until then.
    DERIVED(QString, result)
    DERIVED(QString, failure)

public:
    Q_INVOKABLE void paste();
    Q_INVOKABLE void choose();
    /// What is dropped. False when it isn't taken.
    Q_INVOKABLE bool drop(const QList<QUrl>& addresses);
    Q_INVOKABLE void preview();
    Q_INVOKABLE void accept();

Q_SIGNALS:
    /// There is nothing more to do here.
    void done();

protected:
    void begin() override;

private:
    std::optional<Invitation> invitation() const { return Invitation::of(link); }
    void read(const QUrl& address);
    Task<> chooseFile();
    Task<> scan(Task<Invitation> work);
    Task<> loadPreview(QString token);
    Task<> follow(Invitation invitation);
    Task<> showResult(bool added);
    Task<> showChat(QString chat);

    QPropertyNotifier change;
    TaskScope scope;
};
