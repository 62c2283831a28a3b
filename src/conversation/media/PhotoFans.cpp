#include "PhotoFans.h"

#include "ExpandedPhotos.h"

void PhotoFans::toggle(Conversation* room, const QString& group, int first) const {
    room->session.get<ExpandedPhotos>().toggle({group, first});
}

#include "moc_PhotoFans.cpp"
