#include "LinkPagesModel.h"

#include "ChatLinks.h"
#include "LinkDestination.h"

void LinkPagesModel::begin() {
    connect(&conversation->session.get<ChatLinks>(), &ChatLinks::pageWanted, this, &LinkPagesModel::follow);
}

void LinkPagesModel::follow(const QUrl& link, const QString& chat) {
    const auto destination = LinkDestination::of(link);
    if (!destination || !windowActive || chat != conversation->id())
        return;
    if (const auto* const invitation = std::get_if<Invitation>(&destination->place))
        Q_EMIT invitationWanted(invitation->address());
    else
        Q_EMIT groupWanted(std::get<LinkDestination::PrivateGroup>(destination->place).invitation.toString());
}

#include "moc_LinkPagesModel.cpp"
