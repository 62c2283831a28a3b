#include "UnreadMarks.h"

#include "KeyValueStore.h"

namespace {

QString marksKey(const QString& account) {
    return "unread." + account;
}

} // namespace

UnreadMarks::UnreadMarks(Session session)
    : session(std::move(session))
    , key(marksKey(this->session.account.id)) {
    marked = KeyValueStore::standard().value<QSet<QString>>(key).value_or(QSet<QString>());
}

void UnreadMarks::mark(const QString& chat, bool unread) {
    if (!session.token())
        return;
    auto marks = marked.value();
    auto earlier = suspended.value();
    const bool wasSuspended = !unread && earlier && earlier->remove(chat);
    if (marks.contains(chat) == unread && !wasSuspended)
        return;
    if (unread)
        marks.insert(chat);
    else
        marks.remove(chat);
    marked = marks;
    suspended = earlier;
    save();
}

void UnreadMarks::beginReadAll() {
    suspended = marked.value();
    marked = QSet<QString>();
}

void UnreadMarks::finishReadAll(bool success) {
    if (!success)
        marked = marked.value() | suspended.value().value_or(QSet<QString>());
    suspended = std::nullopt;
    save();
}

void UnreadMarks::save() const {
    KeyValueStore::standard().setValue(key, marked.value() | suspended.value().value_or(QSet<QString>()));
}
