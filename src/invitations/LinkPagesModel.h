#pragma once

#include "Conversation.h"
#include "ViewModel.h"

/// Decides what to show for a link that was opened in a chat.
class LinkPagesModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    /// Set only once.
    OBSERVED(Conversation*, conversation)
    /// Whether the window has the focus. If several windows show the chat, only that one follows its links.
    OBSERVED(bool, windowActive)

Q_SIGNALS:
    /// Emitted to show a contact or a group by its link.
    void invitationWanted(const QString& link);
    /// Emitted to show an invitation by its id.
    void groupWanted(const QString& invitation);

protected:
    void begin() override;

private:
    void follow(const QUrl& link, const QString& chat);
};
