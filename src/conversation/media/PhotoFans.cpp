#include "PhotoFans.h"

#include "ExpandedPhotos.h"

void PhotoFans::toggle(Conversation* conversation, const QString& group, int first) const {
    conversation->session.get<ExpandedPhotos>().toggle({group, first});
}

#include "moc_PhotoFans.cpp"
