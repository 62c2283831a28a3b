#pragma once

#include "Conversation.h"
#include "LinkDestination.h"
#include "ProfileSubject.h"

#include <QQmlParserStatus>

/// The page of the program to which a link in a chat leads.
class LinkPagesModel : public QObject, public QQmlParserStatus {
    Q_OBJECT
    Q_INTERFACES(QQmlParserStatus)
    QML_ELEMENT

    /// It stays as it is.
    OBSERVED(Conversation*, room)
    /// Of the windows that show the chat, the one in front follows its links.
    OBSERVED(bool, windowActive)
    /// Whose profile is looked for.
    DERIVED(QString, username)
    DERIVED(bool, failed)

public:
    Q_INVOKABLE void loadProfile();

Q_SIGNALS:
    void profileWanted();
    void profileFound(const ProfileSubject& subject);
    /// A contact or a group, by its link.
    void invitationWanted(const QString& link);
    /// An invitation, by its id.
    void groupWanted(const QString& invitation);

protected:
    void classBegin() override {}
    void componentComplete() override;

private:
    void follow(const QUrl& link);
    void open(const LinkDestination::Profile& profile);
    void open(const Invitation& invitation) { Q_EMIT invitationWanted(invitation.address()); }
    void open(const LinkDestination::PrivateGroup& group) { Q_EMIT groupWanted(group.invitation.toString()); }
    Task<> fetch(QString name);

    RunningTask loading;
    TaskScope scope;
};
