#pragma once

#include "Conversation.h"
#include "ViewModel.h"

/// The contact or group to which a link in a chat leads.
class LinkPagesModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    /// It stays as it is.
    OBSERVED(Conversation*, room)
    /// Of the windows that show the chat, the one in front follows its links.
    OBSERVED(bool, windowActive)

Q_SIGNALS:
    /// A contact or a group, by its link.
    void invitationWanted(const QString& link);
    /// An invitation, by its id.
    void groupWanted(const QString& invitation);

protected:
    void begin() override;

private:
    void follow(const QUrl& link, const QString& chat);
};
