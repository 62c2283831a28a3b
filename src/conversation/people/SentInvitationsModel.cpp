#include "SentInvitationsModel.h"

#include "SentInvitations.h"

SentInvitationsModel::SentInvitationsModel() {
    count.setBinding([this] { return room.value() ? room->get<SentInvitations>().count.value() : 0; });
}

void SentInvitationsModel::dismiss() {
    room->get<SentInvitations>().count = 0;
}

#include "moc_SentInvitationsModel.cpp"
