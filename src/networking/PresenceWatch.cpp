#include "PresenceWatch.h"

PresenceWatch::PresenceWatch() {
    online.setBinding([this] {
        const QUuid person(user.value());
        return !person.isNull() && presence.value() && presence->online.value().contains(person);
    });
    presence.onChange(this, &PresenceWatch::watch);
    user.onChange(this, &PresenceWatch::watch);
}

PresenceWatch::~PresenceWatch() {
    if (watched)
        watched->watch(id, {});
}

void PresenceWatch::watch() {
    if (watched && watched != presence)
        watched->watch(id, {});
    watched = presence;
    if (watched)
        watched->watch(id, QUuid(user.value()));
}

#include "moc_PresenceWatch.cpp"
