#include "SentInvitationsModel.h"

#include "SentInvitations.h"

void SentInvitationsModel::begin() {
    count.setBinding([this] { return conversation->get<SentInvitations>().count.value(); });
}

void SentInvitationsModel::dismiss() {
    conversation->get<SentInvitations>().count = 0;
}

#include "moc_SentInvitationsModel.cpp"
